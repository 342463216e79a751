import { expect, it } from "vitest";
import { readPathData } from "./path-data.ts";
import { pathBounds, pathToSvgData } from "./vector-path.ts";

it.each([
  ["M0 0H10V10H0Z", "M0 0 L10 0 L10 10 L0 10 Z"],
  ["m5 5l10-2 1.5.5z", "M5 5 L15 3 L16.5 3.5 Z"],
  ["M0 0 10 0 10 10", "M0 0 L10 0 L10 10"],
  ["M0 0C0 5 5 10 10 10S20 5 20 0", "M0 0 C0 5 5 10 10 10 C15 10 20 5 20 0"],
  ["M0 0Q15 15 30 0T60 0", "M0 0 C10 10 20 10 30 0 C40 -10 50 -10 60 0"],
  ["M0 0Q15 15 30 0Q15 -15 0 0Z", "M0 0 C10 10 20 10 30 0 C20 -10 10 -10 0 0 Z"],
  ["M0 0L5 5ZL9 9", "M0 0 L5 5 Z M0 0 L9 9"],
  ["M0 0L5 5 wrong 3", "M0 0 L5 5"],
])("reads %s", (data, written) => {
  expect(pathToSvgData(readPathData(data))).toBe(written);
});

it.each([
  ["M0 0A10 10 0 0 1 20 0", { x: 0, y: -10, w: 20, h: 10 }],
  ["M0 0A10 10 0 0 0 20 0", { x: 0, y: 0, w: 20, h: 10 }],
  ["M10 0A10 10 0 1 1 0 -10", { x: -10, y: -10, w: 20, h: 20 }],
  ["M0 0A1 2 0 0 1 20 0", { x: 0, y: -20, w: 20, h: 20 }],
])("follows the arc %s", (data, bounds) => {
  const found = pathBounds(readPathData(data));
  for (const [side, length] of Object.entries(bounds)) {
    expect(Math.abs(found[side as keyof typeof found] - length)).toBeLessThan(0.15);
  }
});
