import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Layer } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { createCanvas } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { drawPage } from "../page-drawing/draw-page.ts";
import { readSvg } from "./read-svg.ts";
import { writeSvg } from "./write-svg.ts";

const fade = {
  type: "linear",
  angle: 90,
  stops: [
    { offset: 0, color: "#2040ff" },
    { offset: 1, color: "#2040ff00" },
  ],
} as const;
const photo = createCanvas(60, 40);
photo.getContext("2d")!.fillStyle = "#30a060";
photo.getContext("2d")!.fillRect(0, 0, 40, 40);
const box = { x: 10, y: 10, w: 60, h: 50 };

/** Layers of a page of 200 × 200, lowest first, and whether all of it can be said without pictures */
const cases: Record<string, { layers: readonly Partial<Layer>[]; plain?: boolean }> = {
  "a bordered, turned and mirrored star over a fading gradient": {
    layers: [
      { kind: "shape", fillGradient: fade },
      { kind: "shape", shape: "star", rotation: 20, flipX: true, borderWidth: 8, borderColor: "#802020" },
    ],
    plain: true,
  },
  "an oval of colours around a point aside, and corners cut off": {
    layers: [
      {
        kind: "shape",
        rotation: 20,
        fillGradient: {
          ...{ type: "radial", angle: 0, stops: fade.stops },
          ...{
            from: { x: 0.5, y: 0.5 },
            to: { x: 1, y: 0.6 },
            across: { x: 0.4, y: 0.8 },
            focus: { x: 0.3, y: 0.4 },
          },
        },
      },
      {
        kind: "shape",
        shape: "star",
        borderWidth: 5,
        background: "#ffee00",
        lineJoin: "miter",
        miterLimit: 1.5,
      },
    ],
    plain: true,
  },
  "words around a ring and along a wave, with a line and a run of colours": {
    layers: [
      {
        ...{ kind: "text", text: "Round and round", fontSize: 24, color: "#204080" },
        ...{ x: 5, y: 5, w: 60, h: 60, textPath: { mode: "circle", amount: 20 } },
      },
      {
        ...{ kind: "text", text: "Wave after wave", fontSize: 22, fontFamily: "Lora", fillGradient: fade },
        ...{ x: 5, y: 70, w: 90, h: 25, textPath: { mode: "wave", amount: 60 } },
        textStroke: { color: "#802020", width: 1 },
      },
    ],
    plain: true,
  },
  "a half-transparent layer that paints over itself, and one that multiplies": {
    layers: [
      { kind: "shape", background: "#ffcc00", borderWidth: 12, opacity: 0.5 },
      { kind: "shape", shape: "ellipse", x: 40, background: "#00aacc", blendMode: "multiply" },
    ],
    plain: true,
  },
  "a group that is faded as a whole": {
    layers: [
      { kind: "group", id: "group", opacity: 0.4, ...box },
      { kind: "shape", parent: "group", background: "#cc0000" },
      { kind: "shape", parent: "group", background: "#0000cc", x: 30, y: 30 },
    ],
    plain: true,
  },
  "a photo clipped to a circle": {
    layers: [
      { kind: "shape", shape: "ellipse", background: "#dddddd" },
      { kind: "image", src: photo.toDataURL(), clip: true },
    ],
  },
  "a shade clipped to a shape, which multiplies with it": {
    layers: [
      { kind: "shape", shape: "ellipse", background: "#ffcc00" },
      { kind: "shape", x: 40, background: "#00aacc", clip: true, blendMode: "multiply" },
    ],
    plain: true,
  },
  "a group whose blending ends at its edge": {
    layers: [
      { kind: "shape", background: "#ffcc00" },
      { kind: "group", id: "group", isolated: true, ...box },
      { kind: "shape", parent: "group", x: 40, background: "#00aacc", blendMode: "multiply" },
    ],
    plain: true,
  },
  "a colour change clipped to a shape": {
    layers: [
      { kind: "shape", shape: "star", background: "#ff8800" },
      { kind: "adjust", clip: true, adjustments: { saturation: -100 } as Layer["adjustments"] },
    ],
  },
  "shades that blend inside a shape which shows nothing itself": {
    layers: [
      { kind: "shape", shape: "ellipse", maskOnly: true },
      { kind: "shape", background: "#cc2200", clip: true, blendMode: "exclusion" },
      { kind: "shape", x: 40, background: "#00aacc", clip: true, blendMode: "exclusion" },
    ],
    plain: true,
  },
  "a group clipped to a shape, with a shade in it that blends with nothing else": {
    layers: [
      { kind: "shape", background: "#ffcc00" },
      { kind: "group", id: "group", clip: true },
      { kind: "shape", parent: "group", x: 40, background: "#00aacc", blendMode: "multiply" },
    ],
    plain: true,
  },
  "a shade clipped to a shape that fades out": {
    layers: [
      { kind: "shape", fillGradient: fade },
      { kind: "shape", y: 30, background: "#cc2200", clip: true },
    ],
  },
  "strokes of all alignments": {
    layers: [
      {
        kind: "shape",
        shape: "heart",
        background: "#ee88aa",
        appearance: (["inside", "center", "outside"] as const).map((align, step) => ({
          position: step ? "below" : "above",
          kind: "stroke",
          color: ["#111111", "#2288cc", "#88cc22"][step],
          width: 6 + 6 * step,
          align,
        })),
      },
    ],
    plain: true,
  },
  "dashes around a frame with round corners": {
    layers: [{ kind: "shape", radius: 40, borderColor: "#222222", borderWidth: 6, dash: [20, 12] }],
    plain: true,
  },
  "a soft shadow, and a colour change of all below": {
    layers: [
      { kind: "shape", background: "#3366cc" },
      {
        kind: "adjust",
        adjustments: { saturation: -100 } as Layer["adjustments"],
        x: 0,
        y: 0,
        w: 100,
        h: 100,
      },
      { kind: "shape", x: 50, y: 50, w: 30, h: 30, background: "#cc3366" },
    ],
  },
};

test.each(Object.entries(cases))("%s looks as on the board", async (_name, { layers, plain }) => {
  const made = layers.map((layer, z) => createLayer(layer.kind!, { ...box, z: z + 1, ...layer }));
  const design = designFromArtboards([
    { name: "A & B", width: 200, height: 200, background: "#f4f0e8", layers: made },
  ]);
  const [board] = design.artboards;
  const images = new ImageCache();
  const { primitives } = await drawPage(design, board, images, { scale: 1 });
  const svg = await writeSvg(board, primitives);
  if (plain) expect(await svg.text()).not.toContain("<image");
  const a = await pixelsOf(svg);
  const wanted = (await renderArtboard(design, board, images)).getContext("2d")!;
  const b = wanted.getImageData(0, 0, 200, 200).data;
  const different = a.filter((value, at) => Math.abs(value - b[at]) > 40).length;
  expect(different / a.length).toBeLessThan(0.005);
});

test("a page for print is as large on paper, and opens again as it was", async () => {
  const print = { kind: "page", unit: "in", dpi: 300, trimW: 2, trimH: 6, bleed: 0 } as const;
  const page = { name: "Bookmark", width: 600, height: 1800, print };
  const svg = await writeSvg(page, []);
  expect(await svg.text()).toContain('width="2in" height="6in"');
  const { doc } = await readSvg("bookmark.svg", svg);
  expect(doc.artboards[0]).toMatchObject({ width: 600, height: 1800, print });
});

test("a page that becomes one picture has no number on it that nobody asked for", async () => {
  const layers = [createLayer("adjust", { adjustments: { saturation: -100 } as Layer["adjustments"] })];
  const design = designFromArtboards([
    { name: "Dark", width: 200, height: 200, background: "#202020", layers },
  ]);
  const [board] = design.artboards;
  const { primitives } = await drawPage(design, board, new ImageCache(), { scale: 1 });
  const pixels = await pixelsOf(await writeSvg(board, primitives));
  expect(pixels.every((value, at) => value === pixels[at % 4])).toBe(true);
});

async function pixelsOf(svg: Blob): Promise<Uint8ClampedArray> {
  const image = new Image();
  image.src = URL.createObjectURL(svg);
  await image.decode();
  URL.revokeObjectURL(image.src);
  const shown = createCanvas(200, 200).getContext("2d")!;
  shown.drawImage(image, 0, 0);
  return shown.getImageData(0, 0, 200, 200).data;
}
