import { borderTrimap, grabCutSegment, label } from "./segment.ts";
import { standingOut } from "./standing-out.ts";

/** Share of the border that may stand out while it is still taken for background as a whole */
const mostCutOff = 0.16;
/** How far above the level a pixel of the border has to stand out to be the subject's; less where feet and bodies end */
const surelyCutOff = { sides: 1.3, bottom: 1.15 };
/** What speaks for the subject, at most, where colours alone don't tell: the cost of a colour that fits 400 times worse */
const strongest = 6;

/**
 * Finds the subject of a small picture (RGBA). Answers 1 for its pixels. The search starts from the border as background
 * and, where the border cuts the subject off, from what stands out.
 */
export function findSubject(data: Uint8ClampedArray, w: number, h: number): Uint8Array {
  const border = borderTrimap(w, h);
  const stands = standingOut(data, w, h);
  const { level, low, high } = divide(stands);
  let size = 0;
  let cutOff = 0;
  for (let i = 0; i < border.length; i++) {
    if (border[i] !== label.background) continue;
    size++;
    if (stands[i] >= level) cutOff++;
  }
  // Where little is cut off or hardly anything stands out, the border alone is the better start.
  const isCutOff = cutOff >= mostCutOff * size && low < high / 2;

  // What is cut off would else teach the background the subject's colours.
  const bottom = w * (h - Math.max(1, Math.round(0.03 * h)));
  const guess = border.map((known, i) => {
    if (known !== label.background) return stands[i] < level / 2 ? label.maybeBackground : known;
    const needed = level * (i < bottom ? surelyCutOff.sides : surelyCutOff.bottom);
    return stands[i] < needed ? known : label.maybeSubject;
  });
  const lean = stands.map((value) => strongest * Math.max(0, (value - 1.15 * level) / (1 - level)));
  const found = isCutOff ? grabCutSegment(data, w, h, guess, lean) : grabCutSegment(data, w, h, border);
  // An empty picture helps nobody: better what stands out, however little.
  const isFound = found.reduce((sum, each) => sum + each, 0) > 0.001 * found.length;
  return isFound || isCutOff || !(high > low) ? found : grabCutSegment(data, w, h, guess, lean);
}

/** The level that divides values of 0..1 best into low and high ones, and the means of both */
function divide(values: Float32Array): { level: number; low: number; high: number } {
  const steps = 256;
  const counts = new Uint32Array(steps);
  const sums = new Float64Array(steps);
  for (const value of values) {
    const step = Math.min(steps - 1, Math.floor(value * steps));
    counts[step]++;
    sums[step] += value;
  }
  const total = sums.reduce((sum, value) => sum + value, 0);
  let best = { level: 0.5, low: 0, high: 0 };
  let widest = 0;
  let below = 0;
  let sum = 0;
  for (let step = 0; step < steps - 1; step++) {
    below += counts[step];
    sum += sums[step];
    const above = values.length - below;
    if (!below || !above) continue;
    const [low, high] = [sum / below, (total - sum) / above];
    const width = below * above * (high - low) ** 2;
    if (width <= widest) continue;
    widest = width;
    best = { level: (step + 1) / steps, low, high };
  }
  return best;
}
