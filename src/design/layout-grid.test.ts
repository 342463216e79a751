/*
 * Checks the grid's arithmetic and its snap lines with numbers small enough to follow by hand.
 */
import { expect, it } from "vitest";
import { layoutGridRects, layoutGridSnapLines } from "./layout-grid.ts";

it("divides the artboard into columns and rows, where there is room", () => {
  const thirds = layoutGridRects(
    { x: 100, width: 1080, height: 1080 },
    { columns: 3, rows: 3, gutter: 0, margin: 0 },
  );
  expect(thirds.columns.map(({ x, w, h }) => [x, w, h])).toEqual([
    [100, 360, 1080],
    [460, 360, 1080],
    [820, 360, 1080],
  ]);
  expect(thirds.rows).toHaveLength(3);
  // 47 gutters of 40 need 1880 px where the margins leave 500, so no column fits.
  const crowded = layoutGridRects(
    { width: 600, height: 600 },
    { columns: 48, rows: 1, gutter: 40, margin: 50 },
  );
  expect(crowded).toEqual({ columns: [], rows: [], margin: { x: 50, y: 50, w: 500, h: 500 } });
});

it("lets things snap to it only while it shows", () => {
  const layoutGrid = { columns: 2, rows: 0, gutter: 20, margin: 10, show: true };
  const board = { x: 0, y: 0, width: 100, height: 50, layoutGrid };
  // Two columns share 80 - 20 px, 30 each. The margin's edges come first and recur as the outer
  // column edges, since duplicates are kept.
  expect(layoutGridSnapLines(board)).toEqual({ xs: [10, 90, 10, 40, 60, 90], ys: [10, 40] });
  expect(layoutGridSnapLines({ ...board, layoutGrid: { ...layoutGrid, show: false } }).xs).toEqual([]);
});
