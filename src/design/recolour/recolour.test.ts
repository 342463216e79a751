/*
 * Checks counting, replacing and palette arithmetic on one design whose first artboard holds the
 * same colour in many places and spellings. Counting and replacing share one walk, so the exact
 * totals are what shows that each place is reached. Checks with `toBe` on records are about
 * identity: what did not change must stay the same object. The tests share `design`, which works
 * because an edit gives a new record.
 */
import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createLayer } from "../layer-factory.ts";
import type { Gradient, LayerEffects } from "../records/index.ts";
import { adjustColour, nearestPaletteColour, reduceColours } from "./palette.ts";
import { collectDesignColours, recolourDesign } from "./recolour-design.ts";

/**
 * Used in three places below, and counted once for each of them although it is one shared object.
 */
const gradient: Gradient = { type: "linear", angle: 0, stops: [{ offset: 0, color: "#ABC" }] };

/** "#abc" in every place that can hold a colour, each once */
const everywhere = [
  createLayer("text", {
    id: "text",
    parent: "group",
    color: "#aabbccff",
    textStroke: { color: "#abc", width: 2 },
    runs: [{ text: "a", color: "#aabbcc", highlight: "#abc" }],
    dropCap: { lines: 2, color: "#abc" },
  }),
  createLayer("shape", {
    id: "shape",
    background: "#abc",
    borderColor: "#abc",
    appearance: [{ position: "above", kind: "fill", color: "#abc", gradient }],
    effects: {
      dropShadow: { enabled: true, color: "#abc" },
      halftone: { enabled: false, color: "#abc", paper: "#abc" },
      gradientOverlay: { enabled: true, gradient, opacity: 1, blend: "normal" },
    } as LayerEffects,
  }),
  createLayer("vector", { id: "vector", fill: "none", stroke: "#abc", fillGradient: gradient }),
  createLayer("group", { id: "group" }),
];

/**
 * The first artboard is the active one, so the design's own `background` and `layers` mirror it.
 * Its `backgroundAlt` adds nothing to the totals, as it is read only where the artboard's
 * `gradient` is on.
 */
const design = designFromArtboards([
  { name: "One", width: 100, height: 100, background: "#abc", backgroundAlt: "#abc", layers: everywhere },
  { name: "Two", width: 100, height: 100, background: "#112233" },
]);

test("every colour of every kind of layer is counted and replaced", () => {
  const scope = { backgrounds: true };
  // Text gives 5, shape 8, vector 2 and the artboard's background 1, together 16. The vector's
  // "none" is no hex colour and is not counted.
  expect(collectDesignColours(design, scope)).toEqual([
    { color: "#aabbcc", count: 16 },
    { color: "#112233", count: 1 },
  ]);
  const next = recolourDesign(design, { "#ABC": "#000080" }, scope);
  expect(collectDesignColours(next, scope)).toEqual([
    { color: "#000080", count: 16 },
    { color: "#112233", count: 1 },
  ]);
  expect(next.background).toBe("#000080");
  expect(next.layers).toBe(next.artboards[0].layers);
  expect(next.artboards[1]).toBe(design.artboards[1]);
  // This colour began as "#aabbccff", so its last two digits must outlive the replacement.
  expect(next.layers[0].color).toBe("#000080ff");
});

test("a scope keeps to its layers and what they hold; nothing to change gives the same design", () => {
  // The 5 uses belong to the text layer whose `parent` is this group. `backgrounds` has no effect
  // once `ids` are given.
  expect(collectDesignColours(design, { ids: ["group"], backgrounds: true })).toEqual([
    { color: "#aabbcc", count: 5 },
  ]);
  const next = recolourDesign(design, { "#aabbcc": "#ffffff" }, { ids: ["vector"] });
  expect(next.layers.map((layer, index) => layer === design.layers[index])).toEqual([
    true,
    true,
    false,
    true,
  ]);
  // "#445566" occurs nowhere and "linen" does not parse as hex, so no layer, artboard or text
  // style differs.
  expect(recolourDesign(design, { "#445566": "#ffffff", linen: "#000000" }, {})).toBe(design);
});

test("text styles follow the whole design, not a part of it", () => {
  const styled = { ...design, textStyles: [{ id: "body", name: "Body", color: "#aabbcc" }] };
  // The short key "#abc" must be brought to "#aabbcc" before it can match the style's colour.
  const colour = (scope: object) =>
    recolourDesign(styled, { "#abc": "#000080" }, scope).textStyles![0]!.color;
  expect([colour({ backgrounds: true }), colour({ ids: ["vector"] })]).toEqual(["#000080", "#aabbcc"]);
});

test("a palette shrinks to its most used colours, and shifts end at black and white", () => {
  const entries = [
    { color: "#102030", count: 9 },
    { color: "#122232", count: 1 },
    { color: "#f0e0d0", count: 4 },
    { color: "#f2e2d2", count: 5 },
  ];
  // The first centres are the colours with counts 9 and 5. The entry with count 1 joins the first
  // and the one with 4 the second, and each group takes its most used member.
  expect([...reduceColours(entries, 2).values()]).toEqual(["#102030", "#102030", "#f2e2d2", "#f2e2d2"]);
  expect([...reduceColours(entries, 6).values()]).toEqual(entries.map(({ color }) => color));
  expect(nearestPaletteColour("#fa1005", ["#00ff00", "#ff0000", "#0000ff"])).toBe("#ff0000");
  const shift = { hue: 0, saturation: 0, brightness: 0 };
  expect(adjustColour("#efa98f", shift)).toBe("#efa98f");
  expect(adjustColour("#efa98f", { ...shift, brightness: 100 })).toBe("#ffffff");
  expect(adjustColour("#efa98f", { ...shift, brightness: -100 })).toBe("#000000");
  // 480 degrees are a full turn and 120 more, which leads from red to green.
  expect(adjustColour("#ff0000", { ...shift, hue: 480 })).toBe("#00ff00");
});
