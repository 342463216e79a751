import { clamp, degrees, radians } from "../../../base/maths.ts";
import { type Character, defaultPoseAdjust } from "../records/index.ts";
import { effectivePoseAngles, type PoseAngles } from "./pose-angles.ts";
import type { BodyProportions } from "./proportions.ts";
import { personStride } from "./strides.ts";
import { footAt, type Gait, reachWithTwo, slopeOf, uphill } from "./two-bones.ts";

/** How the legs stand on the ground: turns about the x axis in degrees, and the height of the hips in metres */
export interface Footing {
  readonly hips: number;
  readonly left: Leg;
  readonly right: Leg;
}

export interface Leg {
  readonly hip: number;
  readonly knee: number;
  readonly ankle: number;
}

/** From the ankle forwards to the ball of the foot, as a part of the height */
const ballOf = ({ height }: BodyProportions): number => 0.062 * height;

/**
 * Feet find the ground. Whoever walks leaves the carrying foot where it stepped; whoever rests stands on his soles, or
 * on his toes where a heel is up.
 */
export function footingOf(character: Character, pose: PoseAngles, body: BodyProportions): Footing {
  const { gaitPhase } = character;
  const strides = character.pose === "walk" || character.pose === "run";
  if (gaitPhase !== undefined && strides) {
    const runs = character.pose === "run";
    return striding(gaitPhase, { runs, slope: slopeOf(character) }, pose, body);
  }
  const hips = body.pelvisHeight * pose.pelvisHeightFactor;
  const legs = {
    left: resting(pose.hipPitchL, pose.kneeL, hips, body),
    right: resting(pose.hipPitchR, pose.kneeR, hips, body),
  };
  return { hips: hips - gapBelow(character, body), ...legs };
}

/** `slope` is the angle at which the ground rises ahead, in radians. */
function striding(
  phase: number,
  { runs, slope }: { readonly runs: boolean; readonly slope: number },
  pose: PoseAngles,
  body: BodyProportions,
): Footing {
  const { thigh, shin, ankle, height, pelvisHeight } = body;
  const gait: Gait = {
    stride: personStride(runs),
    duty: runs ? 0.36 : 0.57,
    lift: (runs ? 0.11 : 0.035) * height,
    ankle,
    ball: ballOf(body),
  };
  // A foot steps when its leg has swung furthest forwards.
  const feet = [phase - 0.25, phase + 0.25].map((cycle) => uphill(footAt(cycle, gait), slope));
  const reach = thigh + shin - 0.004 * height;
  let hips = pelvisHeight * pose.pelvisHeightFactor;
  for (const foot of feet)
    hips = Math.min(hips, foot.y + Math.sqrt(Math.max(0.01, reach ** 2 - foot.z ** 2)));
  const [left, right] = feet.map((foot): Leg => {
    const { root, bend } = reachWithTwo(thigh, shin, { y: foot.y - hips, z: foot.z });
    return { hip: root, knee: bend, ankle: foot.pitch - root - bend };
  }) as [Leg, Leg];
  return { hips, left, right };
}

/** How high the ankle of a leg is when the hips are that high */
const ankleHeight = (pitch: number, knee: number, hips: number, { thigh, shin }: BodyProportions): number =>
  hips - thigh * Math.cos(radians(pitch)) - shin * Math.cos(radians(pitch - knee));

function resting(pitch: number, knee: number, hips: number, body: BodyProportions): Leg {
  const lean = knee - pitch;
  const high = ankleHeight(pitch, knee, hips, body) - body.ankle;
  // Somebody who kneels lays the foot down behind; one in the air hangs.
  const sole =
    lean > 68
      ? lean + 70
      : high > 1.2 * ballOf(body)
        ? lean + 18
        : degrees(Math.asin(clamp(high / ballOf(body), 0, 0.85)));
  return { hip: -pitch, knee, ankle: clamp(sole - lean, -45, 75) };
}

/** What the pose itself leaves between its lowest foot or knee and the ground; a foot that was dragged up stays up. */
function gapBelow(character: Character, body: BodyProportions): number {
  const { pose, poseAdjust } = character;
  if (pose === "sit" || pose === "lieDown") return 0;
  const plain = {
    ...character,
    gaitPhase: undefined,
    poseAdjust: { ...defaultPoseAdjust(), crouch: poseAdjust.crouch },
  };
  const angles = effectivePoseAngles(plain);
  const hips = body.pelvisHeight * angles.pelvisHeightFactor;
  const gaps = [
    [angles.hipPitchL, angles.kneeL],
    [angles.hipPitchR, angles.kneeR],
  ].map(([pitch, knee]) => {
    const high = ankleHeight(pitch!, knee!, hips, body) - body.ankle;
    const under = hips - body.thigh * Math.cos(radians(pitch!)) - 0.034 * body.height;
    return Math.min(high > 0 ? Math.max(0, high - 0.85 * ballOf(body)) : high, under);
  });
  return Math.min(...gaps);
}
