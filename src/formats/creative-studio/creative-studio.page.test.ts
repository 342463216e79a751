import { expect, test } from "vitest";
import { defaultDropShadow } from "../../design/layer-effects.ts";
import type { Design, Gradient, Layer } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { importAnyFile } from "../design-files.ts";
import { readZip, writeZip } from "../shared/zip.ts";
import { writeCreativeStudio } from "./write-mvdesign.ts";

const ramp: Gradient = {
  type: "linear",
  angle: 90,
  stops: [
    { offset: 0, color: "#ffcc00" },
    { offset: 1, color: "#cc3366" },
  ],
};
const shadow = { dropShadow: { ...defaultDropShadow, enabled: true } } as Layer["effects"];
const half = { type: "gradient", mode: "erase", from: { x: 0, y: 0 }, to: { x: 100, y: 0 } } as const;
const box = { w: 30, h: 20 };

/** Everything that the studio says in its own words, and much that it can't */
const layers: readonly Partial<Layer>[] = [
  { name: "Sky", x: 5, y: 5, ...box, fillGradient: ramp, radius: 40 },
  {
    name: "Title",
    kind: "text",
    text: "Nell",
    x: 40,
    y: 5,
    w: 50,
    h: 20,
    fontFamily: "Lora",
    fontSize: 40,
    color: "#113355",
  },
  {
    name: "Shadowed",
    kind: "text",
    text: "Marrow",
    x: 40,
    y: 25,
    w: 50,
    h: 20,
    fontFamily: "Lora",
    fontSize: 40,
    opacity: 0.5,
    effects: shadow,
  },
  { name: "Group", kind: "group", opacity: 0.6 },
  { name: "Moon", parent: "Group", shape: "ellipse", x: 5, y: 30, ...box, background: "#4080c0" },
  { name: "Faded", parent: "Group", x: 12, y: 36, ...box, mask: { enabled: true, strokes: [], ops: [half] } },
  { name: "Frame", shape: "heart", x: 5, y: 60, ...box, background: "#cc3300", flipY: true },
  { name: "Clipped", x: 10, y: 65, ...box, background: "#00aa66", clip: true },
  { name: "Rule", shape: "line", x: 5, y: 90, w: 40, h: 4, background: "#113355", borderWidth: 6 },
  { name: "Band", shape: "line", x: 55, y: 90, w: 40, h: 4, background: "#cc3366" },
  { name: "Hidden", x: 60, y: 60, ...box, background: "#00ff00", hidden: true },
  {
    name: "Mirrored",
    kind: "text",
    text: "abc",
    x: 50,
    y: 60,
    w: 40,
    h: 20,
    fontFamily: "Lora",
    fontSize: 30,
    color: "#aa2200",
    flipX: true,
  },
];

async function pixelsOf(design: Design) {
  const canvas = await renderArtboard(design, design.artboards[0]!, new ImageCache());
  return canvas.getContext("2d")!.getImageData(0, 0, canvas.width, canvas.height).data;
}

test("a page goes to the Creative Studio and back, and looks the same", async () => {
  const sample = sampleDesign([...layers], { width: 400, height: 300, background: "#f4ede0" });
  const order = { design: sample, artboard: sample.artboards[0]!, title: "Cover", images: new ImageCache() };
  const { blob, warnings } = await writeCreativeStudio(order);
  expect(warnings).toEqual(["Effects and photo edits were flattened into pictures."]);
  const { doc } = await importAnyFile("Cover.mvdesign", blob);
  const kindOf = (name: string) => doc.layers.findLast((layer) => layer.name === name)?.kind;
  expect(["Sky", "Title", "Shadowed", "Group", "Moon", "Faded"].map(kindOf)).toEqual([
    ...["shape", "text", "image", "group", "shape", "image"],
  ]);
  expect(doc.layers.find(({ name }) => name === "Hidden")).toMatchObject({ hidden: true, kind: "shape" });
  const [ours, theirs] = [await pixelsOf(sample), await pixelsOf(doc)];
  const differing = ours.filter((value, at) => Math.abs(value - theirs[at]!) > 24).length;
  expect(differing / ours.length).toBeLessThan(0.002);
});

async function project(design: unknown, rest: Readonly<Record<string, unknown>> = {}) {
  const entries = {
    "manifest.json": { fileType: "morvanthe-design", schemaVersion: 6 },
    "document.json": { design },
    ...rest,
  };
  const files = Object.entries(entries).map(([path, value]) => ({
    path,
    content: typeof value === "string" ? value : JSON.stringify(value),
  }));
  return importAnyFile("Draft.mvdesign", await writeZip(files, "application/zip"));
}

test("projects open with what they leave open filled in, and say what they lack", async () => {
  const { doc, title, warnings } = await project({
    layers: [
      { type: "shape", shape: "rounded", parentId: "late", width: 200, height: 100, radius: 25, opacity: 50 },
      { type: "group", id: "late", name: "Late" },
      { type: "ornament", variant: "constructor", width: 480, height: 88, x: 100, y: 50 },
      { type: "image", src: "https://example.com/a.png" },
      { type: "image", src: "https://example.com/b.png" },
      { type: "image" },
    ],
  });
  expect([doc.width, doc.height, title]).toEqual([1600, 2560, "Draft"]);
  const [shape, group, holder, swash] = doc.artboards[0]!.layers;
  expect(shape).toMatchObject({ radius: 50, opacity: 0.5, parent: group!.id });
  expect(swash).toMatchObject({ kind: "vector", parent: holder!.id, stroke: "#4d244b" });
  // The drawing keeps its proportions, in the middle of a box of twice its width.
  expect(((swash!.x + swash!.w / 2) * 1600) / 100).toBeCloseTo(340, -1);
  expect(warnings).toEqual([
    "Some pictures were linked rather than embedded and couldn't be brought in.",
    "Image layers aren't supported yet and were left out.",
  ]);
});

test("other archives, newer projects and damaged ones are refused by a sentence", async () => {
  const refusals: [Promise<unknown>, string][] = [
    [importAnyFile("a.mvdesign", new Uint8Array(30)), "This .mvdesign file couldn't be opened"],
    [project({}, { "manifest.json": {} }), "This isn't a Morvanthe Creative Studio project."],
    [
      project({}, { "manifest.json": { fileType: "morvanthe-design", schemaVersion: 7 } }),
      "This project was made by a newer Morvanthe. Update Vemble to open it.",
    ],
    [project({}, { "document.json": "{" }), "The project's document.json is damaged."],
  ];
  for (const [opening, sentence] of refusals) await expect(opening).rejects.toThrow(sentence);
  expect((await readZip(await writeZip([{ path: "a", content: "b" }], "x"))).get("a")).toEqual(
    new Uint8Array([98]),
  );
});
