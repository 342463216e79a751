/*
 * Checks that a lift raises an item's own place and its transform keys alike, leaving unchosen
 * items and keys without a transform as they were.
 */
import { expect, test } from "vitest";
import {
  keyframeRecord,
  lightRecord,
  newScene,
  newSceneObject,
  trackRecord,
  vec3,
} from "../records/index.ts";
import { liftSceneItems } from "./lift.ts";

test("what is lifted is higher at all times, and nothing else moves", () => {
  const [crate, chair] = [
    newSceneObject("Crate", "bv.starter.crate", "prop"),
    newSceneObject("Chair", "", "prop"),
  ];
  const transform = { ...crate.transform, position: vec3(1, 2, 3) };
  // The crate itself stands at height 0 but its first key at 2, so a lift by 1.5 must give 1.5 and
  // 3.5. The second key has no transform to raise.
  const keys = [keyframeRecord.make({ time: 1, transform }), keyframeRecord.make({ time: 2, pose: "sit" })];
  const lamp = lightRecord.make({ kind: "lamp", transform });
  const made = newScene();
  const tracks = [trackRecord.make({ kind: "object", targetID: crate.id, keys })];
  const scene = {
    ...made,
    objects: [crate, chair],
    lights: [lamp],
    animation: { ...made.animation, tracks },
  };
  const lifted = liftSceneItems(
    scene,
    [crate, lamp].map(({ id }) => ({ kind: id === lamp.id ? "light" : "object", id })),
    1.5,
  );
  expect(lifted.objects[0]!.transform.position).toEqual(vec3(0, 1.5, 0));
  expect(lifted.objects[1]).toBe(chair);
  expect(lifted.lights[0]!.transform.position).toEqual(vec3(1, 3.5, 3));
  const [first, second] = lifted.animation.tracks[0]!.keys;
  expect(first!.transform!.position).toEqual(vec3(1, 3.5, 3));
  expect(second).toEqual(keys[1]);
  // Height 0 keeps the object list itself, while the key at x = 1 rises by 1, from 2 to 3.
  const onHill = liftSceneItems(scene, [{ kind: "object", id: crate.id }], 0, ({ x }) => x);
  expect(onHill.animation.tracks[0]!.keys[0]!.transform!.position).toEqual(vec3(1, 3, 3));
  expect(onHill.objects).toBe(scene.objects);
});
