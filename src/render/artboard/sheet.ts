import type { Rect } from "../../design/records/index.ts";
import { context2D, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";

/** A scratch canvas laid exactly over whole pixels of another one. */
export interface Sheet {
  readonly canvas: HTMLCanvasElement;
  /** Under the same transform as the canvas below, so that everything lands in its place */
  readonly context: CanvasRenderingContext2D;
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
export function openSheet(context: CanvasRenderingContext2D, bounds: Rect, reach = 0): Sheet | null {
  const region = visibleRegion(context, bounds, reach);
  return region && sheetAt(context, region);
}

export function sheetAt(context: CanvasRenderingContext2D, region: Rect): Sheet {
  const canvas = takeScratchCanvas(Math.ceil(region.w / step) * step, Math.ceil(region.h / step) * step);
  const inner = context2D(canvas);
  const { a, b, c, d, e, f } = context.getTransform();
  inner.setTransform(a, b, c, d, e - region.x, f - region.y);
  inner.imageSmoothingQuality = "high";
  return { canvas, context: inner, x: region.x, y: region.y };
}

/** The whole pixels of the context's canvas that the bounds touch, or null. */
export function visibleRegion(context: CanvasRenderingContext2D, bounds: Rect, reach = 0): Rect | null {
  const { a, d, e, f } = context.getTransform();
  const { width, height } = context.canvas;
  const [margin, marginDown] = [reach * Math.abs(a), reach * Math.abs(d)];
  const left = Math.floor(Math.max(-margin, bounds.x * a + e));
  const top = Math.floor(Math.max(-marginDown, bounds.y * d + f));
  const right = Math.ceil(Math.min(width + margin, (bounds.x + bounds.w) * a + e));
  const bottom = Math.ceil(Math.min(height + marginDown, (bounds.y + bounds.h) * d + f));
  if (!(right > left && bottom > top)) return null;
  if (right <= 0 || bottom <= 0 || left >= width || top >= height) return null;
  return { x: left, y: top, w: right - left, h: bottom - top };
}

/** Lays a canvas down on whole pixels, with the context's alpha times `opacity`. */
export function layDown(
  context: CanvasRenderingContext2D,
  canvas: CanvasImageSource,
  x: number,
  y: number,
  opacity = 1,
  composite: GlobalCompositeOperation = "source-over",
): void {
  context.save();
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.globalAlpha *= opacity;
  context.globalCompositeOperation = composite;
  context.drawImage(canvas, x, y);
  context.restore();
}

export const closeSheet = (sheet: Sheet): void => releaseScratchCanvas(sheet.canvas);
