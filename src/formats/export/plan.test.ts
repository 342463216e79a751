import { expect, test } from "vitest";
import { slugifyName } from "../../base/file-names.ts";
import { designFromArtboards } from "../../design/document.ts";
import type { ExportOptions, ExportRow } from "./job.ts";
import { planExportFiles } from "./plan.ts";
import { newExportRow } from "./rows.ts";

const design = designFromArtboards(
  ["Cover", "cover", "日本"].map((name) => ({ name, width: 1080, height: 1350, background: "#fff" })),
);
const plan = (rows: ExportRow[], options: Partial<ExportOptions> = {}) =>
  planExportFiles(design, {
    boards: design.artboards.map(({ id }) => id),
    assets: [],
    rows,
    prefix: "",
    numbered: false,
    pdf: { onePDF: true, cropMarks: false },
    credits: false,
    ...options,
  }).map(({ name, width, height }) => `${name} ${width}×${height}`);

test("files are named after artboards, and equal names are told apart across all rows", () => {
  const narrow = { ...newExportRow("jpg"), width: 600, suffix: "-600w" };
  expect(plan([newExportRow(), newExportRow("png", 1.5), narrow, newExportRow()])).toEqual([
    "cover.png 1080×1350",
    "cover-2.png 1080×1350",
    "日本.png 1080×1350",
    "cover@1.5x.png 1620×2025",
    "cover@1.5x-2.png 1620×2025",
    "日本@1.5x.png 1620×2025",
    "cover-600w.jpg 600×750",
    "cover-600w-2.jpg 600×750",
    "日本-600w.jpg 600×750",
    "cover-3.png 1080×1350",
    "cover-4.png 1080×1350",
    "日本-2.png 1080×1350",
  ]);
});

test("a prefix stands in front unless the name says the same, the number between them", () => {
  expect(
    plan([newExportRow()], { prefix: "Cover", numbered: true }).map((name) => name.split(" ")[0]),
  ).toEqual(["01-cover.png", "02-cover.png", "cover-03-日本.png"]);
});

test("one PDF holds all artboards; without any there is none", () => {
  expect(plan([newExportRow("pdf")], { prefix: "My Book" })).toEqual(["my-book.pdf 1080×1350"]);
  expect(plan([newExportRow("pdf")], { boards: [] })).toEqual([]);
});

test.each([
  ["  Größe & Maß_1 ", "große-maß-1"],
  ["Мой край", "мой-край"],
  ["Über  uns -- 2", "uber-uns-2"],
  ["—", "vemble"],
])("the file name of %s is %s", (text, slug) => expect(slugifyName(text)).toBe(slug));
