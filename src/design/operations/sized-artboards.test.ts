import { expect, it } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import { makeRepeat } from "../live/repeats.ts";
import { createSymbol, placeSymbol } from "../live/symbols.ts";
import type { Artboard, Layer, PrintSpec } from "../records/index.ts";
import { makeSizeSpec } from "../sizes/canvas-presets.ts";
import { type CoverPanel, coverWrapLayout } from "../sizes/print-geometry.ts";
import { addSizedArtboards, changeFormat, copyToFormats } from "./sized-artboards.ts";

const group = createLayer("group", { id: "g" });
const child = createLayer("shape", { parent: "g" });
const page = { width: 1000, height: 1000, background: "#ffffff" };
const design = designFromArtboards([
  { ...page, name: "A", layers: [group, child] },
  { ...page, name: "B" },
]);
const [a, b] = design.artboards;
const corners = (doc: typeof design) => doc.artboards.map(({ name, x, y }) => [name, x, y]);

it("adds artboards as one block that covers nothing", () => {
  const spec = { ...makeSizeSpec("Card", 500, 400, 4), columns: 2, gap: 20 };
  const { doc, ids } = addSizedArtboards(design, a.id, spec);
  expect(doc.activeArtboardID).toBe(ids[0]);
  expect(corners(doc)).toEqual([
    ["A", 0, 0],
    ["B", 1120, 0],
    ["Card 1", 2240, 0],
    ["Card 2", 2760, 0],
    ["Card 3", 2240, 420],
    ["Card 4", 2760, 420],
  ]);
});

it("lays posts out from the bottom right, and joins slides that touch", () => {
  const grid = { ...makeSizeSpec("Grid", 100, 100, 4), feed: true, columns: 2, gap: 0, seamless: true };
  const { doc, ids } = addSizedArtboards(design, b.id, grid);
  const [first, , , last] = ids.map((id) => doc.artboards.find((artboard) => artboard.id === id)!);
  expect([first.name, first.x - last.x, first.y - last.y]).toEqual(["Post 1", 100, 100]);
  expect(doc.carousel).toMatchObject({ enabled: true, continuity: true });
});

it("copies an artboard to other formats and leaves it as it was", () => {
  const story = { name: "Story", width: 1080, height: 1920 };
  const next = copyToFormats(design, a.id, [story, { name: "Banner", width: 1600, height: 600 }]);
  expect(next.artboards[0]).toBe(a);
  expect(next.activeArtboardID).toBe(a.id);
  expect(corners(next).slice(2)).toEqual([
    ["Story", 2240, 0],
    ["Banner", 3440, 0],
  ]);
  const [copiedGroup, copiedChild] = next.artboards[2].layers;
  expect(copiedGroup.id).not.toBe("g");
  expect(copiedChild.parent).toBe(copiedGroup.id);
  expect(changeFormat(design, a.id, story).artboards[0]).toMatchObject({ id: a.id, ...story });
});

it("leaves strokes on the photo that they were painted on, however large their layer is", () => {
  const photo = createLayer("image", { id: "photo", x: 10, y: 10, w: 40, h: 40 });
  const painted = createLayer("image", { id: "strokes", x: 0, y: 0, w: 100, h: 100, paint: true });
  const cover = designFromArtboards([{ ...page, name: "Cover", layers: [photo, painted] }]);
  const strokes = new Map([["strokes", { x: 200, y: 200, w: 150, h: 20 }]]);
  const banner = { name: "Banner", width: 2000, height: 500 };
  const [{ layers }] = changeFormat(cover, cover.artboards[0].id, banner, strokes).artboards;
  const [under, over] = layers.map(({ x, y, w, h }) => ({ x: x * 20, y: y * 5, w: w * 20, h: h * 5 }));
  expect([over.w, over.h, under.x - over.x, under.y - over.y].map(Math.round)).toEqual([500, 500, 50, 50]);
});

it("leaves a cover on the book of the photo that fills the page, however that is cropped", () => {
  const quad = [0, 100, 100, 0].map((x, corner) => ({ x, y: corner < 2 ? 0 : 100 }));
  const layers = [
    createLayer("image", { x: 0, y: 0, w: 100, h: 100, fit: "cover", assetID: "photo", z: 1 }),
    createLayer("image", { x: 60, y: 20, w: 20, h: 40, quad, smart: { boardID: "cover" }, z: 2 }),
  ];
  const coverOn = (width: number, height: number, photo: { width?: number; height?: number } = {}) => {
    const mockup = designFromArtboards([{ ...page, name: "Mockup", layers }]);
    const assets = { photo: { src: "", metadata: photo } };
    const size = { name: "", width, height };
    const [board] = changeFormat({ ...mockup, assets }, mockup.artboards[0]!.id, size).artboards;
    const { x, y, w, h } = board!.layers[1]!;
    return [x * width, y * height, w * width, h * height].map((length) => Math.round(length / 100));
  };
  expect(coverOn(2000, 1000)).toEqual([1200, -100, 400, 800]);
  expect(coverOn(1000, 2000)).toEqual([700, 400, 400, 800]);
  // All of its height shows in both.
  expect(coverOn(2000, 1000, { width: 4000, height: 1000 })).toEqual([1100, 200, 200, 400]);
});

it("makes other formats of a print wrap from its front alone, and leaves that where it was on the art behind it", () => {
  const print: PrintSpec = {
    kind: "cover-wrap",
    unit: "in",
    dpi: 100,
    trimW: 6,
    trimH: 9,
    bleed: 0,
    spine: 1,
  };
  const on = (panel: CoverPanel, name: string) =>
    createLayer("text", { name, x: panel.x / 13 + 1, y: 40, w: panel.w / 13 - 2, h: 10, z: 2 });
  const { back, spine, front, width, height } = coverWrapLayout(print);
  const layers = [
    createLayer("image", { name: "Sea", x: 0, y: 0, w: 100, h: 100, z: 1 }),
    createLayer("group", { id: "all", name: "Words", x: 0, y: 0, w: 100, h: 100, z: 2 }),
    ...[on(back, "Blurb"), on(spine, "Spine"), on(front, "Title")].map((text) => ({
      ...text,
      parent: "all",
    })),
  ];
  const wrap = designFromArtboards([{ ...page, name: "Wrap", width, height, print, layers }]);
  const story = { name: "Story", width: 600, height: 1800 };
  const [before, after] = copyToFormats(wrap, wrap.artboards[0]!.id, [story]).artboards;
  expect(before).toBe(wrap.artboards[0]);
  expect(after!.layers.map(({ name }) => name)).toEqual(["Sea", "Words", "Title"]);
  const [sea, , title] = after!.layers;
  expect(title!.x + title!.w / 2).toBeCloseTo(50);
  // Twice as large about the middle of the front, which is 1000 pixels from its left edge.
  expect([sea!.x * 6, sea!.w * 6].map(Math.round)).toEqual([300 - 2 * 1000, 2 * 1300]);
});

it("leaves a cover in the middle of confetti that reaches nearly from edge to edge", () => {
  const layers = [
    createLayer("vector", { x: 1, y: 20, w: 96, h: 50 }),
    createLayer("image", { x: 30, y: 20, w: 40, h: 50 }),
  ];
  const post = designFromArtboards([{ ...page, name: "Post", layers }]);
  const banner = { name: "Banner", width: 3000, height: 1000 };
  const [{ layers: now }] = changeFormat(post, post.artboards[0]!.id, banner).artboards as [Artboard];
  expect(now[1]!.x + now[1]!.w / 2).toBeCloseTo(50, 0);
});

it("leaves the wheel at its engine, which it only touches", () => {
  const engine = createLayer("shape", { x: 20, y: 40, w: 50, h: 30, z: 1 });
  const wheel = createLayer("shape", { shape: "ellipse", x: 60, y: 68, w: 12, h: 12, z: 2 });
  const post = designFromArtboards([{ ...page, name: "Post", layers: [engine, wheel] }]);
  const banner = { name: "Banner", width: 3000, height: 1000 };
  const [{ layers }] = changeFormat(post, post.artboards[0]!.id, banner).artboards as [Artboard];
  expect((layers[1]!.x - layers[0]!.x) * 30).toBeCloseTo(400);
});

it("lays out what can be seen as if hidden layers weren't there", () => {
  const words = createLayer("text", { x: 5, y: 10, w: 30, h: 10, z: 1 });
  const cover = createLayer("image", { x: 60, y: 10, w: 35, h: 50, z: 2 });
  const draft = createLayer("image", { x: 5, y: 5, w: 80, h: 60, hidden: true, z: 3 });
  const inBanner = (layers: readonly Layer[]) => {
    const post = designFromArtboards([{ ...page, name: "Post", layers }]);
    const banner = { name: "Banner", width: 3000, height: 1000 };
    return changeFormat(post, post.artboards[0]!.id, banner).artboards[0]!.layers.slice(0, 2);
  };
  expect(inBanner([words, cover, draft])).toEqual(inBanner([words, cover]));
});

it("keeps a logo in shape and together, and the squares of a code that fills its page square", () => {
  const inStory = (layers: readonly Layer[], transparent: boolean) => {
    const whole = designFromArtboards([{ ...page, name: "Whole", transparent, layers }]);
    const [board] = changeFormat(whole, whole.artboards[0]!.id, {
      name: "",
      width: 1000,
      height: 2000,
    }).artboards;
    return board!.layers.map(({ x, y, w, h }) => [x, y, w, h]);
  };
  const seal = createLayer("shape", { shape: "ellipse", x: 0, y: 0, w: 100, h: 100 });
  const name = createLayer("text", { x: 10, y: 80, w: 80, h: 10 });
  const [inMiddle, below] = [
    [0, 25, 100, 50],
    [10, 65, 80, 5],
  ];
  expect(inStory([seal, name], true)).toEqual([inMiddle, below]);
  expect(inStory([createLayer("group", { x: 0, y: 0, w: 100, h: 100, qr: {} })], false)).toEqual([inMiddle]);
});

it("covers no neighbour when a page becomes larger where it stands", () => {
  const six = designFromArtboards(
    Array.from({ length: 6 }, () => ({ ...page, name: "" })),
    { columns: 3 },
  );
  const [, second] = six.artboards;
  const places = (doc: typeof six) => doc.artboards.map(({ x, y }) => [x, y]);
  expect(places(changeFormat(six, second!.id, { name: "", width: 1300, height: 1400 }))).toEqual([
    ...[
      [0, 0],
      [1120, 0],
      [2540, 0],
    ],
    ...[
      [0, 1520],
      [1120, 1520],
      [2540, 1520],
    ],
  ]);
  expect(places(changeFormat(six, second!.id, { name: "", width: 1100, height: 500 }))).toEqual(places(six));
  // As wide as the gap: they would touch, and show each other's art.
  const touching = changeFormat(six, second!.id, { name: "", width: 1120, height: 1000 });
  expect(places(touching)[2]).toEqual([2360, 0]);
});

it("scales a flower of repeated petals as a whole, also on the copies", () => {
  const petal = createLayer("shape", { name: "petal", x: 45, y: 10, w: 10, h: 20 });
  const history = createDesignHistory(designFromArtboards([{ ...page, name: "Flower", layers: [petal] }]));
  const [{ id }] = history.doc.artboards;
  history.commit(makeRepeat(history.doc, id, [petal.id], { type: "radial", count: 4, radius: 200 }).doc);
  const half = { name: "Half", width: 500, height: 500 };
  history.commit(copyToFormats(history.doc, id, [half]));
  const [flower, copy] = history.doc.artboards.map(({ layers }) =>
    layers.map(({ name, x, y, w, h }) => [name, ...[x, y, w, h].map(Math.round)]).sort(),
  );
  expect(copy).toEqual(flower);
});

it("leaves a symbol's other copies alone when small type on one page has to stay readable", () => {
  const badge = [
    createLayer("shape", { x: 10, y: 10, w: 30, h: 30 }),
    createLayer("text", { x: 12, y: 12, w: 20, h: 5, text: "Signed", fontSize: 14 }),
  ];
  const pages = designFromArtboards([
    { ...page, name: "A", layers: badge },
    { ...page, name: "B" },
  ]);
  const [one, other] = pages.artboards;
  const made = createSymbol(
    pages,
    one!.id,
    badge.map(({ id }) => id),
    "Badge",
  ).doc;
  const history = createDesignHistory(placeSymbol(made, other!.id, made.symbols![0]!.id).doc);
  const before = history.doc.artboards[1]!.layers;
  history.commit(changeFormat(history.doc, one!.id, { name: "Small", width: 250, height: 250 }));
  expect(history.doc.artboards[1]!.layers).toBe(before);
});

it("brings the picture that runs across a carousel into the other formats of each slide", () => {
  const sea = createLayer("image", { name: "Sea", x: 0, y: 0, w: 300, h: 100, z: 1 });
  const words = createLayer("text", { name: "Words", x: 10, y: 10, w: 50, h: 10, z: 1 });
  const slides = [[sea], [words], []].map((layers) => ({ ...page, name: "Slide", layers }));
  const strip = designFromArtboards(slides, { seamless: true });
  const story = copyToFormats(strip, strip.artboards[1]!.id, [{ name: "Story", width: 1000, height: 2000 }]);
  const { layers } = story.artboards.find(({ name }) => name === "Story")!;
  expect(layersInPaintOrder(layers).map(({ name }) => name)).toEqual(["Sea", "Words"]);
  expect(layers.find(({ name }) => name === "Sea")).toMatchObject({ x: -250, y: 0, w: 600, h: 100 });
});

it("stretches no cover on its mockup when it gets another shape", () => {
  const quad = [0, 100, 100, 0].map((x, corner) => ({ x, y: corner < 2 ? 0 : 100 }));
  const slot = { x: 0, y: 0, w: 40, h: 60, quad, fit: "fill" } as const;
  const mockup = ["spine", "front"].map((part) =>
    createLayer("image", { ...slot, smart: { boardID: "cover", part: part as "front" } }),
  );
  const pages = designFromArtboards([
    { ...page, name: "Cover", id: "cover", width: 600, height: 900 },
    { ...page, name: "Mockup", layers: mockup },
  ]);
  const cover = pages.artboards[0]!.id;
  const fits = (width: number, height: number) =>
    changeFormat(pages, cover, { name: "", width, height }).artboards[1]!.layers.map(({ fit }) => fit);
  expect([fits(1600, 2500), fits(1080, 1080)]).toEqual([
    ["fill", "fill"],
    ["fill", "contain"],
  ]);
});
