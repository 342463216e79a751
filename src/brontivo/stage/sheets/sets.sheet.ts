/*
 * Draws the starter sets, except the first option, directly with three.js instead of through a
 * Stage. The objects of a set become placed groups in show, and shoot lights and averages them
 * into the canvas. Lamps of the set are handed over as point lights, while its suns are left out,
 * since shoot brings its own sun and sky.
 */
import { Color, Group, Mesh, MeshLambertMaterial, PointLight } from "three";
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { structurePieces } from "../../model/build-kit/structure-pieces.ts";
import { walkwayPieces } from "../../model/build-kit/walkways.ts";
import { findStarterModel } from "../../model/catalogs/models.ts";
import type { MeshPiece } from "../../model/mesh-piece.ts";
import { type SceneObject, starterSetOptions } from "../../model/records/index.ts";
import { buildStarterSet, starterSetView } from "../../model/sets/starter-sets.ts";
import { modelGroup } from "./models.sheet.ts";
import { geometryOf, shoot } from "./studio.ts";

/**
 * Makes one mesh for each piece and picks its colour by role; the shades in the vertices are
 * multiplied with it. Every role that occurs in the pieces needs an entry, written as hex without
 * the leading sign.
 */
const colourful = (pieces: readonly MeshPiece[], colours: Record<string, string>): Group => {
  const group = new Group();
  for (const { role, mesh } of pieces) {
    const shown = new Mesh(
      geometryOf(mesh),
      new MeshLambertMaterial({ color: new Color(`#${colours[role]}`), vertexColors: true }),
    );
    shown.castShadow = shown.receiveShadow = true;
    group.add(shown);
  }
  return group;
};

/**
 * A structure goes before a walkway, and that before a model found by asset id. An object that is
 * none of them gives an empty group, so it is simply absent from the picture.
 */
function show(object: SceneObject): Group {
  const { structure, walkway, transform } = object;
  const model = findStarterModel(object.assetID);
  const group = structure
    ? colourful(structurePieces(structure), {
        main: structure.mainHex,
        trim: structure.trimHex,
        accent: "2A2522",
      })
    : walkway
      ? colourful(walkwayPieces(walkway), { main: walkway.mainHex, trim: walkway.edgeHex })
      : model
        ? modelGroup(model)
        : new Group();
  const { position: p, rotation: r, scale: s } = transform;
  group.position.set(p.x, p.y, p.z);
  // Degrees become radians. With this order an object is tilted first and then turned about the
  // upright axis; the default order of three.js would place anything with two angles differently.
  group.rotation.set((r.x * Math.PI) / 180, (r.y * Math.PI) / 180, (r.z * Math.PI) / 180, "YXZ");
  group.scale.set(s.x, s.y, s.z);
  return group;
}

const samples: Sample[] = starterSetOptions.slice(1).map(({ value, label }) => ({
  name: label,
  width: 780,
  height: 520,
  draw(canvas) {
    const { objects, lights } = buildStarterSet(value);
    const all = new Group();
    for (const object of objects) all.add(show(object));
    const { target, yaw, pitch, distance } = starterSetView(value)!;
    // The part of the distance that lies in the ground plane. At a distance of 10 and a pitch of
    // 0.5 radians the eye is 8.78 away along the ground and 4.79 above the target; a yaw of 0 puts
    // it towards positive z.
    const level = Math.cos(pitch) * distance;
    const eye = [
      target[0] + Math.sin(yaw) * level,
      target[1] + Math.sin(pitch) * distance,
      target[2] + Math.cos(yaw) * level,
    ] as const;
    const lamps = lights
      .filter(({ kind }) => kind !== "sun")
      .map(({ colorHex, brightness, transform: { position: p } }) => {
        // Brings the brightness of a record to the scale of this light: 0.35 becomes an intensity
        // of 4.9.
        const lamp = new PointLight(`#${colorHex}`, brightness * 14);
        lamp.position.set(p.x, p.y, p.z);
        return lamp;
      });
    // Sets with one of these words in their value get less than half the sun and sky, so that
    // their lamps count for more.
    const daylight = /tavern|throne|cave/.test(value) ? 0.4 : 1;
    shoot(
      all,
      { width: canvas.width, height: canvas.height, eye, target, angle: 50, lamps, daylight },
      canvas,
    );
  },
}));

export default samples;
