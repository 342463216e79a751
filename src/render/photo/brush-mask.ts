import { loadKernel } from "../../base/wasm-kernel.ts";
import type { Adjustments, LocalAdjustment, LocalStroke } from "../../design/records/index.ts";
import type { Frame } from "./grade-plan.ts";
import bytes from "./mask-kernel.wasm.ts?bytes";

/** What `mask-kernel.wasm.ts` exports */
interface KernelFunctions {
  paintDabs(
    field: number,
    width: number,
    top: number,
    rows: number,
    dabs: number,
    count: number,
    radius: number,
    core: number,
    erase: number,
    near: number,
  ): void;
}

const { functions: kernel, room } = loadKernel<KernelFunctions>(bytes);

/**
 * A stroke as plain numbers, which pass to a worker in no time: its width, 1 when it erases, then x and y of each
 * point, all in fractions of the picture.
 */
export type StrokeNumbers = Float64Array;

/** A mask on its way to a worker */
export interface PackedLocal extends LocalAdjustment {
  readonly painted?: readonly StrokeNumbers[];
}

const packed = new WeakMap<LocalStroke, StrokeNumbers>();

export function packStroke(stroke: LocalStroke): StrokeNumbers {
  const known = packed.get(stroke);
  if (known) return known;
  const numbers = new Float64Array(2 + 2 * stroke.points.length);
  numbers[0] = stroke.size;
  numbers[1] = stroke.erase ? 1 : 0;
  for (const [place, { x, y }] of stroke.points.entries()) numbers.set([x, y], 2 + 2 * place);
  packed.set(stroke, numbers);
  return numbers;
}

export const strokesOf = ({ painted, strokes = [] }: PackedLocal): readonly StrokeNumbers[] =>
  painted ?? strokes.map(packStroke);

/** The same adjustments, with painted masks as numbers */
export function packMasks(adjustments: Adjustments): Adjustments {
  if (!adjustments.locals?.some(({ strokes }) => strokes)) return adjustments;
  const locals = adjustments.locals.map((local): PackedLocal => {
    const { strokes, ...others } = local;
    return strokes ? { ...others, painted: strokesOf(local) } : local;
  });
  return { ...adjustments, locals };
}

/** Weights 0..1 of strokes, a pixel each */
export interface PaintedField {
  readonly strokes: readonly StrokeNumbers[];
  readonly weights: Float32Array;
}

/** Dabs that are painted at a time: only the rows that they touch are gone through. */
const dabsAtOnce = 64;

/** Paints the strokes, or what they have more than those that are painted already. */
export function paintStrokes(
  strokes: readonly StrokeNumbers[],
  width: number,
  height: number,
  frame: Frame,
  before?: PaintedField,
): Float32Array {
  const begun = before && continues(before.strokes, strokes) ? before : undefined;
  if (
    begun &&
    strokes.length === begun.strokes.length &&
    strokes.at(-1)?.length === begun.strokes.at(-1)?.length
  )
    return begun.weights;
  const first = Math.max(0, (begun?.strokes.length ?? 0) - 1);
  const size = width * height;
  const { addresses, buffer } = room([4 * size + 16, 4 * width + 32, 8 * dabsAtOnce]);
  const [target, near, dabs] = addresses as [number, number, number];
  const field = new Float32Array(buffer, target, size);
  const places = new Float32Array(buffer, dabs, 2 * dabsAtOnce);
  if (begun) field.set(begun.weights);
  else field.fill(0);
  for (const [place, stroke] of strokes.slice(first).entries()) {
    const radius = Math.max(1, (stroke[0]! * width) / 2);
    const paint = (count: number, highest: number, lowest: number) => {
      const top = Math.max(0, Math.ceil(highest - radius) - frame.top);
      const rows = Math.min(height, Math.floor(lowest + radius) - frame.top + 1) - top;
      if (rows <= 0) return;
      const row = target + 4 * width * top;
      const [core, erase] = [0.45 * radius, stroke[1]!];
      kernel.paintDabs(row, width, frame.top + top, rows, dabs, count, radius, core, erase, near);
    };
    const known = place === 0 ? (begun?.strokes[first]?.length ?? 0) : 0;
    eachDab(stroke, Math.max(2, known), radius, width, frame.height, places, paint);
  }
  return field.slice();
}

/** From one point to the next in steps that leave no gaps; `from` is where in the stroke's numbers the new points begin. */
function eachDab(
  stroke: StrokeNumbers,
  from: number,
  radius: number,
  width: number,
  height: number,
  places: Float32Array,
  paint: (count: number, highest: number, lowest: number) => void,
): void {
  let count = 0;
  let [highest, lowest] = [Infinity, -Infinity];
  const flush = () => {
    if (count) paint(count, highest, lowest);
    count = 0;
    [highest, lowest] = [Infinity, -Infinity];
  };
  const dab = (x: number, y: number) => {
    places[2 * count] = x;
    places[2 * count + 1] = y;
    count += 1;
    highest = Math.min(highest, y);
    lowest = Math.max(lowest, y);
    if (count === dabsAtOnce) flush();
  };
  for (let at = from; at < stroke.length; at += 2) {
    const [x, y] = [stroke[at]! * width, stroke[at + 1]! * height];
    if (at === 2) dab(x, y);
    else {
      const [dx, dy] = [x - stroke[at - 2]! * width, y - stroke[at - 1]! * height];
      const steps = Math.max(1, Math.ceil(Math.hypot(dx, dy) / (0.3 * radius)));
      for (let step = steps - 1; step >= 0; step--) dab(x - (dx * step) / steps, y - (dy * step) / steps);
    }
  }
  flush();
}

/** Whether the strokes are the same as before, but for points and strokes at their end */
function continues(before: readonly StrokeNumbers[], now: readonly StrokeNumbers[]): boolean {
  const last = before.length - 1;
  return before.every((stroke, place) => {
    const next = now[place];
    if (stroke === next) return true;
    if (!next || next.length < stroke.length || (place < last && next.length > stroke.length)) return false;
    return stroke.every((value, at) => value === next[at]);
  });
}
