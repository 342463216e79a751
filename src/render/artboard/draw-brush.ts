import { inkWidth, plainPen, softEdge } from "../../design/plain-brush.ts";
import type { Layer, Point } from "../../design/records/index.ts";

type Context = CanvasRenderingContext2D;

/** A stroke of one of the plain kinds; its points are percent of the box. */
export function drawPlainBrush(context: Context, layer: Layer, w: number, h: number): void {
  const points = (layer.points ?? []).map((point) => ({
    ...point,
    x: (point.x / 100) * w,
    y: (point.y / 100) * h,
  }));
  if (!points.length) return;
  const { width, cap, opacity, colour } = plainPen(layer);
  context.strokeStyle = colour;
  context.lineJoin = "round";
  context.lineCap = cap;
  context.lineWidth = width;
  context.globalAlpha *= opacity;
  if (layer.brushKind === "ink") {
    drawInk(context, points, width);
    return;
  }
  if (layer.brushKind === "soft") {
    const { a, b } = context.getTransform();
    context.shadowColor = colour;
    // Blurs are measured in device pixels, whatever the transform.
    context.shadowBlur = softEdge * width * Math.hypot(a, b);
  }
  traceSmooth(context, points);
  context.stroke();
}

/** Straight pieces that grow and shrink with the pen's pressure. */
function drawInk(context: Context, points: readonly (Point & { pressure?: number })[], width: number): void {
  const pieces = points.length > 1 ? points.slice(1) : points;
  pieces.forEach((end, index) => {
    const start = points.length > 1 ? points[index] : { x: end.x - 0.01, y: end.y };
    context.lineWidth = inkWidth(width, end.pressure);
    context.beginPath();
    context.moveTo(start.x, start.y);
    context.lineTo(end.x, end.y);
    context.stroke();
  });
}

/** Through the middle of each pair of points, so that no corner shows. */
function traceSmooth(context: Context, points: readonly Point[]): void {
  const last = points[points.length - 1];
  context.beginPath();
  context.moveTo(points[0].x, points[0].y);
  for (let index = 1; index < points.length - 1; index++) {
    const point = points[index];
    const next = points[index + 1];
    context.quadraticCurveTo(point.x, point.y, (point.x + next.x) / 2, (point.y + next.y) / 2);
  }
  context.lineTo(points.length > 1 ? last.x : last.x + 0.01, last.y);
}
