import { afterAll, expect, test } from "vitest";
import type { Row } from "../../../../../pickers/rows/row.ts";
import { fieldOf, withField } from "../../../../model/operations/part-fields.ts";
import { changePart, type PartName, type Parts, partOf } from "../../../../model/operations/parts.ts";
import {
  defaultCharacter,
  defaultEffect,
  defaultGrass,
  defaultPet,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  defaultWalkway,
  defaultWater,
  defaultWaterfall,
  effectKindOptions,
  newScene,
  newSceneObject,
  pictureCardRecord,
  placedEffectRecord,
  type SceneDocument,
  type SceneObject,
  vec3,
} from "../../../../model/records/index.ts";
import { qualityForStep, qualityTiers } from "../../../../stage/quality/tiers.ts";
import { Stage } from "../../../../stage/stage.ts";
import * as built from "./built.ts";
import * as nature from "./nature.ts";
import * as people from "./people.ts";
import { effectRows } from "./scene.ts";

const [width, height] = [240, 180];
const canvas = new OffscreenCanvas(width, height);
const stage = new Stage({ canvas, tier: "balanced", assetURL: () => "", changed: () => undefined });
stage.setQuality(qualityForStep(qualityTiers.balanced, 0, 1));
stage.resize(width, height);
afterAll(() => stage.dispose());

async function pictureOf(scene: SceneDocument, time = 1): Promise<Uint8Array> {
  stage.show(scene);
  await stage.complete();
  stage.drawQuick(time);
  const gl = stage.renderer.getContext();
  const pixels = new Uint8Array(width * height * 4);
  gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  return pixels;
}

/** The part of the picture that has changed */
const changed = (one: Uint8Array, other: Uint8Array): number =>
  one.reduce((count, value, at) => count + Number(Math.abs(value - other[at]!) > 2), 0) / one.length;

/** Another value than the one that is there, far from it */
function otherValue(row: Row, now: unknown): unknown {
  if (row.kind === "choice") return row.options.find(({ value }) => value !== now && value !== "")!.value;
  if (row.kind === "colour") return now === "FF2020" ? "20FF20" : "FF2020";
  if (row.kind === "switch") return !now;
  const { min, max } = row as { min: number; max: number };
  return Number(now) - min > max - Number(now) ? min + (max - min) * 0.1 : min + (max - min) * 0.9;
}

const way = [vec3(-1, 0, 0), vec3(1, 0, 0.5)];
type Kinds = readonly (readonly [
  part: PartName,
  made: Partial<SceneObject>,
  rows: readonly Row[],
  kind?: string,
])[];

const kinds: Kinds = [
  [
    "character",
    {
      character: {
        ...defaultCharacter(),
        accessories: ["cloak", "scarf"],
        facialHair: "beard",
        extras: ["horns"],
      },
    },
    [
      ...[people.bodyRows, people.faceRows, people.hairRows, people.clothesRows].flat(),
      ...[people.cloakRow, people.holdingRow, people.stanceRows, people.limbRows].flat(),
    ],
  ],
  [
    "pet",
    { pet: { ...defaultPet("Rex", "dog"), gear: "saddle", pattern: "patches" } },
    [nature.speciesRows, nature.animalRows("dog"), nature.coatRows, nature.petHeadRows].flat(),
  ],
  [
    "pet",
    { pet: { ...defaultPet("Hoot", "owl"), gear: "collar" } },
    [nature.animalRows("owl"), nature.coatRows, nature.petHeadRows].flat(),
    "owl",
  ],
  ["greenery", { greenery: { ...defaultPlant("blossom"), flowers: 1 } }, nature.plantRows],
  ["grassPatch", { grassPatch: { ...defaultGrass(), enabled: true, flowers: 0.5 } }, nature.grassRows],
  [
    "terrain",
    { terrain: { ...defaultTerrain("mountains"), size: 40, sandLine: 0.2, grass: 0.5, grassFlowers: 0.5 } },
    [nature.landRows, nature.landSurfaceRows].flat(),
  ],
  ["water", { water: { ...defaultWater("river"), length: 12 } }, nature.waterRows],
  ["water", { water: { ...defaultWater("lava"), length: 12 } }, nature.waterRows.slice(1), "lava"],
  ["waterfall", { waterfall: defaultWaterfall() }, nature.waterfallRows],
  ...(["colonnade", "spiralStairs", "tower", "wall", "bridge", "boulder"] as const).map(
    (kind) => ["structure", { structure: defaultStructure(kind) }, built.structureRows, kind] as const,
  ),
  ["card", { card: pictureCardRecord.make({ imageID: "none" }) }, built.cardRows],
  ["walkway", { walkway: { ...defaultWalkway("planks"), path: way, edging: true } }, built.walkwayRows],
];

test.each(kinds.map(([part, made, rows, kind = part]) => ({ part, made, rows, kind })))(
  "every control of a $kind changes the picture, and its undoing brings it back",
  async ({ part: name, made, rows }) => {
    const object = newSceneObject("Thing", "bv.thing", "prop", made);
    const scene: SceneDocument = { ...newScene(), objects: [object] };
    await pictureOf(scene);
    const box = stage.boundsOf([object.id]);
    const far = Math.max(1, box.max.distanceTo(box.min)) * 1.1;
    const middle = box.max.clone().add(box.min).multiplyScalar(0.5);
    stage.camera.position.set(middle.x + far * 0.45, middle.y + far * 0.35, middle.z + far * 0.75);
    stage.camera.lookAt(middle);
    const before = await pictureOf(scene);
    const read = (field: string) => fieldOf(partOf(scene, name, object.id)!, field) as never;
    const dead: string[] = [];
    for (const row of rows) {
      if (row.when && !row.when(read)) continue;
      const value = otherValue(row, read(row.field));
      const change = (part: Parts[PartName]) => withField(name, part, row.field, value);
      if (!changed(before, await pictureOf(changePart(scene, name, object.id, change, 0))))
        dead.push(row.label);
    }
    expect(dead).toEqual([]);
    // Edges of shadows may lie elsewhere by a hair, since their picture moves in steps.
    expect(changed(before, await pictureOf(scene))).toBeLessThan(0.003);
  },
  120_000,
);

test.each(effectKindOptions.map(({ value }) => value))(
  "every control of magic of the kind %s changes the picture at some time",
  async (kind) => {
    const effect = { ...defaultEffect("Magic", kind), size: 1, orbit: 0.3 };
    const placed = placedEffectRecord.make({ effect });
    const scene: SceneDocument = { ...newScene(), effects: [placed] };
    stage.camera.position.set(1.2, 1.5, 3.2);
    stage.camera.lookAt(0, 0.6, 0);
    const read = (field: string) => fieldOf(effect, field) as never;
    const dead: string[] = [];
    for (const row of effectRows) {
      if (row.when && !row.when(read)) continue;
      const change = (part: Parts["effect"]) =>
        withField("effect", part, row.field, otherValue(row, read(row.field)));
      const other = changePart(scene, "effect", placed.id, change, 0);
      let differs = false;
      for (const time of [0.2, 0.25, 0.5, 1])
        differs ||= changed(await pictureOf(scene, time), await pictureOf(other, time)) > 0;
      if (!differs) dead.push(row.label);
    }
    expect(dead).toEqual([]);
  },
);
