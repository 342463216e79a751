import { clamp } from "../../base/maths.ts";

export interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface Placement {
  /** `below` turns to above, `beside` to the other side, where there is no room. */
  readonly side?: "below" | "beside";
  readonly align?: "start" | "end";
  readonly gap?: number;
}

/** What floats keeps this far from the window's edge, and is never made lower than that (px). */
const margin = 8;
const leastHeight = 160;

/** Where a box of this size goes next to its anchor, always whole inside the window. */
export function placeFloating(
  anchor: Box,
  size: { readonly width: number; readonly height: number },
  room: { readonly width: number; readonly height: number },
  { side = "below", align = "start", gap = 4 }: Placement = {},
): { left: number; top: number; maxHeight: number } {
  const height = Math.min(size.height, room.height - 2 * margin);
  const lowest = room.height - margin - height;
  const inside = (left: number) => clamp(left, margin, Math.max(margin, room.width - size.width - margin));
  let left: number;
  let top: number;
  if (side === "beside") {
    const right = anchor.right + gap;
    const fits = right + size.width <= room.width - margin;
    left = inside(fits ? right : anchor.left - gap - size.width);
    top = clamp(anchor.top, margin, Math.max(margin, lowest));
  } else {
    left = inside(align === "end" ? anchor.right - size.width : anchor.left);
    const below = anchor.bottom + gap;
    const above = anchor.top - gap - height;
    top = below <= lowest ? below : above >= margin ? above : clamp(lowest, margin, room.height);
  }
  return { left, top, maxHeight: Math.max(leastHeight, room.height - top - margin) };
}
