/*
 * Checks the warp maps by single places, then a whole path bent by one of them. Styles and meshes
 * are tried both at rest and deformed, corners at rest and for their order.
 */
import { expect, test } from "vitest";
import type { Quad } from "../homography.ts";
import { bendPath } from "./bend-path.ts";
import { evenMesh, isSound, type WarpSpec, warpMap, warpStyles } from "./warp-map.ts";

const square: Quad = [
  { x: 0, y: 0 },
  { x: 1, y: 0 },
  { x: 1, y: 1 },
  { x: 0, y: 1 },
];
const style = { mode: "style", style: "arc", bend: 0, horizontal: 0, vertical: 0, upright: false } as const;

test("what isn't bent stays where it is, in every mode", () => {
  const still: WarpSpec[] = [
    ...warpStyles.flatMap(({ id }) => [
      { ...style, style: id },
      { ...style, style: id, upright: true },
    ]),
    ...[1, 3, 6].map((size) => ({ mode: "mesh", size, points: evenMesh(size) }) as const),
    { mode: "corners", corners: square },
  ];
  for (const spec of still)
    for (const place of [
      { x: 0, y: 1 },
      { x: 0.3, y: 0.8 },
      { x: 1, y: 0.5 },
    ]) {
      const { x, y } = warpMap(spec)(place);
      expect([x, y]).toEqual([expect.closeTo(place.x), expect.closeTo(place.y)]);
    }
});

test("an arc lifts the middle, a dragged point takes the mesh along", () => {
  // At the middle `arch` is 1, so y becomes 0.5 - 0.5 = 0; at the left edge it is 0 and nothing
  // moves.
  expect(warpMap({ ...style, bend: 1 })({ x: 0.5, y: 0.5 }).y).toBeCloseTo(0);
  expect(warpMap({ ...style, bend: 1 })({ x: 0, y: 0.5 }).y).toBeCloseTo(0.5);
  // A mesh of size 2 has nine points, row by row, so index 4 is the centre.
  const points = evenMesh(2).with(4, { x: 0.7, y: 0.6 });
  const { x, y } = warpMap({ mode: "mesh", size: 2, points })({ x: 0.5, y: 0.5 });
  expect([x, y]).toEqual([expect.closeTo(0.7), expect.closeTo(0.6)]);
});

test("corners that turn the art inside out are refused", () => {
  expect(isSound(square)).toBe(true);
  // The first corner is pushed past the diagonal between its neighbours, which makes the turn at
  // itself negative, about -0.8.
  expect(isSound([{ x: 0.9, y: 0.9 }, ...square.slice(1)] as unknown as Quad)).toBe(false);
});

test("a straight line becomes a curve that follows the bend", () => {
  const line = {
    contours: [
      {
        closed: false,
        nodes: [
          { x: 0, y: 50 },
          { x: 100, y: 50 },
        ],
      },
    ],
  };
  const arc = warpMap({ ...style, bend: 1 });
  // The arc works on 0..1, while `bendPath` hands over pixels, here of a box of 200 by 100.
  const map = ({ x, y }: { x: number; y: number }) => {
    const to = arc({ x: x / 200, y: y / 100 });
    return { x: to.x * 200, y: to.y * 100 };
  };
  const { path, box } = bendPath(line, ({ x, y }) => ({ x: 2 * x, y }), map);
  expect([box.x, box.w]).toEqual([expect.closeTo(0), expect.closeTo(200)]);
  // The ends stay at 50 and the middle rises to 0, hence a height of 50.
  expect([box.y, box.h]).toEqual([expect.closeTo(0), expect.closeTo(50)]);
  // One segment gives four pieces, and an open contour adds its last end.
  expect(path.contours[0].nodes).toHaveLength(5);
});
