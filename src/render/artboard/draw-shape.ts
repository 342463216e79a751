import { clamp } from "../../base/maths.ts";
import { hasWidthProfile, outlineProfileStroke } from "../../design/profile-stroke.ts";
import type { Gradient, Layer, VectorPath } from "../../design/records/index.ts";
import { shapePath } from "../../design/shapes.ts";
import { tracePath } from "../../design/vector-path.ts";
import { newPath } from "../canvas.ts";
import { fillOutline } from "../gradient.ts";
import { drawAppearance, type Outline, strokeOutline } from "./draw-appearance.ts";

type Context = CanvasRenderingContext2D;

const defaultShapeColour = "#ffffff";
const defaultBorderColour = "#2a222d";

export function drawShapeLayer(context: Context, layer: Layer, w: number, h: number): void {
  if (layer.shape === "line") {
    const width = layer.borderWidth || Math.max(1, h);
    context.strokeStyle = layer.borderColor || layer.background || defaultBorderColour;
    applyLineStyle(context, layer, width);
    context.beginPath();
    context.moveTo(0, h / 2);
    context.lineTo(w, h / 2);
    context.stroke();
    return;
  }
  const radius = shapeRadius(layer, w, h);
  const fill = shapeFill(layer);
  if (radius === 0 && !layer.borderWidth && !layer.appearance?.length && typeof fill === "string") {
    context.fillStyle = fill;
    context.fillRect(0, 0, w, h);
    return;
  }
  const outline = shapeOutline(context, layer, w, h, radius);
  const paint = { outline, fillable: true, rule: "nonzero" } as const;
  drawAppearance(context, layer, "below", paint, w, h);
  const width = Math.min(layer.borderWidth ?? 0, Math.min(w, h) / 2);
  if (fill) {
    const area = coversAll(layer) ? inset(context, outline, w, h, width / 2) : outline;
    fillOutline(context, area, fill, w, h);
  }
  if (width > 0) {
    context.save();
    context.clip(outline);
    context.strokeStyle = layer.borderColor || defaultBorderColour;
    applyLineStyle(context, layer, width);
    context.lineWidth = 2 * width;
    context.stroke(outline);
    context.restore();
  }
  drawAppearance(context, layer, "above", paint, w, h);
}

/** Whether nothing of the fill can be seen through the border. */
const coversAll = ({ borderColor = defaultBorderColour, borderWidth, dash }: Layer): boolean =>
  !!borderWidth && !dash?.length && /^#([0-9a-f]{3}|[0-9a-f]{6})$/i.test(borderColor);

/** Under a border the fill ends halfway: up to the edge it would shine through the edge's soft pixels. */
function inset(context: Context, outline: Path2D, w: number, h: number, by: number): Path2D {
  const smaller = newPath(context);
  smaller.addPath(outline, new DOMMatrix([1 - (2 * by) / w, 0, 0, 1 - (2 * by) / h, by, by]));
  return smaller;
}

const shapeFill = ({ background, fillGradient }: Layer): string | Gradient | null =>
  background === "transparent" ? null : fillGradient || background || defaultShapeColour;

/** The corner radius of a rectangle in pixels, null for every other shape. */
function shapeRadius({ shape, radius = 0 }: Layer, w: number, h: number): number | null {
  if (shape && shape !== "rect") return null;
  return (clamp(radius, 0, 100) / 100) * (Math.min(w, h) / 2);
}

function shapeOutline(context: Context, layer: Layer, w: number, h: number, radius: number | null): Path2D {
  const outline = newPath(context);
  if (radius === null) tracePath(outline, shapePath(layer, w, h), w, h);
  else if (radius) outline.roundRect(0, 0, w, h, radius);
  else outline.rect(0, 0, w, h);
  return outline;
}

export function drawVectorLayer(context: Context, layer: Layer, w: number, h: number): void {
  const { path } = layer;
  if (!path) return;
  const outline = newPath(context);
  tracePath(outline, path, w, h);
  const fillable = path.contours.some((contour) => contour.closed);
  const rule = path.fillRule ?? "nonzero";
  const paint = { outline, fillable, rule };
  drawAppearance(context, layer, "below", paint, w, h);
  const fill = layer.fillGradient || layer.fill;
  if (fillable && fill && layer.fill !== "none") fillOutline(context, outline, fill, w, h, rule);
  drawStroke(context, layer, path, paint, w, h);
  drawAppearance(context, layer, "above", paint, w, h);
}

function drawStroke(
  context: Context,
  layer: Layer,
  path: VectorPath,
  shape: Outline,
  w: number,
  h: number,
): void {
  const { stroke, strokeWidth = 4 } = layer;
  if (!stroke || stroke === "none" || !(strokeWidth > 0)) return;
  if (!hasWidthProfile(layer)) {
    context.save();
    const line = { width: strokeWidth, align: layer.strokeAlign, dash: layer.dash };
    strokeOutline(context, layer, line, shape, stroke, w, h);
    context.restore();
    return;
  }
  const band = newPath(context);
  for (const ring of outlineProfileStroke(path, w, h, strokeWidth, layer.widthProfile!, layer.lineCap)) {
    // Without the first move the ring would hang on to the one before.
    band.moveTo(ring[0].x, ring[0].y);
    for (const { x, y } of ring) band.lineTo(x, y);
    band.closePath();
  }
  context.fillStyle = stroke;
  context.fill(band);
}

/** Dashes are given for a line 4 pixels wide and grow with it. */
function applyLineStyle(context: Context, layer: Layer, width: number, dash = layer.dash): void {
  context.lineWidth = width;
  context.lineCap = layer.lineCap ?? "round";
  context.lineJoin = layer.lineJoin ?? "round";
  context.miterLimit = layer.miterLimit ?? 10;
  context.setLineDash((dash ?? []).map((length) => (length * Math.max(1, width)) / 4));
}
