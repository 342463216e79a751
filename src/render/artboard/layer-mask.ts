import { radians } from "../../base/maths.ts";
import { smallestSide } from "../../design/geometry.ts";
import type {
  Artboard,
  Layer,
  LayerMask,
  MaskOp,
  MaskStroke,
  Point,
  Rect,
} from "../../design/records/index.ts";
import {
  canvasLimit,
  context2D,
  contextScale,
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

/** Where a mask counts, in percent of the layer's box: as far as the layer paints */
const wholeBox: Rect = { x: 0, y: 0, w: 100, h: 100 };

/** How finely to draw a mask that is seen in that size. A bitmap, such as a cut-out, is used as fine as it is. */
function maskSize({ ops }: LayerMask, width: number, height: number, { images }: Drawing): Size {
  const finest = (ops ?? []).reduce((finest, op) => {
    const picture = op.type === "bitmap" ? images.get(op.src) : null;
    if (!picture || op.type !== "bitmap") return finest;
    const { from = { x: 0, y: 0 }, to = { x: 100, y: 100 } } = op;
    const { w, h } = pictureSize(picture);
    const spans = [w / Math.abs(to.x - from.x), h / Math.abs(to.y - from.y)].filter(Number.isFinite);
    return Math.max(finest, ...spans.map((perPercent) => 100 * perPercent));
  }, longestSide);
  const scale = Math.min(1, Math.min(finest, canvasLimit.side / 2) / Math.max(width, height, 1));
  return { w: Math.max(1, Math.round(width * scale)), h: Math.max(1, Math.round(height * scale)) };
}

type Size = Pick<Rect, "w" | "h">;

/** White whose alpha is how much of the layer shows, for a layer whose box is seen in that size. */
export function maskCanvas(
  layer: Layer,
  width: number,
  height: number,
  drawing: Drawing,
  area = wholeBox,
): HTMLCanvasElement {
  const mask = layer.mask!;
  const { w, h } = maskSize(mask, (width * area.w) / 100, (height * area.h) / 100, drawing);
  const place = [area.x, area.y, area.w, area.h].join();
  const key = `mask|${objectStamp(mask)}|${w}x${h}|${place}`;
  const known = drawing.images.peek(key);
  if (known) return known as HTMLCanvasElement;
  const canvas = createCanvas(w, h);
  const box = { w: (100 * w) / area.w, h: (100 * h) / area.h };
  const context = context2D(canvas);
  const enter = (inner: Context) => inner.translate((-area.x / 100) * box.w, (-area.y / 100) * box.h);
  const whole = drawnWhole(drawing, () => drawMask({ context, box, enter }, mask, drawing));
  if (whole) drawing.images.put(key, canvas);
  return canvas;
}

interface MaskSheet {
  readonly context: Context;
  /** The layer's box in pixels of the mask */
  readonly box: Size;
  /** Puts the corner of the box where it lies on the mask */
  enter(context: Context): void;
}

function drawMask(sheet: MaskSheet, mask: LayerMask, drawing: Drawing): void {
  const { context } = sheet;
  context.fillStyle = "#ffffff";
  if (!mask.invert) fillAll(context);
  for (const stroke of mask.strokes ?? []) drawMaskStroke(sheet, stroke);
  for (const op of mask.ops ?? []) drawMaskOp(sheet, op, drawing);
}

function fillAll(context: Context): void {
  context.save();
  context.resetTransform();
  context.fillRect(0, 0, context.canvas.width, context.canvas.height);
  context.restore();
}

function drawMaskOp(sheet: MaskSheet, op: MaskOp, drawing: Drawing): void {
  if (op.type === "stroke") {
    drawMaskStroke(sheet, op);
    return;
  }
  const { context, box } = sheet;
  const at = ({ x, y }: Point) => [(x / 100) * box.w, (y / 100) * box.h] as const;
  context.save();
  context.globalCompositeOperation = operation(op.mode);
  sheet.enter(context);
  if (op.type === "gradient") {
    const ramp = context.createLinearGradient(...at(op.from), ...at(op.to));
    ramp.addColorStop(0, "rgba(255,255,255,0)");
    ramp.addColorStop(1, "rgba(255,255,255,1)");
    context.fillStyle = ramp;
    // All of the mask, whose corner lies at the box's or before it
    const { width, height } = context.canvas;
    context.fillRect(-width, -height, 2 * width, 2 * height);
  } else if (op.type === "lasso") {
    softened(context, op.feather > 0 ? (op.feather / 100) * box.w : 0, (shift) => {
      context.beginPath();
      for (const point of op.points) {
        const [x, y] = at(point);
        context.lineTo(x + shift, y);
      }
      context.closePath();
      context.fill();
    });
  } else {
    const picture = drawing.images.get(op.src);
    const { from = { x: 0, y: 0 }, to = { x: 100, y: 100 }, angle = 0 } = op;
    const [[left, top], [right, bottom]] = [at(from), at(to)];
    context.translate((left + right) / 2, (top + bottom) / 2);
    context.rotate(radians(angle));
    // Corners may have changed sides, with a layer that was mirrored.
    context.scale(Math.sign(right - left), Math.sign(bottom - top));
    const [w, h] = [Math.abs(right - left), Math.abs(bottom - top)];
    if (picture) context.drawImage(picture, -w / 2, -h / 2, w, h);
    else drawing.progress.unfinished = true;
  }
  context.restore();
}

/** Only alpha counts, so hiding is taking away and showing is adding white. */
const operation = (mode: MaskStroke["mode"]): GlobalCompositeOperation =>
  mode === "erase" ? "destination-out" : "source-over";

export function drawMaskStroke({ context, box: { w, h }, enter }: MaskSheet, stroke: MaskStroke): void {
  const { points, opacity, hardness, mode } = stroke;
  if (!points.length) return;
  const width = (stroke.size / 100) * w;
  const sheet = takeScratchCanvas(context.canvas.width, context.canvas.height);
  const line = context2D(sheet);
  enter(line);
  line.lineWidth = width;
  line.lineCap = "round";
  line.lineJoin = "round";
  line.strokeStyle = "#ffffff";
  softened(line, hardness < 100 ? 0.5 * width * (1 - hardness / 100) : 0, (shift) => {
    line.beginPath();
    for (const { x, y } of points) line.lineTo((x / 100) * w + shift, (y / 100) * h);
    // A pen that stands still tells the same point again: a line without length would draw nothing.
    const { x, y } = points.at(-1)!;
    line.lineTo((x / 100) * w + shift + 0.01, (y / 100) * h);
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

/**
 * Cuts what is drawn on the canvas under the context's transform to the layer's mask. `painted`: all that the layer
 * paints, in artboard pixels before it is turned about the middle of its box.
 */
export function applyLayerMask(
  context: Context,
  layer: Layer,
  board: Artboard,
  painted: Rect,
  drawing: Drawing,
): void {
  const box = layerBox(layer, board);
  const scale = contextScale(context);
  const area = maskedArea(box, painted);
  const mask = maskCanvas(layer, box.w * scale, box.h * scale, drawing, area);
  context.save();
  context.globalCompositeOperation = "destination-in";
  enterLayerBox(context, layer, box);
  const [x, y, w, h] = [area.x * box.w, area.y * box.h, area.w * box.w, area.h * box.h];
  context.drawImage(mask, x / 100, y / 100, w / 100, h / 100);
  context.restore();
}

/** Percent: masks of layers that are being changed keep their area for a while. */
const areaStep = 10;

/** The box, and what is painted beyond it to any side, as far to the other: the layer may be mirrored. */
function maskedArea(box: Rect, painted: Rect): Rect {
  const beyond = (start: number, size: number, from: number, length: number) => {
    const most = Math.max(0, start - from, from + length - start - size);
    return areaStep * Math.ceil((100 * most) / (areaStep * Math.max(smallestSide, size)) - 1e-6);
  };
  const across = beyond(box.x, box.w, painted.x, painted.w);
  const down = beyond(box.y, box.h, painted.y, painted.h);
  return { x: -across, y: -down, w: 100 + 2 * across, h: 100 + 2 * down };
}
