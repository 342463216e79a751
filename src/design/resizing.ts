import { rotatePoint, turnedRect } from "./geometry.ts";
import type { LayerRect, Point, Rect } from "./records/index.ts";

/** The letters name the edges that a handle moves. */
export const resizeHandles = ["nw", "n", "ne", "e", "se", "s", "sw", "w"] as const;

export type ResizeHandle = (typeof resizeHandles)[number];

export interface ResizeOptions {
  /** The smallest width and height, 1 when absent */
  readonly min?: number;
  /** Keep the proportions */
  readonly aspect?: boolean;
  /** Grow about the centre */
  readonly centre?: boolean;
}

/** So many times as long as it is thick a box is a line: its length alone says how large it is. */
const lineRatio = 20;

/** A box dragged past its opposite edge comes out mirrored and positive. */
export function resizeRect(
  rect: Rect,
  handle: ResizeHandle,
  dx: number,
  dy: number,
  options: ResizeOptions = {},
): Rect {
  const { min = 1, aspect = false, centre = false } = options;
  const [west, east, north, south] = ["w", "e", "n", "s"].map((letter) => handle.includes(letter));
  const startRight = rect.x + rect.w;
  const startBottom = rect.y + rect.h;
  let left = rect.x + (west ? dx : centre && east ? -dx : 0);
  let top = rect.y + (north ? dy : centre && south ? -dy : 0);
  const right = startRight + (east ? dx : centre && west ? -dx : 0);
  const bottom = startBottom + (south ? dy : centre && north ? -dy : 0);
  let width = right - left;
  let height = bottom - top;

  if (aspect && rect.w > 0 && rect.h > 0) {
    const ratio = rect.w / rect.h;
    const isLine = Math.max(ratio, 1 / ratio) >= lineRatio;
    const wider = isLine ? ratio > 1 : Math.abs(width) / ratio > Math.abs(height);
    const widthLeads = handle.length === 1 ? east || west : wider;
    if (widthLeads) height = signOf(height) * (Math.abs(width) / ratio);
    else width = signOf(width) * Math.abs(height) * ratio;
    const middleX = rect.x + rect.w / 2;
    const middleY = rect.y + rect.h / 2;
    if (centre || !(west || east)) left = middleX - width / 2;
    else if (west) left = right - width;
    if (centre || !(north || south)) top = middleY - height / 2;
    else if (north) top = bottom - height;
  }

  // What was thinner from the start stays so.
  const [narrowest, flattest] = [Math.min(min, rect.w || min), Math.min(min, rect.h || min)];
  if (Math.abs(width) < narrowest) width = signOf(width) * narrowest;
  if (Math.abs(height) < flattest) height = signOf(height) * flattest;
  return {
    x: Math.min(left, left + width),
    y: Math.min(top, top + height),
    w: Math.abs(width),
    h: Math.abs(height),
  };
}

const signOf = (value: number): number => (value < 0 ? -1 : 1);

/** The pointer moves in board pixels; the edge opposite the handle stays where it is on screen. */
export function resizeRotated(
  rect: LayerRect,
  handle: ResizeHandle,
  movement: Point,
  options: ResizeOptions = {},
): LayerRect {
  const own = rotatePoint(movement, { x: 0, y: 0 }, -rect.rotation);
  const resized = turnedRect(resizeRect(rect, handle, own.x, own.y, options), rect.rotation);
  if (!rect.rotation) return resized;
  const centre = rotatePoint({ x: resized.cx, y: resized.cy }, { x: rect.cx, y: rect.cy }, rect.rotation);
  const { w, h } = resized;
  return turnedRect({ x: centre.x - w / 2, y: centre.y - h / 2, w, h }, rect.rotation);
}
