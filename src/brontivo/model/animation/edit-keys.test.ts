import { expect, test } from "vitest";
import { keyframeRecord, newScene, newSceneObject, type SceneDocument } from "../records/index.ts";
import { easeSceneKey, moveSceneKey } from "./edit-keys.ts";
import { insertSceneKeyframe } from "./tracks.ts";

test("a key passes others, takes the place of the one that it is let go on, and keeps its easing", () => {
  const crate = newSceneObject("Crate", "bv.crate", "prop");
  const keys = [0, 2, 4].map((time) => keyframeRecord.make({ time }));
  const still: SceneDocument = { ...newScene(), objects: [crate] };
  const scene = keys.reduce((doc, key) => insertSceneKeyframe(doc, key, "object", crate.id), still);
  const [first, second, third] = keys.map(({ id }) => id);
  const track = scene.animation.tracks[0]!.id;
  const order = (doc: typeof scene) => doc.animation.tracks[0]!.keys.map(({ id, time }) => [id, time]);

  const eased = easeSceneKey(scene, track, first!, "hold");
  const passed = moveSceneKey(eased, track, first!, 3);
  expect(order(passed)).toEqual([
    [second, 2],
    [first, 3],
    [third, 4],
  ]);
  expect(passed.animation.tracks[0]!.keys[1]!.easing).toBe("hold");
  expect(order(moveSceneKey(eased, track, first!, 4.01))).toEqual([
    [second, 2],
    [first, 4.01],
  ]);
  expect(moveSceneKey(scene, track, first!, 0)).toBe(scene);
});
