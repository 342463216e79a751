/*
 * Pins down small geometry and colour helpers of the canvas with exact values: gradients, ruler
 * guides, path signatures and overlapping boxes. The cases share no state that changes, so each
 * can run alone.
 */
import { describe, expect, it } from "vitest";
import {
  gradientFillPatch,
  gradientSpaceToPoint,
  headingAngle,
  pointToGradientSpace,
  sampleGradient,
} from "./fill-gradient.ts";
import { rectsOverlap } from "./geometry.ts";
import { createLayer } from "./layer-factory.ts";
import { pathSignature } from "./path-signature.ts";
import type { Design, Gradient } from "./records/index.ts";
import { setRulerGuide } from "./ruler-guides.ts";
import { polygonPath } from "./shapes.ts";

describe("gradients", () => {
  // Out of order on purpose: sampling has to work by offset, not by place in the list.
  const stops = [
    { offset: 0.75, color: "#ffffff" },
    { offset: 0.25, color: "#000000" },
  ];

  // 0 and 1 lie outside the stops and take the nearest one's colour. 0.5 is halfway from 0.25 to
  // 0.75, so each channel is 127.5, rounded to 128, which is 80 in hex.
  it.each([
    [0, "#000000"],
    [0.5, "#808080"],
    [1, "#ffffff"],
  ])("at %d of unsorted stops is %s", (t, colour) => {
    expect(sampleGradient(stops, t)).toBe(colour);
  });

  // A round trip through both conversions, which holds only if each undoes the other's turn and
  // mirroring in the right order.
  it("keeps its ends on a layer that is turned and mirrored", () => {
    const board = { x: 300, y: 0, width: 1000, height: 500 };
    const layer = createLayer("shape", { x: 10, y: 10, w: 40, h: 60, rotation: 30, flipX: true });
    const end = { x: 0.2, y: 0.9 };
    const back = pointToGradientSpace(board, layer, gradientSpaceToPoint(board, layer, end));
    expect(back.x).toBeCloseTo(end.x, 9);
    expect(back.y).toBeCloseTo(end.y, 9);
  });

  it("puts a plain colour beneath itself where there is none", () => {
    const gradient: Gradient = { type: "linear", angle: 90, stops };
    const empty = createLayer("vector", { fill: "none" });
    expect(gradientFillPatch(empty, gradient)).toEqual({ fillGradient: gradient, fill: "#ffffff" });
  });

  // Degrees run clockwise from straight up, with y growing downwards, and stay positive: left is
  // 270, not -90.
  it.each([
    [0, -1, 0],
    [1, 0, 90],
    [0, 1, 180],
    [-1, 0, 270],
  ])("towards (%d, %d) heads %d degrees", (x, y, angle) => {
    expect(headingAngle({ x: 0, y: 0 }, { x, y })).toBe(angle);
  });
});

// Index -1 appends a guide, a null position removes one, and an index beyond the list leaves the
// guides as they were.
it("adds, moves and removes ruler guides", () => {
  const added = setRulerGuide({} as Design, "x", -1, 120);
  expect(added.rulerGuides).toEqual({ x: [120], y: [] });
  expect(setRulerGuide(added, "x", 0, 90).rulerGuides?.x).toEqual([90]);
  expect(setRulerGuide(added, "x", 0, null).rulerGuides?.x).toEqual([]);
  expect(setRulerGuide(added, "x", 4, null).rulerGuides?.x).toEqual([120]);
});

// The literal signatures must stay as they are: a changed algorithm would no longer match those
// already stored in designs.
it("signs a path as designs of old have it stored", () => {
  expect(pathSignature(null)).toBe("4:1996966820");
  expect(pathSignature(polygonPath(4))).not.toBe(pathSignature(polygonPath(5)));
  const path = { contours: [{ closed: true, nodes: [{ x: 0, y: 12.5 }] }] };
  expect(pathSignature(path)).toBe("57:1371660574");
});

// The second box reaches 0.1 into the first sideways and 1 from above, which is enough to count.
it("does not count boxes that share only an edge as overlapping", () => {
  const box = { x: 0, y: 0, w: 10, h: 10 };
  expect(rectsOverlap(box, { ...box, x: 10 })).toBe(false);
  expect(rectsOverlap(box, { ...box, x: 9.9, y: -9 })).toBe(true);
});
