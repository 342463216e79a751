import { describe, expect, test } from "vitest";
import type { BevelEffect, HalftoneShading } from "../../design/records/index.ts";
import { bevelMaps, contourCurve } from "./bevel-maps.ts";
import { defaultBevel } from "./bevel-options.ts";
import { boxBlur } from "./box-blur.ts";
import { distanceTransform } from "./distance-transform.ts";
import { grownShape, invertedShape, shapeOf } from "./grown-shape.ts";
import { defaultHalftoneShading, halftoneShadingPreset } from "./halftone-options.ts";
import { drawHalftoneShading } from "./halftone-shading.ts";
import { latticeHash } from "./surface-texture.ts";

const [w, h] = [60, 40];

/** A rectangle from 15, 10 to 45, 30 */
const inBox = (i: number) => i % w >= 15 && i % w < 45 && Math.floor(i / w) >= 10 && Math.floor(i / w) < 30;
const plane = (alpha: number) => Float32Array.from({ length: w * h }, (_, i) => (inBox(i) ? alpha : 0));
const bytes = Uint8Array.from({ length: w * h }, (_, i) => (inBox(i) ? 255 : 0));
const at = (values: ArrayLike<number>, x: number, y: number) => values[y * w + x];

test.each([
  [0, 0, 0],
  [1, 0, 0.508124460584513],
  [3, 7, 0.06072393317258077],
  [-5, 12, 0.03286483349112441],
  [1000, -3000, 0.7632453080181137],
])("the relief of stored designs never changes: %i, %i", (x, y, value) => {
  expect(latticeHash(x, y)).toBeCloseTo(value, 12);
});

test("distances are exact, and with a limit exact up to it", () => {
  const mask = Uint8Array.from({ length: w * h }, (_, i) => (latticeHash(i % w, i) > 0.985 ? 1 : 0));
  const set = [...mask.keys()].filter((i) => mask[i]);
  const exact = distanceTransform(mask, w, h);
  const near = distanceTransform(mask, w, h, 5);
  for (let i = 0; i < mask.length; i++) {
    const nearest = Math.min(
      ...set.map((j) => Math.hypot((i % w) - (j % w), Math.floor(i / w) - Math.floor(j / w))),
    );
    expect(exact[i]).toBeCloseTo(nearest, 3);
    if (nearest <= 5) expect(near[i]).toBeCloseTo(nearest, 3);
    else expect(near[i]).toBeGreaterThan(5);
  }
  expect(distanceTransform(new Uint8Array(4), 2, 2)[0]).toBeGreaterThan(1e9);
});

test("a blur keeps the sum inside and takes the border for what lies beyond", () => {
  const blurred = boxBlur(plane(1), w, h, 3, 2);
  expect(blurred.reduce((sum, value) => sum + value)).toBeCloseTo(600, 2);
  expect(boxBlur(new Float32Array(w * h).fill(0.4), w, h, 9)[0]).toBeCloseTo(0.4, 5);
});

describe("growing a shape", () => {
  test("an opaque one gets a rounded, hard outline", () => {
    const grown = grownShape(shapeOf(plane(1), w, h, 6), 6);
    expect(at(grown, 9, 20)).toBe(1);
    expect(at(grown, 8, 20)).toBe(0);
    expect(at(grown, 10, 5)).toBeLessThan(0.5);
  });
  test("a faint one grows with its own alpha, inwards too", () => {
    const shape = shapeOf(plane(0.25), w, h, 6);
    expect(at(grownShape(shape, 6), 10, 20)).toBeCloseTo(0.25);
    expect(at(grownShape(invertedShape(shape), 3), 30, 20)).toBeCloseTo(0.75);
  });
  test.each([
    [1, false],
    [2.5, false],
    [8, true],
  ])("an edge that is soft over %f pixels is grown in the same way in larger pictures", (soft, faint) => {
    for (const scale of [1, 2, 4]) {
      const side = 100 * scale;
      const disc = Float32Array.from({ length: side * side }, (_, i) => {
        const out = Math.hypot((i % side) + 0.5 - side / 2, Math.floor(i / side) + 0.5 - side / 2);
        return Math.min(1, Math.max(0, (30 * scale - out) / Math.max(1, soft * scale) + 0.5));
      });
      expect([scale, shapeOf(disc, side, side, 6, scale).faint]).toEqual([scale, faint]);
    }
  });
});

describe("bevel", () => {
  const bevel = (settings: Partial<BevelEffect>, alpha = bytes) =>
    bevelMaps(alpha, w, h, { ...defaultBevel, size: 5, technique: "chiselHard", ...settings }, 1);
  const sum = (values: Float32Array) => values.reduce((total, value) => total + value, 0);

  test("lights the side towards the light, and the flat middle not at all", () => {
    const { highlight, shadow } = bevel({ angle: 90 });
    expect(at(highlight, 30, 12)).toBeGreaterThan(0.3);
    expect(at(shadow, 30, 27)).toBeGreaterThan(0.3);
    expect(at(highlight, 30, 20) + at(shadow, 30, 20)).toBe(0);
  });
  test("pressed in, light and shade change places", () => {
    const { highlight, shadow } = bevel({ angle: 90, direction: "down" });
    expect(at(highlight, 30, 27)).toBeGreaterThan(0.3);
    expect(at(shadow, 30, 12)).toBeGreaterThan(0.3);
  });
  test("light from straight above only shades", () => {
    const { highlight, shadow } = bevel({ altitude: 90 });
    expect(sum(highlight)).toBe(0);
    expect(sum(shadow)).toBeGreaterThan(0);
  });
  test.each(["inner", "outer", "emboss", "pillow", "stroke"] as const)(
    "%s draws nothing around nothing",
    (style) => {
      const { highlight, shadow } = bevel({ style }, new Uint8Array(w * h));
      expect(sum(highlight) + sum(shadow)).toBe(0);
    },
  );
  test("contours have the profile of their name", () => {
    expect([0, 0.2, 0.45, 0.6, 1].map((t) => contourCurve("steps", t))).toEqual([0, 0.25, 0.5, 0.5, 1]);
    expect(contourCurve("ring", 1 / 3)).toBeCloseTo(1);
    expect(contourCurve("cone", 0.5)).toBe(1);
  });
});

describe("halftone", () => {
  const box = { cx: 30, cy: 20, w: 60, h: 40, rotation: 0 };
  const solid = (alpha = 255) =>
    Uint8ClampedArray.from({ length: 4 * w * h }, (_, i) => (i % 4 === 3 ? alpha : 90));
  const coverage = (settings: Partial<HalftoneShading>, pixels = solid()) => {
    const ink = drawHalftoneShading(pixels, w, h, { ...defaultHalftoneShading, ...settings }, 1, box);
    return ink.reduce((sum, value) => sum + value, 0) / ink.length;
  };
  test.each(["dot", "line", "square", "diamond", "cross"] as const)(
    "%s cover the asked share of the cells",
    (shape) => {
      for (const start of [24, 50, 80]) {
        expect(coverage({ mode: "flat", shape, start, end: 0, size: 10, angle: 0 })).toBeCloseTo(
          start / 100,
          1,
        );
      }
    },
  );
  test("none, all, and half for half-transparent pixels", () => {
    expect(coverage({ start: 0, end: 0 })).toBe(0);
    expect(coverage({ start: 100, end: 100 })).toBe(1);
    expect(coverage({ start: 100, end: 100 }, solid(128))).toBeCloseTo(0.5, 2);
  });
  test("a preset keeps what it does not set", () => {
    const shading = halftoneShadingPreset("Comic rim", { soft: 20, enabled: false });
    expect(shading).toMatchObject({ mode: "edges", soft: 20, enabled: true, shape: "dot" });
  });
});
