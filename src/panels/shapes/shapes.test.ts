/*
 * Checks where a new shape lands and how it is coloured, how the search matches a group, and where
 * a layout grid goes. The tests share one document of two artboards and read it without changing
 * it: the board with five layers is a copy.
 */
import { expect, test } from "vitest";
import { toolOptionDefaults } from "../../canvas/editor/tool-options.ts";
import { designFromArtboards } from "../../design/document.ts";
import { findLibraryShape, shapeLibrary } from "../../design/shape-library/shape-library.ts";
import { withLayoutGrid } from "../grids/grids-dialog.tsx";
import { firstLayoutGrid } from "../grids/layout-grid-presets.ts";
import { generatedShape } from "./generated-shape.ts";
import { finds } from "./shapes-panel.tsx";

const doc = designFromArtboards([
  { name: "A", width: 1600, height: 800, background: "#fff" },
  { name: "B", width: 100, height: 100, background: "#fff" },
]);

test("a shape is as wide as high on any artboard; the sixth takes the first colour again, unless one was chosen", () => {
  const [board] = doc.artboards;
  const line = { fill: toolOptionDefaults.fill, stroke: "none", strokeWidth: 2 };
  const star = findLibraryShape("star")!;
  const first = generatedShape(star, board!, line);
  // The side is 0.32 of the shorter edge, 256 px: 16% of 1600 and 32% of 800. Centred, that gives
  // 50 - 8 = 42 and 50 - 16 = 34.
  expect([first.x, first.y, first.w, first.h]).toEqual([42, 34, 16, 32]);
  // Five generated layers lead to 5 % 5 = 0, the palette's first colour again.
  const five = { ...board!, layers: Array.from({ length: 5 }, () => first) };
  expect(generatedShape(star, five, line).fill).toBe(first.fill);
  expect(generatedShape(star, five, { ...line, fill: "#1f4d3a" }).fill).toBe("#1f4d3a");
  const open = shapeLibrary.find((shape) => shape.open)!;
  // An open shape can't go without a stroke: "none" gives the dark colour, and the width of 2 is
  // raised to 4.
  expect(generatedShape(open, board!, line)).toMatchObject({
    fill: "none",
    stroke: "#2a222d",
    strokeWidth: 4,
  });
});

test("a group's name finds all of its shapes", () => {
  const found = shapeLibrary.filter((shape) => finds(shape, "BADGES")).map(({ group }) => group);
  expect(new Set(found)).toEqual(new Set(["Stars & badges"]));
});

test("a layout grid goes to one artboard or to all, and leaves nothing behind", () => {
  const { id } = doc.artboards[0];
  // Asks for the key itself, so a grid set to undefined would still count as left behind.
  const grids = (next: typeof doc) => next.artboards.map((board) => "layoutGrid" in board);
  expect(grids(withLayoutGrid(doc, id, firstLayoutGrid))).toEqual([true, false]);
  const all = withLayoutGrid(doc, null, firstLayoutGrid);
  expect(grids(all)).toEqual([true, true]);
  // Without a grid as the third argument, the board's grid is taken away and the other board keeps
  // its own.
  expect(grids(withLayoutGrid(all, id))).toEqual([false, true]);
});
