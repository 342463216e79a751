import { clamp } from "../../base/maths.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { boxBlur } from "../../render/effects/box-blur.ts";
import { guidedPlane } from "../../render/effects/guided-filter.ts";

/** Which part of a mask's edge is worked out anew, in pixels */
export interface EdgeSearch {
  readonly radius: number;
  /** Reaches further where there is much detail */
  readonly smart: boolean;
}

/** 0..100 where nothing else is said */
export interface EdgeFinish {
  readonly smooth: number;
  /** Pixels */
  readonly feather: number;
  readonly contrast: number;
  /** -100..100: outwards when positive */
  readonly shift: number;
  readonly decontaminate: number;
}

export type EdgeSettings = EdgeSearch & EdgeFinish;

export const edgeDefaults: EdgeSettings = {
  radius: 8,
  smart: true,
  smooth: 10,
  feather: 0,
  contrast: 0,
  shift: 0,
  decontaminate: 0,
};

/** What was painted on a pixel: it belongs to the edge, or stays as the mask has it. */
export const edgeMarks = { refine: 1, keep: 2 } as const;

type Plane = Float32Array;
type Colours = readonly [Plane, Plane, Plane];

/** What the picture says about its edge, before any finish */
export interface EdgeEstimate {
  readonly w: number;
  readonly h: number;
  /** How much of each pixel is subject, 0..1 */
  readonly matte: Plane;
  /** 1 where that was worked out from colours */
  readonly band: Uint8Array;
  /** The colours of subject and background that meet there, 0..1 */
  readonly front: Colours;
  readonly back: Colours;
}

/** Three box blurs come close to a soft one. */
const blurred = (plane: Plane, w: number, h: number, radius: number): Plane =>
  radius < 0.5 ? plane.slice() : boxBlur(plane.slice(), w, h, Math.max(1, Math.round(radius / 1.73)), 3);

const unit = (value: number): number => clamp(value, 0, 1);

/** A subject weighs at least this much in its surroundings, else its colour is looked for further away. */
const nearEnough = 0.02;
const tooFar = 0.002;

/** `alpha`: the mask so far, 0..1. `marks`: what was painted on it. */
export function estimateEdge(
  { data, width: w, height: h }: PixelPicture,
  alpha: Plane,
  marks: Uint8Array | null,
  search: EdgeSearch,
): EdgeEstimate {
  const size = w * h;
  const plane = (value: (place: number) => number): Plane => {
    const made = new Float32Array(size);
    for (let i = 0; i < size; i++) made[i] = value(i);
    return made;
  };
  const colours: Colours = [
    plane((i) => data[4 * i] / 255),
    plane((i) => data[4 * i + 1] / 255),
    plane((i) => data[4 * i + 2] / 255),
  ];
  const light = plane((i) => 0.299 * colours[0][i] + 0.587 * colours[1][i] + 0.114 * colours[2][i]);
  const radius = Math.max(1, search.radius);
  const band = findBand(alpha, light, w, h, radius, search.smart);
  if (marks) for (let i = 0; i < size; i++) if (marks[i]) band[i] = marks[i] === edgeMarks.refine ? 1 : 0;

  const reach = Math.max(4, 2 * radius);
  const subject = knownColours(
    colours,
    plane((i) => (!band[i] && alpha[i] > 0.5 ? 1 : 0)),
    w,
    h,
    reach,
  );
  const ground = knownColours(
    colours,
    plane((i) => (!band[i] && alpha[i] <= 0.5 ? 1 : 0)),
    w,
    h,
    reach,
  );
  const guided = guidedPlane(light, alpha, w, h, Math.max(2, Math.round(radius / 2)), 0.001);
  const empty = (): Colours => [new Float32Array(size), new Float32Array(size), new Float32Array(size)];
  const [front, back] = [empty(), empty()];
  const first = plane((i) => {
    if (!band[i]) return alpha[i] > 0.5 ? 1 : 0;
    const near = subject(i);
    const behind = ground(i);
    if (near[0][i] < tooFar || behind[0][i] < tooFar) return unit(guided[i]);
    let apart = 0;
    let along = 0;
    for (let channel = 0; channel < 3; channel++) {
      const f = near[channel + 1][i] / near[0][i];
      const b = behind[channel + 1][i] / behind[0][i];
      front[channel][i] = f;
      back[channel][i] = b;
      apart += (f - b) ** 2;
      along += (colours[channel][i] - b) * (f - b);
    }
    // Colours that are alike say little about which of them a pixel has.
    const sure = unit(apart / 0.05);
    return unit(unit(along / Math.max(apart, 0.0001)) * sure + unit(guided[i]) * (1 - sure));
  });
  const clean = guidedPlane(light, first, w, h, 1, 0.0002);
  return { w, h, matte: plane((i) => (band[i] ? unit(clean[i]) : first[i])), band, front, back };
}

function findBand(
  alpha: Plane,
  light: Plane,
  w: number,
  h: number,
  radius: number,
  smart: boolean,
): Uint8Array {
  const hard = alpha.map((value) => (value > 0.5 ? 1 : 0));
  const soft = blurred(hard, w, h, radius);
  const band = new Uint8Array(w * h);
  for (let i = 0; i < band.length; i++)
    if ((soft[i] > 0.03 && soft[i] < 0.97) || (alpha[i] > 0.02 && alpha[i] < 0.98)) band[i] = 1;
  if (!smart) return band;
  const wide = blurred(hard, w, h, 2.5 * radius);
  const around = Math.max(2, radius / 2);
  const mean = boxBlur(light.slice(), w, h, around, 1);
  const square = boxBlur(
    light.map((value) => value * value),
    w,
    h,
    around,
    1,
  );
  for (let i = 0; i < band.length; i++) {
    const detail = Math.sqrt(Math.max(0, square[i] - mean[i] * mean[i]));
    if (wide[i] > 0.02 && wide[i] < 0.98 && detail > 0.06) band[i] = 1;
  }
  return band;
}

/**
 * The known colours around each pixel with their weight first: near ones, or from further away where there are none.
 * In the middle of a wide stroke that may be far: else what it was painted for would stay as it was.
 */
function knownColours(colours: Colours, known: Plane, w: number, h: number, reach: number) {
  const within = (radius: number) => [
    blurred(known, w, h, radius),
    ...colours.map((plane) =>
      blurred(
        plane.map((value, i) => value * known[i]),
        w,
        h,
        radius,
      ),
    ),
  ];
  const near = within(reach);
  const far: Plane[][] = [];
  return (place: number): readonly Plane[] => {
    if (near[0][place] > nearEnough) return near;
    for (let step = 0, radius = 3 * reach; ; step++, radius *= 3) {
      const planes = (far[step] ??= within(radius));
      if (planes[0][place] >= tooFar || radius > Math.max(w, h)) return planes;
    }
  };
}

/** How much of each pixel is subject in the end, 0..1 */
export function finishEdge(
  { w, h, matte, band }: EdgeEstimate,
  finish: Omit<EdgeFinish, "decontaminate">,
): Plane {
  const { smooth, feather, contrast, shift } = finish;
  let alpha: Plane = matte.slice();
  if (smooth > 0) {
    const even = blurred(alpha, w, h, smooth / 18);
    for (let i = 0; i < alpha.length; i++)
      if (band[i]) alpha[i] = unit((even[i] - 0.5) * (1 + smooth / 120) + 0.5);
  }
  if (feather > 0) alpha = blurred(alpha, w, h, feather);
  const steep = 1 + (contrast / 100) * 9;
  const moved = (Math.abs(shift) / 100) * 0.95;
  const low = shift < 0 ? moved : 0;
  const high = shift > 0 ? 1 - moved : 1;
  for (let i = 0; i < alpha.length; i++) {
    if (contrast > 0) alpha[i] = unit((alpha[i] - 0.5) * steep + 0.5);
    if (shift) alpha[i] = unit((alpha[i] - low) / Math.max(0.01, high - low));
  }
  return alpha;
}

/** Is the old background still to be seen in a pixel of this alpha? */
export const isMixed = (alpha: number): boolean => alpha > 0.01 && alpha < 0.99;

/** A channel of a half-covered pixel without the background's share, all 0..1. `strength`: 0..1 */
export function cleaned(value: number, alpha: number, front: number, back: number, strength: number): number {
  const own = unit((value - (1 - alpha) * back) / Math.max(alpha, 0.15));
  return value * (1 - strength) + (own * alpha + front * (1 - alpha)) * strength;
}
