import { linearToSrgb, srgbToLinear } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import { type PrintCondition, printConditions } from "./conditions.ts";

export type Triple = [number, number, number];
/** Ink amounts 0..1, as they stand in a print file */
export type Inks = [c: number, m: number, y: number, k: number];

/** How a condition turns ink into light. All light is linear, 0..1. */
export interface PrintModel {
  /** The eight ways in which three solid inks can lie over each other; bit 1 is cyan, 2 magenta, 4 yellow */
  readonly primaries: readonly Triple[];
  /** What solid black leaves of the light below it */
  readonly kRatio: Triple;
  readonly gain: number;
  readonly tac: number;
  readonly gcr: number;
}

const models = new Map<string, PrintModel>();

export function printModel(condition: PrintCondition): PrintModel {
  const known = models.get(condition.id);
  if (known) return known;
  const { paper, solids, gain, tac, gcr } = condition;
  const { c, m, mc, y, cy, my, cmy, k } = solids;
  const primaries = [paper, c, m, mc, y, cy, my, cmy].map(linear);
  const black = linear(k);
  const kRatio = black.map((light, channel) => light / primaries[0][channel]) as Triple;
  const model = { primaries, kRatio, gain, tac, gcr };
  models.set(condition.id, model);
  return model;
}

const linear = (bytes: readonly number[]): Triple => bytes.map((byte) => srgbToLinear(byte / 255)) as Triple;

/** The share of the paper that a dot covers once it has spread. */
export function coverage(amount: number, gain: number): number {
  if (amount <= 0) return 0;
  if (amount >= 1) return 1;
  return amount + gain * 4 * amount * (1 - amount) * (1 - 0.35 * amount);
}

/** The light that comes back from the paper: each overprint by the share that it covers, then black over all. */
export function printedLinear(model: PrintModel, inks: Readonly<Inks>): Triple {
  const { primaries, gain, kRatio } = model;
  const c = coverage(inks[0], gain);
  const m = coverage(inks[1], gain);
  const y = coverage(inks[2], gain);
  const k = coverage(inks[3], gain * 0.8);
  let [red, green, blue] = [0, 0, 0];
  for (let index = 0; index < 8; index++) {
    const share = (index & 1 ? c : 1 - c) * (index & 2 ? m : 1 - m) * (index & 4 ? y : 1 - y);
    if (share === 0) continue;
    const primary = primaries[index];
    red += share * primary[0];
    green += share * primary[1];
    blue += share * primary[2];
  }
  return [red * (1 - k + k * kRatio[0]), green * (1 - k + k * kRatio[1]), blue * (1 - k + k * kRatio[2])];
}

/** How these inks look on the paper, as sRGB bytes. */
export function cmykToRgb(cmyk: Readonly<Inks>, condition: PrintCondition = printConditions[0]): Triple {
  return printedLinear(printModel(condition), cmyk).map((light) =>
    clamp(Math.round(255 * linearToSrgb(Math.max(0, light))), 0, 255),
  ) as Triple;
}
