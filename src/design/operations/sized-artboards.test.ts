import { expect, it } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createLayer } from "../layer-factory.ts";
import { makeSizeSpec } from "../sizes/canvas-presets.ts";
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
