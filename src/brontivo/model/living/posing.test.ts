import { expect, test } from "vitest";
import { add, lengthOf, sub, vec3 } from "../mesh/vectors.ts";
import { type Character, defaultCharacter, poseAdjustRecord, poseOptions } from "../records/index.ts";
import { adjustedAngles, effectivePoseAngles, presetAngles } from "./pose-angles.ts";
import { type PoseHandle, poseAdjustForDrag, poseHandleAim, poseHandleJoints } from "./posing.ts";
import { bodyProportions } from "./proportions.ts";
import { characterJointTransforms } from "./skeleton.ts";

const hero = defaultCharacter("Hero");
const place = (character: Character, handle: PoseHandle) =>
  characterJointTransforms(character).get(poseHandleJoints[handle])!.t;

test("crouching bends hips, knees and back", () => {
  const down = adjustedAngles(presetAngles("stand"), { ...hero.poseAdjust, crouch: 1 });
  expect(down).toMatchObject({ hipPitchL: 70, kneeR: 120, spinePitch: 25 });
  expect(down.pelvisHeightFactor).toBeCloseTo(0.58);
});

test("walkers on a path stride, others keep the pose of walking", () => {
  const walker: Character = { ...hero, pose: "walk" };
  expect(effectivePoseAngles(walker).hipPitchL).toBe(24);
  const step = effectivePoseAngles({ ...walker, gaitPhase: 0.25 });
  expect([step.hipPitchL, step.hipPitchR]).toEqual([28, -24]);
  // At phase 0 the left leg passes the right one on its way forwards: it is off the ground.
  const passing = effectivePoseAngles({ ...walker, gaitPhase: 0 });
  expect(passing.kneeL).toBeGreaterThan(passing.kneeR);
});

test("who lies down lies on the back, just above the ground", () => {
  const body = bodyProportions(hero);
  const pelvis = characterJointTransforms({ ...hero, pose: "lieDown" }).get("pelvis")!;
  expect(pelvis.t.y).toBeCloseTo(body.chestR * body.depth + 0.02);
});

test.each(poseOptions.map(({ value }) => value))(
  "in the pose %s hands and feet go where they are dragged",
  (pose) => {
    const posed: Character = { ...hero, pose };
    for (const handle of ["leftHand", "rightHand", "leftFoot", "rightFoot"] as const) {
      const start = place(posed, handle);
      // A stretched limb can't go further out: towards the middle of the body it can.
      const pelvis = characterJointTransforms(posed).get("spine")!.t;
      const inwards = sub(pelvis, start);
      const target = add(start, vec3(inwards.x * 0.12, inwards.y * 0.12, inwards.z * 0.12));
      const dragged = { ...posed, poseAdjust: poseAdjustForDrag(posed, handle, target) };
      expect(lengthOf(sub(place(dragged, handle), target))).toBeLessThan(0.03);
    }
  },
);

test("an arm that was raised over the head is as high when its scene is opened again", () => {
  for (const { value: pose } of poseOptions) {
    const posed: Character = { ...hero, pose };
    const { t: shoulder } = characterJointTransforms(posed).get("shoulderL")!;
    for (const behind of [0.1, -0.1, -0.4]) {
      const poseAdjust = poseAdjustForDrag(posed, "leftHand", add(shoulder, vec3(0, 0.4, behind)));
      const opened = poseAdjustRecord.read(poseAdjust, { dropped: 0 })!;
      const [hand, again] = [poseAdjust, opened].map((now) =>
        place({ ...posed, poseAdjust: now }, "leftHand"),
      );
      expect(lengthOf(sub(hand!, again!)), pose).toBeLessThan(0.001);
    }
  }
});

test("taken hold of but not moved, nothing moves", () => {
  const turned: Character = {
    ...hero,
    pose: "fight",
    poseAdjust: { ...hero.poseAdjust, headTurn: 30, headTilt: -10 },
  };
  for (const handle of Object.keys(poseHandleJoints) as PoseHandle[]) {
    const same = poseAdjustForDrag(turned, handle, poseHandleAim(turned, handle));
    for (const [key, value] of Object.entries(turned.poseAdjust))
      expect(same[key as keyof typeof same], `${handle} ${key}`).toBeCloseTo(value, -0.7);
  }
});

test("the head looks to where it is dragged, as far as a neck turns", () => {
  const eyes = place(hero, "head");
  const look = (x: number, z: number) => poseAdjustForDrag(hero, "head", add(eyes, vec3(x, 0.05, z)));
  expect(look(0, 1).headTurn).toBeCloseTo(0);
  expect(look(1, 1).headTurn).toBeCloseTo(45);
  expect(look(1, -1).headTurn).toBe(80);
});
