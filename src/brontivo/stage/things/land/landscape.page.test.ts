/*
 * Checks on a real stage that land which workers finish during a brush stroke doesn't replace the
 * heights under the brush. The scene is one terrain of hills, and its sculpting stands for strokes
 * that are over.
 */
import { expect, onTestFinished, test } from "vitest";
import { encodeHeightField } from "../../../model/height-field-blob.ts";
import { sculptLayerOf } from "../../../model/land/sculpt.ts";
import { defaultTerrain, newScene, newSceneObject } from "../../../model/records/index.ts";
import { Stage } from "../../stage.ts";
import type { Landscape } from "./landscape.ts";

const canvas = new OffscreenCanvas(4, 4);
const terrain = { ...defaultTerrain("hills"), size: 20 };
const hills = newSceneObject("Hills", "bv.terrain", "terrain", { terrain });
const scene = { ...newScene(), objects: [hills] };
/** After a stroke that raised all of it */
const raised = (height: number) => {
  const sculpt = encodeHeightField(sculptLayerOf(terrain).fill(height));
  return { ...scene, objects: [{ ...hills, terrain: { ...terrain, sculpt } }] };
};

test("a brush that begins while the last strokes are painted isn't wiped out by them", async () => {
  const stage = new Stage({ canvas, tier: "low", assetURL: () => "", changed: () => undefined });
  onTestFinished(() => stage.dispose());
  stage.show(scene);
  await stage.complete();
  const land = stage.cast.get(hills.id)!.thing as Landscape;
  const middle = () => land.field!.height(0, 0)!;
  const before = middle();
  stage.show(raised(1));
  stage.show(raised(2));
  // The heights that the brush would begin with, kept to compare by identity.
  const { field } = land;
  land.hold();
  // Gives the workers time to finish the earlier strokes, so that their result is there and has to
  // wait.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(land.field === field).toBe(true);
  stage.show(raised(3));
  land.release();
  await stage.complete();
  // Each sculpt layer replaces the one before: the middle rises by 3, not by 1 + 2 + 3.
  expect(middle()).toBeCloseTo(before + 3, 1);
});
