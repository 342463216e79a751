import { clamp, degrees, radians, shortAngle } from "../../../base/maths.ts";
import { add, dot, lengthOf, mul, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import type { Character, PoseAdjust } from "../records/index.ts";
import { adjustedAngles, isBend, presetAngles } from "./pose-angles.ts";
import { bodyProportions } from "./proportions.ts";
import { characterJointTransforms, characterSkeleton, type JointName } from "./skeleton.ts";

/** What the hand can take hold of, and the joint that it sits on */
export const poseHandleJoints = {
  leftHand: "handL",
  rightHand: "handR",
  leftFoot: "ankleL",
  rightFoot: "ankleR",
  head: "head",
} as const satisfies Readonly<Record<string, JointName>>;
export type PoseHandle = keyof typeof poseHandleJoints;

/** The first joint that follows it */
export const poseHandleRoots: Readonly<Record<PoseHandle, JointName>> = {
  leftHand: "shoulderL",
  rightHand: "shoulderR",
  leftFoot: "hipL",
  rightFoot: "hipR",
  head: "neck",
};

/**
 * What has to be added to the pose for a hand, a foot or the head to reach a point of the object's own space. What is
 * beyond reach is reached for.
 */
export function poseAdjustForDrag(character: Character, handle: PoseHandle, point: Vector): PoseAdjust {
  const root = characterSkeleton(character).find(({ name }) => name === poseHandleRoots[handle])!;
  const frame = characterJointTransforms(character).get(root.parent!)!;
  const way = sub(point, frame.t);
  const local = vec3(dot(way, frame.c0), dot(way, frame.c1), dot(way, frame.c2));
  const reached = Object.entries(reach(character, handle, sub(local, root.offset))) as [TurnName, number][];
  // Records hold half a turn either way: an arm over the head may be more from its pose, the other way round less.
  const kept = reached.map(([name, angle]) => [name, isBend(name) ? angle : shortAngle(angle)]);
  return { ...character.poseAdjust, ...Object.fromEntries(kept) };
}

type TurnName = keyof PoseAdjust;

/** How far before the eyes the point lies that the head looks at. Metres */
const gazeLength = 0.35;

/** The point of the object's own space for which `poseAdjustForDrag` leaves the pose as it is */
export function poseHandleAim(character: Character, handle: PoseHandle): Vector {
  const frames = characterJointTransforms(character);
  if (handle !== "head") return frames.get(poseHandleJoints[handle])!.t;
  const { torso, neck, head } = bodyProportions(character);
  const { headYaw, headPitch } = adjustedAngles(presetAngles(character.pose), character.poseAdjust);
  const [yaw, pitch] = [radians(headYaw), radians(headPitch)];
  const gaze = vec3(Math.sin(yaw) * Math.cos(pitch), -Math.sin(pitch), Math.cos(yaw) * Math.cos(pitch));
  return frames.get("spine")!.point(add(vec3(0, torso + neck + 0.4 * head), mul(gaze, gazeLength)));
}

/** `to` is measured from the first joint of the limb. */
function reach(character: Character, handle: PoseHandle, to: Vector): Partial<PoseAdjust> {
  const body = bodyProportions(character);
  const pose = presetAngles(character.pose);
  const now = adjustedAngles(pose, character.poseAdjust);
  const { crouch } = character.poseAdjust;
  if (handle === "head") {
    const gaze = sub(to, vec3(0, body.neck + 0.4 * body.head));
    const level = Math.max(0.0001, Math.hypot(gaze.x, gaze.z));
    return {
      headTurn: clamp(degrees(Math.atan2(gaze.x, gaze.z)) - pose.headYaw, -80, 80),
      headTilt: clamp(degrees(Math.atan2(-gaze.y, level)) - pose.headPitch, -45, 50),
    };
  }
  if (handle === "leftHand") {
    const arm = reachArm(body.upperArm, body.forearm, to, now.shoulderRollL, now.shoulderPitchL);
    return {
      leftArmRaise: arm.pitch - pose.shoulderPitchL,
      leftArmAcross: pose.shoulderYawL - arm.yaw,
      leftElbow: arm.bend - pose.elbowL,
    };
  }
  if (handle === "rightHand") {
    const arm = reachArm(body.upperArm, body.forearm, to, -now.shoulderRollR, now.shoulderPitchR);
    return {
      rightArmRaise: arm.pitch - pose.shoulderPitchR,
      rightArmAcross: arm.yaw - pose.shoulderYawR,
      rightElbow: arm.bend - pose.elbowR,
    };
  }
  if (handle === "leftFoot") {
    const leg = reachLeg(body.thigh, body.shin, to, now.hipPitchL);
    return {
      leftLegRaise: leg.pitch - pose.hipPitchL - 70 * crouch,
      leftLegOut: leg.roll - pose.hipRollL,
      leftKnee: leg.bend - pose.kneeL - 120 * crouch,
    };
  }
  const leg = reachLeg(body.thigh, body.shin, to, now.hipPitchR);
  return {
    rightLegRaise: leg.pitch - pose.hipPitchR - 70 * crouch,
    rightLegOut: -leg.roll - pose.hipRollR,
    rightKnee: leg.bend - pose.kneeR - 120 * crouch,
  };
}

/** The angle between two bones whose ends are so far apart, and the target at a distance that they can have */
function fold(upper: number, lower: number, to: Vector): { readonly bend: number; readonly target: Vector } {
  const length = lengthOf(to);
  const distance = clamp(length, Math.abs(upper - lower) + 0.01, upper + lower - 0.002);
  const cosine = (upper ** 2 + lower ** 2 - distance ** 2) / (2 * upper * lower);
  return {
    bend: Math.PI - Math.acos(clamp(cosine, -1, 1)),
    target: length > 0.0001 ? mul(to, distance / length) : vec3(0, -distance),
  };
}

const wrap = (angle: number, about: number): number =>
  angle - 2 * Math.PI * Math.round((angle - about) / (2 * Math.PI));

interface ArmAngles {
  readonly pitch: number;
  readonly yaw: number;
  readonly bend: number;
}

/** The roll of the shoulder stays; of two ways to raise the arm it takes the one nearer to where it is. */
export function reachArm(upper: number, lower: number, to: Vector, roll: number, pitch: number): ArmAngles {
  const { bend, target } = fold(upper, lower, to);
  const hand = vec3(0, -upper - lower * Math.cos(bend), lower * Math.sin(bend));
  const [sine, cosine] = [Math.sin(radians(roll)), Math.cos(radians(roll))];
  const rolled = vec3(-hand.y * sine, hand.y * cosine, hand.z);
  const span = Math.max(0.0001, Math.hypot(rolled.y, rolled.z));
  const lean = Math.atan2(rolled.z, rolled.y);
  const lift = Math.acos(clamp(target.y / span, -1, 1));
  const before = -radians(pitch);
  const [one, other] = [wrap(lift - lean, before), wrap(-lift - lean, before)];
  const turn = Math.abs(one - before) <= Math.abs(other - before) ? one : other;
  const ahead = rolled.y * Math.sin(turn) + rolled.z * Math.cos(turn);
  const yaw = Math.atan2(target.x, target.z) - Math.atan2(rolled.x, ahead);
  return { pitch: -degrees(turn), yaw: degrees(wrap(yaw, 0)), bend: degrees(bend) };
}

interface LegAngles {
  readonly pitch: number;
  /** Towards +x */
  readonly roll: number;
  readonly bend: number;
}

export function reachLeg(upper: number, lower: number, to: Vector, pitch: number): LegAngles {
  const { bend, target } = fold(upper, lower, to);
  const foot = vec3(0, -upper - lower * Math.cos(bend), -lower * Math.sin(bend));
  const roll = Math.asin(clamp(-target.x / Math.min(-0.0001, foot.y), -1, 1));
  const down = foot.y * Math.cos(roll);
  const span = Math.max(0.0001, Math.hypot(down, foot.z));
  const lean = Math.atan2(foot.z, down);
  const lift = Math.acos(clamp(target.y / span, -1, 1));
  const before = -radians(pitch);
  const miss = (turn: number): number => Math.abs(down * Math.sin(turn) + foot.z * Math.cos(turn) - target.z);
  // A whole turn more would be the same pose, but no record holds it.
  const [one, other] = [wrap(lift - lean, before), wrap(-lift - lean, before)];
  const isClose = Math.abs(miss(one) - miss(other)) < 0.001;
  const takesOne = isClose ? Math.abs(one - before) <= Math.abs(other - before) : miss(one) < miss(other);
  return { pitch: -degrees(takesOne ? one : other), roll: degrees(roll), bend: degrees(bend) };
}
