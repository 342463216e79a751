import { clamp, hypotenuse } from "../../base/maths.ts";
import type { LocalAdjustment, LocalStroke, PixelPicture } from "../../design/records/index.ts";
import { luminance } from "./colour.ts";
import type { Frame } from "./grade-plan.ts";
import { boxSums } from "./plain-blur.ts";

/** 0 up to `from`, 1 from `to` on, softly in between. */
export function smoothStep(from: number, to: number, value: number): number {
  const t = clamp((value - from) / Math.max(0.000001, to - from), 0, 1);
  return t * t * (3 - 2 * t);
}

/**
 * How much a local adjustment acts on every pixel, 0..1. Only a sky needs the pixels. With a frame the size is
 * that of a band of rows of a taller picture.
 */
export function buildMaskField(
  local: LocalAdjustment,
  width: number,
  height: number,
  pixels?: Uint8ClampedArray | null,
  frame: Frame = { top: 0, height },
): Float32Array {
  const field = new Float32Array(width * height);
  if (local.kind === "sky" && pixels) skyMask({ data: pixels, width, height }, field, frame);
  else if (local.kind === "linear") fillLinear(local, field, width, frame);
  else if (local.kind === "radial") fillRadial(local, field, width, frame);
  else if (local.kind === "brush")
    for (const stroke of local.strokes ?? []) paintStroke(stroke, field, width, height, frame);
  if (local.invert) for (let i = 0; i < field.length; i++) field[i] = 1 - field[i];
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

function paintStroke(
  stroke: LocalStroke,
  field: Float32Array,
  width: number,
  height: number,
  frame: Frame,
): void {
  const radius = Math.max(1, (stroke.size * width) / 2);
  const core = 0.45 * radius;
  stroke.points.forEach((point, index) => {
    const before = stroke.points[Math.max(0, index - 1)];
    const [ax, ay] = [before.x * width, before.y * frame.height];
    const [dx, dy] = [point.x * width - ax, point.y * frame.height - ay];
    const steps = Math.max(1, Math.ceil(Math.hypot(dx, dy) / (0.3 * radius)));
    for (let step = 0; step <= steps; step++) dab(ax + (dx * step) / steps, ay + (dy * step) / steps);
  });

  function dab(cx: number, cy: number): void {
    const bottom = Math.min(height - 1, Math.floor(cy + radius) - frame.top);
    for (let row = Math.max(0, Math.ceil(cy - radius) - frame.top); row <= bottom; row++) {
      const y = row + frame.top;
      const right = Math.min(width - 1, Math.floor(cx + radius));
      for (let x = Math.max(0, Math.ceil(cx - radius)); x <= right; x++) {
        const distance = hypotenuse(x - cx, y - cy);
        if (distance > radius) continue;
        const weight = distance <= core ? 1 : 1 - smoothStep(core, radius, distance);
        const at = row * width + x;
        field[at] = stroke.erase ? Math.min(field[at], 1 - weight) : Math.max(field[at], weight);
      }
    }
  }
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
