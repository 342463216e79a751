import { clamp, radians } from "../base/maths.ts";
import { moveGradient } from "../design/fill-gradient.ts";
import type { Gradient, Point } from "../design/records/index.ts";
import { newPath } from "./canvas.ts";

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
  const reach = Math.max(1, Math.hypot(endX - startX, endY - startY));
  const { x: inX, y: inY } = gradient.focus ?? from;
  return context.createRadialGradient(x + inX * width, y + inY * height, 0, startX, startY, reach);
}

/**
 * Fills an outline in a box from 0, 0 to its width and height. No canvas has gradients with ellipses: there the
 * canvas is stretched until they are circles, and the outline shrunk by as much.
 */
export function fillOutline(
  context: CanvasRenderingContext2D,
  outline: Path2D,
  paint: string | Gradient,
  width: number,
  height: number,
  rule: CanvasFillRule = "nonzero",
): void {
  const stretch = typeof paint === "string" ? null : stretchOf(paint, width, height);
  if (typeof paint === "string" || !stretch) {
    context.fillStyle =
      typeof paint === "string" ? paint : canvasGradient(context, paint, 0, 0, width, height);
    context.fill(outline, rule);
    return;
  }
  const back = stretch.inverse();
  const shrunk = newPath(context);
  shrunk.addPath(outline, back);
  const place = ({ x, y }: Point): Point => back.transformPoint({ x: x * width, y: y * height });
  context.save();
  const { a, b, c, d, e, f } = stretch;
  context.transform(a, b, c, d, e, f);
  context.fillStyle = canvasGradient(context, moveGradient(paint, place), 0, 0, 1, 1);
  context.fill(shrunk, rule);
  context.restore();
}

/** From a space where the gradient's rim is a circle round 0, 0 to the box; null where it is one already */
function stretchOf({ type, from, to, across }: Gradient, width: number, height: number): DOMMatrix | null {
  if (type !== "radial" || !from || !to || !across) return null;
  const way = (end: Point) => [(end.x - from.x) * width, (end.y - from.y) * height] as const;
  const [[a, b], [c, d]] = [way(to), way(across)];
  const reach = Math.hypot(a, b);
  if (Math.abs(a * d - b * c) < 1e-3 * reach) return null;
  const unit = [a, b, c, d].map((length) => length / reach);
  return new DOMMatrix([...unit, from.x * width, from.y * height]);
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
