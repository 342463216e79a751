import { expect, it } from "vitest";
import { canvasPresetById } from "../../design/sizes/canvas-presets.ts";
import {
  customRequest,
  type PrintChoice,
  printRequest,
  requestFor,
  type SetOptions,
} from "./size-request.ts";

const options: SetOptions = {
  count: 3,
  carousel: false,
  seamless: false,
  background: "#fffdf8",
  layout: "row",
  columns: 2,
  spacing: 80,
};
const wrap: PrintChoice = {
  kind: "cover-wrap",
  trim: "6x9",
  pages: 320,
  paper: "cream",
  printer: "kdp",
  binding: "paperback",
  product: "bookmark",
  dpi: 300,
};
const size = { name: "Card", width: 100, height: 50 };

it("arranges several artboards as the options say", () => {
  expect(requestFor(size, options)).toMatchObject({ count: 3, columns: 3, gap: 80, carousel: false });
  expect(requestFor(size, { ...options, layout: "grid" })).toMatchObject({ columns: 2, gap: 80 });
  expect(requestFor(size, { ...options, seamless: true })).toMatchObject({ gap: 0, carousel: true });
  expect(requestFor(size, { ...options, count: 1 })).not.toHaveProperty("gap");
});

it("leaves a set its own arrangement", () => {
  const set = canvasPresetById("instagram-feed-grid");
  expect(requestFor(size, options, set)).toMatchObject({ count: 9, columns: 3, gap: 0, feed: true });
  const slides = requestFor(size, options, canvasPresetById("instagram-carousel-portrait"));
  expect(slides).toMatchObject({ count: 5, columns: 5, carousel: true, seamless: false });
  expect(slides).not.toHaveProperty("gap");
  // 8.27 × 11.69 inches
  const magazine = canvasPresetById("magazine-a4");
  expect(requestFor(magazine, options, magazine).print).toMatchObject({ dpi: 300, trimW: 8.27, bleed: 0 });
});

it.each<[Partial<PrintChoice>, string, number, number]>([
  [{}, "Paperback cover", 3915, 2775],
  [{ binding: "hardcover" }, "Hardcover cover", 4275, 3075],
  [{ trim: "a5" }, "Paperback cover", 3811, 2555],
  [{ kind: "page" }, "Bookmark", 675, 1875],
  [{ kind: "page", product: "poster-a3" }, "Poster · A3", 3579, 5031],
])("sizes print work with its bleed: %o", (choice, name, width, height) => {
  expect(printRequest({ ...wrap, ...choice })).toMatchObject({ name, width, height });
});

it("limits a custom size, and keeps a print set-up only where it is still true", () => {
  const custom = { width: 10, height: 50_000, unit: "px", dpi: 300, bleed: 0 } as const;
  expect(customRequest(custom)).toEqual({ name: "Custom", width: 16, height: 20_000 });
  const letter = customRequest({ ...custom, width: 8.5, height: 11, unit: "in" });
  expect(letter).toMatchObject({ name: "Custom print", width: 2550, height: 3300, print: { trimW: 8.5 } });
  const banner = customRequest({ ...custom, width: 2, height: 90, unit: "in" });
  expect(banner).toEqual({ name: "Custom print", width: 600, height: 20_000 });
});
