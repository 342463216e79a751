/*
 * Builds the layers of a grid inside a rectangle given in board pixels and hands them back without
 * inserting them. Lines become one vector layer whose path is in percent of that rectangle; cells
 * become shapes of equal size that name a shared group as their parent. Row and column counts are
 * made whole and at least 1 before either way is taken.
 */
import { rectToPercent } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import type { Artboard, Contour, Layer, Point, Rect } from "../records/index.ts";
import { roundedRectPath } from "../shapes.ts";

export interface GridOptions {
  readonly rows: number;
  readonly cols: number;
  /** Separate rectangles in place of lines */
  readonly cells?: boolean;
  /** Between cells, board pixels */
  readonly gutter?: number;
  /** Colours, or "none" */
  readonly fill: string;
  readonly stroke: string;
  readonly strokeWidth?: number;
}

/** A grid over the rectangle (board pixels): one path of lines, or a group of cells. None when no cell has room. */
export function gridLayers(artboard: Artboard, rect: Rect, options: GridOptions): Layer[] {
  const cols = Math.max(1, Math.round(options.cols) || 1);
  const rows = Math.max(1, Math.round(options.rows) || 1);
  return options.cells
    ? cellLayers(artboard, rect, cols, rows, options)
    : [lineLayer(artboard, rect, cols, rows, options)];
}

function lineLayer(
  artboard: Artboard,
  rect: Rect,
  cols: number,
  rows: number,
  { stroke, strokeWidth }: GridOptions,
): Layer {
  const line = (...nodes: Point[]): Contour => ({ closed: false, nodes });
  // Inner lines only, since the outline is drawn apart: 4 columns give 25, 50 and 75, a single one
  // gives none.
  const places = (count: number) =>
    Array.from({ length: count - 1 }, (_, index) => ((index + 1) / count) * 100);
  // Without a fill the strokes are what shows, so a stroke of none gets a colour; a width of 0
  // becomes 2, one of 0.5 becomes 1.
  return createLayer("vector", {
    ...rectToPercent(artboard, rect),
    name: `Grid ${cols} × ${rows}`,
    path: {
      contours: [
        ...roundedRectPath().contours,
        ...places(cols).map((x) => line({ x, y: 0 }, { x, y: 100 })),
        ...places(rows).map((y) => line({ x: 0, y }, { x: 100, y })),
      ],
    },
    fill: "none",
    stroke: stroke === "none" ? "#2a222d" : stroke,
    strokeWidth: Math.max(1, strokeWidth || 2),
    lineCap: "butt",
    lineJoin: "miter",
  });
}

function cellLayers(
  artboard: Artboard,
  rect: Rect,
  cols: number,
  rows: number,
  { gutter = 0, fill, stroke, strokeWidth = 0 }: GridOptions,
): Layer[] {
  const gap = Math.max(0, gutter);
  // Gaps lie between cells, not at the rim: 320 wide with 3 columns and a gap of 10 leaves 300, so
  // 100 each.
  const w = (rect.w - gap * (cols - 1)) / cols;
  const h = (rect.h - gap * (rows - 1)) / rows;
  if (w <= 0 || h <= 0) return [];
  // Inserted, the group takes the box of its cells.
  const group = createLayer("group", { name: `Cells ${cols} × ${rows}`, x: 0, y: 0, w: 1, h: 1 });
  const cells = Array.from({ length: cols * rows }, (_, index) => {
    // Cells run row by row: with 3 columns, index 4 is column 1 in row 1, counted from 0.
    const x = rect.x + (index % cols) * (w + gap);
    const y = rect.y + Math.floor(index / cols) * (h + gap);
    return createLayer("shape", {
      ...rectToPercent(artboard, { x, y, w, h }),
      name: `Cell ${index + 1}`,
      shape: "rect",
      background: fill === "none" ? "transparent" : fill,
      borderColor: stroke === "none" ? undefined : stroke,
      borderWidth: stroke === "none" ? 0 : Math.max(0, strokeWidth),
      radius: 0,
      parent: group.id,
      z: (index + 1) * 10,
    });
  });
  return [group, ...cells];
}
