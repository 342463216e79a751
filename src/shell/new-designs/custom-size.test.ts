import { expect, it } from "vitest";
import { type CustomSize, customSizeSpec, inUnit } from "./custom-size.ts";

const paper: CustomSize = {
  width: "6",
  height: "4",
  unit: "in",
  resolution: 72,
  count: 1,
  background: "#ffffff",
};

it.each<[Partial<CustomSize>, number, number]>([
  [{}, 432, 288],
  [{ width: "8.5", height: "11", resolution: 300 }, 2550, 3300],
  [{ width: "210", height: "29,7", unit: "mm", resolution: 300 }, 2480, 351],
  [{ width: "2 × 540 px", height: "1,234,567", unit: "px" }, 1080, 30_000],
  [{ width: "21 cm", height: "11 in − 25.4 mm", resolution: 300 }, 2480, 3000],
  [{ width: "", height: "wide", unit: "px" }, 1, 1],
  [{ width: "40000", height: "-3", unit: "px" }, 30_000, 1],
])("turns what was typed into pixels: %o", (typed, width, height) => {
  expect(customSizeSpec({ ...paper, ...typed })).toMatchObject({
    name: `${width} × ${height}`,
    width,
    height,
  });
});

it("keeps its size in another unit, and knows its resolution", () => {
  const typed = { ...paper, width: "1080", height: "1350", unit: "px", resolution: 300 } as const;
  const inches = inUnit(typed, "in");
  expect([inches.width, inches.height]).toEqual(["3.6", "4.5"]);
  expect(inUnit(inches, "px")).toEqual(typed);
  expect(customSizeSpec(inches).print).toMatchObject({ dpi: 300, trimW: 3.6, trimH: 4.5 });
});

it("stands at most five artboards in a row", () => {
  const columns = (count: number) => customSizeSpec({ ...paper, count }).columns;
  expect([1, 4, 8].map(columns)).toEqual([undefined, 4, 5]);
});
