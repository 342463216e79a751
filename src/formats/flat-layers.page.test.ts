import { expect, test } from "vitest";
import { defaultDropShadow } from "../design/layer-effects.ts";
import type { Layer } from "../design/records/index.ts";
import { sampleDesign } from "../render/artboard/sample-design.ts";
import { ImageCache } from "../render/image-cache.ts";
import { type FlatLayer, type FlatPicture, flattenArtboardLayers, trimLayerCanvas } from "./flat-layers.ts";

const box = { x: 25, y: 50, w: 10, h: 10, background: "#ff0000" };

async function flatten(layers: readonly Partial<Layer>[], clips = true, board = {}) {
  const page = { width: 200, height: 100, transparent: true, ...board };
  const design = sampleDesign([...layers], page);
  return flattenArtboardLayers(design, design.artboards[0]!, new ImageCache(), { clips });
}

/** Where a layer paints, and the colour in the middle of that */
async function painted(layer: FlatLayer | undefined) {
  const drawn = await (layer as FlatPicture).draw();
  const { canvas, left, top } = drawn ? trimLayerCanvas(drawn.picture) : { canvas: null, left: 0, top: 0 };
  if (!canvas) return null;
  const { width, height } = canvas;
  const middle = canvas.getContext("2d")!.getImageData(width >> 1, height >> 1, 1, 1).data;
  return { place: [left + drawn!.left, top + drawn!.top, width, height], colour: [...middle] };
}

const shadow = { dropShadow: { ...defaultDropShadow, enabled: true } } as Layer["effects"];

const insideOf = (layer: FlatLayer | undefined) => (layer && "children" in layer ? layer.children : []);

test("layers come out alone and at full strength, in their groups, with their place and settings", async () => {
  const { layers } = await flatten(
    [
      { name: "group", kind: "group", collapsed: true },
      { ...box, name: "dot", parent: "group", opacity: 0.5, hidden: true, blendMode: "multiply" },
      { name: "words", kind: "text", text: "" },
    ],
    true,
    { transparent: false, background: "#00ff00" },
  );
  const [background, group, words] = layers;
  expect(await painted(background)).toEqual({ place: [0, 0, 200, 100], colour: [0, 255, 0, 255] });
  expect(group).toMatchObject({ name: "group", collapsed: true, isolated: false });
  const [dot] = insideOf(group);
  expect(dot).toMatchObject({ name: "dot", opacity: 0.5, hidden: true, blend: "multiply" });
  expect(await painted(dot)).toEqual({ place: [50, 50, 20, 10], colour: [255, 0, 0, 255] });
  expect(await painted(words)).toBeNull();
});

test("nothing is lost beyond the page or outside the shape that a layer is clipped to", async () => {
  const pair = [
    { ...box, name: "frame", opacity: 0.5 },
    { ...box, name: "photo", x: -10, y: 50, w: 40, h: 80, background: "#0000ff", clip: true },
  ];
  const clipped = (await flatten(pair)).layers;
  expect(clipped).toMatchObject([{ name: "frame" }, { name: "photo", clip: true }]);
  expect((await painted(clipped[1]))?.place).toEqual([-20, 50, 80, 80]);

  // Without clipping the cut has to be in the pixels.
  const [set] = (await flatten(pair, false)).layers;
  expect(set).toMatchObject({ name: "frame", opacity: 0.5, isolated: true });
  const [frame, photo] = insideOf(set);
  expect(frame).toMatchObject({ name: "frame", opacity: 1 });
  expect(await painted(photo)).toEqual({ place: [50, 50, 10, 10], colour: [0, 0, 255, 255] });

  const [shaped] = (await flatten([{ ...pair[0]!, maskOnly: true }, pair[1]!])).layers;
  expect(insideOf(shaped)).toHaveLength(1);
  expect((await painted(insideOf(shaped)[0]))?.place).toEqual([50, 50, 10, 10]);

  // A shadow is no part of the shape, though it lies in the same pixels.
  const [shadowed] = (await flatten([{ ...pair[0]!, effects: shadow }, pair[1]!])).layers;
  expect((await painted(insideOf(shadowed)[1]))?.place).toEqual([50, 50, 10, 10]);
});

test("a group's mask cuts its layers; effects, adjustments and neighbours are told of", async () => {
  const half = {
    type: "lasso",
    mode: "erase",
    feather: 0,
    points: [0, 50, 50, 0].map((x, at) => ({ x, y: at < 2 ? 0 : 100 })),
  };
  const mask = { enabled: true, strokes: [], ops: [half] } as unknown as Layer["mask"];
  const { layers, warnings } = await flatten([
    { ...box, name: "masked", kind: "group", mask },
    { ...box, name: "left", parent: "masked" },
    { ...box, name: "shadowed", kind: "group", effects: shadow },
    { ...box, name: "one", parent: "shadowed" },
    { name: "darker", kind: "adjust", adjustments: { exposure: -20 } as Layer["adjustments"] },
  ]);
  expect((await painted(insideOf(layers[0])[0]))?.place).toEqual([60, 50, 10, 10]);
  expect((await painted(layers[1]))?.place[3]).toBeGreaterThan(20);
  expect(layers).toHaveLength(2);
  expect(warnings).toEqual([
    "Groups with effects became pictures: shadowed.",
    "Adjustment layers were left out: darker.",
  ]);

  const page = { width: 200, height: 100, transparent: true, background: "#ffffff" };
  const design = sampleDesign([{ ...box, name: "wide", x: 90, w: 30, blendMode: "multiply" }], page);
  const [first] = design.artboards;
  const second = { ...first!, id: "second", x: 200, layers: [] };
  const slides = { ...design, artboards: [first!, second] };
  const found = await flattenArtboardLayers(slides, second, new ImageCache(), { clips: true });
  expect(found.layers[0]).toMatchObject({ name: "wide", blend: "multiply" });
  expect((await painted(found.layers[0]))?.place).toEqual([-20, 50, 60, 10]);
});
