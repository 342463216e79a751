/*
 * Turns an artboard's layout grid settings into rectangles and the lines to snap to. The margin
 * box is worked out first, then split across and down by the same division, and the snap lines are
 * read off the resulting edges.
 */
import type { Artboard, LayoutGrid, Rect } from "./records/index.ts";

export interface LayoutGridRects {
  readonly columns: readonly Rect[];
  readonly rows: readonly Rect[];
  readonly margin: Rect;
}

/**
 * A board without a position is measured from 0, 0.
 */
type Board = Pick<Artboard, "width" | "height"> & { readonly x?: number; readonly y?: number };

/** Board pixels. Columns or rows that have no room left are none; a single row gives none either. */
export function layoutGridRects(board: Board, grid: Omit<LayoutGrid, "show">): LayoutGridRects {
  const inset = Math.max(0, grid.margin);
  const gutter = Math.max(0, grid.gutter);
  // Not clamped: a margin above half the board gives a negative size, for which `divide` returns
  // no parts.
  const margin: Rect = {
    x: (board.x ?? 0) + inset,
    y: (board.y ?? 0) + inset,
    w: board.width - 2 * inset,
    h: board.height - 2 * inset,
  };
  const columns = divide(margin.w, grid.columns, gutter);
  const rows = divide(margin.h, grid.rows, gutter);
  // A lone column is kept and fills the margin box, unlike a lone row.
  return {
    columns: columns.map(({ start, size }) => ({ ...margin, x: margin.x + start, w: size })),
    rows: rows.length < 2 ? [] : rows.map(({ start, size }) => ({ ...margin, y: margin.y + start, h: size })),
    margin,
  };
}

function divide(length: number, parts: number, gutter: number): { start: number; size: number }[] {
  const count = Math.max(0, Math.round(parts));
  // With 1080 px, 3 parts and a gutter of 30, this is (1080 - 60) / 3 = 340, and the parts start
  // at 0, 370 and 740. A count of 0 divides by zero, so the next line must discard the result.
  const size = (length - gutter * (count - 1)) / count;
  if (count === 0 || size <= 0) return [];
  return Array.from({ length: count }, (_, index) => ({ start: index * (size + gutter), size }));
}

/** What things snap to while the artboard's layout grid shows; board pixels. */
export function layoutGridSnapLines(artboard: Board & Pick<Artboard, "layoutGrid">): {
  xs: number[];
  ys: number[];
} {
  const grid = artboard.layoutGrid;
  if (!grid?.show) return { xs: [], ys: [] };
  const { margin, columns, rows } = layoutGridRects(artboard, grid);
  return {
    xs: [margin, ...columns].flatMap(({ x, w }) => [x, x + w]),
    ys: [margin, ...rows].flatMap(({ y, h }) => [y, y + h]),
  };
}
