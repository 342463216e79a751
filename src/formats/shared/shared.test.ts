import { expect, test } from "vitest";
import { applyMatrix, invertMatrix, type Matrix, matrixScale, multiplyMatrix } from "./affine.ts";
import { fontWeightOf, rasterSizeFor, svgLength, urlReference } from "./svg-values.ts";

test("matrices combine from the right, and come back", () => {
  const turned: Matrix = [0, 2, -2, 0, 5, 7];
  const moved: Matrix = [1, 0, 0, 1, 10, 0];
  expect(applyMatrix(multiplyMatrix(turned, moved), 1, 1)).toEqual(applyMatrix(turned, 11, 1));
  expect(applyMatrix(invertMatrix(turned), ...applyMatrix(turned, 3, 4))).toEqual([3, 4]);
  expect([matrixScale(turned), matrixScale([0, 0, 0, 0, 1, 1])]).toEqual([2, 1]);
});

test.each([
  ["1in", 96],
  [" -.5e1 px", -5],
  ["25%", 50],
  ["3em", 3],
  ["auto", 200],
  [null, 200],
])("the length %s is %d pixels of 200", (text, length) => expect(svgLength(text, 200)).toBe(length));

test("small readings", () => {
  expect([`url("#a b")`, "url(#x) red", "#x"].map(urlReference)).toEqual(["a b", "x", null]);
  expect(["DemiBold", "Extra-Light Italic", "Bold", "Heavy", "Book"].map(fontWeightOf)).toEqual([
    600, 200, 700, 900, 400,
  ]);
  const box = { w: 1000, h: 1000 };
  expect(rasterSizeFor(12_000, 12_000, box)).toEqual({ width: 3000, height: 3000 });
  expect(rasterSizeFor(3000, 3000, box)).toBeNull();
});
