/*
 * Checks the shipped catalogs against each other and against fixed expectations: model bounds in a
 * stored snapshot, list lengths, ids, and the models that characters and sets refer to. Adding an
 * entry to a counted list fails the lengths, and a changed outline fails the snapshot.
 */
import { expect, test } from "vitest";
import { modelMeshes } from "../models/part-geometry.ts";
import { nameToUuid, starterSetOptions } from "../records/index.ts";
import { buildStarterSet } from "../sets/starter-sets.ts";
import { characterPresets } from "./characters.ts";
import { starterEffects } from "./effects.ts";
import { starterMaterials } from "./materials.ts";
import { findStarterModel, starterModels } from "./models.ts";

/** Stored scenes name models by these keys, and things stand on them: none may move unseen. */
test("every model keeps its place and size", async () => {
  const lines = starterModels.map((model) => {
    const low = [Infinity, Infinity, Infinity];
    const high = [-Infinity, -Infinity, -Infinity];
    for (const { positions } of modelMeshes(model, () => "").values())
      positions.forEach((value, i) => {
        // Positions are flat x, y, z triples, so i % 3 picks the axis: index 7 is a y.
        low[i % 3] = Math.min(low[i % 3]!, value);
        high[i % 3] = Math.max(high[i % 3]!, value);
      });
    // A tiny negative value prints as "-0.00"; dropping the sign keeps rounding noise out of the
    // snapshot.
    const text = (corner: number[]) =>
      corner.map((value) => value.toFixed(2).replace("-0.00", "0.00").padStart(6)).join("");
    return `${model.assetID.padEnd(28)}${text(low)}  to${text(high)}`;
  });
  await expect(`${lines.join("\n")}\n`).toMatchFileSnapshot("model-sizes.txt");
});

test("what ships with the studio has the same ids everywhere", () => {
  expect(
    [starterModels, starterMaterials, starterEffects, characterPresets].map((list) => list.length),
  ).toEqual([53, 18, 13, 16]);
  const wall = findStarterModel("bv.starter.wall")!;
  // The expected id comes from this text alone, so moving or resizing the part fails here.
  expect(wall.parts[0]!.id).toBe(nameToUuid("Wall|box|0.0,1.3,0.0|3.0,2.6,0.18"));
  expect(findStarterModel("wall")).toBeUndefined();
  for (const { parts } of starterModels) expect(new Set(parts.map(({ id }) => id)).size).toBe(parts.length);
  for (const { heldAssetID } of characterPresets)
    if (heldAssetID) expect(findStarterModel(heldAssetID)).toBeDefined();
});

test.each(starterSetOptions.map(({ value }) => value))(
  "the set %s stands on things that exist, new each time",
  (set) => {
    const [one, two] = [buildStarterSet(set), buildStarterSet(set)];
    for (const object of one.objects)
      if (object.assetID.startsWith("bv.starter.")) expect(findStarterModel(object.assetID)).toBeDefined();
    // Ids from two builds of one set are pooled: an id that was fixed instead of new would occur
    // twice and shrink the Set.
    const ids = [...one.objects, ...one.lights, ...two.objects, ...two.lights].map(({ id }) => id);
    expect(new Set(ids).size).toBe(ids.length);
    expect(one.lights.length).toBeGreaterThan(0);
    expect(one.environment.preset).toBe(set);
  },
);
