import { expect, test } from "vitest";
import type { PrintSpec } from "../../design/records/index.ts";
import { rulerScale } from "./ruler-scale.ts";

test.each([
  ["px at full size", {}, 1, "px", 72, 100, 20, "100"],
  ["px at half size", {}, 0.5, "px", 72, 200, 40, "200"],
  ["mm", {}, 1, "mm", 72, (20 * 72) / 25.4, (4 * 72) / 25.4, "20"],
  ["inches of a print page", { print: { dpi: 300 } as PrintSpec }, 0.1, "in", 72, 600, 120, "2"],
  ["quarter inches", {}, 3.2, "in", 72, 18, 3.6, "0.25"],
] as const)("numbers on the rulers: %s", (_, board, zoom, unit, dpi, major, minor, text) => {
  const scale = rulerScale(board, zoom, unit, dpi);
  expect(scale.major).toBeCloseTo(major);
  expect(scale.minor).toBeCloseTo(minor);
  expect(scale.text(scale.major)).toBe(text);
});
