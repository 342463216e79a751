import type { Rect } from "./records/index.ts";
import type { ResizeHandle } from "./resizing.ts";

/** Board coordinates that a moving box is drawn to. Among equally near ones the earlier wins. */
export interface SnapLines {
  readonly xs: readonly number[];
  readonly ys: readonly number[];
}

export interface SnapResult {
  readonly rect: Rect;
  /** Where guides are shown; absent when that axis did not snap */
  readonly x?: number;
  readonly y?: number;
}

/** The edges and centres of the rectangles, after the lines to start from. */
export function collectSnapLines(rects: readonly Rect[], start?: SnapLines): SnapLines {
  const xs = [...(start?.xs ?? [])];
  const ys = [...(start?.ys ?? [])];
  for (const { x, y, w, h } of rects) {
    xs.push(x, x + w / 2, x + w);
    ys.push(y, y + h / 2, y + h);
  }
  return { xs, ys };
}

/** Moves the box onto the nearest lines; the threshold is in board pixels and itself still snaps. */
export function snapRect(rect: Rect, lines: SnapLines, threshold: number): SnapResult {
  const x = nearestLine([rect.x, rect.x + rect.w / 2, rect.x + rect.w], lines.xs, threshold);
  const y = nearestLine([rect.y, rect.y + rect.h / 2, rect.y + rect.h], lines.ys, threshold);
  return {
    rect: { x: rect.x + (x?.distance ?? 0), y: rect.y + (y?.distance ?? 0), w: rect.w, h: rect.h },
    ...(x && { x: x.line }),
    ...(y && { y: y.line }),
  };
}

/**
 * A box that a handle has made of another, its moving edges on the nearest lines. About the centre both edges move, and
 * alike; past the opposite edge the other one of the new box does.
 */
export function snapEdges(
  resized: Rect,
  start: Rect,
  handle: ResizeHandle,
  centred: boolean,
  lines: SnapLines,
  threshold: number,
): SnapResult {
  const along = (axis: "x" | "y") => {
    const [back, ahead, side] = axis === "x" ? (["w", "e", "w"] as const) : (["n", "s", "h"] as const);
    if (!handle.includes(back) && !handle.includes(ahead)) return null;
    const [from, to] = [resized[axis], resized[axis] + resized[side]];
    const fixed = start[axis] + (centred ? start[side] / 2 : handle.includes(back) ? start[side] : 0);
    const moving = centred ? [from, to] : [to - fixed > fixed - from ? to : from];
    const found = nearestLine(moving, lines[axis === "x" ? "xs" : "ys"], threshold);
    const reach = found ? Math.abs(found.line - fixed) : 0;
    // On the line where it starts nothing would be left of the box.
    if (!found || reach < 1) return null;
    const place = centred ? fixed - reach : Math.min(fixed, found.line);
    return { line: found.line, place, size: centred ? 2 * reach : reach };
  };
  const [x, y] = [along("x"), along("y")];
  return {
    rect: {
      ...{ x: x?.place ?? resized.x, y: y?.place ?? resized.y },
      ...{ w: x?.size ?? resized.w, h: y?.size ?? resized.h },
    },
    ...(x && { x: x.line }),
    ...(y && { y: y.line }),
  };
}

function nearestLine(
  values: readonly number[],
  lines: readonly number[],
  threshold: number,
): { distance: number; line: number } | null {
  let best: { distance: number; line: number } | null = null;
  for (const value of values) {
    for (const line of lines) {
      const distance = line - value;
      if (Math.abs(distance) > threshold || (best && Math.abs(distance) >= Math.abs(best.distance))) continue;
      best = { distance, line };
    }
  }
  return best;
}
