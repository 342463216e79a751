import { expect, test } from "vitest";
import type { Filter } from "../../design/records/index.ts";
import { applyFilters } from "./apply-filters.ts";
import { createFilter, filterCatalogue, hasActiveFilters } from "./filter-catalogue.ts";

/** A soft colour field with a transparent corner. */
function testPicture(width = 64, height = 48) {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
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
  expect(blocks.slice(0x30 * 4, 0x30 * 4 + 3)).toEqual(blocks.slice(0x37 * 4, 0x37 * 4 + 3));
  const opaque = 5 * 64 * 4;
  expect(new Set(filtered({ ...createFilter("posterize"), size: 2 }, 3).slice(opaque))).toEqual(
    new Set([0, 255]),
  );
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
