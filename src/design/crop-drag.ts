import type { Point, Rect } from "./records/index.ts";
import type { ResizeHandle } from "./resizing.ts";

/** "new" draws a crop from nothing, "move" shifts it as it is. */
export type CropHandle = ResizeHandle | "move" | "new";

export const cropCursors: Readonly<Record<CropHandle, string>> = {
  nw: "nwse-resize",
  se: "nwse-resize",
  ne: "nesw-resize",
  sw: "nesw-resize",
  n: "ns-resize",
  s: "ns-resize",
  e: "ew-resize",
  w: "ew-resize",
  move: "move",
  new: "crosshair",
};

/**
 * The crop while one of its parts is dragged from the press point to the pointer, all in artboard pixels. With a ratio
 * (width by height) it keeps that; `keepShape` keeps the proportions of the start.
 */
export function dragCrop(
  start: Rect,
  handle: CropHandle,
  press: Point,
  pointer: Point,
  ratio?: number | null,
  keepShape = false,
): Rect {
  const [dx, dy] = [pointer.x - press.x, pointer.y - press.y];
  if (handle === "move") return wholeRect({ ...start, x: start.x + dx, y: start.y + dy });
  const from = handle === "new" ? { ...press, w: 0, h: 0 } : start;
  // A new crop grows to the side that the pointer goes to.
  const edges = handle === "new" ? (dy < 0 ? "n" : "s") + (dx < 0 ? "w" : "e") : handle;
  const left = from.x + (edges.includes("w") ? dx : 0);
  const right = from.x + from.w + (edges.includes("e") ? dx : 0);
  const top = from.y + (edges.includes("n") ? dy : 0);
  const bottom = from.y + from.h + (edges.includes("s") ? dy : 0);
  const rect = {
    x: Math.min(left, right),
    y: Math.min(top, bottom),
    w: Math.abs(right - left),
    h: Math.abs(bottom - top),
  };
  const kept = ratio || (keepShape ? from.w / Math.max(1, from.h) || 1 : 0);
  return wholeRect(kept ? withRatio(rect, from, edges, kept, Math.abs(dx) >= Math.abs(dy)) : rect);
}

function withRatio(rect: Rect, from: Rect, edges: string, ratio: number, wider: boolean): Rect {
  const isSide = edges.length === 1;
  if (isSide ? "ew".includes(edges) : wider) {
    const h = rect.w / ratio;
    const y = isSide ? from.y + from.h / 2 - h / 2 : edges.includes("n") ? rect.y + rect.h - h : rect.y;
    return { ...rect, y, h };
  }
  const w = rect.h * ratio;
  const x = isSide ? from.x + from.w / 2 - w / 2 : edges.includes("w") ? rect.x + rect.w - w : rect.x;
  return { ...rect, x, w };
}

const wholeRect = ({ x, y, w, h }: Rect): Rect => ({
  x: Math.round(x),
  y: Math.round(y),
  w: Math.max(1, Math.round(w)),
  h: Math.max(1, Math.round(h)),
});
