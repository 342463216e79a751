import type { Artboard, Layer, LayerMask, MaskOp, MaskStroke } from "../../design/records/index.ts";
import {
  canvasLimit,
  context2D,
  createCanvas,
  pictureSize,
  releaseScratchCanvas,
  takeScratchCanvas,
} from "../canvas.ts";
import { objectStamp } from "../object-stamp.ts";
import { type Drawing, drawnWhole } from "./drawing.ts";
import { enterLayerBox, layerBox } from "./layer-box.ts";

type Context = CanvasRenderingContext2D;

/** Pixels; strokes and shapes need no finer mask, even in print. */
const longestSide = 2048;

/** For a layer that is drawn in that size. A bitmap, such as a cut-out, is used as fine as it is. */
export function maskSize(
  { mask }: Layer,
  width: number,
  height: number,
  { images }: Drawing,
): { width: number; height: number } {
  const finest = (mask?.ops ?? []).reduce((finest, op) => {
    const picture = op.type === "bitmap" ? images.get(op.src) : null;
    if (!picture || op.type !== "bitmap") return finest;
    const { from = { x: 0, y: 0 }, to = { x: 100, y: 100 } } = op;
    const { w, h } = pictureSize(picture);
    const spans = [w / Math.abs(to.x - from.x), h / Math.abs(to.y - from.y)].filter(Number.isFinite);
    return Math.max(finest, ...spans.map((perPercent) => 100 * perPercent));
  }, longestSide);
  const scale = Math.min(1, Math.min(finest, canvasLimit.side / 2) / Math.max(width, height, 1));
  return { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) };
}

/** White whose alpha is how much of the layer shows. */
export function maskCanvas(layer: Layer, width: number, height: number, drawing: Drawing): HTMLCanvasElement {
  const mask = layer.mask!;
  const key = `mask|${objectStamp(mask)}|${width}x${height}`;
  const known = drawing.images.peek(key);
  if (known) return known as HTMLCanvasElement;
  const canvas = createCanvas(width, height);
  const whole = drawnWhole(drawing, () => drawMask(context2D(canvas), mask, width, height, drawing));
  if (whole) drawing.images.put(key, canvas);
  return canvas;
}

function drawMask(context: Context, mask: LayerMask, w: number, h: number, drawing: Drawing): void {
  context.fillStyle = "#ffffff";
  if (!mask.invert) context.fillRect(0, 0, w, h);
  for (const stroke of mask.strokes ?? []) drawMaskStroke(context, stroke, w, h);
  for (const op of mask.ops ?? []) drawMaskOp(context, op, w, h, drawing);
}

function drawMaskOp(context: Context, op: MaskOp, w: number, h: number, drawing: Drawing): void {
  if (op.type === "stroke") {
    drawMaskStroke(context, op, w, h);
    return;
  }
  context.save();
  context.globalCompositeOperation = operation(op.mode);
  if (op.type === "gradient") {
    const at = ({ x, y }: { x: number; y: number }) => [(x / 100) * w, (y / 100) * h] as const;
    const ramp = context.createLinearGradient(...at(op.from), ...at(op.to));
    ramp.addColorStop(0, "rgba(255,255,255,0)");
    ramp.addColorStop(1, "rgba(255,255,255,1)");
    context.fillStyle = ramp;
    context.fillRect(0, 0, w, h);
  } else if (op.type === "lasso") {
    softened(context, op.feather > 0 ? (op.feather / 100) * w : 0, (shift) => {
      context.beginPath();
      for (const { x, y } of op.points) context.lineTo((x / 100) * w + shift, (y / 100) * h);
      context.closePath();
      context.fill();
    });
  } else {
    const picture = drawing.images.get(op.src);
    const { from = { x: 0, y: 0 }, to = { x: 100, y: 100 } } = op;
    // Corners may have changed sides, with a layer that was mirrored.
    context.translate((from.x / 100) * w, (from.y / 100) * h);
    context.scale((to.x - from.x) / 100, (to.y - from.y) / 100);
    if (picture) context.drawImage(picture, 0, 0, w, h);
    else drawing.progress.unfinished = true;
  }
  context.restore();
}

/** Only alpha counts, so hiding is taking away and showing is adding white. */
const operation = (mode: MaskStroke["mode"]): GlobalCompositeOperation =>
  mode === "erase" ? "destination-out" : "source-over";

function drawMaskStroke(context: Context, stroke: MaskStroke, w: number, h: number): void {
  const { points, opacity, hardness, mode } = stroke;
  if (!points.length) return;
  const width = (stroke.size / 100) * w;
  const sheet = takeScratchCanvas(w, h);
  const line = context2D(sheet);
  line.lineWidth = width;
  line.lineCap = "round";
  line.lineJoin = "round";
  line.strokeStyle = "#ffffff";
  softened(line, hardness < 100 ? 0.5 * width * (1 - hardness / 100) : 0, (shift) => {
    line.beginPath();
    for (const { x, y } of points) line.lineTo((x / 100) * w + shift, (y / 100) * h);
    if (points.length === 1) line.lineTo((points[0].x / 100) * w + shift + 0.01, (points[0].y / 100) * h);
    line.stroke();
  });
  context.save();
  context.globalAlpha = opacity;
  context.globalCompositeOperation = operation(mode);
  context.drawImage(sheet, 0, 0);
  context.restore();
  releaseScratchCanvas(sheet);
}

/**
 * Draws a shape with an edge that fades over about `blur` pixels on both sides. Only its shadow lands on the canvas:
 * the shape itself, drawn by `shift` to the side, would put a hard edge into the soft one.
 */
function softened(context: Context, blur: number, draw: (shift: number) => void): void {
  if (!blur) {
    draw(0);
    return;
  }
  const away = 4 * Math.max(longestSide, context.canvas.width);
  context.save();
  context.shadowColor = "#ffffff";
  context.shadowBlur = blur;
  context.shadowOffsetX = away;
  draw(-away);
  context.restore();
}

/** Cuts what is drawn on the canvas under the context's transform to the layer's mask. */
export function applyLayerMask(context: Context, layer: Layer, board: Artboard, drawing: Drawing): void {
  const box = layerBox(layer, board);
  const { a, b } = context.getTransform();
  const scale = Math.hypot(a, b);
  const size = maskSize(layer, box.w * scale, box.h * scale, drawing);
  const mask = maskCanvas(layer, size.width, size.height, drawing);
  context.save();
  context.globalCompositeOperation = "destination-in";
  enterLayerBox(context, layer, box);
  context.drawImage(mask, 0, 0, box.w, box.h);
  context.restore();
}
