/*
 * Holds the polygon operations to areas worked out by hand and, where shapes are too wild for
 * that, to sums that must agree between operations. Most results are reduced to one number by
 * `area`, so it doesn't matter at which point a ring starts or which way it turns. The rings come
 * from `square`, the seeded `scribble` and `star`, which close them by repeating the first point.
 * The last tests measure how far a stroked corner reaches.
 */
import { describe, expect, it, test } from "vitest";
import { radians } from "../base/maths.ts";
import { booleanPolygons, polygonBooleanOps, ringsToArea, strokeToPolygons } from "./polygon-booleans.ts";
import type { PolygonSet, Ring, RingPoint } from "./records/index.ts";

const square = (x: number, y: number, size: number): Ring => [
  [x, y],
  [x + size, y],
  [x + size, y + size],
  [x, y + size],
  [x, y],
];

function area(set: PolygonSet): number {
  // Sums cross products along the sides, so a ring must end with its first point or its last side
  // is missed. A square of 10 sums to 200, halved to 100.
  const ringArea = (ring: Ring) => {
    let sum = 0;
    for (let index = 1; index < ring.length; index++) {
      const [x, y] = ring[index];
      const [px, py] = ring[index - 1];
      sum += px * y - x * py;
    }
    return Math.abs(sum / 2);
  };
  return set.reduce((sum, [outline, ...holes]) => {
    return sum + ringArea(outline!) - holes.reduce((inner, hole) => inner + ringArea(hole), 0);
  }, 0);
}

/** A scribble that crosses itself many times. */
function scribble(seed: number, points: number): Ring {
  let state = seed;
  // The same seed gives the same scribble, with draws between 0 and 1. The product stays below
  // 2^53 and so exact; a seed of 0 would stay 0 for good.
  const draw = () => (state = (state * 16807) % 2147483647) / 2147483647;
  const ring: RingPoint[] = [];
  let angle = draw() * 6;
  let [x, y] = [300 + draw() * 200, 300 + draw() * 200];
  for (let index = 0; index < points; index++) {
    // Draws average 0.5, so the line turns by about 0.06 radians a step: a full round takes some
    // 105 points, and longer scribbles run over themselves.
    angle += (draw() - 0.45) * 1.2;
    x += Math.cos(angle) * 14;
    y += Math.sin(angle) * 14;
    ring.push([x, y]);
  }
  return [...ring, ring[0]];
}

describe("polygon booleans", () => {
  it.each([
    ["unite", 175],
    ["intersect", 25],
    ["exclude", 150],
    ["subtract", 75],
  ] as const)("%s of two squares that overlap by a corner", (operation, expected) => {
    // The squares share 5 × 5 = 25, so uniting gives 100 + 100 - 25. The empty shape must be
    // dropped: intersecting with it would leave nothing.
    const result = booleanPolygons(operation, [[square(0, 0, 10)], [], [square(5, 5, 10)]]);
    expect(area(result)).toBeCloseTo(expected, 6);
    for (const ring of result.flat()) expect(ring.at(-1)).toEqual(ring[0]);
  });

  it("subtracts every further shape, and gives a single shape back as it is", () => {
    const rings = [square(0, 0, 10), square(2, 2, 2)];
    expect(booleanPolygons("subtract", [rings])).toEqual([[rings[0]], [rings[1]]]);
    // The square of 9 reaches beyond the first one and takes only the 3 × 3 from 7 to 10.
    const rest = booleanPolygons("subtract", [[square(0, 0, 10)], [square(0, 0, 3)], [square(7, 7, 9)]]);
    expect(area(rest)).toBeCloseTo(100 - 9 - 9, 6);
  });

  it("keeps holes whichever way their rings turn, and fills them only where another area covers them", () => {
    const hole = square(2, 2, 6);
    for (const turned of [hole, [...hole].reverse()]) {
      const frame: PolygonSet = [[square(0, 0, 10), turned]];
      const [polygon] = polygonBooleanOps.union(frame, [[square(20, 0, 1)]]);
      expect(polygon).toHaveLength(2);
      expect(area(polygonBooleanOps.union(frame, [[square(4, 4, 2)]]))).toBeCloseTo(64 + 4, 6);
      // The hole covers 2 to 5 of this corner both ways, which takes 9 of its 25.
      expect(area(polygonBooleanOps.intersection(frame, [[square(0, 0, 5)]]))).toBeCloseTo(25 - 9, 6);
    }
  });

  it("reads rings inside rings as holes, and crossings of a ring's own by the fill rule", () => {
    const nested = [square(0, 0, 10), square(2, 2, 6), square(4, 4, 2)];
    expect(area(ringsToArea(nested))).toBeCloseTo(100 - 36 + 4, 6);
    // One ring goes round both squares the same way, so the small one is wound twice: "nonzero"
    // keeps it, "evenodd" opens it, 100 - 16.
    const twice: Ring = [...square(0, 0, 10), ...square(0, 0, 4)];
    expect(area(ringsToArea([twice]))).toBeCloseTo(100, 6);
    expect(area(ringsToArea([twice], "evenodd"))).toBeCloseTo(84, 6);
  });

  it("loses and invents no area, however the outlines cross themselves", () => {
    for (let seed = 1; seed <= 40; seed++) {
      // Uniting a scribble with nothing else resolves its crossings first; `area` would otherwise
      // count places wound twice more than once.
      const a = polygonBooleanOps.union([[scribble(seed, 200)]]);
      const b = polygonBooleanOps.union([[scribble(seed + 100, 200)]]);
      const both = area(polygonBooleanOps.union(a, b)) + area(polygonBooleanOps.intersection(a, b));
      expect(Math.abs(both - area(a) - area(b))).toBeLessThan(1);
      const apart = area(polygonBooleanOps.difference(a, b)) + area(polygonBooleanOps.difference(b, a));
      expect(Math.abs(apart - area(polygonBooleanOps.xor(a, b)))).toBeLessThan(1);
    }
  });

  /** A star with round arms */
  const star = (x: number, y: number, radius: number, arms: number): Ring =>
    Array.from({ length: 1501 }, (_, index) => {
      const angle = ((index % 1500) / 750) * Math.PI;
      const reach = radius * (1 + 0.3 * Math.sin(angle * arms));
      return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)] as const;
    });

  it.each([
    ["crossing", star(0, 0, 500, 7), star(220, 90, 480, 11)],
    ["crossing so often that the middle is cut into pieces", star(0, 0, 500, 12), star(0.5, 0.3, 500, 17)],
    ["one within the other", star(0, 0, 500, 5), star(10, 0, 100, 9)],
    ["one around the other", star(0, 0, 100, 5), star(10, 0, 500, 9)],
    ["apart", star(0, 0, 100, 5), star(900, 0, 100, 9)],
    ["the same", star(0, 0, 500, 5), star(0, 0, 500, 5)],
    ["crossing themselves", scribble(3, 1500), scribble(7, 1500)],
  ])("large outlines %s come out as among other shapes", (_, left, right) => {
    // A third shape, far away, takes them the way of all others.
    const far: PolygonSet = [[square(9000, 9000, 10)]];
    // A result of an operation is remembered as clean, so this ring may go the way of large pairs
    // despite its hole. That way takes exactly two polygons with 2000 points or more together,
    // hence the third shape in the comparison.
    const ring = polygonBooleanOps.difference([[star(0, 0, 560, 3)]], [[star(0, 0, 300, 3)]]);
    for (const [a, b] of [
      [[[left]], [[right]]],
      [ring, [[right]]],
      [[[left]], ring],
    ] satisfies [PolygonSet, PolygonSet][]) {
      const shape = (set: PolygonSet) =>
        set
          .map((polygon) => [polygon.length, Math.round(area([polygon]))])
          .sort((one, two) => two[1] - one[1]);
      const [union, rest] = [polygonBooleanOps.union(a, b), polygonBooleanOps.difference(a, b)];
      expect(shape([...union, ...far])).toEqual(shape(polygonBooleanOps.union(a, b, far)));
      expect(shape(rest)).toEqual(shape(polygonBooleanOps.difference(a, b, far)));
      const both = polygonBooleanOps.intersection(a, b);
      expect(
        Math.abs(
          area(both) + area(union) - area(polygonBooleanOps.union(a)) - area(polygonBooleanOps.union(b)),
        ),
      ).toBeLessThan(1);
    }
  });
});

/** A pen of radius 10 goes to 100, 0 and back again at that angle. */
test.each([
  ["a corner of 40° is pointed", 40, false, 100 + 10 / Math.sin(radians(20))],
  ["one of 20° keeps four radii of its point", 20, true, 140],
  ["one of 10° too", 10, true, 140],
  ["where it is drawn, one of 10° is cut off", 10, false, 100 + 10 * Math.sin(radians(5))],
])("%s", (_, degrees, keepsPoints, end) => {
  const y = 100 * Math.tan((degrees * Math.PI) / 360);
  const bend: Ring = [
    [0, -y],
    [100, 0],
    [0, y],
  ];
  // The sides meet 1 / sin(half the angle) radii away: 2.92 at 40°, within the default limit of
  // 10, but 11.47 at 10°, which is cut off. With `keepsPoints`, anything beyond 4 radii ends at
  // 100 + 4 × 10.
  const band = strokeToPolygons(bend, false, 10, {
    join: "miter",
    cap: "butt",
    ...(keepsPoints && { miterLimit: 4, keepsPoints }),
  });
  expect(Math.max(...band.flat(2).map(([x]) => x))).toBeCloseTo(end, 1);
});
