import { clamp } from "../../../base/maths.ts";
import type { Character, PoseAdjust } from "../records/index.ts";

/**
 * The turns of all joints, in degrees. Positive pitch swings a limb forwards and leans the trunk forwards, positive
 * roll takes a limb outwards on both sides, elbows and knees only bend.
 */
export interface PoseAngles {
  /** Of the pelvis, as a part of its height when standing */
  readonly pelvisHeightFactor: number;
  readonly rootPitch: number;
  readonly rootRoll: number;
  readonly spinePitch: number;
  readonly spineTwist: number;
  readonly spineRoll: number;
  readonly headPitch: number;
  readonly headYaw: number;
  readonly shoulderPitchL: number;
  readonly shoulderRollL: number;
  readonly shoulderYawL: number;
  readonly elbowL: number;
  readonly shoulderPitchR: number;
  readonly shoulderRollR: number;
  readonly shoulderYawR: number;
  readonly elbowR: number;
  readonly hipPitchL: number;
  readonly hipRollL: number;
  readonly kneeL: number;
  readonly hipPitchR: number;
  readonly hipRollR: number;
  readonly kneeR: number;
}

const rest: PoseAngles = {
  pelvisHeightFactor: 1,
  rootPitch: 0,
  rootRoll: 0,
  spinePitch: 0,
  spineTwist: 0,
  spineRoll: 0,
  headPitch: 0,
  headYaw: 0,
  shoulderPitchL: 0,
  shoulderRollL: 8,
  shoulderYawL: 0,
  elbowL: 8,
  shoulderPitchR: 0,
  shoulderRollR: 8,
  shoulderYawR: 0,
  elbowR: 8,
  hipPitchL: 0,
  hipRollL: 2,
  kneeL: 0,
  hipPitchR: 0,
  hipRollR: 2,
  kneeR: 0,
};

const presets: Readonly<Record<string, Partial<PoseAngles>>> = {
  sit: {
    pelvisHeightFactor: 0.56,
    spinePitch: -4,
    shoulderPitchL: 22,
    elbowL: 50,
    shoulderPitchR: 22,
    elbowR: 50,
    hipPitchL: 88,
    hipRollL: 6,
    kneeL: 88,
    hipPitchR: 88,
    hipRollR: 6,
    kneeR: 88,
  },
  walk: {
    pelvisHeightFactor: 0.98,
    spinePitch: 4,
    shoulderPitchL: -22,
    elbowL: 12,
    shoulderPitchR: 24,
    elbowR: 22,
    hipPitchL: 24,
    kneeL: 8,
    hipPitchR: -18,
    kneeR: 28,
  },
  run: {
    pelvisHeightFactor: 0.94,
    spinePitch: 15,
    shoulderPitchL: -44,
    elbowL: 88,
    shoulderPitchR: 48,
    elbowR: 64,
    hipPitchL: 52,
    kneeL: 70,
    hipPitchR: -32,
    kneeR: 62,
  },
  lean: {
    rootRoll: -5,
    spinePitch: -4,
    spineRoll: 3,
    headYaw: 12,
    shoulderPitchL: 26,
    shoulderRollL: 6,
    shoulderYawL: -42,
    elbowL: 96,
    shoulderPitchR: 20,
    shoulderRollR: 4,
    shoulderYawR: 40,
    elbowR: 88,
    hipPitchL: 12,
    hipRollL: -6,
    kneeL: 22,
  },
  holdObject: {
    headPitch: 8,
    shoulderPitchL: 10,
    elbowL: 20,
    shoulderPitchR: 40,
    shoulderRollR: 6,
    elbowR: 58,
  },
  hug: {
    spinePitch: 7,
    headPitch: 6,
    shoulderPitchL: 74,
    shoulderRollL: 6,
    shoulderYawL: -30,
    elbowL: 38,
    shoulderPitchR: 74,
    shoulderRollR: 6,
    shoulderYawR: 30,
    elbowR: 38,
  },
  fight: {
    pelvisHeightFactor: 0.95,
    spinePitch: 10,
    spineTwist: -16,
    headPitch: 4,
    shoulderPitchL: 40,
    shoulderRollL: 12,
    shoulderYawL: -24,
    elbowL: 78,
    shoulderPitchR: 30,
    shoulderRollR: 14,
    shoulderYawR: 14,
    elbowR: 62,
    hipPitchL: 22,
    hipRollL: 8,
    kneeL: 24,
    hipPitchR: -22,
    hipRollR: 8,
    kneeR: 26,
  },
  kneel: {
    pelvisHeightFactor: 0.58,
    spinePitch: 6,
    headPitch: 10,
    shoulderPitchL: 18,
    elbowL: 30,
    shoulderPitchR: 40,
    elbowR: 60,
    hipPitchL: -6,
    kneeL: 96,
    hipPitchR: 88,
    kneeR: 88,
  },
  lieDown: {
    pelvisHeightFactor: 0,
    rootPitch: -90,
    shoulderRollL: 12,
    elbowL: 10,
    shoulderRollR: 12,
    elbowR: 10,
  },
};

/** A pose without anything that the hand added; an unknown name stands. */
export const presetAngles = (pose: string): PoseAngles => ({ ...rest, ...presets[pose] });

const bend = (angle: number): number => clamp(angle, 0, 160);

/** Elbows and knees go one way only; all other angles are turns. */
export const isBend = (name: keyof PoseAdjust): boolean => /Elbow$|Knee$/.test(name);

/** With what the hand added to the pose */
export function adjustedAngles(pose: PoseAngles, adjust: PoseAdjust): PoseAngles {
  const { crouch } = adjust;
  const down = crouch > 0.001 ? crouch : 0;
  const knee = (angle: number, by: number): number => {
    const bent = bend(angle + by);
    return down ? Math.min(160, bent + 120 * down) : bent;
  };
  return {
    pelvisHeightFactor: pose.pelvisHeightFactor * (1 - 0.42 * down),
    rootPitch: pose.rootPitch,
    rootRoll: pose.rootRoll,
    spinePitch: pose.spinePitch + adjust.lean + 25 * down,
    spineTwist: pose.spineTwist + adjust.torsoTwist,
    spineRoll: pose.spineRoll + adjust.sideLean,
    headPitch: pose.headPitch + adjust.headTilt,
    headYaw: pose.headYaw + adjust.headTurn,
    shoulderPitchL: pose.shoulderPitchL + adjust.leftArmRaise,
    shoulderRollL: pose.shoulderRollL + adjust.leftArmOut,
    shoulderYawL: pose.shoulderYawL - adjust.leftArmAcross,
    elbowL: bend(pose.elbowL + adjust.leftElbow),
    shoulderPitchR: pose.shoulderPitchR + adjust.rightArmRaise,
    shoulderRollR: pose.shoulderRollR + adjust.rightArmOut,
    shoulderYawR: pose.shoulderYawR + adjust.rightArmAcross,
    elbowR: bend(pose.elbowR + adjust.rightElbow),
    hipPitchL: pose.hipPitchL + adjust.leftLegRaise + 70 * down,
    hipRollL: pose.hipRollL + adjust.leftLegOut,
    kneeL: knee(pose.kneeL, adjust.leftKnee),
    hipPitchR: pose.hipPitchR + adjust.rightLegRaise + 70 * down,
    hipRollR: pose.hipRollR + adjust.rightLegOut,
    kneeR: knee(pose.kneeR, adjust.rightKnee),
  };
}

/** A moment of walking or running; `phase` goes from 0 to 1 in a stride. The leg that swings forwards bends. */
export function striding(pose: PoseAngles, phase: number, running: boolean): PoseAngles {
  const [sine, cosine] = [Math.sin(2 * Math.PI * phase), Math.cos(2 * Math.PI * phase)];
  const [hip, bias, arm] = running ? [44, 8, 46] : [26, 2, 22];
  const [fold, least] = running ? [70, 14] : [34, 4];
  const [elbow, swing] = running ? [64, 28] : [16, 14];
  const knee = (forwards: number): number => Math.max(4, fold * Math.max(0, forwards) + least);
  return {
    ...pose,
    hipPitchL: sine * hip + bias,
    hipPitchR: -sine * hip + bias,
    kneeL: knee(cosine),
    kneeR: knee(-cosine),
    shoulderPitchL: -sine * arm,
    shoulderPitchR: sine * arm,
    elbowL: elbow + swing * Math.max(0, sine),
    elbowR: elbow + swing * Math.max(0, -sine),
    spineTwist: sine * (running ? 6 : 4),
    pelvisHeightFactor: running ? 0.93 + 0.04 * Math.abs(cosine) : 0.985 + 0.015 * Math.abs(cosine),
  };
}

/** A path carries the person, who walks or runs. */
export const strides = ({ pose, gaitPhase }: Character): boolean =>
  gaitPhase !== undefined && (pose === "walk" || pose === "run");

/** How a person stands just now: the pose, what the hand added, and the step on a path */
export function effectivePoseAngles(character: Character): PoseAngles {
  const { pose, poseAdjust, gaitPhase = 0 } = character;
  const angles = adjustedAngles(presetAngles(pose), poseAdjust);
  return strides(character) ? striding(angles, gaitPhase, pose === "run") : angles;
}
