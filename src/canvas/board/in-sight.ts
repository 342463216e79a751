import type { Rect, View } from "../../design/records/index.ts";

/** The part of the board that the viewport shows, with a margin of screen pixels around it. */
export function boardInSight(view: View, size: { readonly w: number; readonly h: number }, margin = 0): Rect {
  return {
    x: -(view.x + margin) / view.zoom,
    y: -(view.y + margin) / view.zoom,
    w: (size.w + 2 * margin) / view.zoom,
    h: (size.h + 2 * margin) / view.zoom,
  };
}

export const grown = ({ x, y, w, h }: Rect, dx: number, dy: number): Rect => ({
  x: x - dx,
  y: y - dy,
  w: w + 2 * dx,
  h: h + 2 * dy,
});

export const overlap = (a: Rect, b: Rect): boolean =>
  a.x < b.x + b.w && a.x + a.w > b.x && a.y < b.y + b.h && a.y + a.h > b.y;
