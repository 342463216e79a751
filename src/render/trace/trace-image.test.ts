/*
 * Runs the tracer on pictures computed from formulas, so that the expected sizes, colours and
 * nodes can be worked out by hand. `picture` makes the pixels and `trace` sends them through
 * `traceImage` with the defaults plus the options under test. The scale is 1 by 1, so boxes come
 * out in pixels. Where a finished shape would not show the detail in question, a test calls
 * `traceMaskContours` or `quantizeColours` directly and looks at its rings or labels.
 */
import { describe, expect, it } from "vitest";
import type { PixelPicture } from "../../design/records/index.ts";
import { traceMaskContours } from "./contours.ts";
import { type TraceOptions, traceDefaults } from "./options.ts";
import { quantizeColours } from "./quantize-colours.ts";
import { type TracedShape, traceImage } from "./trace-image.ts";

type Rgba = readonly [number, number, number, number?];

function picture(width: number, height: number, colourAt: (x: number, y: number) => Rgba): PixelPicture {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let place = 0; place < width * height; place++) {
    // A colour without a fourth number is opaque.
    const [red, green, blue, alpha = 255] = colourAt(place % width, Math.floor(place / width));
    data.set([red, green, blue, alpha], 4 * place);
  }
  return { data, width, height };
}

const trace = (pixels: PixelPicture, options: Partial<TraceOptions>): TracedShape[] =>
  traceImage(pixels, { ...traceDefaults, ...options }, { x: 1, y: 1 });

const white: Rgba = [255, 255, 255];
const black: Rgba = [0, 0, 0];

/** Black on white with soft edges, as browsers draw it */
const disc = (size: number, radius: number) =>
  picture(size, size, (x, y) => {
    // How far the pixel's middle lies outside the circle, below 0 inside it. The grey rises from
    // black to white over one pixel across the line: 0.2 outside gives 0.7 * 255, about 179.
    const covered = Math.hypot(x + 0.5 - size / 2, y + 0.5 - size / 2) - radius;
    const grey = 255 * Math.min(1, Math.max(0, covered + 0.5));
    return [grey, grey, grey];
  });

describe("the edges of a mask", () => {
  it("keep pixels apart that touch only at a corner, and run the other way round a hole", () => {
    // Two pixels on a diagonal: joined at the corner they would make one ring instead of two.
    expect(traceMaskContours(Uint8Array.from([1, 0, 0, 1]), 2, 2)).toHaveLength(2);
    const ring = Uint8Array.from([1, 1, 1, 1, 0, 1, 1, 1, 1]);
    const [outside, hole] = traceMaskContours(ring, 3, 3);
    // A ring holds two numbers a point and has a point for each pixel step: 12 steps around the 3
    // by 3 square, 4 around the hole.
    expect([outside.length / 2, hole.length / 2]).toEqual([12, 4]);
    expect([...outside.slice(0, 4)]).toEqual([0, 0, 1, 0]);
    // The outer ring starts rightwards along the top, with the inside on its right. A hole run the
    // same way would start from 1, 1 to 2, 1.
    expect([...hole.slice(0, 4)]).not.toEqual([1, 1, 2, 1]);
  });
});

describe("a trace in one colour", () => {
  it("gives a disc back round, with four nodes", () => {
    const [shape] = trace(disc(100, 38), { mode: "bw" });
    expect(shape).toMatchObject({ color: "#000000", rings: 1, merged: 0 });
    expect(shape.path.contours[0].nodes).toHaveLength(4);
    // Twice the radius of 38 is 76, and the left side lies at 50 - 38 = 12.
    expect(Math.abs(shape.box.w - 76)).toBeLessThan(0.5);
    expect(Math.abs(shape.box.x - 12)).toBeLessThan(0.3);
  });

  it("gives a turned square back with four sharp corners", () => {
    const square = picture(120, 120, (x, y) => {
      // The sum of the distances along two turned axes, which makes a square standing on its
      // corner. 1.08 is about the root of 1 + 0.4², the stretch that the turn brings in, so the
      // corners lie some 45 pixels from the middle.
      const outside =
        (Math.abs(x + 0.5 - 60 + 0.4 * (y + 0.5 - 60)) + Math.abs(y + 0.5 - 60 - 0.4 * (x + 0.5 - 60))) /
        1.08;
      const grey = 255 * Math.min(1, Math.max(0, outside - 45 + 0.5));
      return [grey, grey, grey];
    });
    const [shape] = trace(square, { mode: "bw" });
    const { nodes } = shape.path.contours[0];
    expect(nodes).toHaveLength(4);
    // Nodes without handles mean straight sides: a corner rounded by the raster would show up as a
    // curve.
    expect(nodes.every((node) => !node.in && !node.out)).toBe(true);
  });

  it("gives nothing for a clear picture or one without ink", () => {
    // In the clear picture each label is -1, so no colour gets a mask. The white one does get a
    // mask, but an empty one, and that must not become an empty shape.
    expect(
      trace(
        picture(9, 9, () => [0, 0, 0, 0]),
        {},
      ),
    ).toEqual([]);
    expect(
      trace(
        picture(9, 9, () => white),
        { mode: "silhouette" },
      ),
    ).toEqual([]);
  });

  it("keeps a speck only when the noise allows it", () => {
    const speck = picture(9, 9, (x, y) => (x === 4 && y === 4 ? black : white));
    expect(trace(speck, { mode: "bw", noise: 2 })).toEqual([]);
    expect(trace(speck, { mode: "bw", noise: 1 })).toMatchObject([{ rings: 1 }]);
  });
});

it("draws an outline more simply when it has more nodes than a saved design can hold", () => {
  // A comb whose teeth have teeth: one outline with some 20,000 corners
  const comb = picture(600, 400, (x, y) => (x < 4 || y % 8 < 3 || (y % 8 < 6 && x % 12 < 6) ? black : white));
  // Detail 100 means the finest tolerance, 0.35, and smooth 0 means no pass over the points, so it
  // is left to `storablePath` to thin the nodes out by doubling the tolerance.
  const [shape] = trace(comb, { mode: "bw", detail: 100, smooth: 0 });
  const longest = Math.max(...shape.path.contours.map((contour) => contour.nodes.length));
  // The lower bound catches an outline simplified far beyond what the limit asks for.
  expect(longest).toBeGreaterThan(1000);
  expect(longest).toBeLessThanOrEqual(10_000);
});

describe("a trace in colours", () => {
  const paper: Rgba = [250, 245, 235];
  const flag = (light: Rgba) =>
    picture(90, 60, (x) => (x < 30 ? light : x < 60 ? [201, 74, 112] : [42, 21, 48]));

  it("keeps flat colours exact and lays the darker on the lighter", () => {
    const shapes = trace(flag(paper), { colors: 6 });
    expect(shapes.map((shape) => shape.color)).toEqual(["#faf5eb", "#c94a70", "#2a1530"]);
    // Each mask also covers the areas of the darker colours, so the lightest spans all 90 columns,
    // the next 60 and the darkest just its own 30.
    expect(shapes.map((shape) => Math.round(shape.box.w))).toEqual([90, 60, 30]);
  });

  it("leaves out the paper only when it is nearly white", () => {
    // The limit is a luma of 240: this paper has about 245, the one below about 224.
    expect(trace(flag(paper), { ignoreWhite: true })).toHaveLength(2);
    expect(trace(flag([230, 225, 200]), { ignoreWhite: true })).toHaveLength(3);
  });

  it("gives soft edges to the colours on both sides, not to a third between", () => {
    const soft = disc(80, 30);
    const grey = picture(80, 80, (x, y) => {
      const place = 4 * (y * 80 + x);
      // The bar makes middle grey a colour of the picture in its own right, so the mixtures on the
      // disc's edge have a tempting wrong label to fall into.
      return y < 6 ? [128, 128, 128] : [soft.data[place], soft.data[place], soft.data[place]];
    });
    const { labels } = quantizeColours(grey, 3);
    const middle = labels[0];
    // Starts below the bar, after three rows of white.
    const below = labels.subarray(80 * 9);
    expect(below.filter((label) => label === middle)).toHaveLength(0);
  });

  it("stays within the picture, also where an area leaves it at a slant", () => {
    const waves = picture(160, 120, (x, y) => {
      const grey = 128 + 60 * Math.sin(x / 10 + y / 31) + 60 * Math.cos(y / 12 - x / 23);
      return [grey, grey, grey];
    });
    for (const { path, box } of trace(waves, {})) {
      // Handles are checked along with the nodes, because a curve stays within the hull of its
      // nodes and handles.
      const points = path.contours.flatMap(({ nodes }) => nodes.flatMap((node) => [node, node.in, node.out]));
      const xs = points.flatMap((point) => (point ? box.x + (point.x / 100) * box.w : []));
      const ys = points.flatMap((point) => (point ? box.y + (point.y / 100) * box.h : []));
      expect(Math.min(...xs, ...ys)).toBeGreaterThan(-0.001);
      expect([Math.max(...xs) < 160.001, Math.max(...ys) < 120.001]).toEqual([true, true]);
    }
  });

  it("always gives as many colours as were asked for", () => {
    // The flag fills three places; the other nine have no colours and stay black and unused.
    expect(quantizeColours(flag(paper), 12).palette).toHaveLength(12);
    expect(
      quantizeColours(
        picture(4, 4, () => [1, 2, 3, 0]),
        2,
      ).labels.every((label) => label < 0),
    ).toBe(true);
  });
});
