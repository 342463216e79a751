/*
 * Checks the assembled library through its public functions, so that a shape is always made the
 * way a caller makes it: found by id, then filled up with defaults. One test runs over the whole
 * list, the others pin rules of single shapes.
 */
import { describe, expect, it } from "vitest";
import { pathBounds } from "../vector-path.ts";
import {
  findLibraryShape,
  makeLibraryShape,
  type ShapeValues,
  shapeDefaultParams,
  shapeLibrary,
  shapeLibraryGroups,
} from "./shape-library.ts";

const make = (id: string, values?: ShapeValues) => makeLibraryShape(findLibraryShape(id)!, values);

describe("the shape library", () => {
  it("holds 33 shapes in four groups", () => {
    expect(new Set(shapeLibrary.map((shape) => shape.id)).size).toBe(33);
    expect(shapeLibraryGroups).toEqual(["Basics", "Stars & badges", "Nature & cosy", "Symbols"]);
    expect(findLibraryShape("teapot")).toBeNull();
    expect(shapeDefaultParams(findLibraryShape("frame")!)).toEqual({ thick: 12, round: 20 });
  });

  it.each(shapeLibrary.map((shape) => [shape.id, shape] as const))("draws %s inside its box", (_, shape) => {
    const { x, y, w, h } = pathBounds(makeLibraryShape(shape));
    // Only default values are tried here. One unit of overshoot is allowed on each side, and the
    // lower limit of 70 catches a shape that leaves much of its box empty.
    expect(Math.min(x, y)).toBeGreaterThan(-1);
    expect(Math.max(x + w, y + h)).toBeLessThan(101);
    expect(Math.min(w, h)).toBeGreaterThan(70);
  });

  it("rounds counts, leaves sharp corners plain and cuts a hole only where one is asked for", () => {
    expect(make("polygon", { sides: 6.6 }).contours[0].nodes).toHaveLength(7);
    expect(make("star").contours[0].nodes.every((node) => !node.in && !node.out)).toBe(true);
    expect(make("gear", { hole: 0 }).contours).toHaveLength(1);
    // Matching `length` alone counts the contours without comparing their nodes.
    expect(make("gear")).toMatchObject({ fillRule: "evenodd", contours: { length: 2 } });
  });

  it("unites the puffs of a cloud to one outline that fills its box", () => {
    const cloud = make("cloud", { puffs: 3 });
    expect(cloud.contours).toHaveLength(1);
    const { x, y, w, h } = pathBounds(cloud);
    for (const [value, expected] of [
      [x, 0],
      [y, 0],
      [w, 100],
      [h, 100],
    ]) {
      expect(value).toBeCloseTo(expected, 6);
    }
  });

  it("makes the same blob from the same seed, now and in designs of old", () => {
    expect(make("blob")).toEqual(make("blob", { seed: 7, wobble: 30 }));
    const { nodes } = make("blob").contours[0];
    // Rounded positions pin what seed 7 yields. If they move, a stored seed no longer gives the
    // outline that it gave before.
    expect(nodes.map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([
      [96, 50],
      [83, 87],
      [40, 94],
      [9, 68],
      [10, 32],
      [39, 3],
      [76, 21],
    ]);
  });
});
