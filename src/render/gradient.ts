import { clamp, radians } from "../base/maths.ts";
import type { Gradient } from "../design/records/index.ts";

/** Plain and unfinished gradients alike: a stop without a place or with an invalid colour is left out. */
export function canvasGradient(
  context: CanvasRenderingContext2D,
  gradient: Gradient,
  x: number,
  y: number,
  width: number,
  height: number,
): CanvasGradient {
  const paint = gradientLine(context, gradient, x, y, width, height);
  const stops = (gradient.stops ?? [])
    .filter(({ offset, color }) => Number.isFinite(offset) && typeof color === "string")
    .sort((a, b) => a.offset - b.offset);
  let added = 0;
  for (const { offset, color } of stops) {
    try {
      paint.addColorStop(clamp(offset, 0, 1), color);
      added += 1;
    } catch {
      // Not a colour: the neighbours fill its place.
    }
  }
  if (!added) {
    paint.addColorStop(0, "#ffffff");
    paint.addColorStop(1, "#000000");
  }
  return paint;
}

function gradientLine(
  context: CanvasRenderingContext2D,
  { type, angle, from, to }: Gradient,
  x: number,
  y: number,
  width: number,
  height: number,
): CanvasGradient {
  const placed = [from?.x, from?.y, to?.x, to?.y].every((value) => Number.isFinite(value));
  if (placed && from && to) {
    const start = { x: x + from.x * width, y: y + from.y * height };
    const end = { x: x + to.x * width, y: y + to.y * height };
    if (type !== "radial") return context.createLinearGradient(start.x, start.y, end.x, end.y);
    const radius = Math.max(1, Math.hypot(end.x - start.x, end.y - start.y));
    return context.createRadialGradient(start.x, start.y, 0, start.x, start.y, radius);
  }
  const centre = { x: x + width / 2, y: y + height / 2 };
  if (type === "radial") {
    const radius = Math.hypot(width, height) / 2;
    return context.createRadialGradient(centre.x, centre.y, 0, centre.x, centre.y, radius);
  }
  const turn = radians(angle ?? 180);
  const half = (Math.abs(width * Math.sin(turn)) + Math.abs(height * Math.cos(turn))) / 2;
  const dx = Math.sin(turn) * half;
  const dy = -Math.cos(turn) * half;
  return context.createLinearGradient(centre.x - dx, centre.y - dy, centre.x + dx, centre.y + dy);
}
