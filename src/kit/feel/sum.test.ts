import { expect, test } from "vitest";
import { readSum } from "./sum.ts";

test.each([
  ["860", 860],
  ["-12.5", -12.5],
  [".5", 0.5],
  ["8,5", 8.5],
  ["1080/2 + 24 px", 564],
  ["2 + 3 * 4", 14],
  ["(2 + 3) × 4%", 20],
  ["10 - -2", 12],
  ["1e3", 1000],
  ["14.0 h", 14],
  ["-0.5 ev + 1 ev", 0.5],
  ["1.00×", 1],
  ["", null],
  ["abc", null],
  ["12 px px", null],
  ["5 5", null],
  ["3 +", null],
  ["(3", null],
  ["1/0", null],
])("%j reads as %j", (text, value) => {
  expect(readSum(text)).toBe(value);
});

test.each([
  ["1,080", 1080, 1.08],
  ["0,125", 0.125, 0.125],
  ["1,234.5", 1234.5, 1234.5],
  ["1.234,5", 1234.5, 1234.5],
  ["1,234,567", 1234567, 1234567],
  ["1\u202f080 + 1'000", 2080, 2080],
  ["１０８０", 1080, 1080],
  ["٣٠٫٥", 30.5, 30.5],
  ["1.2.3", null, null],
])("%s is %s in English, and %s where a comma begins the decimals", (text, english, others) => {
  expect([readSum(text, {}, true), readSum(text, {}, false)]).toEqual([english, others]);
});

test("units count as the field says", () => {
  const units = { mm: 3, in: 76.2 };
  expect(readSum("10 mm", units)).toBe(30);
  expect(readSum("(1 + 1) IN / 2 - 5mm + 1 px", units)).toBeCloseTo(62.2);
});
