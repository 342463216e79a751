import { describe, expect, it } from "vitest";
import { canvasPresetById } from "../sizes/canvas-presets.ts";
import { createStarterDocument, presetOfTemplate } from "./starter-document.ts";
import { blankTemplate, templateCatalog } from "./template-catalog.ts";

const template = (id: string) => templateCatalog.find((entry) => entry.id === id)!;
const start = (id: string, preset: string) => createStarterDocument(template(id), canvasPresetById(preset));

describe("a blank design", () => {
  const blank = (preset: string) => createStarterDocument(blankTemplate, canvasPresetById(preset));

  it("is one empty page named after its size", () => {
    const [page, ...others] = blank("instagram-portrait").artboards;
    expect(others).toEqual([]);
    expect(page).toMatchObject({ name: "Instagram portrait", background: "#fffdf8", layers: [] });
  });

  it("fills the posts of a profile grid from the bottom right", () => {
    const { artboards, carousel } = blank("instagram-feed-grid");
    const places = artboards.map(({ name, x, y }) => [name, x, y]);
    expect([places[0], places[1], places[8]]).toEqual([
      ["Post 1 · post first", 2030, 2700],
      ["Post 2", 1015, 2700],
      ["Post 9 · post last", 0, 0],
    ]);
    expect(carousel).toMatchObject({ enabled: false, continuity: true });
  });
});

it("puts a template on the first slide only", () => {
  const { artboards } = start("free-review", "instagram-carousel-portrait");
  expect(artboards.map(({ name, x }) => [name, x]).at(-1)).toEqual(["Slide 5", 4800]);
  expect(artboards.map(({ layers }) => layers.length)).toEqual([6, 0, 0, 0, 0]);
  expect(artboards[0].layers.map(({ name, z }) => [name, z])).toEqual([
    ["Eyebrow", 10],
    ["Cover photo", 20],
    ["Title", 30],
    ["Author", 40],
    ["Stars", 50],
    ["Review", 60],
  ]);
});

it("makes pins, stories and newsletters at their own size", () => {
  const size = (id: string) => {
    const { width, height } = presetOfTemplate(template(id));
    return [width, height];
  };
  expect(["free-pin", "free-story", "author-newsletter", "free-review"].map(size)).toEqual([
    [1000, 1500],
    [1080, 1920],
    [1600, 600],
    [1080, 1350],
  ]);
});
