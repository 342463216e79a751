/*
 * Sets the controls of the inspector to their ends one at a time, writes the scene to text, reads
 * it back and expects the same value there. A single scene holds the parts that are tried, and a
 * table joins the name of a part and the id of its owner to the rows of its controls. Each value
 * is set on that same untouched scene, so no result leans on an earlier one.
 */
import { expect, test } from "vitest";
import type { Row } from "../../../../../pickers/rows/row.ts";
import { fieldOf, withField } from "../../../../model/operations/part-fields.ts";
import { changePart, type PartName, partOf } from "../../../../model/operations/parts.ts";
import {
  defaultCharacter,
  defaultGrass,
  defaultLight,
  defaultPet,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  defaultWalkway,
  defaultWater,
  defaultWaterfall,
  newScene,
  newSceneObject,
  pathRecord,
  pictureCardRecord,
  placedEffectRecord,
  type SceneDocument,
} from "../../../../model/records/index.ts";
import { readSceneText, writeScene } from "../../../../model/scene-file.ts";
import * as built from "./built.ts";
import * as nature from "./nature.ts";
import * as people from "./people.ts";
import * as scenes from "./scene.ts";

/**
 * One object carries all these parts at once, so a single id serves most of the table. A part
 * named there must be present here, or partOf finds nothing to set.
 */
const object = newSceneObject("All", "bv.all", "prop", {
  character: defaultCharacter(),
  pet: defaultPet("Rex", "dog"),
  greenery: defaultPlant("pine"),
  structure: defaultStructure("wall"),
  terrain: defaultTerrain("hills"),
  water: defaultWater("lake"),
  waterfall: defaultWaterfall(),
  walkway: defaultWalkway("dirt"),
  grassPatch: defaultGrass(),
  card: pictureCardRecord.make({ imageID: "picture" }),
});
/**
 * The temperature comes after the spread, so 3200 stands whatever the default light brings.
 */
const light = { ...defaultLight("Lamp", "spotlight"), temperature: 3200 };
const path = pathRecord.make();
const effect = placedEffectRecord.make();
const scene: SceneDocument = {
  ...newScene(),
  objects: [object],
  lights: [light],
  paths: [path],
  effects: [effect],
};

/**
 * Environment and animation go without an id, as they belong to the scene itself. Where a list is
 * cut with slice(1), its first row is not tried.
 */
const tables: readonly (readonly [PartName, string | undefined, readonly Row[]])[] = [
  ["character", object.id, [people.bodyRows, people.faceRows, people.hairRows, people.clothesRows].flat()],
  ["character", object.id, [people.stanceRows, people.limbRows, [people.cloakRow]].flat()],
  ["pet", object.id, [nature.animalRows("dog"), nature.coatRows, nature.petHeadRows].flat()],
  ["greenery", object.id, nature.plantRows.slice(1)],
  ["grassPatch", object.id, nature.grassRows],
  ["terrain", object.id, [nature.landRows.slice(1), nature.landSurfaceRows].flat()],
  ["water", object.id, nature.waterRows.slice(1)],
  ["waterfall", object.id, nature.waterfallRows],
  ["structure", object.id, built.structureRows.slice(1)],
  ["walkway", object.id, built.walkwayRows.slice(1)],
  ["card", object.id, built.cardRows],
  ["effect", effect.id, scenes.effectRows],
  ["light", light.id, scenes.lightRows],
  ["path", path.id, [scenes.moverRows, scenes.timingRows(4)].flat()],
  ["environment", undefined, [scenes.skyRows, scenes.airRows, scenes.groundRows, scenes.filmRows].flat()],
  ["animation", undefined, scenes.animationRows],
];

/** What the control can be set to at its ends */
function endsOf(row: Row, now: unknown): readonly unknown[] {
  // A choice has no ends, so each of its options is tried.
  if (row.kind === "choice") return row.options.map(({ value }) => value);
  if (row.kind === "colour") return ["123ABC"];
  // A switch is turned to the opposite of what it is now, as its present value would prove
  // nothing. What is left is taken to have a min and a max; the casts don't check it, so a new
  // kind of row without them needs a case of its own above.
  return row.kind === "switch" ? [!now] : [(row as { min: number }).min, (row as { max: number }).max];
}

/** These stand for a field being there at all. */
const presences = ["warm", "ownFog"];

test.each(tables)("a file keeps all that the controls of %s can be set to", (name, id, rows) => {
  for (const row of rows) {
    if (presences.includes(row.field)) continue;
    for (const value of endsOf(row, fieldOf(partOf(scene, name, id)!, row.field))) {
      const set = changePart(scene, name, id, (part) => withField(name, part, row.field, value), 0);
      const { scene: stored } = readSceneText(writeScene(set));
      // The label stands on both sides so that a failure tells which control it was.
      expect([row.label, fieldOf(partOf(stored, name, id)!, row.field)]).toEqual([row.label, value]);
    }
  }
});
