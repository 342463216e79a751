/*
 * Follows one effect from the world to a hand, on to a dog and back to the world, each step
 * starting from the scene the last one left. Both the effect's own place and its one key are
 * checked, since they have to move together.
 */
import { expect, test } from "vitest";
import { insertSceneKeyframe } from "../animation/tracks.ts";
import {
  defaultCharacter,
  defaultPet,
  identityTransform,
  keyframeRecord,
  newScene,
  newSceneObject,
  placedEffectRecord,
  vec3,
} from "../records/index.ts";
import { attachSceneEffect } from "./attach.ts";

const at = (x: number, y: number) => ({ ...identityTransform(), position: vec3(x, y, 0) });

test("magic begins in the hand that takes it, and stays where it is seen when it is taken off", () => {
  const mage = newSceneObject("Mage", "bv.character", "character", { character: defaultCharacter() });
  const dog = newSceneObject("Rex", "bv.pet.dog", "pet", { pet: defaultPet("Rex", "dog") });
  const orb = { ...placedEffectRecord.make(), transform: at(3, 1) };
  const still = { ...newScene(), objects: [mage, dog], effects: [orb] };
  // One above the effect's own place, a distance that must outlast each change.
  const rise = keyframeRecord.make({ time: 2, transform: at(3, 2) });
  const scene = insertSceneKeyframe(still, rise, "effect", orb.id);
  const effect = (doc: typeof scene) => doc.effects[0]!;
  const risen = (doc: typeof scene) => doc.animation.tracks[0]!.keys[0]!.transform!.position;

  // The place where it is seen, (3, 1, 0), is taken off both: the effect lands on 0 and its key on
  // (0, 1, 0).
  const held = attachSceneEffect(scene, orb.id, mage.id, vec3(), vec3(3, 1, 0));
  expect(effect(held)).toMatchObject({
    attachment: { point: "rightHand", objectID: mage.id },
    transform: { position: vec3() },
  });
  expect(risen(held)).toEqual(vec3(0, 1, 0));

  // Animals have no right hand, so the point falls back to the body.
  const passed = attachSceneEffect(held, orb.id, dog.id, vec3(5, 1, 0), vec3());
  expect(effect(passed).attachment).toEqual({ point: "body", objectID: dog.id });

  // Letting go adds the anchor: the key at height 1 rises by 0.4 to 1.4.
  const free = attachSceneEffect(passed, orb.id, undefined, vec3(5, 0.4, 0), vec3());
  expect(effect(free)).toMatchObject({
    attachment: { point: "world" },
    transform: { position: vec3(5, 0.4, 0) },
  });
  expect(risen(free)).toEqual(vec3(5, 1.4, 0));
});
