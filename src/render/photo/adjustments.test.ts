/*
 * Checks the numbers that developing a photo gives, from single pixels through looks and tone
 * curves to masked locals. Pictures are small arrays built in memory; the adjustments write into
 * them, and the tests read the bytes back. Looks and curves are tested apart from any picture, on
 * the record and the table they produce.
 */
import { expect, test } from "vitest";
import type { Adjustments } from "../../design/records/index.ts";
import { applyAdjustments } from "./adjustments.ts";
import { curveTable } from "./curve-table.ts";
import { expandLook } from "./looks.ts";

/** One pixel after the adjustments. */
function graded(pixel: number[], adjustments: Adjustments): number[] {
  // A copy, because the adjustments are written into the array they get.
  const data = Uint8ClampedArray.from(pixel);
  applyAdjustments({ data, width: 1, height: 1 }, adjustments);
  return [...data];
}

// Exposure 100 is a factor of 2^1.5 = 2.83: 10 becomes 28, 50 becomes 141, and 100 would be 283,
// which ends at 255. Where nothing is clamped between the steps, 200 grows to 566 and brightness
// 30 makes that 170; cut off at 255 first, it would come out near 77.
test.each<[string, number[], Adjustments, number[]]>([
  ["neutral", [10, 100, 250, 255], { contrast: 100, exposure: 0 }, [10, 100, 250, 255]],
  ["exposure up by one and a half stops", [10, 50, 100, 255], { exposure: 100 }, [28, 141, 255, 255]],
  ["exposure down", [10, 50, 100, 255], { exposure: -100 }, [4, 18, 35, 255]],
  ["black and white point", [60, 185, 120, 255], { blackPoint: 100, whites: 100 }, [0, 255, 122, 255]],
  ["transparent pixels stay", [9, 8, 7, 0], { temperature: 80, fade: 50, grain: 50 }, [9, 8, 7, 0]],
  [
    "nothing is clamped between the steps",
    [200, 200, 200, 255],
    { exposure: 100, brightness: 30 },
    [170, 170, 170, 255],
  ],
  ["greys stay grey", [90, 90, 90, 255], { saturation: 180, vibrance: 100, hue: 90 }, [90, 90, 90, 255]],
  ["deep shadows stay dark", [20, 9, 30, 255], { contrast: 150, vibrance: 100 }, [0, 0, 0, 255]],
  ["hue turns red to green", [255, 0, 0, 255], { hue: 120 }, [0, 255, 0, 255]],
  [
    "a red band at 350 and 30 degrees on",
    [255, 0, 42, 255],
    { hue: 30, hsl: { red: { h: 0, s: 0, l: -100 } } },
    [156, 52, 0, 255],
  ],
])("%s", (_name, pixel, adjustments, expected) => {
  const apart = graded(pixel, adjustments).map((value, k) => Math.abs(value - expected[k]));
  expect(Math.max(...apart)).toBeLessThan(2);
});

test("a look adds to the photo's own settings by its strength", () => {
  // Grain is the photo's own 5 plus 40 per cent of the look's; contrast, which the photo leaves
  // unset, starts from its neutral 100.
  const record = expandLook({ look: "noir", lookAmount: 40, grain: 5 });
  expect(record.contrast).toBeCloseTo(113.6);
  expect(record.vignette).toBeCloseTo(14);
  expect(record.grain).toBeCloseTo(12.2);
  expect(record.grayscale).toBeCloseTo(40);
});

test("tone curves: monotone between the points, first of equal places, none near the diagonal", () => {
  const straight = [
    { x: 0, y: 0 },
    { x: 128, y: 128.4 },
    { x: 255, y: 255 },
  ];
  expect(curveTable(straight)).toBeNull();
  expect(curveTable([{ x: 4, y: 9 }])).toBeNull();
  // The points are out of order and two share place 50, where the first given, 20, wins. Beyond
  // the outer points the curve runs level.
  const table = curveTable([
    { x: 200, y: 250 },
    { x: 50, y: 20 },
    { x: 50, y: 90 },
  ])!;
  expect([table[0], table[50], table[200], table[255]]).toEqual([20, 20, 250, 250]);
  expect(table.every((value, i) => i === 0 || value >= table[i - 1])).toBe(true);
});

test("locals act through their masks, in order, and not when off", () => {
  const width = 40;
  const picture = () => ({ data: new Uint8ClampedArray(width * width * 4).fill(100), width, height: width });
  const radial = {
    id: "a",
    kind: "radial" as const,
    centre: { x: 0.5, y: 0.5 },
    radius: { x: 0.25, y: 0.25 },
    adj: { exposure: 100 },
  };
  const value = (x: number, y: number, locals: Adjustments["locals"]) => {
    const target = picture();
    applyAdjustments(target, { locals: locals! });
    return target.data[(y * width + x) * 4];
  };
  // The radius is a quarter of 40, so 10 pixels around (20, 20): the centre gets the full exposure
  // and ends at 255, while (1, 1) lies outside and stays 100.
  expect([value(20, 20, [radial]), value(1, 1, [radial])]).toEqual([255, 100]);
  expect([value(20, 20, [{ ...radial, invert: true }]), value(1, 1, [{ ...radial, invert: true }])]).toEqual([
    100, 255,
  ]);
  expect(value(20, 20, [{ ...radial, on: false }])).toBe(100);
});
