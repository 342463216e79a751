import { smoothstep } from "../../../../base/maths.ts";
import { createPassingMap } from "../../../../base/passing-map.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import { Gathering } from "../made-of.ts";
import { addFace, addFacialHair } from "./face.ts";
import { addHair } from "./hair.ts";
import { addCowl, addHeadwear, hasTallHat, headThings } from "./headwear.ts";
import { type Place, Skull } from "./skull.ts";
import type { PersonRole, Tailor } from "./tailor.ts";

/** Heads of one metre: a slider of the body only makes them larger. */
const heads = createPassingMap<readonly MeshPiece<PersonRole>[]>(40, 60_000);

export function addHead(tailor: Tailor): void {
  const { character, body, detail, has, pieces } = tailor;
  const { hair, facialHair, expression, ears, outfit } = character;
  const worn = headThings.filter(has);
  const key = [detail, hair, facialHair, expression, ears, hasTallHat(outfit), ...worn].join();
  let head = heads.get(key);
  if (!head) {
    const whole = { ...tailor, body: { ...body, head: 1 }, pieces: [], solid: new Gathering<PersonRole>() };
    makeHead(whole);
    head = [...whole.pieces, ...whole.solid.pieces()];
    heads.set(key, head);
  }
  for (const piece of head)
    pieces.push({
      ...piece,
      mesh: { ...piece.mesh, positions: piece.mesh.positions.map((value) => value * body.head) },
    });
  if (hair === "hood") addCowl(tailor);
}

function makeHead(tailor: Tailor): void {
  const skull = new Skull(tailor);
  const { character, pieces } = tailor;
  const stubbled =
    character.facialHair === "stubble" ||
    character.facialHair === "beard" ||
    character.facialHair === "goatee";
  skull.addForm("skin", skull.clay, 0.0115, ({ mesh }) => {
    const shares = Float32Array.from({ length: mesh.shades.length }, (_, i) =>
      redness(skull.placeOf(mesh.positions, i)),
    );
    return { over: { role: "blush", shares } };
  });
  if (stubbled) {
    // The shadow of a beard: the skin once more, a hair's breadth out, where one grows
    const skin = pieces.at(-1)!;
    const grows = Float32Array.from({ length: skin.mesh.shades.length }, (_, i) =>
      beardShadow(skull.placeOf(skin.mesh.positions, i)),
    );
    const shares = skin.over!.shares;
    for (const [i, share] of grows.entries())
      if (share > 0.01) skin.mesh.shades[i]! *= 1 - 0.42 * share * (1 - shares[i]!);
  }
  if (character.ears === "pointed" || character.ears === "long")
    for (const side of [1, -1]) {
      const far = character.ears === "long" ? 1 : 0.5;
      const tip: Place[] = [
        [side * 0.101, -0.002, -0.012],
        [side * (0.12 + 0.02 * far), 0.014 + 0.024 * far, -0.02 - 0.012 * far],
        [side * (0.125 + 0.075 * far), 0.035 + 0.062 * far, -0.026 - 0.045 * far],
      ];
      skull.add(
        "skin",
        sweptMesh(
          tip.map((place) => skull.at(place)),
          [0.0185, 0.0135, 0.001],
          8,
          skull.size,
        ),
      );
    }
  addFace(skull, tailor);
  addFacialHair(skull, tailor);
  addHair(skull, tailor);
  addHeadwear(skull, tailor);
}

/** Cheeks, the tip of the nose and the ears have some red. */
function redness([x, y, z]: Place): number {
  const cheek =
    smoothstep(0.036, 0.008, Math.hypot(Math.abs(x) - 0.056, (y + 0.04) * 1.15)) * (z > 0 ? 1 : 0);
  const nose = smoothstep(0.024, 0.008, Math.hypot(x, y + 0.024, z - 0.115));
  const ear = smoothstep(0.102, 0.115, Math.abs(x)) * 0.6;
  return Math.max(0.55 * cheek, 0.6 * nose, ear);
}

function beardShadow([x, y, z]: Place): number {
  const jaw =
    smoothstep(-0.03, -0.056, y - 0.22 * Math.max(0, Math.abs(x) - 0.045)) * smoothstep(-0.03, 0.01, z);
  const lips = smoothstep(0.014, 0.024, Math.hypot(x * 0.55, y + 0.061));
  return jaw * lips;
}
