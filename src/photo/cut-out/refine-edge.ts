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

const hardMask = (alpha: Plane): Plane => alpha.map((value) => (value > 0.5 ? 1 : 0));

/**
 * Of the longer side: what lies further from the mask's edge tells of the colours on its side under any stroke. One
 * that covers a whole head would else leave no hair to know them from.
 */
const deepInside = 1 / 17;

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
  const depth = marks && blurred(hardMask(alpha), w, h, Math.max(w, h) * deepInside);
  const isDeep = (i: number) =>
    depth !== null && Math.abs(depth[i] - 0.5) > 0.47 && Math.abs(alpha[i] - 0.5) > 0.48;

  const isKnown = (i: number) => !band[i] || isDeep(i);
  const reach = Math.max(4, 2 * radius);
  const subject = knownColours(colours, (i) => isKnown(i) && alpha[i] > 0.5, w, h, reach);
  const ground = knownColours(colours, (i) => isKnown(i) && alpha[i] <= 0.5, w, h, reach);
  const guided = guidedPlane(light, alpha, w, h, Math.max(2, Math.round(radius / 2)), 0.001);
  const empty = (): Colours => [new Float32Array(size), new Float32Array(size), new Float32Array(size)];
  const [front, back] = [empty(), empty()];
  const [near, behind, colour] = [newCloud(), newCloud(), [0, 0, 0]];
  const first = plane((i) => {
    if (!band[i]) return alpha[i] > 0.5 ? 1 : 0;
    if (!subject(i, near) || !ground(i, behind)) return unit(guided[i]);
    let apart = 0;
    let along = 0;
    for (let channel = 0; channel < 3; channel++) {
      const [f, b] = [near[channel], behind[channel]];
      colour[channel] = colours[channel][i];
      front[channel][i] = f;
      back[channel][i] = b;
      apart += (f - b) ** 2;
      along += (colour[channel] - b) * (f - b);
    }
    // Colours that are alike say little about which of them a pixel has.
    const sure = unit(apart / 0.05);
    const mixed = unit(along / Math.max(apart, 0.0001));
    const odds = isDeep(i) && alpha[i] < 0.5 ? farOut : often;
    return unit(settled(colour, near, behind, mixed, odds) * sure + unit(guided[i]) * (1 - sure));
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
  const hard = hardMask(alpha);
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

/** The colours around a pixel: their mean, and how they spread (red, red and green, red and blue, green, ...) */
type Cloud = Float64Array;
const newCloud = (): Cloud => new Float64Array(9);
const pairs = [0, 1, 2].flatMap((one) => [0, 1, 2].slice(one).map((other) => [one, other] as const));

/** They change so slowly from place to place that a cell for so many pixels on a side will do. */
const cell = 2;

/**
 * The known colours around each pixel: near ones, or from further away where there are none. In the middle of a wide
 * stroke that may be far: else what it was painted for would stay as it was. False where there are none at all.
 */
function knownColours(
  colours: Colours,
  isKnown: (place: number) => boolean,
  w: number,
  h: number,
  reach: number,
) {
  const [columns, rows] = [Math.ceil(w / cell), Math.ceil(h / cell)];
  /** Their number, sums and products in each cell */
  const sums = Array.from({ length: 10 }, () => new Float32Array(columns * rows));
  const cellOf = (place: number): number =>
    Math.floor(place / w / cell) * columns + Math.floor((place % w) / cell);
  for (let i = 0; i < w * h; i++) {
    if (!isKnown(i)) continue;
    const at = cellOf(i);
    sums[0][at] += 1 / cell ** 2;
    for (let channel = 0; channel < 3; channel++) sums[channel + 1][at] += colours[channel][i] / cell ** 2;
    for (let pair = 0; pair < 6; pair++)
      sums[pair + 4][at] += (colours[pairs[pair][0]][i] * colours[pairs[pair][1]][i]) / cell ** 2;
  }
  const within = (radius: number) => sums.map((plane) => blurred(plane, columns, rows, radius / cell));
  const near = within(reach);
  const far: Plane[][] = [];
  const around = (at: number): readonly Plane[] => {
    if (near[0][at] > nearEnough) return near;
    for (let step = 0, radius = 3 * reach; ; step++, radius *= 3) {
      const planes = (far[step] ??= within(radius));
      if (planes[0][at] >= tooFar || radius > Math.max(w, h)) return planes;
    }
  };
  return (place: number, cloud: Cloud): boolean => {
    const at = cellOf(place);
    const planes = around(at);
    const weight = planes[0][at];
    if (weight < tooFar) return false;
    for (let part = 0; part < 9; part++) cloud[part] = planes[part + 1][at] / weight;
    for (let pair = 0; pair < 6; pair++) cloud[pair + 3] -= cloud[pairs[pair][0]] * cloud[pairs[pair][1]];
    return true;
  };
}

/** Variance that any colour has, by grain and rounding */
const grain = 0.0008;

/** How badly a colour fits a mix of both clouds, `part` of it the subject's */
function misfit(colour: readonly number[], subject: Cloud, ground: Cloud, part: number): number {
  const rest = 1 - part;
  const spread = (at: number) => part * part * subject[at] + rest * rest * ground[at];
  const away = (channel: number) => colour[channel] - part * subject[channel] - rest * ground[channel];
  const [x, y, z] = [away(0), away(1), away(2)];
  const [rr, rg, rb] = [spread(3) + grain, spread(4), spread(5)];
  const [gg, gb, bb] = [spread(6) + grain, spread(7), spread(8) + grain];
  const [a, b, c] = [gg * bb - gb * gb, rb * gb - rg * bb, rg * gb - rb * gg];
  const determinant = Math.max(1e-12, rr * a + rg * b + rb * c);
  const far =
    x * x * a +
    2 * x * y * b +
    2 * x * z * c +
    y * y * (rr * bb - rb * rb) +
    2 * y * z * (rg * rb - rr * gb) +
    z * z * (rr * gg - rg * rg);
  return far / determinant + Math.log(determinant);
}

/** How often a pixel is all subject or all background, for each one in which both meet */
const often = { subject: 20, ground: 4 };
/** The same far outside the mask, where only single hairs are looked for */
const farOut = { subject: 1, ground: 100 };

/**
 * Light hair lies between dark hair and a bright wall, and yet nothing of the wall is in it: a colour that one side has
 * by itself is taken for that side's. `mixed`: how much of it is subject if both meet in it.
 */
function settled(
  colour: readonly number[],
  subject: Cloud,
  ground: Cloud,
  mixed: number,
  odds: typeof often,
): number {
  const between = misfit(colour, subject, ground, mixed);
  const likely = (part: number) =>
    Math.exp(Math.min(80, (between - misfit(colour, subject, ground, part)) / 2));
  const whole = odds.subject * likely(1);
  return (whole + mixed) / (whole + odds.ground * likely(0) + 1);
}

/** How much of each pixel is subject in the end, 0..1 */
export function finishEdge(
  { w, h, matte, band }: EdgeEstimate,
  finish: Omit<EdgeFinish, "decontaminate">,
): Plane {
  const { smooth, feather, contrast, shift } = finish;
  let alpha: Plane = matte.slice();
  if (smooth > 0) {
    const radius = smooth / 18;
    const even = blurred(alpha, w, h, radius);
    // The finest blur reaches over three pixels, and would wipe out single hairs where less is asked for.
    const share = unit((radius / 1.73) * (radius / 1.73 + 1) * 0.5);
    for (let i = 0; i < alpha.length; i++) {
      if (!band[i]) continue;
      const value = alpha[i] + (even[i] - alpha[i]) * share;
      alpha[i] = unit((value - 0.5) * (1 + smooth / 120) + 0.5);
    }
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
