import type { Rect } from "../design/records/index.ts";
import { context2D, releaseScratchCanvas, takeScratchCanvas } from "./canvas.ts";

type Context = CanvasRenderingContext2D;

/** A scratch canvas laid exactly over whole pixels of another one. */
export interface Sheet {
  readonly canvas: HTMLCanvasElement;
  /** Under the same transform as the canvas below, so that everything lands in its place */
  readonly context: Context;
  /** Its corner in pixels of the canvas below */
  readonly x: number;
  readonly y: number;
}

/** Sizes in such steps let scratch canvases be used again. */
const step = 64;

/**
 * Opens a sheet over the part of `bounds` (in the context's own axes) that can be seen. `reach`: how far, in the
 * same axes, things outside the visible part still change it.
 */
export function openSheet(context: Context, bounds: Rect, reach = 0): Sheet | null {
  const region = visiblePart(context, deviceBounds(context, bounds), reach * scaleOf(context));
  return region && sheetOver(context, region);
}

export function sheetOver(context: Context, region: Rect): Sheet {
  const canvas = takeScratchCanvas(roundUp(region.w), roundUp(region.h));
  const inner = context2D(canvas);
  const { a, b, c, d, e, f } = context.getTransform();
  inner.setTransform(a, b, c, d, e - region.x, f - region.y);
  inner.imageSmoothingQuality = "high";
  return { canvas, context: inner, x: region.x, y: region.y };
}

export function clearSheet({ canvas, context }: Sheet): void {
  context.save();
  context.resetTransform();
  context.clearRect(0, 0, canvas.width, canvas.height);
  context.restore();
}

export const closeSheet = (sheet: Sheet): void => releaseScratchCanvas(sheet.canvas);

const roundUp = (length: number): number => Math.ceil(length / step) * step;

const scaleOf = (context: Context): number => {
  const { a, b } = context.getTransform();
  return Math.hypot(a, b);
};

/** Of a pixel: sums of places that end on its edge come out so much beyond */
const rounding = 1e-6;

/** The whole pixels that a rectangle in the context's axes touches, seen or not. */
export function deviceBounds(context: Context, { x, y, w, h }: Rect): Rect {
  const { a, b, c, d, e, f } = context.getTransform();
  const [ax, bx] = [a * w, b * w];
  const [cy, dy] = [c * h, d * h];
  const left = a * x + c * y + e;
  const top = b * x + d * y + f;
  const from = {
    x: Math.floor(left + Math.min(0, ax) + Math.min(0, cy) + rounding),
    y: Math.floor(top + Math.min(0, bx) + Math.min(0, dy) + rounding),
  };
  const right = Math.ceil(left + Math.max(0, ax) + Math.max(0, cy) - rounding);
  const bottom = Math.ceil(top + Math.max(0, bx) + Math.max(0, dy) - rounding);
  return { ...from, w: right - from.x, h: bottom - from.y };
}

/** The smallest rectangle in the context's axes, however they are turned, that holds its whole canvas. */
export function canvasBounds(context: Context): Rect {
  const { width, height } = context.canvas;
  const back = context.getTransform().inverse();
  const corners = [
    [0, 0],
    [width, 0],
    [width, height],
    [0, height],
  ].map(([x, y]) => back.transformPoint({ x, y }));
  const across = corners.map(({ x }) => x);
  const down = corners.map(({ y }) => y);
  const [x, y] = [Math.min(...across), Math.min(...down)];
  return { x, y, w: Math.max(...across) - x, h: Math.max(...down) - y };
}

/** Pixels around a canvas, so that a larger one can still be made */
const farthest = 8192;

/** What of the region lies on the context's canvas, with what up to `margin` pixels around it shows there. */
export function visiblePart(
  context: { readonly canvas: { readonly width: number; readonly height: number } },
  region: Rect,
  margin = 0,
): Rect | null {
  const { width, height } = context.canvas;
  const edge = Math.ceil(Math.min(margin, farthest));
  if (region.x >= width || region.y >= height || region.x + region.w <= 0 || region.y + region.h <= 0)
    return null;
  const x = Math.max(-edge, region.x);
  const y = Math.max(-edge, region.y);
  const w = Math.min(width + edge, region.x + region.w) - x;
  const h = Math.min(height + edge, region.y + region.h) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}

/** Lays a canvas down on whole pixels, with the context's alpha times `opacity`. */
export function layDown(
  context: Context,
  { canvas, x, y }: { readonly canvas: HTMLCanvasElement; readonly x: number; readonly y: number },
  opacity = 1,
  composite: GlobalCompositeOperation = "source-over",
): void {
  context.save();
  context.resetTransform();
  context.globalAlpha *= opacity;
  context.globalCompositeOperation = composite;
  context.drawImage(canvas, x, y);
  context.restore();
}
