import { clamp, radians, degrees as toDegrees } from "../base/maths.ts";
import type { Artboard, Layer, LayerRect, Point, Rect, View } from "./records/index.ts";

/** An artboard's place on the board; layers are measured in percent of it. */
export type BoardFrame = Pick<Artboard, "x" | "y" | "width" | "height">;

export const artboardRect = (artboard: BoardFrame): Rect => ({
  x: artboard.x || 0,
  y: artboard.y || 0,
  w: artboard.width,
  h: artboard.height,
});

/** The topmost artboard at the board point. */
export function artboardAt<Board extends BoardFrame>(
  artboards: readonly Board[],
  point: Point,
): Board | null {
  return artboards.findLast((artboard) => pointInRect(artboardRect(artboard), point)) ?? null;
}

/** A layer's box in board pixels. */
export function layerRectPx(
  artboard: BoardFrame,
  layer: Pick<Layer, "x" | "y" | "w" | "h"> & { readonly rotation?: number },
): LayerRect {
  return turnedRect(
    {
      x: (artboard.x || 0) + (layer.x / 100) * artboard.width,
      y: (artboard.y || 0) + (layer.y / 100) * artboard.height,
      w: (layer.w / 100) * artboard.width,
      h: (layer.h / 100) * artboard.height,
    },
    layer.rotation || 0,
  );
}

/** The rectangle with its centre, turned about it. */
export const turnedRect = ({ x, y, w, h }: Rect, rotation = 0): LayerRect => ({
  x,
  y,
  w,
  h,
  rotation,
  cx: x + w / 2,
  cy: y + h / 2,
});

/** The percent box that gives this board rectangle on the artboard. */
export const rectToPercent = (artboard: BoardFrame, rect: Rect): Rect => ({
  x: ((rect.x - (artboard.x || 0)) / artboard.width) * 100,
  y: ((rect.y - (artboard.y || 0)) / artboard.height) * 100,
  w: (rect.w / artboard.width) * 100,
  h: (rect.h / artboard.height) * 100,
});

/** The percent box that keeps a layer's place on the board, moved by (dx, dy) pixels, on another artboard. */
export function carriedBox(box: Rect, source: BoardFrame, target: BoardFrame, dx = 0, dy = 0): Rect {
  const scaleX = source.width / target.width;
  const scaleY = source.height / target.height;
  return {
    x: box.x * scaleX + (((source.x || 0) + dx - (target.x || 0)) / target.width) * 100,
    y: box.y * scaleY + (((source.y || 0) + dy - (target.y || 0)) / target.height) * 100,
    w: box.w * scaleX,
    h: box.h * scaleY,
  };
}

export function rotatePoint(point: Point, centre: Point, angle: number): Point {
  if (!angle) return point;
  const [sin, cos] = [Math.sin(radians(angle)), Math.cos(radians(angle))];
  const [dx, dy] = [point.x - centre.x, point.y - centre.y];
  return { x: centre.x + dx * cos - dy * sin, y: centre.y + dx * sin + dy * cos };
}

export const centreOf = (rect: LayerRect): Point => ({ x: rect.cx, y: rect.cy });

/** Top-left, top-right, bottom-right, bottom-left of the box, each where it is on the board. */
export function rectCorners(rect: LayerRect): Point[] {
  const { x, y, w, h } = rect;
  const corners = [
    { x, y },
    { x: x + w, y },
    { x: x + w, y: y + h },
    { x, y: y + h },
  ];
  return corners.map((corner) => rotatePoint(corner, centreOf(rect), rect.rotation));
}

export function pointsBounds(points: Iterable<Point>): Rect {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { x, y } of points) {
    if (x < left) left = x;
    if (x > right) right = x;
    if (y < top) top = y;
    if (y > bottom) bottom = y;
  }
  return left <= right ? { x: left, y: top, w: right - left, h: bottom - top } : { x: 0, y: 0, w: 0, h: 0 };
}

export function rotatedBounds(rect: LayerRect): Rect {
  if (!rect.rotation) return { x: rect.x, y: rect.y, w: rect.w, h: rect.h };
  return pointsBounds(rectCorners(rect));
}

/** What lies in both; without width or height where nothing does */
export function intersection(a: Rect, b: Rect): Rect {
  const [x, y] = [Math.max(a.x, b.x), Math.max(a.y, b.y)];
  const w = Math.max(0, Math.min(a.x + a.w, b.x + b.w) - x);
  const h = Math.max(0, Math.min(a.y + a.h, b.y + b.h) - y);
  return { x, y, w, h };
}

export function commonBounds(a: Rect, b: Rect): Rect | null {
  const both = intersection(a, b);
  return both.w > 0 && both.h > 0 ? both : null;
}

/** Boxes that only touch do not overlap. */
export const rectsOverlap = (a: Rect, b: Rect): boolean =>
  a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;

/** Whether the second lies wholly in the first */
export const rectContains = (outer: Rect, inner: Rect): boolean =>
  inner.x >= outer.x &&
  inner.y >= outer.y &&
  inner.x + inner.w <= outer.x + outer.w &&
  inner.y + inner.h <= outer.y + outer.h;

/** With a margin at the left and right, and one above and below */
export const grownRect = ({ x, y, w, h }: Rect, dx: number, dy = dx): Rect => ({
  x: x - dx,
  y: y - dy,
  w: w + 2 * dx,
  h: h + 2 * dy,
});

/** The rectangle that holds all of them, as if none were turned. */
export function unionBounds(rects: readonly Rect[]): Rect | null {
  if (!rects.length) return null;
  const x = Math.min(...rects.map((rect) => rect.x));
  const y = Math.min(...rects.map((rect) => rect.y));
  const right = Math.max(...rects.map((rect) => rect.x + rect.w));
  const bottom = Math.max(...rects.map((rect) => rect.y + rect.h));
  return { x, y, w: right - x, h: bottom - y };
}

/** Edges count as inside. */
export const pointInRect = (rect: Rect, point: Point): boolean =>
  point.x >= rect.x && point.x <= rect.x + rect.w && point.y >= rect.y && point.y <= rect.y + rect.h;

/** Whether the board point is on the turned box, or within the tolerance of it. */
export function hitTestLayer(rect: LayerRect, point: Point, tolerance = 0): boolean {
  return pointInRect(grownRect(rect, tolerance), rotatePoint(point, centreOf(rect), -rect.rotation));
}

/** Pixels: what has no width or height still has places along it. */
export const smallestSide = 0.000001;

/** A board point in percent of the unturned box, the space of paths, brush points and masks. */
export function pointToLayerPercent(rect: LayerRect, point: Point): Point {
  const { x, y } = rotatePoint(point, centreOf(rect), -rect.rotation);
  return {
    x: ((x - rect.x) / Math.max(smallestSide, rect.w)) * 100,
    y: ((y - rect.y) / Math.max(smallestSide, rect.h)) * 100,
  };
}

export function layerPercentToPoint(rect: LayerRect, percent: Point): Point {
  const point = {
    x: rect.x + (percent.x / 100) * Math.max(smallestSide, rect.w),
    y: rect.y + (percent.y / 100) * Math.max(smallestSide, rect.h),
  };
  return rotatePoint(point, centreOf(rect), rect.rotation);
}

export const worldToScreen = (view: View, point: Point): Point => ({
  x: point.x * view.zoom + view.x,
  y: point.y * view.zoom + view.y,
});

export const screenToWorld = (view: View, point: Point): Point => ({
  x: (point.x - view.x) / view.zoom,
  y: (point.y - view.y) / view.zoom,
});

const zoomLimits = { min: 0.02, max: 32, maxFit: 4 } as const;

/** The board point under the screen point stays under it. */
export function zoomAt(view: View, screen: Point, zoom: number): View {
  const next = clamp(zoom, zoomLimits.min, zoomLimits.max);
  const point = screenToWorld(view, screen);
  return { x: screen.x - point.x * next, y: screen.y - point.y * next, zoom: next };
}

/** The view that centres the board rectangle with a margin of screen pixels around it. */
export function fitZoom(rect: Rect, viewport: Pick<Rect, "w" | "h">, margin = 64): View {
  const zoom = clamp(
    Math.min(
      (viewport.w - 2 * margin) / Math.max(1, rect.w),
      (viewport.h - 2 * margin) / Math.max(1, rect.h),
    ),
    zoomLimits.min,
    zoomLimits.maxFit,
  );
  return {
    x: (viewport.w - rect.w * zoom) / 2 - rect.x * zoom,
    y: (viewport.h - rect.h * zoom) / 2 - rect.y * zoom,
    zoom,
  };
}

/** Degrees: 0 to the right, 90 downwards. */
export const angleBetween = (from: Point, to: Point): number =>
  toDegrees(Math.atan2(to.y - from.y, to.x - from.x));
