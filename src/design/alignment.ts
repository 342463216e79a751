import { unionBounds } from "./geometry.ts";
import type { Point, Rect } from "./records/index.ts";

export type AlignEdge = "left" | "center" | "right" | "top" | "middle" | "bottom";

const still: Point = { x: 0, y: 0 };

/** How far each rectangle moves so that the edges or centres meet those of the target. */
export function alignOffsets(rects: readonly Rect[], mode: AlignEdge, target: Rect): Point[] {
  return rects.map((rect) => {
    switch (mode) {
      case "left":
        return { x: target.x - rect.x, y: 0 };
      case "center":
        return { x: target.x + target.w / 2 - (rect.x + rect.w / 2), y: 0 };
      case "right":
        return { x: target.x + target.w - (rect.x + rect.w), y: 0 };
      case "top":
        return { x: 0, y: target.y - rect.y };
      case "middle":
        return { x: 0, y: target.y + target.h / 2 - (rect.y + rect.h / 2) };
      default:
        return { x: 0, y: target.y + target.h - (rect.y + rect.h) };
    }
  });
}

/** Equal gaps between the first and the last, which stay where they are. */
export function distributeOffsets(rects: readonly Rect[], axis: "x" | "y"): Point[] {
  if (rects.length < 3) return rects.map(() => still);
  const size = axis === "x" ? "w" : "h";
  const order = rects.map((_, place) => place).sort((a, b) => rects[a][axis] - rects[b][axis]);
  const first = rects[order[0]];
  const last = rects[order[order.length - 1]];
  const filled = rects.reduce((sum, rect) => sum + rect[size], 0);
  const gap = (last[axis] + last[size] - first[axis] - filled) / (rects.length - 1);
  const offsets: Point[] = [];
  let position = first[axis];
  for (const place of order) {
    const distance = position - rects[place][axis];
    offsets[place] = axis === "x" ? { x: distance, y: 0 } : { x: 0, y: distance };
    position += rects[place][size] + gap;
  }
  return offsets;
}

/** An even grid within the joint bounds, every rectangle centred in its cell. */
export function tidyGridOffsets(rects: readonly Rect[]): Point[] {
  const bounds = unionBounds(rects);
  if (!bounds || rects.length < 2) return rects.map(() => still);
  const columns = Math.max(1, Math.round(Math.sqrt((rects.length * bounds.w) / Math.max(1, bounds.h))));
  const rows = Math.ceil(rects.length / columns);
  const cellWidth = Math.max(...rects.map((rect) => rect.w));
  const cellHeight = Math.max(...rects.map((rect) => rect.h));
  // By their middles: what stands in a row is seldom equally high.
  const rowHeight = Math.max(1, (bounds.h - cellHeight) / Math.max(1, rows - 1));
  const rowOf = ({ y, h }: Rect) => Math.round((y + h / 2 - bounds.y - cellHeight / 2) / rowHeight);
  const order = rects
    .map((_, place) => place)
    .sort((a, b) => rowOf(rects[a]) - rowOf(rects[b]) || rects[a].x - rects[b].x);
  const gapBetween = (room: number, cell: number, count: number) =>
    count > 1 ? Math.max(0, (room - cell * count) / (count - 1)) : 0;
  const stepX = cellWidth + gapBetween(bounds.w, cellWidth, columns);
  const stepY = cellHeight + gapBetween(bounds.h, cellHeight, rows);
  const offsets: Point[] = [];
  order.forEach((place, cell) => {
    const rect = rects[place];
    const left = bounds.x + (cell % columns) * stepX + (cellWidth - rect.w) / 2;
    const top = bounds.y + Math.floor(cell / columns) * stepY + (cellHeight - rect.h) / 2;
    offsets[place] = { x: left - rect.x, y: top - rect.y };
  });
  return offsets;
}

/** The boxes with the width, the height or both of the reference. */
export function matchSize<Box extends Pick<Rect, "w" | "h">>(
  boxes: readonly Box[],
  reference: Pick<Rect, "w" | "h">,
  which: string,
): Box[] {
  return boxes.map((box) => ({
    ...box,
    ...(which !== "h" && { w: reference.w }),
    ...(which !== "w" && { h: reference.h }),
  }));
}
