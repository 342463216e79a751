import { linearToLab, srgbToLinear } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import type { PrintCondition } from "./conditions.ts";
import {
  cmykToRgb,
  type Inks,
  type PrintModel,
  printedLinear,
  printModel,
  type Triple,
} from "./print-model.ts";

export interface Separation {
  readonly cmyk: Inks;
  /** How the inks look on the paper, as sRGB bytes */
  readonly printed: Triple;
  readonly inGamut: boolean;
}

/** Farther off than this, in L*a*b*, a print looks like another colour. */
const visibleDifference = 4;

/**
 * The inks that print a colour. The screen's white becomes the bare paper, and what is darker than the press can
 * print becomes its deepest black. Black takes over a share of the grey in a colour; all four are solved on the
 * press model, so greys stay grey and colours beyond reach end at the nearest that prints.
 */
export function separateRgb(rgb: readonly number[], condition: PrintCondition): Separation {
  const model = printModel(condition);
  const target = targetLab(rgb, model);
  const cmyk = withinLimit(solveInks(model, target, blackFor(rgb, model.gcr)), model.tac);
  return {
    cmyk,
    printed: cmykToRgb(cmyk, condition),
    inGamut: distance(printedLab(model, cmyk), target) <= visibleDifference,
  };
}

/** Black replaces that share of the grey, and more and more of it towards the depths, where ink is dearest. */
function blackFor(rgb: readonly number[], gcr: number): number {
  const grey = 1 - Math.max(...rgb) / 255;
  return grey * (gcr + (0.95 - gcr) * grey ** 3);
}

/** L*a*b* as the eye sees it on this paper, whose bare white is white. */
function printedLab(model: PrintModel, inks: Readonly<Inks>): Triple {
  const [paper] = model.primaries;
  const [r, g, b] = printedLinear(model, inks);
  return linearToLab(r / paper[0], g / paper[1], b / paper[2]);
}

const distance = (one: Triple, other: Triple): number =>
  Math.hypot(one[0] - other[0], one[1] - other[1], one[2] - other[2]);

const deepestBlack: Readonly<Inks> = [0.8, 0.8, 0.8, 0.95];
const deepestLight = new WeakMap<PrintModel, number>();

function targetLab(rgb: readonly number[], model: PrintModel): Triple {
  const [r, g, b] = rgb.map((byte) => srgbToLinear(byte / 255));
  let deepest = deepestLight.get(model);
  if (deepest === undefined) {
    deepest = brightness(printedLinear(model, deepestBlack).map((light, i) => light / model.primaries[0][i]));
    deepestLight.set(model, deepest);
  }
  const lift = Math.max(0, deepest - brightness([r, g, b]));
  return linearToLab(r + lift, g + lift, b + lift);
}

const brightness = ([r, g, b]: readonly number[]): number => 0.2126 * r + 0.7152 * g + 0.0722 * b;

/** What pulls the solution besides the colour itself, in L*a*b* units for all of an ink */
const blackWish = 2;
const inkLimit = 300;

/**
 * Least squares over the four inks: first the colour, then not too much ink, and where both leave a choice, the
 * wished black. So black gives way only as far as depth and ink limit ask, and neighbours never part.
 */
function solveInks(model: PrintModel, target: Triple, wishedBlack: number): Inks {
  const first = solveFrom([0.8, 0.8, 0.8, wishedBlack], model, target, wishedBlack);
  // Near the ink limit there may be two answers, one with much black and one with little.
  if (first.inks[0] + first.inks[1] + first.inks[2] + first.inks[3] < 0.7 * model.tac) return first.inks;
  const second = solveFrom([0.4, 0.4, 0.4, 0], model, target, wishedBlack);
  return second.error < first.error ? second.inks : first.inks;
}

function solveFrom(
  start: Inks,
  model: PrintModel,
  target: Triple,
  wishedBlack: number,
): { inks: Inks; error: number } {
  const misses = (inks: Readonly<Inks>): number[] => {
    const lab = printedLab(model, inks);
    const total = inks[0] + inks[1] + inks[2] + inks[3];
    return [
      lab[0] - target[0],
      lab[1] - target[1],
      lab[2] - target[2],
      blackWish * (inks[3] - wishedBlack),
      inkLimit * Math.max(0, total - model.tac),
    ];
  };
  let inks = start;
  let missed = misses(inks);
  let error = sumOfSquares(missed);
  let damping = 1e-2;
  for (let round = 0; round < 40 && damping < 1e6; round++) {
    const slopes = inks.map((ink, index) => {
      const moved = ink > 0.5 ? ink - 1e-4 : ink + 1e-4;
      const there = misses(inks.with(index, moved) as Inks);
      return there.map((value, row) => (value - missed[row]) / (moved - ink));
    });
    const next = step(inks, slopes, missed, damping);
    const nextMissed = misses(next);
    const nextError = sumOfSquares(nextMissed);
    if (nextError >= error) {
      damping *= 10;
      continue;
    }
    const settled = error - nextError < 1e-4;
    [inks, missed, error] = [next, nextMissed, nextError];
    damping /= 10;
    if (settled) break;
  }
  return { inks, error };
}

const sumOfSquares = (values: readonly number[]): number =>
  values.reduce((sum, value) => sum + value * value, 0);

/** An ink that is at its end and would go further stays there. */
function step(inks: Inks, slopes: readonly number[][], missed: readonly number[], damping: number): Inks {
  const dot = (a: readonly number[], b: readonly number[]) =>
    a.reduce((sum, value, i) => sum + value * b[i], 0);
  const pull = slopes.map((slope) => -dot(slope, missed));
  const free = [0, 1, 2, 3].filter((index) => (pull[index] > 0 ? inks[index] < 1 : inks[index] > 0));
  const rows = free.map((row) => [
    ...free.map((column) => dot(slopes[row], slopes[column]) * (row === column ? 1 + damping : 1)),
    pull[row],
  ]);
  const change = solveEquations(rows);
  const next = [...inks] as Inks;
  free.forEach((index, place) => {
    next[index] = clamp(inks[index] + change[place], 0, 1);
  });
  return next;
}

/** Elimination; each row holds its factors and, last, its result. The damped matrix needs no pivoting. */
function solveEquations(rows: number[][]): number[] {
  const count = rows.length;
  for (let pivot = 0; pivot < count; pivot++)
    for (let row = pivot + 1; row < count; row++) {
      const factor = rows[row][pivot] / (rows[pivot][pivot] || 1e-12);
      for (let column = pivot; column <= count; column++) rows[row][column] -= factor * rows[pivot][column];
    }
  const result = new Array<number>(count).fill(0);
  for (let row = count - 1; row >= 0; row--) {
    let rest = rows[row][count];
    for (let column = row + 1; column < count; column++) rest -= rows[row][column] * result[column];
    result[row] = rest / (rows[row][row] || 1e-12);
  }
  return result;
}

/** Three decimals; close to the limit they are cut, so that the sum never passes it. */
function withinLimit([c, m, y, k]: Inks, limit: number): Inks {
  const colours = c + m + y;
  const scale = Math.min(1, (limit - k) / Math.max(1e-9, colours));
  const half = colours + k > limit - 0.002 ? 0 : 0.5;
  const short = (value: number) => Math.floor(value * 1000 + half) / 1000;
  return [short(c * scale), short(m * scale), short(y * scale), short(k)];
}
