/*
 * Tests the comparison and the PNG code on small generated pictures, without any files.
 */
import { expect, test } from "vitest";
import { compare } from "./golden.ts";
import { decodePng, encodePng, type Pixels } from "./png.ts";

const square = (side: number, spots: number): Pixels => {
  const data = new Uint8Array(side * side * 4).map((_, index) => (index % 4 === 3 ? 255 : (index * 7) % 251));
  for (let spot = 0; spot < spots; spot++) data[spot * 4] ^= 128;
  return { width: side, height: side, data };
};

// Of the larger picture's 1600 pixels, 1200 lie outside the smaller one and count as different, a
// share of at least 0.75.
test("the share of pixels that differ is counted, also where one picture is larger", () => {
  expect(compare(square(40, 0), square(40, 8)).share).toBeCloseTo(8 / 1600);
  expect(compare(square(40, 0), square(20, 0)).share).toBeGreaterThan(0.7);
});

test("pictures come back from PNG as they were", () => {
  expect(decodePng(encodePng(square(40, 3)))).toEqual(square(40, 3));
});
