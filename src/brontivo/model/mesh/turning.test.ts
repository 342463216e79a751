/*
 * Checks that angles survive the way into axes and back, and that a turn about a scene axis is
 * applied after the turn a thing already has.
 */
import { expect, test } from "vitest";
import { AffineFrame } from "./frame.ts";
import { anglesOf, turnedRotation } from "./turning.ts";
import { vec3 } from "./vectors.ts";

test.each([
  [0, 0, 0],
  [20, 130, -40],
  [-75, -170, 10],
  [90, 30, 0],
  [-90, 30, 0],
])("the angles %i, %i, %i come back from the axes that they give", (x, y, z) => {
  const { c0, c1, c2 } = AffineFrame.make(vec3(), vec3(x, y, z));
  const back = anglesOf(c0, c1, c2);
  // Rounded to whole degrees, as sines and cosines return the angles only nearly.
  expect([back.x, back.y, back.z].map(Math.round)).toEqual([x, y, z]);
});

test("turning about an axis of the scene acts after the thing's own turn", () => {
  expect(turnedRotation(vec3(0, 30, 0), vec3(0, 1, 0), 45)).toEqual(vec3(0, 75, 0));
  const { c0, c1, c2 } = AffineFrame.make(vec3(), vec3(10, 20, 30));
  const turned = AffineFrame.make(vec3(), turnedRotation(vec3(10, 20, 30), vec3(1, 0, 0), 90));
  // A quarter turn about x takes (x, y, z) to (x, -z, y), so each old axis must reappear that way.
  for (const [was, is] of [
    [c0, turned.c0],
    [c1, turned.c1],
    [c2, turned.c2],
  ] as const) {
    expect(is.x).toBeCloseTo(was.x, 4);
    expect(is.y).toBeCloseTo(-was.z, 4);
    expect(is.z).toBeCloseTo(was.y, 4);
  }
});
