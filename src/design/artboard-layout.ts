import { ownPages } from "./own-pages.ts";
import type { Artboard, Design, Point } from "./records/index.ts";

/** Board pixels between artboards that are laid out or added beside each other. */
export const artboardGap = 120;

type Artboards = readonly Artboard[];
type Frame = Pick<Artboard, "x" | "y" | "width" | "height">;

const wholeColumns = (columns: number): number => Math.max(1, Math.round(columns) || 1);

/** Left to right from the board's origin; a new row starts below the tallest artboard of the row before. */
export function layoutArtboardsInRows(artboards: Artboards, columns: number, gap = artboardGap): Artboard[] {
  const perRow = wholeColumns(columns);
  let [x, y, rowHeight] = [0, 0, 0];
  return artboards.map((artboard, place) => {
    if (place > 0 && place % perRow === 0) {
      x = 0;
      y += rowHeight + gap;
      rowHeight = 0;
    }
    const placed = { ...artboard, x, y };
    x += artboard.width + gap;
    rowHeight = Math.max(rowHeight, artboard.height);
    return placed;
  });
}

/** As a profile grid shows posts: the first one bottom right, the newest top left, in even cells. */
export function layoutArtboardsFeed(artboards: Artboards, columns: number, gap = 0): Artboard[] {
  const perRow = wholeColumns(columns);
  const rows = Math.ceil(artboards.length / perRow);
  const cellWidth = Math.max(1, ...artboards.map((artboard) => artboard.width)) + gap;
  const cellHeight = Math.max(1, ...artboards.map((artboard) => artboard.height)) + gap;
  return artboards.map((artboard, place) => ({
    ...artboard,
    x: (perRow - 1 - (place % perRow)) * cellWidth,
    y: (rows - 1 - Math.floor(place / perRow)) * cellHeight,
  }));
}

/** Edge to edge, from where the first one is. */
export function layoutArtboardsStrip(artboards: Artboards): Artboard[] {
  let x = artboards[0]?.x || 0;
  const y = artboards[0]?.y || 0;
  return artboards.map((artboard) => {
    const placed = { ...artboard, x, y };
    x += artboard.width;
    return placed;
  });
}

/**
 * Lays out the pages. What smart objects show stands in a row below: among the pages it would take the place of one, and
 * show the art that runs across them.
 */
export function arrangePages(artboards: Artboards, layOut: (pages: Artboards) => Artboards): Artboard[] {
  const pages = ownPages(artboards);
  const laid = layOut(pages);
  const left = Math.min(...laid.map(({ x }) => x));
  const below = Math.max(...laid.map(({ y, height }) => y + height)) + artboardGap;
  const contents = artboards.filter((artboard) => !pages.includes(artboard));
  const row = layoutArtboardsInRows(contents, contents.length);
  const placed = [...laid, ...row.map((artboard) => ({ ...artboard, x: left + artboard.x, y: below }))];
  return artboards.map(({ id }) => placed.find((artboard) => artboard.id === id)!);
}

/** As pages are read: row by row, and from left to right in a row. */
function standsBefore(first: Frame, second: Frame): boolean {
  const sameRow = Math.abs(first.y - second.y) < Math.min(first.height, second.height) / 2;
  return sameRow ? first.x <= second.x : first.y < second.y;
}

/** Where in the list of artboards a new one belongs, so that list and export follow the board. */
export function placeInOrder(artboards: Artboards, frame: Frame): number {
  let before = -1;
  for (const [place, artboard] of artboards.entries()) {
    const nearer = before < 0 || standsBefore(artboards[before], artboard);
    if (nearer && standsBefore(artboard, frame)) before = place;
  }
  return before + 1;
}

export type BoardSide = "right" | "left" | "below" | "above";

/** The free spot for an artboard of that size beside the reference, stepping past whatever stands there. */
export function placeArtboardBeside(
  design: Pick<Design, "artboards">,
  reference: Pick<Artboard, "x" | "y" | "width" | "height">,
  width: number,
  height: number,
  side: BoardSide = "right",
): Point {
  let spot: Point = { x: reference.x || 0, y: reference.y || 0 };
  // Pages that touch would show each other's art.
  const standingAt = ({ x, y }: Point) =>
    design.artboards.find(
      (other) =>
        x <= (other.x || 0) + other.width &&
        (other.x || 0) <= x + width &&
        y <= (other.y || 0) + other.height &&
        (other.y || 0) <= y + height,
    );
  let passed: typeof reference | undefined = reference;
  for (let moves = 0; passed && moves <= 200; moves++) {
    const [x, y] = [passed.x || 0, passed.y || 0];
    if (side === "right") spot = { x: x + passed.width + artboardGap, y: spot.y };
    else if (side === "left") spot = { x: x - width - artboardGap, y: spot.y };
    else if (side === "below") spot = { x: spot.x, y: y + passed.height + artboardGap };
    else spot = { x: spot.x, y: y - height - artboardGap };
    passed = standingAt(spot);
  }
  if (side !== "right" && side !== "below") return spot;
  // Pages of one size that stand in columns and rows, such as an issue's, stay in them.
  const axis = side === "right" ? "x" : "y";
  const alike = design.artboards.filter((other) => other.width === width && other.height === height);
  const line = Math.min(...alike.map((other) => other[axis]).filter((value) => value >= spot[axis]));
  const inLine = { ...spot, [axis]: line };
  return line - spot[axis] <= 4 * artboardGap && !standingAt(inLine) ? inLine : spot;
}
