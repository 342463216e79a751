import { lerp } from "../../../base/maths.ts";
import { buildFactor, type Character } from "../records/index.ts";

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
