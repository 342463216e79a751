import type { Rect } from "./records/index.ts";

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
  const x = nearestLine(rect.x, rect.w, lines.xs, threshold);
  const y = nearestLine(rect.y, rect.h, lines.ys, threshold);
  return {
    rect: { x: rect.x + (x?.distance ?? 0), y: rect.y + (y?.distance ?? 0), w: rect.w, h: rect.h },
    ...(x && { x: x.line }),
    ...(y && { y: y.line }),
  };
}

function nearestLine(
  start: number,
  size: number,
  lines: readonly number[],
  threshold: number,
): { distance: number; line: number } | null {
  let best: { distance: number; line: number } | null = null;
  for (const value of [start, start + size / 2, start + size]) {
    for (const line of lines) {
      const distance = line - value;
      if (Math.abs(distance) > threshold || (best && Math.abs(distance) >= Math.abs(best.distance))) continue;
      best = { distance, line };
    }
  }
  return best;
}
