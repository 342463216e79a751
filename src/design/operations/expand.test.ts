import { expect, test } from "vitest";
import { gradientEnds, headingAngle } from "../fill-gradient.ts";
import { layerRectPx } from "../geometry.ts";
import { defaultGradientOverlay } from "../layer-effects.ts";
import { createLayer } from "../layer-factory.ts";
import { layerRings } from "../layer-outline.ts";
import { normalizeDesign } from "../normalize-design.ts";
import { outlineStrokeLayers } from "../outline-stroke.ts";
import type { HalftoneShading, Layer } from "../records/index.ts";
import { expandLayers } from "./expand.ts";
import { combineShapes } from "./shapes.ts";
import { layersBounds } from "./transform.ts";
import { transformEach, transformEachDefaults } from "./transform-each.ts";

/** A board of 100 × 100 pixels, so that percent are pixels */
const page = (...layers: Layer[]) =>
  normalizeDesign({
    version: 2,
    engine: 3,
    artboards: [{ id: "page", name: "Page", x: 0, y: 0, width: 100, height: 100, layers }],
  });

const area = ([outline = [], ...holes]: readonly (readonly (readonly [number, number])[])[]): number => {
  const signed = (ring: typeof outline) =>
    Math.abs(
      ring.reduce((sum, [x, y], place) => {
        const [nextX, nextY] = ring[(place + 1) % ring.length];
        return sum + (x! * nextY! - nextX! * y!) / 2;
      }, 0),
    );
  return signed(outline) - holes.reduce((sum, hole) => sum + signed(hole), 0);
};

function expanded(layer: Layer, appearance = false) {
  const { doc, ids } = expandLayers(page(layer), "page", [layer.id], appearance);
  const [board] = doc.artboards;
  return ids.map((id) => {
    const part = board!.layers.find((other) => other.id === id)!;
    const size = layerRings(board!, part).reduce((sum, polygon) => sum + area(polygon), 0);
    return { name: part.name, fill: part.fill, stroke: part.stroke, z: part.z, area: Math.round(size) };
  });
}

const line = (fields: Partial<Layer>): Layer =>
  createLayer("vector", {
    name: "Line",
    z: 10,
    ...{ x: 10, y: 40, w: 80, h: 20 },
    path: {
      contours: [
        {
          closed: false,
          nodes: [
            { x: 0, y: 50 },
            { x: 100, y: 50 },
          ],
        },
      ],
    },
    stroke: "#ff0000",
    strokeWidth: 4,
    ...fields,
  });

test.each([
  ["round", 80 * 4 + 4 * Math.PI],
  ["marker", 80 * 5.6 + 5.6 ** 2],
  ["highlighter", 80 * 9.6],
  ["ink", 80 * 4 + 4 * Math.PI],
] as const)("a stroke of the %s pen becomes the area that it was drawn on", (brushKind, size) => {
  const points = [0, 50, 100].map((x) => ({ x, y: 50, pressure: 0.5 }));
  const stroke = createLayer("brush", { x: 10, y: 40, w: 80, h: 20, points, strokeWidth: 4, brushKind });
  const board = page(stroke).artboards[0]!;
  const made = outlineStrokeLayers(board, stroke).stroke!;
  const covered = layerRings(board, made).reduce((sum, polygon) => sum + area(polygon), 0);
  expect(Math.abs(covered - size)).toBeLessThan(2);
});

test("a shape's border becomes the ring that was drawn inside its edge", () => {
  const box = { x: 10, y: 10, w: 40, h: 40, z: 10 };
  const shape = createLayer("shape", {
    ...box,
    name: "Box",
    background: "#00ff00",
    borderWidth: 5,
    borderColor: "#000000",
  });
  expect(expanded(shape)).toEqual([
    { name: "Box fill", fill: "#00ff00", stroke: "none", z: 10, area: 1600 },
    { name: "Box outline", fill: "#000000", stroke: "none", z: 10.001, area: 700 },
  ]);
});

test.each([
  ["butt", undefined, 320],
  ["square", undefined, 336],
  ["round", undefined, 333],
  ["butt", [10, 10], 160],
] as const)("a line with %s ends and dashes %o covers %i square pixels", (lineCap, dash, size) => {
  expect(expanded(line({ lineCap, dash }))).toMatchObject([
    { name: "Line outline", fill: "#ff0000", area: size },
  ]);
});

test("expanding the appearance parts every fill and stroke, in their order", () => {
  const square = {
    contours: [
      {
        closed: true,
        nodes: [
          { x: 0, y: 0 },
          { x: 100, y: 0 },
          { x: 100, y: 100 },
          { x: 0, y: 100 },
        ],
      },
    ],
  };
  const layer = line({
    path: square,
    fill: "#00ff00",
    stroke: "none",
    appearance: [
      { kind: "fill", position: "below", color: "#111111", offset: { x: 2, y: 2 } },
      { kind: "stroke", position: "above", color: "#222222", width: 2, align: "inside" },
    ],
  });
  const parts = expanded(layer, true);
  expect(parts.map(({ fill, area: size }) => [fill, size])).toEqual([
    ["#00ff00", 1600],
    ["#111111", 1600],
    ["#222222", 384],
  ]);
  expect(parts[1].z).toBeLessThan(10);
  expect(parts[2].z).toBeGreaterThan(10);
});

test("what lies over a turned shape keeps its direction when the shape becomes upright", () => {
  const stops = [
    { offset: 0, color: "#b8862e" },
    { offset: 1, color: "#fff2c4" },
  ];
  const dots: HalftoneShading = {
    ...{ enabled: true, mode: "flat", shape: "line", size: 4, angle: 10, start: 50, end: 50, opacity: 1 },
    ...{ from: { x: 0, y: 0 }, to: { x: 1, y: 1 }, color: "#000000", blend: "normal" },
  };
  const effects = {
    gradientOverlay: { ...defaultGradientOverlay, gradient: { type: "linear", angle: 90, stops } },
    halftone: dots,
  } as const;
  const turned = { ...{ x: 20, y: 30, w: 60, h: 20, rotation: 30, z: 10 }, borderWidth: 2, effects };
  const shape = createLayer("shape", { id: "ribbon", ...turned });
  const speck = createLayer("shape", { id: "speck", x: 49, y: 39, w: 2, h: 2, z: 20 });
  const results = [
    expandLayers(page(shape), "page", ["ribbon"], false).doc,
    combineShapes(page(shape, speck), "page", ["ribbon", "speck"], "unite").doc,
  ];
  for (const { artboards } of results) {
    const [board] = artboards;
    const upright = board!.layers.find((layer) => layer.effects)!;
    const { gradientOverlay, halftone } = upright.effects!;
    const { w, h } = layerRectPx(board!, upright);
    const { from, to } = gradientEnds(gradientOverlay!.gradient, w, h);
    const direction = headingAngle({ x: from.x * w, y: from.y * h }, { x: to.x * w, y: to.y * h });
    expect([upright.rotation, direction, halftone!.angle]).toEqual([0, 120, 40]);
  }
});

test("a mark for export goes over to what takes the layer's place, and ends where that is several layers", () => {
  const marked = (opacity: number) => {
    const box = createLayer("shape", {
      ...{ id: "box", x: 10, y: 10, w: 40, h: 40 },
      borderWidth: 4,
      opacity,
    });
    const exportAssets = [{ layerID: "box", boardID: "page", name: "Box" }];
    const { doc, ids } = expandLayers({ ...page(box), exportAssets }, "page", ["box"], false);
    return [doc.exportAssets!.map(({ layerID }) => layerID), ids] as const;
  };
  const [marks, ids] = marked(0.5);
  expect(marks).toEqual(ids);
  expect(marked(1)[0]).toEqual([]);
});

test("each layer is transformed about its own middle", () => {
  const box = { y: 10, w: 20, h: 20 };
  const doc = page(
    createLayer("shape", { id: "a", x: 0, ...box }),
    createLayer("shape", { id: "b", x: 40, ...box }),
  );
  const each = (spec: object) => {
    const next = transformEach(doc, "page", ["a", "b"], { ...transformEachDefaults, ...spec });
    return ["a", "b"].map((id) => layersBounds(next.artboards[0], [id]));
  };
  expect(each({ sx: 50, sy: 50 })).toEqual([
    { x: 5, y: 15, w: 10, h: 10 },
    { x: 45, y: 15, w: 10, h: 10 },
  ]);
  const [turned] = each({ sx: 50, dx: 10, angle: 90 });
  expect(turned!.x).toBeCloseTo(10);
  expect(turned!.w).toBeCloseTo(20);
  expect(turned!.h).toBeCloseTo(10);
});
