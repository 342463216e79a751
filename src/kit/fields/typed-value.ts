import { clamp } from "../../base/maths.ts";
import { readSum } from "../feel/sum.ts";

interface Scale {
  readonly min: number;
  readonly max: number;
  readonly step: number;
  /** The read-out of a value; it may count in other units, and round */
  readonly format: (value: number) => string;
}

/**
 * The value whose read-out is the number that was typed. A read-out may show 0.5 as "50%" or 3 as "1:8", so it is
 * read backwards: as a straight scale first, then by halving. Null when nothing fits.
 */
export function typedValue(text: string, scale: Scale): number | null {
  const { min, max, step, format } = scale;
  const wanted = readSum(text);
  const shown = (value: number) => readSum(format(value));
  const [low, high] = [shown(min), shown(max)];
  if (wanted === null || low === null || high === null || low === high) return null;
  const onStep = (value: number) =>
    clamp(Number((min + Math.round((value - min) / step) * step).toPrecision(12)), min, max);
  const direct = onStep(min + ((wanted - low) / (high - low)) * (max - min));
  const inside = clamp(wanted, Math.min(low, high), Math.max(low, high));
  if (shown(direct) === inside) return direct;

  let [from, to] = [0, Math.round((max - min) / step)];
  while (from < to) {
    const middle = Math.floor((from + to) / 2);
    const there = shown(onStep(min + middle * step));
    if (there === null) return direct;
    if (high > low ? there < wanted : there > wanted) from = middle + 1;
    else to = middle;
  }
  const distance = (value: number) => Math.abs((shown(value) ?? Number.POSITIVE_INFINITY) - wanted);
  const [below, above] = [onStep(min + (from - 1) * step), onStep(min + from * step)];
  return distance(below) < distance(above) ? below : above;
}
