/*
 * Exercises the path geometry on small figures whose results can be worked out by hand. Node
 * coordinates are percentages of a box, so several functions also take its size in pixels; in a
 * box of 100 by 100 both read the same. The checks go from writing, flattening and refitting a
 * path through editing its nodes and finding spots on it to polygons, strokes of varying width and
 * text along a line.
 */
import { expect, test } from "vitest";
import { turnedRect } from "./geometry.ts";
import {
  deletePathNode,
  insertPathNode,
  simplifyPoints,
  smoothPoints,
  toggleNodeSmooth,
} from "./path-editing.ts";
import { nearestPathPoint, nearestPathSegment, pointAtFraction } from "./path-length.ts";
import { pathToPolygons, polygonsToSvgData } from "./path-polygons.ts";
import { ringsToArea } from "./polygon-booleans.ts";
import { outlineProfileStroke, profileWidthAt } from "./profile-stroke.ts";
import type { PathNode, Point, VectorPath } from "./records/index.ts";
import { ellipsePath } from "./shapes.ts";
import { placeGlyphsOnPath } from "./text-on-path.ts";
import {
  contourSegments,
  flattenContour,
  normalizePathToBox,
  pathBounds,
  pathToSvgData,
} from "./vector-path.ts";

const path = (closed: boolean, ...nodes: PathNode[]): VectorPath => ({ contours: [{ closed, nodes }] });
const at = (x: number, y: number): Point => ({ x, y });
const square = path(true, at(0, 0), at(100, 0), at(100, 100), at(0, 100));
const rounded = (points: readonly Point[]) =>
  points.map(({ x, y }) => [Math.round(x * 100) / 100, Math.round(y * 100) / 100]);

test("paths are written with two decimals in their shortest form", () => {
  expect(pathToSvgData(square)).toBe("M0 0 L100 0 L100 100 L0 100 Z");
  const curve = path(false, { ...at(33.333, 0), out: at(50, 12.5) }, at(100, -0.25));
  expect(pathToSvgData(curve, 100, 100)).toBe("M33.33 0 C50 12.5 100 -0.25 100 -0.25");
  expect(polygonsToSvgData([[at(1, 2), at(3.456, 0)]])).toBe("M1.00 2.00L3.46 0.00Z");
});

test("a closed contour of two nodes has no way back, and no end point comes twice", () => {
  expect(contourSegments({ closed: true, nodes: [at(0, 0), at(9, 0)] })).toHaveLength(1);
  expect(contourSegments(square.contours[0])).toHaveLength(4);
  const repeating = { closed: true, nodes: [at(0, 0), at(9, 0), at(9, 9), at(0, 0)] };
  // The walk gives five points: the repeated node and the way back both end at the start, and both
  // are dropped.
  expect(flattenContour(repeating)).toHaveLength(3);
});

test("a refitted path fills its box and leads back to where it was", () => {
  expect(pathBounds({ contours: [] })).toEqual({ x: 0, y: 0, w: 100, h: 100 });
  const { path: refitted, box } = normalizePathToBox(
    path(false, at(20, 10), { ...at(70, 30), in: at(60, 10) }),
  );
  expect(box).toMatchObject({ x: 20, y: 10, w: 50 });
  // The old box is 50 by 20 at (20, 10), so the handle at (60, 10) lands at 40 / 50 = 80 % across
  // and 0 % down.
  expect(refitted.contours[0].nodes[1]).toMatchObject({ x: 100, y: 100, in: { x: 80, y: 0 } });
});

test("inserting keeps the line's shape, on the closing segment too", () => {
  const straight = insertPathNode(path(false, at(0, 0), at(10, 0)), 0, 0, 0.5);
  expect(straight.contours[0].nodes[1]).toEqual({ x: 5, y: 0 });
  const circle = ellipsePath();
  // Segment 3 of the four leads back to the first node, so the new node goes to the end of the
  // list, not to the front.
  const denser = insertPathNode(circle, 0, 3, 0.3);
  expect(denser.contours[0].nodes).toHaveLength(5);
  expect(denser.contours[0].nodes[4]).toMatchObject({ smooth: true });
  for (const { x, y } of flattenContour(denser.contours[0])) {
    expect(Math.hypot(x - 50, y - 50)).toBeCloseTo(50, 1);
  }
});

test("deleting drops single nodes, and a node changes between corner and smooth", () => {
  const two: VectorPath = { contours: [...square.contours, { closed: false, nodes: [at(0, 0), at(1, 1)] }] };
  // One node of two would be left, which draws no line, so the whole contour goes.
  expect(deletePathNode(two, 1, 0).contours).toEqual(square.contours);
  const corner = path(false, at(0, 0), at(30, 5), at(60, 0));
  const smooth = toggleNodeSmooth(corner, 0, 1);
  expect(smooth.contours[0].nodes[1]).toEqual({ ...at(30, 5), in: at(20, 5), out: at(40, 5), smooth: true });
  expect(toggleNodeSmooth(smooth, 0, 1)).toEqual(corner);
});

test("lines lose what lies within the tolerance and gain handles", () => {
  const bent = [at(0, 0), at(5, 1), at(10, 0)];
  expect(simplifyPoints(bent, 1)).toHaveLength(2);
  // The middle point is exactly 1 away from the line between the ends: a distance equal to the
  // tolerance is dropped, a greater one kept.
  expect(simplifyPoints(bent, 0.99)).toHaveLength(3);
  const ring = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 10, y: 10 },
    { x: 0, y: 0 },
  ];
  // Start and end coincide here, so there is no line between them to measure from; the corners
  // must survive all the same.
  expect(simplifyPoints(ring, 1)).toEqual(ring);
  const [first, middle, last] = smoothPoints(bent);
  expect([first.in, first.smooth, last.out, last.smooth]).toEqual([null, false, null, false]);
  expect(middle).toMatchObject({ smooth: true, out: { y: 1 } });
});

test("spots on a path are found by length and by nearness", () => {
  expect(pointAtFraction(path(false, at(1, 1)), 0.5, 100, 100)).toBe(null);
  // 0.375 of the length of 400 is 150: the top side and half of the right one. The normal points
  // into the square.
  expect(pointAtFraction(square, 0.375, 100, 100)).toEqual({ p: at(100, 50), normal: { x: -1, y: 0 } });
  // In a box of 200 by 100 the way round is 600 long; the spot lies 200 + 50 along it, and 4 % of
  // the width are 8 pixels.
  expect(nearestPathPoint(square, at(104, 50), 200, 100)).toEqual({ t: 250 / 600, d: 8 });
  expect(nearestPathSegment(square, at(50, 97))).toMatchObject({
    contour: 0,
    segment: 2,
    t: 0.5,
    distance: 3,
  });
  // A click on a long line is on the line, wherever that is.
  const long = nearestPathSegment(path(false, at(0, 0), at(2000, 1000)), at(1234, 617))!;
  expect(long.distance).toBeLessThan(0.1);
  expect(long.t).toBeCloseTo(0.617, 4);
  expect(nearestPathSegment({ contours: [] }, at(0, 0))).toBe(null);
});

test("rings on the board are turned and mirrored with the layer", () => {
  const corner = path(true, at(0, 0), at(100, 0), at(0, 100));
  // Mirroring comes before turning: (0, 0) goes to the top right corner of the box first, and the
  // quarter turn takes that to (30, 20) at the bottom right.
  const [ring] = pathToPolygons(corner, turnedRect({ x: 10, y: 0, w: 20, h: 20 }, 90), { flipX: true });
  // Adding 0 turns a rounded -0 into 0, which toEqual tells apart.
  expect(ring.map((point) => point.map((value) => Math.round(value) + 0))).toEqual([
    [30, 20],
    [30, 0],
    [10, 20],
    [30, 20],
  ]);
  expect(
    pathToPolygons(path(false, at(0, 0), at(9, 0), at(9, 9)), turnedRect({ x: 0, y: 0, w: 1, h: 1 })),
  ).toEqual([]);
});

test("a width profile eases between its stops and closes open strokes with round ends", () => {
  const growing = [
    { t: 0, w: 0.2 },
    { t: 1, w: 1 },
  ];
  expect(profileWidthAt(growing, 0.5)).toBeCloseTo(0.6);
  expect([0, 0.3, 1].map((t) => profileWidthAt([], t))).toEqual([1, 1, 1]);
  const line = path(false, at(0, 50), at(100, 50));
  const [outline] = outlineProfileStroke(line, 100, 100, 10, []);
  // Four points for the two sides, as with butt ends, and 18 for the two round ends, which reach
  // half the width of 10 beyond the line.
  expect(outline).toHaveLength(4 + 18);
  expect(Math.min(...outline.map((point) => point.x))).toBeCloseTo(-5);
  expect(Math.max(...outline.map((point) => point.x))).toBeCloseTo(105);
  expect(outlineProfileStroke(line, 100, 100, 10, [], "butt")[0]).toHaveLength(4);
});

test("a width profile swells a straight line in its middle, and goes about corners as wide as along the sides", () => {
  const line = path(false, at(0, 50), at(100, 50));
  const [swollen] = outlineProfileStroke(line, 100, 100, 10, [{ t: 0.5, w: 3 }], "butt");
  // Three times the width of 10 is 30, so 15 lie on each side of y = 50.
  expect(Math.max(...swollen.map((point) => point.y))).toBeCloseTo(65);
  const inside = path(true, at(20, 20), at(80, 20), at(80, 80), at(20, 80));
  const [band] = outlineProfileStroke(inside, 100, 100, 10, [{ t: 0.5, w: 1 }]);
  const area = ringsToArea([band!.map(({ x, y }): [number, number] => [x, y])]);
  const sizes = area
    .flat()
    .map((ring) => Math.round(Math.max(...ring.map(([x]) => x)) - Math.min(...ring.map(([x]) => x))));
  // The line's square is 60 wide; a band of 10 about it runs 5 outside and 5 inside, which makes
  // 70 and 50.
  expect(sizes).toEqual([70, 50]);
});

test.each([
  [
    "arc",
    0,
    [
      [35, 50],
      [45, 50],
      [55, 50],
      [65, 50],
    ],
    0,
  ],
  [
    "circle",
    0,
    [
      [35.33, 11.71],
      [45.01, 9.3],
      [54.99, 9.3],
      [64.67, 11.71],
    ],
    -0.37,
  ],
] as const)("text on an %s is centred in its box", (mode, amount, places, firstAngle) => {
  // Four glyphs of 8 and three gaps of 2 take 38 of the 100, so the first centre is at 31 + 4 =
  // 35.
  const glyphs = placeGlyphsOnPath([8, 8, 8, 8], 2, { w: 100, h: 100 }, mode, amount);
  expect(rounded(glyphs)).toEqual(places);
  expect(glyphs[0].angle).toBeCloseTo(firstAngle, 2);
});

test("a positive amount bows text upwards, a negative one downwards", () => {
  const bowed = (amount: number) => {
    const [first, middle] = placeGlyphsOnPath([20, 20, 20], 0, { w: 100, h: 60 }, "arc", amount);
    // y grows downwards, so a first glyph below the middle one gives 1: the line bows up.
    return Math.sign(first.y - middle.y);
  };
  expect([bowed(50), bowed(-50)]).toEqual([1, -1]);
});
