import { clamp, hypotenuse } from "../../base/maths.ts";
import { createPassingMap } from "../../base/passing-map.ts";
import type { LocalAdjustment, PixelPicture } from "../../design/records/index.ts";
import { type PackedLocal, type PaintedField, paintStrokes, strokesOf } from "./brush-mask.ts";
import { luminance } from "./colour.ts";
import type { Frame } from "./grade-plan.ts";
import { boxSums } from "./plain-blur.ts";

/** 0 up to `from`, 1 from `to` on, softly in between. */
export function smoothStep(from: number, to: number, value: number): number {
  const t = clamp((value - from) / Math.max(0.000001, to - from), 0, 1);
  return t * t * (3 - 2 * t);
}

/** Fields of masks that were last worked on, by mask and size: a slider of the photo leaves them as they are. */
const kept = createPassingMap<{ readonly shape: string; readonly painted: PaintedField }>(6, 20_000);
/** Larger ones are made anew each time. */
const mostKept = 600_000;

/**
 * How much a local adjustment acts on every pixel, 0..1; not to be written into. Only a sky needs the pixels. With a
 * frame the size is that of a band of rows of a taller picture.
 */
export function buildMaskField(
  local: PackedLocal,
  width: number,
  height: number,
  pixels?: Uint8ClampedArray | null,
  frame: Frame = { top: 0, height },
): Float32Array {
  const weights =
    local.kind === "sky" ? skyField(width, height, frame, pixels) : shapeField(local, width, height, frame);
  return local.invert ? weights.map((weight) => 1 - weight) : weights;
}

function shapeField(local: PackedLocal, width: number, height: number, frame: Frame): Float32Array {
  const key = [local.id, width, height, frame.top, frame.height].join("|");
  const { kind, from, to, centre, radius, feather } = local;
  const shape = JSON.stringify([kind, from, to, centre, radius, feather]);
  const found = kept.get(key);
  const before = found?.shape === shape ? found.painted : undefined;
  if (before && kind !== "brush") return before.weights;
  const strokes = kind === "brush" ? strokesOf(local) : [];
  const weights =
    kind === "brush" ? paintStrokes(strokes, width, height, frame, before) : new Float32Array(width * height);
  if (kind === "linear") fillLinear(local, weights, width, frame);
  else if (kind === "radial") fillRadial(local, weights, width, frame);
  if (weights.length <= mostKept) kept.set(key, { shape, painted: { strokes, weights } });
  return weights;
}

function skyField(
  width: number,
  height: number,
  frame: Frame,
  data: Uint8ClampedArray | null | undefined,
): Float32Array {
  const field = new Float32Array(width * height);
  if (data) skyMask({ data, width, height }, field, frame);
  return field;
}

function eachPlace(
  field: Float32Array,
  width: number,
  frame: Frame,
  weight: (x: number, y: number) => number,
): void {
  for (let i = 0, y = frame.top; i < field.length; y++)
    for (let x = 0; x < width; x++, i++) field[i] = weight(x, y);
}

function fillLinear({ from, to }: LocalAdjustment, field: Float32Array, width: number, frame: Frame): void {
  if (!from || !to) return;
  const [ax, ay] = [from.x * width, from.y * frame.height];
  const [dx, dy] = [to.x * width - ax, to.y * frame.height - ay];
  const length = dx * dx + dy * dy || 1;
  eachPlace(field, width, frame, (x, y) => 1 - smoothStep(0, 1, ((x - ax) * dx + (y - ay) * dy) / length));
}

function fillRadial(local: LocalAdjustment, field: Float32Array, width: number, frame: Frame): void {
  const { centre, radius, feather = 50 } = local;
  if (!centre || !radius) return;
  const [cx, cy] = [centre.x * width, centre.y * frame.height];
  const [rx, ry] = [Math.max(1, radius.x * width), Math.max(1, radius.y * frame.height)];
  const soft = Math.max(0.02, feather / 100);
  eachPlace(
    field,
    width,
    frame,
    (x, y) => 1 - smoothStep(1 - soft, 1, hypotenuse((x - cx) / rx, (y - cy) / ry)),
  );
}

/** Sky weights are whole numbers up to this while they are smoothed. */
const skySteps = 65536;

/** Blue or pale bright pixels, the higher up the surer, smoothed over. */
export function skyMask({ data, width, height }: PixelPicture, field: Float32Array, frame: Frame): void {
  const plane = new Float64Array(field.length);
  for (let row = 0; row < height; row++) {
    const high = 1 - smoothStep(0.3, 0.82, (frame.top + row) / frame.height);
    if (!high) continue;
    for (let i = row * width; i < (row + 1) * width; i++) {
      const r = data[i * 4];
      const g = data[i * 4 + 1];
      const b = data[i * 4 + 2];
      const light = luminance(r, g, b);
      const blue = smoothStep(-6, 28, b - (r + g) / 2) * smoothStep(55, 135, light);
      const spread = Math.max(r, g, b) - Math.min(r, g, b);
      const pale = smoothStep(170, 232, light) * (1 - smoothStep(18, 55, spread)) * 0.9;
      plane[i] = Math.round(Math.max(blue, pale) * high * skySteps);
    }
  }
  const reach = skyReach(width);
  boxSums(plane, width, height, reach);
  boxSums(plane, width, height, reach);
  const whole = skySteps * (2 * reach + 1) ** 4;
  for (let i = 0; i < field.length; i++) field[i] = plane[i] / whole;
}

export const skyReach = (width: number): number => Math.max(2, Math.round(0.01 * width));
