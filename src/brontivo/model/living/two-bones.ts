import { clamp, degrees, radians } from "../../../base/maths.ts";

/** A point beside a body: how high, and how far forwards */
export interface SidePoint {
  readonly y: number;
  readonly z: number;
}

/**
 * Turns of a limb's two bones about the x axis that bring its end to a point, measured from its root; in degrees.
 * What is beyond reach is reached for. `forwards` says to which side the joint between them bends.
 */
export function reachWithTwo(
  upper: number,
  lower: number,
  { y, z }: SidePoint,
  forwards = true,
): { readonly root: number; readonly bend: number } {
  const way = clamp(Math.hypot(y, z), Math.abs(upper - lower) + 0.001, upper + lower - 0.0005);
  const straight = Math.atan2(-z, -y);
  const open = Math.acos(clamp((upper ** 2 + way ** 2 - lower ** 2) / (2 * upper * way), -1, 1));
  const fold = Math.PI - Math.acos(clamp((upper ** 2 + lower ** 2 - way ** 2) / (2 * upper * lower), -1, 1));
  const side = forwards ? 1 : -1;
  return { root: degrees(straight - side * open), bend: degrees(side * fold) };
}

export interface Step extends SidePoint {
  /** Of the foot, toes down, in degrees */
  readonly pitch: number;
  readonly carries: boolean;
}

/** The angle at which the ground rises ahead of who walks, in radians */
export const slopeOf = ({ gaitRise = 0 }: { readonly gaitRise?: number | undefined }): number =>
  Math.atan(clamp(gaitRise, -0.8, 0.8));

/** The same step on ground that rises */
export const uphill = ({ y, z, pitch }: Pick<Step, "y" | "z" | "pitch">, slope: number) => ({
  y: y + z * Math.sin(slope),
  z: z * Math.cos(slope),
  pitch: pitch - degrees(slope),
});

export interface Gait {
  /** Metres that one cycle of all legs covers */
  readonly stride: number;
  /** Part of the cycle in which a foot carries */
  readonly duty: number;
  /** How high a foot is lifted, in metres */
  readonly lift: number;
  /** From the joint of the foot down to its sole, and forwards to the ball on which it rolls off */
  readonly ankle: number;
  readonly ball: number;
}

const ease = (t: number): number => t * t * (3 - 2 * t);

/**
 * Where the joint of a foot is while its owner moves forwards: the carrying foot stays where it stepped, rolls off
 * over its ball and swings forwards. The cycle begins with the step.
 */
export function footAt(cycle: number, { stride, duty, lift, ankle, ball }: Gait): Step {
  const phase = ((cycle % 1) + 1) % 1;
  const far = (stride * duty) / 2;
  const last = 40;
  const rolled = (flat: number, pitch: number) => {
    const [sin, cos] = [Math.sin(radians(pitch)), Math.cos(radians(pitch))];
    return { z: flat + ball * (1 - cos) + ankle * sin, y: ball * sin + ankle * cos, pitch };
  };
  if (phase < duty) {
    const t = phase / duty;
    const pitch = t < 0.12 ? -14 * (1 - t / 0.12) : t > 0.6 ? last * ease((t - 0.6) / 0.4) : 0;
    const flat = far * (1 - 2 * t);
    return pitch > 0
      ? { ...rolled(flat, pitch), carries: true }
      : { z: flat, y: ankle, pitch, carries: true };
  }
  const t = (phase - duty) / (1 - duty);
  const left = rolled(-far, last);
  const on = ease(t);
  return {
    z: left.z + (far - left.z) * on,
    y: left.y + (ankle - left.y) * on + lift * Math.sin(Math.PI * t) ** 1.2,
    pitch: last + (-14 - last) * ease(Math.min(1, t * 1.3)),
    carries: false,
  };
}
