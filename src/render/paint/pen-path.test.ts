/*
 * Runs short lists of points through a pen path and compares what comes out with the shape that
 * went in.
 */
import { expect, test } from "vitest";
import type { Point } from "../../design/records/index.ts";
import { PenPath } from "./pen-path.ts";

/**
 * The order counts: finish may only run after the last sample was added.
 */
const through = (samples: readonly Point[], start = 0) => {
  const path = new PenPath(start);
  return [...samples.flatMap((sample) => path.add(sample)), ...path.finish()];
};

test("a circle of few samples is round, corners and straight lines stay what they are", () => {
  // Sixteen samples make a turn, so 25 go round one and a half times.
  const circle = Array.from({ length: 25 }, (_, step) => (step * Math.PI) / 8).map((angle) => ({
    x: 100 * Math.cos(angle),
    y: 100 * Math.sin(angle),
  }));
  const away = through(circle)
    .slice(20)
    .map(({ x, y }) => Math.abs(Math.hypot(x, y) - 100));
  // The chords themselves pass the circle at a distance of 1.9.
  expect(Math.max(...away)).toBeLessThan(0.8);

  const angle = [
    [0, 0],
    [50, 0],
    [100, 0],
    [100, 50],
    [100, 100],
  ].map(([x, y]) => ({ x: x!, y: y! }));
  expect(through(angle)).toEqual(angle);
});

test("a tip that follows the pen waits until the pen has a direction, and loses no short stroke", () => {
  // Measured from the first point, the others lie about 1.4, 1, 2.2 and 9 away: only the last gets
  // beyond the start distance of 4.
  const trembling = [0, 1, 1, 2, 9].map((x, step) => ({ x, y: step % 2 }));
  expect(through(trembling, 4)).toEqual([trembling[0], trembling[4]]);
  expect(through(trembling.slice(0, 3), 4)).toEqual([trembling[0], trembling[2]]);
});
