import { lerp } from "../../../base/maths.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { type Vector, vec3 } from "../mesh/vectors.ts";
import { buildFactor, type Character } from "../records/index.ts";
import { effectivePoseAngles } from "./pose-angles.ts";

/** Lengths and radii of a body in metres; `limb` is a factor on the thickness of arms and legs. */
export interface BodyProportions {
  readonly height: number;
  readonly head: number;
  readonly headWidth: number;
  readonly neck: number;
  readonly torso: number;
  readonly thigh: number;
  readonly shin: number;
  readonly ankle: number;
  readonly upperArm: number;
  readonly forearm: number;
  readonly hand: number;
  readonly shoulderHalf: number;
  readonly hipHalf: number;
  readonly chestR: number;
  readonly waistR: number;
  readonly hipR: number;
  /** Of the trunk, from front to back, as a part of its width */
  readonly depth: number;
  readonly limb: number;
  /** When standing */
  readonly pelvisHeight: number;
}

export function bodyProportions({ heightCm, build, body }: Character): BodyProportions {
  const height = heightCm / 100;
  const wide = buildFactor(build);
  const legs = lerp(0.92, 1.08, body.legLength);
  const arms = lerp(0.92, 1.08, body.armLength);
  const head = 0.128 * height * lerp(0.86, 1.16, body.headSize);
  const neck = 0.026 * height;
  const [ankle, thigh, shin] = [0.042 * height, 0.238 * height * legs, 0.232 * height * legs];
  const pelvisHeight = ankle + shin + thigh;
  return {
    height,
    head,
    headWidth: 0.74 * head,
    neck,
    torso: Math.max(0.2 * height, height - pelvisHeight - neck - head),
    thigh,
    shin,
    ankle,
    upperArm: 0.172 * height * arms,
    forearm: 0.152 * height * arms,
    hand: 0.1 * height,
    shoulderHalf: 0.104 * height * wide * lerp(0.86, 1.16, body.shoulders),
    hipHalf: 0.058 * height * wide * lerp(0.86, 1.2, body.hips),
    chestR: 0.092 * height * wide * lerp(0.88, 1.16, body.chest),
    waistR: 0.074 * height * wide * lerp(0.82, 1.2, body.waist),
    hipR: 0.088 * height * wide * lerp(0.88, 1.18, body.hips),
    depth: 0.68,
    limb: wide * lerp(0.9, 1.22, body.muscle),
    pelvisHeight,
  };
}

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
  const hips = lies ? body.chestR * body.depth + 0.02 : body.pelvisHeight * pose.pelvisHeightFactor;
  const shoulders = body.torso - 0.022 * body.height;
  const sole = (knee: number): Vector => vec3(knee > 60 ? -0.5 * knee : 0);
  return [
    { name: "root", offset: vec3(), rotation: vec3(pose.rootPitch, 0, pose.rootRoll) },
    { name: "pelvis", parent: "root", offset: vec3(0, hips), rotation: vec3() },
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
      rotation: vec3(-pose.hipPitchL, 0, pose.hipRollL),
    },
    { name: "kneeL", parent: "hipL", offset: vec3(0, -body.thigh), rotation: vec3(pose.kneeL) },
    { name: "ankleL", parent: "kneeL", offset: vec3(0, -body.shin), rotation: sole(pose.kneeL) },
    {
      name: "hipR",
      parent: "pelvis",
      offset: vec3(-body.hipHalf),
      rotation: vec3(-pose.hipPitchR, 0, -pose.hipRollR),
    },
    { name: "kneeR", parent: "hipR", offset: vec3(0, -body.thigh), rotation: vec3(pose.kneeR) },
    { name: "ankleR", parent: "kneeR", offset: vec3(0, -body.shin), rotation: sole(pose.kneeR) },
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
