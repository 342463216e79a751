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
