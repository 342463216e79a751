/*
 * Checks where pins carry a place, and that fieldThrough turns such a map round into offsets that
 * lead from a shown cell back to its source.
 */
import { expect, test } from "vitest";
import { fieldThrough } from "../../render/bend/field-through.ts";
import { puppetMap } from "./puppet-map.ts";

/**
 * Without a target the pin holds its place.
 */
const pin = (x: number, y: number, toX = x, toY = y) => ({ from: { x, y }, to: { x: toX, y: toY } });

test("places go with the pins: moved by one, turned by two", () => {
  expect(puppetMap({ x: 30, y: 40 }, [pin(10, 10, 15, 30)])).toEqual({ x: 35, y: 60 });
  // A quarter turn about the first pin
  const turned = puppetMap({ x: 20, y: 0 }, [pin(0, 0), pin(10, 0, 0, 10)]);
  expect(turned.x).toBeCloseTo(0);
  expect(turned.y).toBeCloseTo(20);
});

test("the field leads back from where things went, and nowhere beside them", () => {
  const pins = [pin(30, 50), pin(50, 50), pin(70, 50, 50, 75)];
  const { dx, dy } = fieldThrough(100, 80, { map: (place) => puppetMap(place, pins), count: 60 });
  const place = { x: 62, y: 48 };
  const there = puppetMap(place, pins);
  const at = Math.round(there.y) * 100 + Math.round(there.x);
  // Rounding to whole cells costs some accuracy, so landing within 2 cells of the start will do.
  expect(
    Math.hypot(Math.round(there.x) + dx[at] - place.x, Math.round(there.y) + dy[at] - place.y),
  ).toBeLessThan(2);
  const moved = fieldThrough(100, 80, { map: ({ x, y }) => ({ x: x + 50, y }), count: 10 });
  // Column 10 would come from column -40, outside the picture, so its offset points far past the
  // edge. Column 60 comes from column 10.
  expect(moved.dx[40 * 100 + 10]).toBeLessThan(-100);
  expect(moved.dx[40 * 100 + 60]).toBeCloseTo(-50);
});

test("clear parts of a picture never cover what can be seen", () => {
  const shows = Uint8Array.from({ length: 100 * 80 }, (_, i) => (i % 100 < 40 ? 1 : 0));
  // The right half is folded over the left one.
  const fold = (place: { x: number; y: number }) => ({
    x: place.x > 50 ? 100 - place.x : place.x,
    y: place.y,
  });
  const field = fieldThrough(100, 80, { map: fold, count: 20, shows });
  // Column 80 is folded onto column 20 but is clear, so column 20 keeps its own content.
  expect(field.dx[40 * 100 + 20]).toBeCloseTo(0);
});
