import { expect, test } from "vitest";
import { freezeDeep } from "../../base/freeze.ts";
import { type CropHandle, dragCrop } from "../crop-drag.ts";
import { designFromArtboards } from "../document.ts";
import { layerRectPx } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import type { Artboard, Design, Layer, LayerPatch, PrintSpec } from "../records/index.ts";
import { printGuides, printPixelSize, sheetOfPaper } from "../sizes/print-geometry.ts";
import {
  addArtboard,
  applyArtboardCrop,
  duplicateArtboard,
  fitArtboardToContent,
  makeRoom,
  removeArtboard,
  resizeArtboard,
} from "./artboards.ts";
import { insertLayers } from "./layers.ts";
import { resizeArtboardContent } from "./smart-resize.ts";

const print = { kind: "page" } as PrintSpec;
const layer = (fields: LayerPatch) => createLayer("shape", fields);

function board(count: number, fields: Partial<Artboard> = {}): Design {
  const drafts = Array.from({ length: count }, (_, place) => ({
    name: `Page ${place + 1}`,
    width: 1000,
    height: 1000,
    background: "#ffffff",
    print,
    layers: [
      createLayer("group", { id: "g", x: 10, y: 10, w: 20, h: 20 }),
      layer({ id: "a", parent: "g", x: 10, y: 10, w: 20, h: 20, rotation: 30 }),
    ],
    ...fields,
  }));
  return freezeDeep(designFromArtboards(drafts));
}

/** Where every layer is on the board, to a thousandth of a pixel. */
const places = ({ artboards }: Design) =>
  artboards.map((artboard) =>
    artboard.layers.map((member) =>
      Object.values(layerRectPx(artboard, member)).map((value) => Math.round(value * 1000) / 1000),
    ),
  );

test("a new artboard takes the look of its neighbour, unless it brings a background", () => {
  const design = board(2, { gradient: true, backgroundAlt: "#000000" });
  const size = { width: 300.4, height: 200 };
  const { doc, id } = addArtboard(design, design.artboards[0], size);
  expect(doc.artboards[2]).toMatchObject({ id, name: "Artboard 3", x: 2240, width: 300, gradient: true });
  expect(doc).toMatchObject({ activeArtboardID: id, width: 300, layers: [] });
  const plain = addArtboard(design, null, { ...size, background: "#ff0000" }, "below").doc.artboards[2];
  expect(plain).toMatchObject({ background: "#ff0000", gradient: false, x: 1120, y: 1120 });
});

test("one more page of an issue has the size of the others in print, and stands in their columns", () => {
  const [first, ...others] = board(3).artboards;
  const [second, last] = [
    { ...others[0]!, x: 1400 },
    { ...others[1]!, x: 0, y: 1400 },
  ];
  const page = { width: 1000, height: 1000 };
  const { artboards } = addArtboard({ ...board(3), artboards: [first!, second, last] }, last, page).doc;
  expect(artboards[3]).toMatchObject({ print, x: 1400, y: 1400 });
  const smaller = addArtboard(board(1), null, { width: 500, height: 500 }).doc.artboards[1];
  expect(smaller).not.toHaveProperty("print");
});

test.each([
  ["right", 1, 5],
  ["left", 1, 0],
  ["below", 1, 5],
  ["above", 4, 0],
] as const)(
  "an artboard added %s of slide %i of a row is number %i in list and export",
  (side, slide, place) => {
    const design = board(5);
    const { doc, id } = addArtboard(design, design.artboards[slide], { width: 1000, height: 1000 }, side);
    expect(doc.artboards.findIndex((artboard) => artboard.id === id)).toBe(place);
  },
);

test("a copied artboard stands clear of the others and holds copies of everything", () => {
  const grid = { columns: 3, rows: 0, gutter: 10, margin: 10, show: true };
  const design = board(2, { layoutGrid: grid });
  const { doc, id } = duplicateArtboard(design, design.artboards[0].id);
  const copy = doc.artboards[2];
  expect(copy).toMatchObject({ id, name: "Page 1 copy", x: 2240, y: 0, print, layoutGrid: grid });
  expect(copy.layers[1]).toMatchObject({ parent: copy.layers[0].id, x: 10, w: 20 });
  expect(copy.layers[0].id).not.toBe("g");
});

test.each([
  [
    "another size",
    { x: -50, y: 20.4, w: 700, h: 800.6 },
    { x: -50, y: 20, width: 700, height: 801 },
    undefined,
  ],
  ["hardly any size", { x: 0, y: 0, w: 10, h: 10 }, { width: 16, height: 16 }, undefined],
  ["another place", { x: 30, y: 0, w: 1000, h: 1000 }, { x: 30, width: 1000 }, print],
])("an artboard given %s leaves its layers where they were", (_, rect, frame, expectedPrint) => {
  const design = board(1);
  const resized = resizeArtboard(design, design.activeArtboardID, rect);
  expect(resized.artboards[0]).toMatchObject(frame);
  expect(resized.artboards[0].print).toBe(expectedPrint);
  expect(places(resized)).toEqual(places(design));
});

test("a postcard that is turned to lie wide is cut and printed at its own size", () => {
  const upright: PrintSpec = { kind: "page", unit: "in", dpi: 300, trimW: 4, trimH: 6, bleed: 0.125 };
  const design = board(1, { ...printPixelSize(upright), print: upright });
  const { width, height } = design.artboards[0]!;
  const wide = resizeArtboard(design, design.activeArtboardID, { x: 0, y: 0, w: height, h: width });
  expect(printGuides(wide.artboards[0]!)[0]).toMatchObject({ x: 38, y: 38, w: 1799, h: 1199 });
  expect(printPixelSize(wide.artboards[0]!.print!)).toEqual({ width: height, height: width });
});

test("a photo is as blurred and its dots are as coarse on a page of another size", () => {
  const look = {
    adjustments: { blur: 4 },
    filters: [
      { id: "dots", kind: "halftone", amount: 100, size: 10 },
      { id: "cut", kind: "threshold", amount: 100, size: 50 },
    ],
  } as const;
  const photo = (fields: LayerPatch) => createLayer("image", { ...look, ...fields });
  const small = { x: 20, y: 20, w: 30, h: 30 };
  const layers = [photo({ x: 0, y: 0, w: 100, h: 100 }), photo(small), photo({ ...small, libraryID: "sea" })];
  const [page] = board(1, { layers }).artboards;
  const banner = resizeArtboardContent(page!, 2000, 500);
  const looks = banner.layers.map(({ adjustments, filters }) => [
    adjustments?.blur,
    ...filters!.map(({ size }) => size),
  ]);
  expect(looks).toEqual([
    [8, 20, 50],
    [2, 5, 50],
    [4, 10, 50],
  ]);
});

test("the lines that art was laid on stay under it, and grow with it", () => {
  const perspective = { show: true, mode: "two", horizon: 400, vp1: -300, vp2: 1300, ground: 900 } as const;
  const layoutGrid = { columns: 3, rows: 0, gutter: 20, margin: 100, show: true };
  const design = board(1, { perspective, layoutGrid });
  const cropped = applyArtboardCrop(design, {
    boardID: design.activeArtboardID,
    x: 100,
    y: 50,
    w: 600,
    h: 600,
  });
  expect(cropped.artboards[0]!.perspective).toMatchObject({
    horizon: 350,
    vp1: -400,
    vp2: 1200,
    ground: 850,
  });
  expect(resizeArtboardContent(design.artboards[0]!, 500, 2000)).toMatchObject({
    perspective: { horizon: 800, vp1: -150, vp2: 650, ground: 1800 },
    layoutGrid: { columns: 3, gutter: 10, margin: 50 },
  });
});

test("cropping and fitting move the page, not its art", () => {
  const design = board(1);
  const boardID = design.activeArtboardID;
  const cropped = applyArtboardCrop(design, { boardID, x: -20, y: -20, w: 1040, h: 1040 });
  expect(cropped.artboards[0]).toMatchObject({ x: -20, y: -20, width: 1040, height: 1040 });
  expect("print" in cropped.artboards[0]).toBe(false);
  const sheet = board(1, { print: sheetOfPaper(1000, 1000) });
  const less = applyArtboardCrop(sheet, { boardID: sheet.activeArtboardID, x: 0, y: 0, w: 600, h: 900 });
  expect(less.artboards[0].print).toEqual(sheetOfPaper(600, 900));
  expect(places(cropped)).toEqual(places(design));
  const grade = createLayer("adjust", { x: 0, y: 0, w: 100, h: 100 });
  const hidden = layer({ x: 80, y: 80, w: 20, h: 20, hidden: true });
  const photo = layer({ x: -40, y: 0, w: 90, h: 60, clip: true });
  const unseen = insertLayers(insertLayers(design, boardID, [photo]), boardID, [hidden, grade]);
  const fitted = fitArtboardToContent(unseen, boardID, 10);
  expect(fitted.artboards[0]).toMatchObject({ x: 53, y: 53, width: 293, height: 293 });
  // Wide art of the middle page of three would lie on both others.
  const panorama = layer({ x: -20, y: 0, w: 140, h: 100 });
  const [left, middle, right] = board(3, { layers: [panorama] }).artboards;
  const row = fitArtboardToContent({ ...board(3), artboards: [left!, middle!, right!] }, middle!.id);
  expect(row.artboards.map(({ x, width }) => [x, width])).toEqual([
    [-200, 1000],
    [920, 1400],
    [2440, 1000],
  ]);
});

test("no way to a page makes one that a file can't hold", () => {
  const design = board(1);
  const boardID = design.activeArtboardID;
  const thin = { x: 0, y: 0, w: 90_000, h: 0.2 };
  const made = [
    addArtboard(design, null, { width: thin.w, height: thin.h }).doc.artboards[1],
    resizeArtboard(design, boardID, thin).artboards[0],
    applyArtboardCrop(design, { boardID, ...thin }).artboards[0],
    resizeArtboardContent(design.artboards[0], thin.w, thin.h),
  ];
  expect(made.map(({ width, height }) => [width, height])).toEqual([
    [30_000, 1],
    [30_000, 16],
    [30_000, 1],
    [30_000, 1],
  ]);
});

test("the last artboard stays, and the one before a removed one becomes active", () => {
  const only = board(1);
  expect(removeArtboard(only, only.activeArtboardID)).toBe(only);
  const three = board(3);
  const [first, second, third] = three.artboards.map((artboard) => artboard.id);
  const marks = [first, second].map((boardID) => ({ layerID: "a", boardID, name: "" }));
  const without = removeArtboard({ ...three, exportAssets: marks }, first);
  expect([without.activeArtboardID, without.exportAssets]).toEqual([second, [marks[1]]]);
  expect(removeArtboard({ ...three, activeArtboardID: third }, third).activeArtboardID).toBe(second);
});

test("a square post becomes a story", () => {
  const text = createLayer("text", { id: "title", x: 10.5, y: 40, w: 80, h: 10, fontSize: 50 });
  const post: Artboard = {
    ...board(1).artboards[0],
    width: 1080,
    height: 1080,
    layers: [
      layer({ id: "background", x: -1, y: 0, w: 102, h: 100 }),
      createLayer("group", { id: "badge", x: 5, y: 5, w: 20, h: 20 }),
      layer({ id: "star", parent: "badge", x: 5, y: 15, w: 10, h: 10, borderWidth: 4 }),
      layer({ id: "caption", x: 30, y: 85, w: 40, h: 10 }),
      layer({ id: "banner", x: 5, y: 50, w: 90, h: 10 }),
      text,
      layer({ id: "band", x: 0, y: 60, w: 100, h: 5 }),
      createLayer("text", { id: "centred", x: 10, y: 70, w: 80, h: 5, textAlign: "center" }),
      createLayer("text", { id: "fitted", x: 10, y: 60, w: 80, h: 5, textFit: "fill" }),
    ],
  };
  const story = resizeArtboardContent(post, 1080, 1920);
  const box = (id: string) => {
    const { x, y, w, h } = layerRectPx(
      { ...story, x: 0, y: 0 },
      story.layers.find((member) => member.id === id)!,
    );
    return [x, y, w, h].map((value) => Math.round(value * 10) / 10);
  };
  expect(box("background")).toEqual([-10.8, 0, 1101.6, 1920]);
  expect(box("badge")).toEqual([54, 54, 216, 216]);
  expect(box("star")).toEqual([54, 162, 108, 108]);
  expect(box("caption")).toEqual([324, 1920 - 54 - 108, 432, 108]);
  expect(box("banner")[0]).toBe(54);
  expect(box("title")).toEqual([113.4, 1920 / 2 - 108, 864, 108]);

  const small = resizeArtboardContent(post, 540, 1080);
  expect(small.layers[5]).toMatchObject({ w: 80, fontSize: 25 });
  expect(small.layers[2].borderWidth).toBe(2);
  // 18.75: a full line has no room for 18.8.
  expect(resizeArtboardContent(post, 405, 1080).layers[5]?.fontSize).toBe(18.7);
  const wide = resizeArtboardContent(post, 2160, 1080);
  expect(wide.layers[6]).toMatchObject({ x: 0, w: 100, h: 5 });
  expect(wide.layers[7]).toMatchObject({ x: 10, w: 80 });
  expect(wide.layers[8]).toMatchObject({ x: 30, w: 40 });
});

test("a post that was grouped as a whole becomes the same story, in a group that fits it", () => {
  const art = [
    layer({ name: "ground", x: 0, y: 0, w: 100, h: 100, z: 1 }),
    layer({ name: "badge", shape: "ellipse", x: 70, y: 70, w: 25, h: 25, z: 2 }),
    createLayer("text", { name: "title", x: 10, y: 40, w: 50, h: 10, z: 3, fontSize: 50 }),
  ];
  const effects = { outerGlow: { enabled: true, color: "#ffffff", opacity: 1, size: 10, spread: 0 } };
  const group = createLayer("group", { id: "all", x: 0, y: 0, w: 100, h: 100, effects });
  const story = (layers: readonly Layer[]) => {
    const [post] = board(1, { layers }).artboards;
    return resizeArtboardContent(post!, 500, 1500).layers;
  };
  const [whole, ...inside] = story([group, ...art.map((each) => ({ ...each, parent: "all" }))]);
  const plain = ({ parent: _, ...fields }: Layer) => fields;
  expect(inside.map(plain)).toEqual(story(art).map(plain));
  expect(whole).toMatchObject({ x: 0, y: 0, w: 100, h: 100, effects: { outerGlow: { size: 5 } } });
});

test("the slides behind a deleted or a narrower one close up, pages that stand apart stay", () => {
  const xs = ({ artboards }: Design) => artboards.map(({ x }) => x);
  const strip = designFromArtboards(board(4).artboards, { seamless: true });
  expect(xs(removeArtboard(strip, strip.artboards[1]!.id))).toEqual([0, 1000, 2000]);
  const apart = board(3);
  expect(xs(removeArtboard(apart, apart.artboards[1]!.id))).toEqual([0, 2240]);
  const resized = (design: Design, w: number) => {
    const second = design.artboards[1]!;
    return xs(makeRoom(resizeArtboard(design, second.id, { x: second.x, y: 0, w, h: 800 }), second));
  };
  expect([resized(strip, 700), resized(strip, 1200), resized(apart, 700)]).toEqual([
    [0, 1000, 1700, 2700],
    [0, 1000, 2200, 3200],
    [0, 1120, 2240],
  ]);
});

test("a picture across all slides outlives the one that it belongs to, and what was mostly on that doesn't", () => {
  const sea = layer({ name: "Sea", x: 0, y: 0, w: 300, h: 100 });
  const sun = layer({ name: "Sun", x: 60, y: 20, w: 50, h: 50 });
  const words = createLayer("text", { name: "Words", x: 10, y: 10, w: 50, h: 10 });
  const drafts = [[sea, sun], [words], []].map((layers) => ({ ...board(1).artboards[0]!, layers }));
  const strip = designFromArtboards(drafts, { seamless: true });
  const [second, third] = removeArtboard(strip, strip.artboards[0]!.id).artboards;
  expect(layersInPaintOrder(second!.layers).map(({ name, x }) => [name, x])).toEqual([
    ["Sea", -100],
    ["Words", 10],
  ]);
  expect([second!.x, third!.x, third!.layers]).toEqual([1000, 2000, []]);
});

const crop = { x: 10, y: 10, w: 100, h: 50 };
test.each<[CropHandle, number, number, number | null, boolean, number[]]>([
  ["move", 5.4, -20, 1, true, [15, -10, 100, 50]],
  ["e", 20, 9, 1, false, [10, -25, 120, 120]],
  ["w", 130, 0, null, false, [110, 10, 30, 50]],
  ["nw", -20, -2, null, true, [-10, 0, 120, 60]],
  ["n", 0, -10, null, true, [0, 0, 120, 60]],
  ["new", -30, -10, 1, false, [-30, -30, 30, 30]],
  ["new", 0.2, 0, null, false, [0, 0, 1, 1]],
])("dragging the crop by %s", (handle, dx, dy, ratio, keepShape, expected) => {
  const dragged = dragCrop(crop, handle, { x: 0, y: 0 }, { x: dx, y: dy }, ratio, keepShape);
  expect(Object.values(dragged).map((value) => value + 0)).toEqual(expected);
});
