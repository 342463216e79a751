/*
 * Runs filters on a small made-up picture and compares the bytes with the untouched one or with a
 * slow, plain calculation of the same effect. Filters work in place, so each test builds a fresh
 * picture or copies the old bytes before it filters. The motion blur and oil paint tests look at a
 * few pixels only, chosen inside, at the edges and near the transparent corner.
 */
import { expect, test } from "vitest";
import type { Filter } from "../../design/records/index.ts";
import { applyFilters } from "./apply-filters.ts";
import { luminance } from "./colour.ts";
import { createFilter, filterCatalogue, hasActiveFilters } from "./filter-catalogue.ts";

/** A soft colour field with a transparent corner. */
function testPicture(width = 64, height = 48) {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    // No channel leaves the byte range: the extremes are 63 * 4 = 252, 47 * 5 = 235 and 255 - 63 *
    // 3 = 66. The transparent corner keeps its colours, so that a filter writing there is noticed.
    data.set([x * 4, y * 5, 255 - x * 3, x < 5 && y < 5 ? 0 : 255], i * 4);
  }
  return { data, width, height };
}

const filtered = (filter: Filter, scale = 1, picture = testPicture()) => {
  applyFilters(picture, [filter], scale);
  return picture.data;
};

test("every filter changes the picture, keeps its outline and leaves transparent pixels alone", () => {
  const before = testPicture().data;
  for (const { kind } of filterCatalogue) {
    const after = filtered(createFilter(kind));
    expect(after, kind).not.toEqual(before);
    for (let at = 0; at < before.length; at += 4) {
      // Mirror carries the left half's outline over to the right, transparent corner included, so
      // its alpha may change.
      if (kind !== "mirror") expect(after[at + 3]).toBe(before[at + 3]);
      if (!before[at + 3]) expect([...after.slice(at, at + 4)], kind).toEqual([...before.slice(at, at + 4)]);
    }
  }
});

test("a filter that is off or at nothing does nothing", () => {
  const off: Filter[] = [
    { ...createFilter("invert"), on: false },
    { ...createFilter("sketch"), amount: 0 },
  ];
  const picture = testPicture();
  applyFilters(picture, off);
  expect(picture.data).toEqual(testPicture().data);
  expect(hasActiveFilters(off)).toBe(false);
});

test("sizes follow the scale; levels do not", () => {
  const blocks = filtered(createFilter("pixelate"), 2);
  // Pixels 48 and 55 of the first row have to share a block. Untouched, their reds would be 192
  // and 220.
  expect(blocks.slice(0x30 * 4, 0x30 * 4 + 3)).toEqual(blocks.slice(0x37 * 4, 0x37 * 4 + 3));
  // Skips the first five rows, whose transparent corner keeps colours other than 0 and 255. Below
  // them two levels have to stay two, although the scale is 3.
  const opaque = 5 * 64 * 4;
  expect(new Set(filtered({ ...createFilter("posterize"), size: 2 }, 3).slice(opaque))).toEqual(
    new Set([0, 255]),
  );
});

test("motion blur is the mean of its taps, cut off to whole pixels", () => {
  const { data, width, height } = testPicture();
  const after = filtered({ ...createFilter("motionBlur"), size: 9, angle: 30 });
  const inside = (value: number, last: number) => Math.trunc(Math.max(0, Math.min(last, value)));
  for (const [x, y] of [
    [30, 20],
    [0, 47],
    [63, 9],
    [7, 3],
  ] as const) {
    const taps = Array.from({ length: 9 }, (_, tap) => {
      // Nine taps run from -4.5 to 4.5 pixels along the angle. For (7, 3) the first falls on (3.1,
      // 0.75), cut off to (3, 0) in the transparent corner, whose colour counts in the mean too.
      const far = (tap / 8 - 0.5) * 9;
      const column = inside(x + Math.cos(Math.PI / 6) * far, width - 1);
      return data[(inside(y + Math.sin(Math.PI / 6) * far, height - 1) * width + column) * 4];
    });
    const mean = taps.reduce((sum, value) => sum + value, 0) / 9;
    // Rounding to a byte takes up to 0.5; the rest is room for inexact sums.
    expect(Math.abs(after[(y * width + x) * 4] - mean)).toBeLessThan(0.51);
  }
});

test("oil paint takes the evenest of the four squares that meet in a pixel", () => {
  const picture = testPicture();
  const { data, width, height } = picture;
  // Scatters green over 0 to 127. On the smooth field the four squares around an inner pixel would
  // be about equally uneven, and the choice between them would show nothing.
  for (let at = 0; at < data.length; at += 4) data[at + 1] = (at * 2654435761) >>> 25;
  const before = data.slice();
  const after = filtered({ ...createFilter("oilPaint"), size: 3 }, 1, picture);
  const square = (x: number, y: number, dx: number, dy: number) => {
    const pixels: number[] = [];
    for (let i = 0; i <= 3; i++)
      for (let j = 0; j <= 3; j++) {
        const [column, row] = [x + i * dx, y + j * dy];
        // Places outside are left out, not repeated. At (0, 47) the square to the lower left holds
        // just the pixel itself, so its unevenness is 0 and it wins.
        if (column >= 0 && row >= 0 && column < width && row < height)
          pixels.push((row * width + column) * 4);
      }
    const mean = (value: (at: number) => number) =>
      pixels.reduce((sum, at) => sum + value(at), 0) / pixels.length;
    const light = (at: number) => luminance(before[at], before[at + 1], before[at + 2]);
    // The mean of the squares less the square of the mean is the variance of the light.
    return { uneven: mean((at) => light(at) ** 2) - mean(light) ** 2, green: mean((at) => before[at + 1]) };
  };
  for (const [x, y] of [
    [30, 20],
    [0, 47],
    [63, 9],
    [7, 3],
  ] as const) {
    const squares = [square(x, y, -1, -1), square(x, y, 1, -1), square(x, y, -1, 1), square(x, y, 1, 1)];
    const evenest = squares.reduce((best, other) => (other.uneven < best.uneven ? other : best));
    expect(Math.abs(after[(y * width + x) * 4 + 1] - evenest.green)).toBeLessThan(0.51);
  }
});

test("mirror keeps the left half and reflects it", () => {
  const before = testPicture().data;
  const after = filtered(createFilter("mirror"));
  const pixel = (data: Uint8ClampedArray, x: number, y: number) => [
    ...data.slice((y * 64 + x) * 4, (y * 64 + x) * 4 + 4),
  ];
  expect(pixel(after, 20, 30)).toEqual(pixel(before, 20, 30));
  expect(pixel(after, 63 - 20, 30)).toEqual(pixel(before, 20, 30));
});
