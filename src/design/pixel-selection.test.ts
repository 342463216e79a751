import { expect, test } from "vitest";
import {
  addPixelSelectionShape,
  movePixelSelection,
  pixelSelectionBounds,
  pixelSelectionContains,
  pixelSelectionOutline,
} from "./pixel-selection.ts";
import type { SelectionShape } from "./records/index.ts";

const page = { width: 200, height: 100 };
const rect = (x: number, y: number, w: number, h: number): SelectionShape => ({
  kind: "rect",
  op: "add",
  x,
  y,
  w,
  h,
});

test("shapes add to and cut from the selection of their own artboard", () => {
  const outer = addPixelSelectionShape(null, "a", rect(10, 10, 80, 60), "subtract")!;
  const ring = addPixelSelectionShape(outer, "a", rect(30, 30, 20, 20), "subtract")!;
  const holds = (x: number, y: number, selection = ring) => pixelSelectionContains(selection, { x, y });
  expect([holds(20, 20), holds(40, 40), holds(95, 40)]).toEqual([true, false, false]);
  expect(pixelSelectionBounds(ring, page)).toEqual({ x: 10, y: 10, w: 80, h: 60 });
  expect(holds(45, 45, movePixelSelection(ring, 20, 0))).toBe(true);
  expect(addPixelSelectionShape(ring, "b", rect(0, 0, 5, 5), "add")).toEqual({
    boardID: "b",
    shapes: [rect(0, 0, 5, 5)],
  });
  expect(addPixelSelectionShape(ring, "a", { ...rect(0, 0, 5, 5), op: "subtract" }, "new")).toBeNull();
});

test("an inverse selection is everything else, around which its outline runs too", () => {
  const inverse = { boardID: "a", shapes: [rect(50, 40, -40, -30)], inverse: true };
  expect(pixelSelectionContains(inverse, { x: 20, y: 20 })).toBe(false);
  expect(pixelSelectionContains(inverse, { x: 60, y: 20 })).toBe(true);
  const added = addPixelSelectionShape(inverse, "a", rect(15, 15, 10, 10), "add")!;
  const cut = addPixelSelectionShape(added, "a", rect(55, 15, 10, 10), "subtract")!;
  expect([20, 30, 60, 70].map((x) => pixelSelectionContains(cut, { x, y: 20 }))).toEqual([
    true,
    false,
    false,
    true,
  ]);
  expect(pixelSelectionBounds(inverse, page)).toEqual({ x: 0, y: 0, w: 200, h: 100 });
  const doubled = pixelSelectionOutline(inverse, ({ x, y }) => ({ x: 2 * x, y: 2 * y }), page);
  expect(doubled).toBe(
    "M100.0 80.0L20.0 80.0L20.0 20.0L100.0 20.0ZM0.0 0.0L400.0 0.0L400.0 200.0L0.0 200.0Z",
  );
});

test("a lasso that runs around a place twice, or crosses itself, still holds it", () => {
  const points = [
    [0, 0],
    [40, 0],
    [40, 40],
    [0, 40],
    [0, 0],
    [40, 0],
    [40, 40],
    [0, 40],
  ].map(([x, y]) => ({ x: x!, y: y! }));
  const lasso = { boardID: "a", shapes: [{ kind: "poly", op: "add", points } as const] };
  expect(pixelSelectionContains(lasso, { x: 20, y: 20 })).toBe(true);
  expect(pixelSelectionContains(lasso, { x: 50, y: 20 })).toBe(false);
});
