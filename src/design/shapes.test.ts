/*
 * Checks the outlines of shape layers and the mapping of the unit square onto four corners. The
 * expected numbers follow from the formulas, so they also serve as worked examples.
 */
import { expect, it } from "vitest";
import { applyHomography, type Quad, quadHomography } from "./homography.ts";
import { polygonPath, shapePath, starPath } from "./shapes.ts";

const nodes = (path: ReturnType<typeof shapePath>) => path.contours[0].nodes;

it("keeps the corners of a rectangle round in any box", () => {
  // The shorter side is 100 px, so the radius is 50 px: 25 % of the width but 50 % of the height.
  const pill = nodes(shapePath({ radius: 100 }, 200, 100));
  expect(pill).toHaveLength(8);
  expect(pill[0]).toMatchObject({ x: 25, y: 0 });
  expect(pill[2]).toMatchObject({ x: 100, y: 50 });
  expect(nodes(shapePath({ radius: 0 }))).toEqual([
    { x: 0, y: 0 },
    { x: 100, y: 0 },
    { x: 100, y: 100 },
    { x: 0, y: 100 },
  ]);
});

it("holds sides, points and ratio within what can be drawn", () => {
  expect(nodes(polygonPath(2.4))).toHaveLength(3);
  expect(nodes(polygonPath(100))).toHaveLength(64);
  // Zero sides count as unset and give the default of 5 points, hence 10 nodes.
  expect(nodes(shapePath({ shape: "star", sides: 0 }))).toHaveLength(10);
  const inner = nodes(starPath(4, 1.5))[1];
  // A ratio of 1.5 is held at 0.98, and 50 × 0.98 is 49.
  expect(Math.hypot(inner.x - 50, inner.y - 50)).toBeCloseTo(49, 9);
});

it("maps the unit square onto the corners of any quad, without perspective onto a parallelogram", () => {
  const quad: Quad = [
    { x: 10, y: 20 },
    { x: 200, y: 5 },
    { x: 180, y: 160 },
    { x: 30, y: 120 },
  ];
  const matrix = quadHomography(quad);
  const unit = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ] as const;
  unit.forEach(([u, v], index) => {
    const point = applyHomography(matrix, u, v);
    expect(point.x).toBeCloseTo(quad[index].x, 9);
    expect(point.y).toBeCloseTo(quad[index].y, 9);
  });
  const slanted: Quad = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 15, y: 10 },
    { x: 5, y: 10 },
  ];
  // The last row stays 0, 0, 1 when there is no perspective. `Math.abs` turns a possible -0 into
  // 0, which `toEqual` tells apart.
  expect(quadHomography(slanted).slice(6).map(Math.abs)).toEqual([0, 0, 1]);
});
