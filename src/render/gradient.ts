import { clamp, radians } from "../base/maths.ts";
import type { Gradient, Point } from "../design/records/index.ts";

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
  gradient: Gradient,
  x: number,
  y: number,
  width: number,
  height: number,
): CanvasGradient {
  const { from, to } = gradientEnds(gradient, width, height);
  const [startX, startY] = [x + from.x * width, y + from.y * height];
  const [endX, endY] = [x + to.x * width, y + to.y * height];
  if (gradient.type !== "radial") return context.createLinearGradient(startX, startY, endX, endY);
  const reach = Math.hypot(endX - startX, endY - startY);
  return context.createRadialGradient(startX, startY, 0, startX, startY, Math.max(1, reach));
}

/** Where the first and the last colour lie, in fractions of the box; a radial gradient starts at its middle. */
export function gradientEnds(
  { type, angle, from, to }: Gradient,
  width: number,
  height: number,
): { from: Point; to: Point } {
  const placed = [from?.x, from?.y, to?.x, to?.y].every((value) => Number.isFinite(value));
  if (placed && from && to) return { from, to };
  if (type === "radial") return { from: { x: 0.5, y: 0.5 }, to: { x: 1, y: 1 } };
  const turn = radians(angle ?? 180);
  const half = (Math.abs(width * Math.sin(turn)) + Math.abs(height * Math.cos(turn))) / 2;
  const dx = (Math.sin(turn) * half) / width;
  const dy = (-Math.cos(turn) * half) / height;
  return { from: { x: 0.5 - dx, y: 0.5 - dy }, to: { x: 0.5 + dx, y: 0.5 + dy } };
}
