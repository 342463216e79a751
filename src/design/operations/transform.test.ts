import { afterEach, beforeEach, describe, expect, test } from "vitest";
import { freezeDeep } from "../../base/freeze.ts";
import { designFromArtboards, syncActiveArtboard } from "../document.ts";
import { layerPercentToPoint, layerRectPx, turnedRect } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { layerRings } from "../layer-outline.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import type {
  Design,
  Layer,
  LayerEffects,
  LayerKind,
  LayerPatch,
  PolygonSet,
  Rect,
} from "../records/index.ts";
import {
  alignLayers,
  distributeLayers,
  findSimilarLayers,
  type Likeness,
  matchLayerSize,
  tidyUpLayers,
} from "./align.ts";
import { moveLayersBy, updateLayers } from "./layers.ts";
import { combineShapes, convertShapeToPath } from "./shapes.ts";
import { scaleLayerStyle } from "./style-scale.ts";
import { setTextMeasurer } from "./text-reflow.ts";
import { flipLayers, layersBounds, rotateLayers, scaleLayers, transformLayerTo } from "./transform.ts";
import { transformEach, transformEachDefaults } from "./transform-each.ts";

// A letter is half as wide as high: 30 letters of 20 px fill 300 px.
beforeEach(() =>
  setTextMeasurer((layer, width) => {
    const size = layer.fontSize ?? 48;
    const length = (layer.text ?? "").length * size * 0.5;
    if (layer.textSizing === "auto") return { width: length, height: size };
    return { width: Math.min(width, length), height: Math.ceil(length / width - 1e-6) * size };
  }),
);
afterEach(() => setTextMeasurer(null));

type Plan = [id: string, kind: LayerKind, x: number, y: number, w: number, h: number, fields?: LayerPatch];

/** Boxes in pixels of a page of 1000 by 1000 at (100, 0). */
function page(...plans: Plan[]): Design {
  const layers = plans.map(([id, kind, x, y, w, h, fields], place) =>
    createLayer(kind, { id, x: x / 10, y: y / 10, w: w / 10, h: h / 10, z: place, ...fields }),
  );
  const design = designFromArtboards([{ name: "", width: 1000, height: 1000, background: "#fff", layers }]);
  return freezeDeep(
    syncActiveArtboard({ ...design, artboards: [{ ...design.artboards[0], id: "page", x: 100 }] }),
  );
}

const layersOf = (design: Design) => design.artboards[0].layers;
const layerOf = (design: Design, id: string): Layer => layersOf(design).find((layer) => layer.id === id)!;
const tidy = (value: number) => Math.round(value * 1000) / 1000 + 0;
/** x, y, w, h in pixels of the page */
const boxOf = (design: Design, id: string) => {
  const { x, y, w, h } = layerOf(design, id);
  return [x, y, w, h].map((value) => tidy(value * 10));
};

describe("one layer in a new box", () => {
  test("an edge wraps text anew, a corner scales it with its runs", () => {
    const text = {
      text: "x".repeat(30),
      fontSize: 20,
      letterSpacing: 2,
      runs: [{ text: "x", fontSize: 40 }],
    };
    const design = page(["t", "text", 0, 0, 300, 20, { ...text, textSizing: "auto" }]);
    const to = (w: number, h: number, corner: boolean) =>
      transformLayerTo(design, "page", "t", turnedRect({ x: 100, y: 0, w, h }), layersOf(design), corner);
    const edge = to(150, 20, false);
    expect(layerOf(edge, "t")).toMatchObject({ fontSize: 20, textSizing: "fixed" });
    expect(boxOf(edge, "t")).toEqual([0, 0, 150, 40]);
    const hidden = { points: [{ x: 10, y: 50 }], size: 4, opacity: 1, hardness: 1, mode: "erase" } as const;
    const fade = { type: "gradient", from: { x: 0, y: 0 }, to: { x: 0, y: 90 }, mode: "erase" } as const;
    const masked = updateLayers(design, "page", ["t"], {
      mask: { enabled: true, strokes: [hidden], ops: [fade] },
    });
    const box = turnedRect({ x: 100, y: 0, w: 150, h: 20 });
    const wrapped = transformLayerTo(masked, "page", "t", box, layersOf(masked));
    expect(layerOf(wrapped, "t").mask).toMatchObject({
      strokes: [{ points: [{ x: 20, y: 25 }], size: 8 }],
      ops: [fade],
    });
    const corner = to(600, 40, true);
    expect(layerOf(corner, "t")).toMatchObject({ fontSize: 40, letterSpacing: 4, textSizing: "auto" });
    expect(layerOf(corner, "t").runs).toEqual([{ text: "x", fontSize: 80 }]);
    expect(boxOf(corner, "t")).toEqual([0, 0, 602, 40]);
  });

  test("a group carries its contents, also when it is turned", () => {
    const design = page(
      ["g", "group", 0, 0, 200, 100],
      ["a", "shape", 0, 0, 100, 100, { parent: "g" }],
      ["t", "text", 100, 50, 100, 50, { parent: "g", fontSize: 10, textFit: "fill" }],
    );
    const base = layersOf(design);
    const wider = transformLayerTo(design, "page", "g", turnedRect({ x: 100, y: 0, w: 400, h: 100 }), base);
    expect(boxOf(wider, "t")).toEqual([200, 50, 200, 50]);
    expect(layerOf(wider, "t").fontSize).toBeCloseTo(10 * Math.SQRT2);
    const turned = transformLayerTo(
      design,
      "page",
      "g",
      turnedRect({ x: 100, y: 0, w: 200, h: 100 }, 180),
      base,
    );
    expect(boxOf(turned, "a")).toEqual([100, 0, 100, 100]);
    expect(boxOf(turned, "g")).toEqual([0, 0, 200, 100]);
  });

  test("a group with a turned layer is measured as its frame shows it, and stretched the way of the drag", () => {
    const design = page(
      ["g", "group", 0, 0, 200, 100],
      ["a", "shape", 0, 0, 200, 100, { parent: "g", rotation: 90 }],
    );
    const [before] = design.artboards;
    const frame = layersBounds(before, ["g"])!;
    const resized = (w: number) =>
      transformLayerTo(design, "page", "g", turnedRect({ ...frame, w }), before.layers);
    expect(boxOf(resized(frame.w), "a")).toEqual(boxOf(design, "a"));
    const wider = layersBounds(resized(2 * frame.w).artboards[0], ["g"])!;
    expect([wider.x, wider.w, wider.h].map(tidy)).toEqual([frame.x, 200, 200]);
  });

  test.each([
    [0, "x"],
    [-100, "right"],
  ] as const)("a group with a slanting layer keeps the edge opposite to the one pulled (%i)", (by, kept) => {
    const design = page(
      ["g", "group", 200, 200, 200, 100],
      ["a", "shape", 200, 200, 200, 100, { parent: "g", rotation: 30 }],
    );
    const [before] = design.artboards;
    const frame = layersBounds(before, ["g"])!;
    const rect = turnedRect({ ...frame, x: frame.x + by, w: frame.w + 100 });
    const [after] = transformLayerTo(design, "page", "g", rect, before.layers).artboards;
    const edges = ({ x, y, w, h }: Rect) => ({ x, right: x + w, middle: y + h / 2 });
    const [old, now] = [edges(frame), edges(layersBounds(after, ["g"])!)];
    expect([now[kept], now.middle].map(tidy)).toEqual([old[kept], old.middle].map(tidy));
  });
});

test.each([
  [170, 20, -170],
  [-100, -80, -180],
  [100, 80, 180],
  [0, 360, 0],
  [0.04, 10.02, 10.1],
])("turned from %f by %f is %f", (from, angle, to) => {
  const design = page(["a", "shape", 0, 0, 100, 100, { rotation: from }]);
  const turned = rotateLayers(design, "page", ["a"], { x: 150, y: 50 }, angle, layersOf(design));
  expect(layerOf(turned, "a").rotation).toBe(to);
  expect(boxOf(turned, "a")).toEqual([0, 0, 100, 100]);
});

test("mirrored twice, layers are back", () => {
  const design = page(
    ["a", "shape", 0, 0, 100, 50, { rotation: 20, flipX: false }],
    ["b", "image", 300, 10, 100, 50, { flipX: true }],
  );
  const once = flipLayers(design, "page", ["a", "b"], "x");
  expect(layerOf(once, "a")).toMatchObject({ rotation: -20, flipX: true });
  expect(boxOf(once, "b")[0]).toBeLessThan(10);
  const twice = flipLayers(once, "page", ["a", "b"], "x");
  for (const id of ["a", "b"]) {
    expect(boxOf(twice, id)).toEqual(boxOf(design, id));
    expect(layerOf(twice, id)).toMatchObject({ flipX: id === "b", rotation: id === "a" ? 20 : 0 });
  }
});

test("a group lines up by what is seen of it, not by what hangs over a frame inside", () => {
  const design = page(
    ["group", "group", 50, 0, 200, 200],
    ["frame", "shape", 100, 0, 100, 200, { parent: "group" }],
    ["photo", "image", 50, 50, 200, 100, { parent: "group", clip: true }],
  );
  const aligned = alignLayers(design, "page", ["group"], "left");
  expect([boxOf(aligned, "frame"), boxOf(aligned, "photo")]).toEqual([
    [0, 0, 100, 200],
    [-50, 50, 200, 100],
  ]);
});

test.each<[string, number[], (design: Design) => Design]>([
  ["moved", [150, 250, 200, 100], (design) => moveLayersBy(design, "page", ["frame"], 100, 200)],
  [
    "turned",
    [50, 50, 200, 100],
    (design) => rotateLayers(design, "page", ["frame"], { x: 250, y: 100 }, 90, layersOf(design)),
  ],
  ["mirrored", [50, 50, 200, 100], (design) => flipLayers(design, "page", ["frame"], "x")],
  ["aligned", [-50, 50, 200, 100], (design) => alignLayers(design, "page", ["frame"], "left")],
  [
    "aligned to by the photo itself",
    [50, 50, 200, 100],
    (design) => alignLayers(design, "page", ["frame", "photo"], "center", "key", "frame"),
  ],
  [
    "enlarged by a corner",
    [0, 100, 400, 200],
    (design) => transformLayerTo(design, "page", "frame", frameAt(200, 0, 200, 400), layersOf(design), true),
  ],
  [
    "pulled at an edge",
    [50, 50, 200, 100],
    (design) => transformLayerTo(design, "page", "frame", frameAt(200, 0, 150, 200), layersOf(design)),
  ],
])("a photo stays in a frame that is %s", (_what, expected, change) => {
  const design = page(
    ["frame", "shape", 100, 0, 100, 200],
    ["photo", "image", 50, 50, 200, 100, { clip: true }],
    ["other", "image", 50, 50, 10, 10],
  );
  const changed = change(design);
  expect(boxOf(changed, "photo")).toEqual(expected);
  expect(layerOf(changed, "photo").rotation).toBe(layerOf(changed, "frame").rotation);
  expect(layerOf(changed, "other")).toBe(layerOf(design, "other"));
});

test("a photo selected with its frame is changed with it, not twice", () => {
  const design = page(
    ["frame", "shape", 100, 0, 100, 200],
    ["photo", "image", 50, 50, 200, 100, { clip: true }],
  );
  const each = { ...transformEachDefaults, dx: 10, angle: 20 };
  const changed = transformEach(design, "page", ["frame", "photo"], each);
  expect(layerOf(changed, "photo").rotation).toBe(20);
  expect(boxOf(changed, "photo")).toEqual([60, 50, 200, 100]);
});

const frameAt = (x: number, y: number, w: number, h: number) => turnedRect({ x, y, w, h });

test("scaling keeps places within the rectangle and scales type and strokes", () => {
  const design = page(
    ["v", "vector", 100, 100, 100, 100, { strokeWidth: 3 }],
    ["s", "shape", 0, 0, 50, 50, { borderWidth: 3 }],
    ["t", "text", 0, 100, 100, 20, { text: "xxxxxxxxxx", fontSize: 20 }],
  );
  const from = { x: 100, y: 0, w: 200, h: 200 };
  const to = { x: 100, y: 0, w: 400, h: 400 };
  const scaled = scaleLayers(design, "page", ["v", "s", "t"], from, to, layersOf(design));
  expect(boxOf(scaled, "v")).toEqual([200, 200, 200, 200]);
  expect([layerOf(scaled, "v").strokeWidth, layerOf(scaled, "s").borderWidth]).toEqual([6, 6]);
  expect([layerOf(scaled, "t").fontSize, ...boxOf(scaled, "t")]).toEqual([40, 0, 200, 200, 40]);
});

test("a level line has no height to grow from, so its stroke grows with its length", () => {
  const design = page(
    ["v", "vector", 100, 100, 100, 0, { strokeWidth: 3 }],
    ["s", "shape", 300, 100, 100, 0],
  );
  const from = layersBounds(design.artboards[0], ["v", "s"])!;
  const scaled = scaleLayers(design, "page", ["v", "s"], from, { ...from, w: 600, h: 1 }, layersOf(design));
  expect(layerOf(scaled, "v").strokeWidth).toBeCloseTo(6);
  expect(boxOf(scaled, "v")).toEqual([100, 100, 200, 0]);
});

test("a scaled style keeps type readable, halftones their reach and leather its grain", () => {
  const halftone = { enabled: true, size: 10 };
  const bevel = { size: 5, soften: 0, texture: { kind: "leather", scale: 170, depth: 100 } };
  const effects = { halftone, bevel } as unknown as LayerEffects;
  const layer = createLayer("text", { fontSize: 40, strokeWidth: 5, effects });
  expect(scaleLayerStyle(layer, 0.1)).toEqual({
    fontSize: 6,
    strokeWidth: 0.5,
    effects: {
      halftone: { enabled: true, size: 1, reach: 6 },
      bevel: { size: 0.5, soften: 0, texture: { kind: "leather", scale: 17, depth: 100 } },
    },
  });
});

describe("lining up", () => {
  const design = page(
    ["a", "shape", 0, 0, 100, 100],
    ["g", "group", 400, 300, 100, 100],
    ["b", "shape", 400, 300, 100, 100, { parent: "g" }],
    ["c", "shape", 600, 500, 100, 100],
    ["empty", "group", 900, 900, 10, 10],
  );
  test.each([
    ["with the page, when alone", ["c"], "right", "selection", undefined, { c: 900 }],
    ["with what they cover", ["a", "g", "c"], "center", "selection", undefined, { a: 300, b: 300, c: 300 }],
    ["with one of them", ["a", "g"], "left", "key", "g", { a: 400, b: 400 }],
    ["without empty groups", ["c", "empty"], "left", "board", undefined, { c: 0, empty: 900 }],
  ] as const)("%s", (_, ids, edge, target, key, expected) => {
    const aligned = alignLayers(design, "page", ids, edge, target, key);
    for (const [id, x] of Object.entries(expected)) expect(boxOf(aligned, id)[0]).toBe(x);
  });

  test("with one that is locked, which stays", () => {
    const held = page(["a", "shape", 300, 0, 100, 100, { locked: true }], ["b", "shape", 500, 50, 100, 100]);
    const aligned = alignLayers(held, "page", ["a", "b"], "left", "selection");
    expect(["a", "b"].map((id) => boxOf(aligned, id)[0])).toEqual([300, 300]);
  });

  test("spreads, tidies and matches", () => {
    expect(boxOf(distributeLayers(design, "page", ["c", "g", "a"], "x"), "b")[0]).toBe(300);
    expect(distributeLayers(design, "page", ["c", "g"], "x")).toBe(design);
    expect(boxOf(tidyUpLayers(design, "page", ["a", "c"]), "c")).toEqual([600, 0, 100, 100]);
    const wide = page(["a", "shape", 0, 0, 300, 100], ["b", "shape", 500, 0, 100, 50, { rotation: 30 }]);
    expect(boxOf(matchLayerSize(wide, "page", ["a", "b"], "w"), "b")).toEqual([400, 0, 300, 50]);
  });

  test("layers that look alike are found by their own measure", () => {
    const art = page(
      ["a", "shape", 0, 0, 9, 9, { background: "#AA0000", borderColor: "#BB0000" }],
      ["b", "vector", 0, 0, 9, 9, { fill: "#aa0000", stroke: "#bb0000", blendMode: "normal" }],
      ["c", "text", 0, 0, 9, 9, { color: "#aa0000", fontFamily: "Lora" }],
      ["d", "shape", 0, 0, 9, 9, { background: "#aa0000", locked: true }],
    ).artboards[0];
    const alike = (criterion: Likeness, id = "a") =>
      findSimilarLayers(art, art.layers.find((layer) => layer.id === id)!, criterion).join("");
    expect(["kind", "fill", "stroke", "blend"].map((criterion) => alike(criterion as Likeness))).toEqual([
      "a",
      "abc",
      "a",
      "abc",
    ]);
    expect(alike("font", "c")).toBe("c");
  });
});

test("a shape becomes a path with its paint, a line stays", () => {
  const design = page(
    ["a", "shape", 0, 0, 100, 100, { background: "transparent", borderWidth: 2, name: "Box" }],
    ["l", "shape", 0, 0, 100, 100, { shape: "line" }],
  );
  const path = layerOf(convertShapeToPath(design, "page", "a"), "a");
  expect(path).toMatchObject({
    kind: "vector",
    fill: "none",
    stroke: "#2a222d",
    strokeWidth: 2,
    name: "Box",
  });
  expect(Object.keys(path)).not.toContain("background");
  expect(path.path!.contours[0].nodes).toHaveLength(4);
  expect(convertShapeToPath(design, "page", "l")).toBe(design);
});

describe("combining shapes", () => {
  const areaOf = (polygons: PolygonSet) =>
    polygons
      .flat()
      .reduce(
        (sum, ring) =>
          sum +
          ring
            .slice(1)
            .reduce((part, [x, y], place) => part + (ring[place][0] * y - x * ring[place][1]) / 2, 0),
        0,
      );
  const gradient = {
    type: "linear" as const,
    angle: 0,
    stops: [],
    from: { x: 0, y: 0 },
    to: { x: 1, y: 1 },
  };
  const design = page(
    ["a", "shape", 100, 100, 100, 100, { background: "#112233", fillOpacity: 0.2, fillGradient: gradient }],
    ["b", "shape", 150, 100, 100, 100],
    ["t", "text", 0, 0, 50, 50],
    ["far", "shape", 800, 800, 50, 50],
  );

  test.each([
    ["unite", 15000, "United shape"],
    ["subtract", 5000, "Cut-out shape"],
    ["intersect", 5000, "Overlap"],
    ["exclude", 10000, "Excluded shape"],
  ] as const)("%s leaves %i square pixels", (operation, area, name) => {
    const { doc, id } = combineShapes(design, "page", ["b", "a", "t"], operation);
    const shape = layerOf(doc, id!);
    expect(shape).toMatchObject({ name, fill: "#112233", fillOpacity: 0.2 });
    expect(Math.abs(areaOf(layerRings(doc.artboards[0], shape)))).toBeCloseTo(area, 0);
    // The text took no part, so it stays.
    expect(layersOf(doc).map((layer) => layer.id)).toEqual(["t", "far", id]);
    // The gradient still runs from corner to corner of the first shape.
    const end = shape.fillGradient!.to!;
    const point = layerPercentToPoint(layerRectPx(doc.artboards[0], shape), {
      x: end.x * 100,
      y: end.y * 100,
    });
    expect([tidy(point.x), tidy(point.y)]).toEqual([300, 200]);
  });

  test("holes stay holes, and mirrored shapes count as they are seen", () => {
    const square = (from: number, to: number) => ({
      closed: true,
      nodes: [
        { x: from, y: from },
        { x: to, y: from },
        { x: to, y: to },
        { x: from, y: to },
      ],
    });
    const ring = { contours: [square(0, 100), square(20, 40)] };
    const holed = page(
      ["ring", "vector", 0, 0, 100, 100, { path: ring, flipX: true }],
      ["cover", "shape", 50, 0, 50, 100],
    );
    // Mirrored, the hole lies under the right half.
    const { doc, id } = combineShapes(holed, "page", ["ring", "cover"], "intersect");
    expect(Math.abs(areaOf(layerRings(doc.artboards[0], layerOf(doc, id!))))).toBeCloseTo(4600, 0);
  });

  test("the lowest keeps its mask, where that lies, and its extra paint", () => {
    const points = [{ x: 50, y: 50 }];
    const mask = { enabled: true, strokes: [], invert: false } as const;
    const stroke = { id: "s", type: "stroke", mode: "erase", size: 10, opacity: 1, hardness: 1 } as const;
    const look = { maskOnly: true, appearance: [{ id: "line", kind: "stroke", position: "below" }] } as const;
    const masked = page(
      ["a", "shape", 0, 0, 100, 100, { ...look, mask: { ...mask, ops: [{ ...stroke, points }] } }],
      ["b", "shape", 100, 0, 100, 100],
    );
    const { doc, id } = combineShapes(masked, "page", ["a", "b"], "unite");
    expect(layerOf(doc, id!)).toMatchObject({
      ...look,
      mask: { ops: [{ points: [{ x: 25, y: 50 }], size: 5 }] },
    });
  });

  test("the result stays in the frame of the lowest, and holds what was clipped to that", () => {
    const framed = page(
      ["frame", "shape", 0, 0, 200, 200],
      ["a", "shape", 0, 0, 100, 100, { clip: true, lineJoin: "miter" }],
      ["b", "shape", 50, 0, 100, 100, { clip: true }],
      ["photo", "image", 0, 0, 200, 200, { clip: true }],
    );
    const inside = combineShapes(framed, "page", ["a", "b"], "unite");
    expect(layerOf(inside.doc, inside.id!)).toMatchObject({ clip: true, lineJoin: "miter" });
    const upper = page(
      ["low", "shape", 0, 0, 200, 200],
      ["between", "shape", 0, 0, 100, 100],
      ["frame", "shape", 50, 0, 200, 200],
      ["photo", "image", 0, 0, 500, 500, { clip: true }],
    );
    const united = combineShapes(upper, "page", ["low", "frame"], "unite");
    const stack = layersInPaintOrder(layersOf(united.doc)).map((layer) => [layer.id, !!layer.clip]);
    expect(stack).toEqual([
      [united.id, false],
      ["photo", true],
      ["between", false],
    ]);
    const whole = combineShapes(framed, "page", ["frame", "a"], "subtract");
    expect(layerOf(whole.doc, "photo").clip).toBe(true);
  });

  test("says when nothing can be combined or nothing is left", () => {
    const photo = page(["a", "shape", 0, 0, 100, 100], ["photo", "image", 50, 0, 100, 100]);
    expect(combineShapes(photo, "page", ["a", "photo"], "unite").doc).toBe(photo);
    const text = combineShapes(design, "page", ["a", "t"], "unite");
    expect(text).toEqual({ doc: design, id: null, error: "Pick two or more shapes or closed paths." });
    const apart = combineShapes(design, "page", ["a", "far", "t"], "intersect");
    expect([apart.id, apart.error]).toEqual([null, "Nothing was left after that."]);
    expect(layersOf(apart.doc).map((layer) => layer.id)).toEqual(["b", "t"]);
  });
});

test("bounds count turned leaves and leave out empty groups", () => {
  const design = page(
    ["g", "group", 0, 0, 900, 900],
    ["a", "shape", 0, 0, 100, 50, { parent: "g", rotation: 90 }],
    ["e", "group", 0, 0, 5, 5],
  );
  expect(layersBounds(design.artboards[0], ["g"])).toMatchObject({ w: 50, h: 100 });
  expect(layersBounds(design.artboards[0], ["e"])).toBe(null);
});
