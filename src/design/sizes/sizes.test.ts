import { describe, expect, it } from "vitest";
import type { PrintSpec } from "../records/index.ts";
import { canvasPresetById, canvasPresets } from "./canvas-presets.ts";
import {
  coverWrapLayout,
  printGuides,
  printPixelSize,
  printSpecLabel,
  printTrimBox,
  spineWidth,
} from "./print-geometry.ts";

const paperback: PrintSpec = {
  kind: "cover-wrap",
  unit: "in",
  dpi: 300,
  trimW: 6,
  trimH: 9,
  bleed: 0.125,
  binding: "paperback",
  pages: 320,
  paper: "cream",
  printer: "kdp",
};
const hardcover: PrintSpec = { ...paperback, binding: "hardcover" };
const flyer: PrintSpec = { kind: "page", unit: "mm", dpi: 300, trimW: 148, trimH: 210, bleed: 3 };

it("lists 26 single sizes and 9 sets under ids of their own, and answers an unknown id", () => {
  expect(canvasPresets.filter((preset) => !preset.artboards)).toHaveLength(26);
  expect(canvasPresets.filter((preset) => preset.artboards)).toHaveLength(9);
  expect(new Set(canvasPresets.map((preset) => preset.id)).size).toBe(35);
  expect(canvasPresetById("gone")).toMatchObject({ id: "instagram-portrait", width: 1080, height: 1350 });
});

describe("a book cover", () => {
  it("gets its spine from pages, paper and boards", () => {
    expect(spineWidth(320)).toBeCloseTo(0.8, 12);
    expect(spineWidth(320, "cream", "kdp", "hardcover")).toBeCloseTo(1, 12);
    expect(spineWidth(-4)).toBe(0);
  });

  it("lays back, spine and front on one sheet", () => {
    expect(printPixelSize(paperback)).toEqual({ width: 3915, height: 2775 });
    expect(coverWrapLayout(paperback)).toMatchObject({
      back: { x: 38, w: 1800 },
      spine: { x: 1838, w: 240 },
      front: { x: 2078, w: 1800 },
      trim: { x: 38, y: 38, w: 3840, h: 2700 },
      barcode: { x: 1163, y: 2738 - 75 - 360, w: 600, h: 360 },
    });
    expect(coverWrapLayout(hardcover)).toMatchObject({ bleed: 0, wrap: 188, hinge: 120 });
    expect(coverWrapLayout({ ...paperback, spine: 0.5 }).spine.w).toBe(150);
  });

  it("shows its guides, and warns of a spine too thin for text", () => {
    const guides = (print: PrintSpec) => printGuides({ ...printPixelSize(print), print });
    expect(guides(paperback).map((guide) => guide.label)).toEqual([
      "Trim",
      "Spine",
      "Back cover",
      "Front cover",
      "Barcode",
    ]);
    expect(guides({ ...paperback, pages: 79 })[1]?.label).toBe("Spine (too thin for text)");
    const kinds = guides(hardcover).map((guide) => guide.kind);
    expect(kinds.slice(-3)).toEqual(["hinge", "hinge", "wrap"]);
  });
});

it("cuts a page inside its bleed, and nothing without a print set-up", () => {
  const size = printPixelSize(flyer);
  expect(size).toEqual({ width: 1819, height: 2551 });
  expect(printTrimBox({ ...size, print: flyer })).toEqual({
    trim: { x: 35, y: 35, w: 1749, h: 2481 },
    folds: [],
  });
  expect(printTrimBox(size)).toBeNull();
  expect(printGuides(size)).toEqual([]);
});

it.each([
  [paperback, "Paperback wrap · 6 × 9 in · 320 pages · spine 0.8 in · 300 dpi"],
  [
    { ...hardcover, unit: "mm", trimW: 156, trimH: 234 } as const,
    "Hardcover wrap · 156 × 234 mm · 320 pages · spine 25.4 mm · 300 dpi",
  ],
  [flyer, "148 × 210 mm + 3 mm bleed · 300 dpi"],
  [{ ...flyer, kind: "ebook", trimW: 1600, trimH: 2560 } as const, "1600 × 2560 px eBook cover"],
])("describes a set-up in one line", (spec, label) => {
  expect(printSpecLabel(spec)).toBe(label);
});
