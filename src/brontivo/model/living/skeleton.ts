import { AffineFrame } from "../mesh/frame.ts";
import { type Vector, vec3 } from "../mesh/vectors.ts";
import type { Character } from "../records/index.ts";
import { footingOf } from "./footing.ts";
import { effectivePoseAngles } from "./pose-angles.ts";
import { bodyProportions } from "./proportions.ts";

export type JointName =
  | "root"
  | "pelvis"
  | "spine"
  | "neck"
  | "head"
  | "shoulderL"
  | "elbowL"
  | "handL"
  | "shoulderR"
  | "elbowR"
  | "handR"
  | "hipL"
  | "kneeL"
  | "ankleL"
  | "hipR"
  | "kneeR"
  | "ankleR";

export interface Joint {
  readonly name: JointName;
  readonly parent?: JointName;
  /** In the frame of the parent */
  readonly offset: Vector;
  /** Degrees: about z first, then x, then y */
  readonly rotation: Vector;
}

/** The joints of a person in her pose; parents come before their children. She faces +z, her left is +x. */
export function characterSkeleton(character: Character, body = bodyProportions(character)): readonly Joint[] {
  const pose = effectivePoseAngles(character);
  const lies = character.pose === "lieDown";
  const { hips: standing, left, right } = footingOf(character, pose, body);
  const hips = lies ? body.chestR * body.depth + 0.02 : standing;
  const shoulders = body.torso - 0.022 * body.height;
  return [
    // Whoever lies down turns about the hips, not about the feet.
    { name: "root", offset: vec3(0, lies ? hips : 0), rotation: vec3(pose.rootPitch, 0, pose.rootRoll) },
    { name: "pelvis", parent: "root", offset: vec3(0, lies ? 0 : hips), rotation: vec3() },
    {
      name: "spine",
      parent: "pelvis",
      offset: vec3(),
      rotation: vec3(pose.spinePitch, pose.spineTwist, pose.spineRoll),
    },
    {
      name: "neck",
      parent: "spine",
      offset: vec3(0, body.torso),
      rotation: vec3(0.3 * pose.headPitch, 0.3 * pose.headYaw),
    },
    {
      name: "head",
      parent: "neck",
      offset: vec3(0, body.neck),
      rotation: vec3(0.7 * pose.headPitch, 0.7 * pose.headYaw),
    },
    {
      name: "shoulderL",
      parent: "spine",
      offset: vec3(body.shoulderHalf, shoulders),
      rotation: vec3(-pose.shoulderPitchL, pose.shoulderYawL, pose.shoulderRollL),
    },
    { name: "elbowL", parent: "shoulderL", offset: vec3(0, -body.upperArm), rotation: vec3(-pose.elbowL) },
    { name: "handL", parent: "elbowL", offset: vec3(0, -body.forearm), rotation: vec3() },
    {
      name: "shoulderR",
      parent: "spine",
      offset: vec3(-body.shoulderHalf, shoulders),
      rotation: vec3(-pose.shoulderPitchR, pose.shoulderYawR, -pose.shoulderRollR),
    },
    { name: "elbowR", parent: "shoulderR", offset: vec3(0, -body.upperArm), rotation: vec3(-pose.elbowR) },
    { name: "handR", parent: "elbowR", offset: vec3(0, -body.forearm), rotation: vec3() },
    {
      name: "hipL",
      parent: "pelvis",
      offset: vec3(body.hipHalf),
      rotation: vec3(left.hip, 0, pose.hipRollL),
    },
    { name: "kneeL", parent: "hipL", offset: vec3(0, -body.thigh), rotation: vec3(left.knee) },
    { name: "ankleL", parent: "kneeL", offset: vec3(0, -body.shin), rotation: vec3(lies ? 0 : left.ankle) },
    {
      name: "hipR",
      parent: "pelvis",
      offset: vec3(-body.hipHalf),
      rotation: vec3(right.hip, 0, -pose.hipRollR),
    },
    { name: "kneeR", parent: "hipR", offset: vec3(0, -body.thigh), rotation: vec3(right.knee) },
    { name: "ankleR", parent: "kneeR", offset: vec3(0, -body.shin), rotation: vec3(lies ? 0 : right.ankle) },
  ];
}

/** Where each joint is, in the space of the object */
export function characterJointTransforms(character: Character): ReadonlyMap<JointName, AffineFrame> {
  const frames = new Map<JointName, AffineFrame>();
  for (const { name, parent, offset, rotation } of characterSkeleton(character)) {
    const own = AffineFrame.make(offset, rotation);
    frames.set(name, parent ? frames.get(parent)!.concat(own) : own);
  }
  return frames;
}
