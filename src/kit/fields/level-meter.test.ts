import { expect, test } from "vitest";
import { follow, heightOf } from "./level-meter.tsx";

test("a meter fills at once, empties in 50 pictures, and its peak stays a while", () => {
  expect([0, 0.001, 0.5, 1, 4].map((level) => Number(heightOf(level).toFixed(2)))).toEqual([0, 0, 0.9, 1, 1]);
  const column = { bar: 0, peak: 0, since: 0 };
  follow(column, 1, 0, 0);
  let pictures = 0;
  for (; column.bar > 0.001; pictures += 1) follow(column, 0, 1 / 60, (pictures * 1000) / 60);
  expect([pictures, column.peak]).toEqual([50, 1]);
  for (let at = 0; at < 60; at += 1) follow(column, 0, 1 / 60, 1201 + at);
  expect(column.peak).toBeCloseTo(0.4);
});
