import { expect, test } from "vitest";
import type { Layer } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { importAnyFile } from "../design-files.ts";
import { flattenArtboardLayers } from "../flat-layers.ts";
import { ByteWriter } from "./byte-writer.ts";
import { mostPacked, packBits, unpackBits } from "./unpack.ts";
import { writePsd } from "./write-photoshop.ts";

const layers: readonly Partial<Layer>[] = [
  { name: "Ground", x: 0, y: 0, w: 100, h: 100, background: "#4080c0" },
  { name: "Grüße 🎈", kind: "group", isolated: true, opacity: 0.8 },
  { name: "Frame", parent: "Grüße 🎈", x: 10, y: 10, w: 50, h: 50, background: "#ffcc00" },
  {
    name: "Photo",
    parent: "Grüße 🎈",
    x: -10,
    y: 20,
    w: 60,
    h: 90,
    background: "#cc3300",
    clip: true,
    blendMode: "multiply",
  },
  { name: "Passes", kind: "group", isolated: false, opacity: 0.6 },
  {
    name: "Shade",
    parent: "Passes",
    x: 40,
    y: 40,
    w: 50,
    h: 50,
    background: "#c08040",
    blendMode: "multiply",
  },
  { name: "Hidden", x: 70, y: 70, w: 20, h: 20, background: "#00ff00", hidden: true },
  { name: "Faint", x: 60, y: 10, w: 30, h: 30, background: "#00ff00", fillOpacity: 0.2 },
  {
    ...{ name: "Glow", x: 20, y: 5, w: 70, h: 40, background: "#ff8800" },
    blendIf: { channel: "blue", self: [0, 0, 255, 255], under: [0, 60, 120, 200] },
  },
  { name: "Empty", kind: "text", text: "" },
];

async function writeSample(): Promise<Blob> {
  const design = sampleDesign([...layers], { width: 120, height: 80, transparent: true });
  const page = await flattenArtboardLayers(design, design.artboards[0]!, new ImageCache(), { clips: true });
  return writePsd(page, 300);
}

test("a page goes to Photoshop and back with its layers, and looks the same", async () => {
  const design = sampleDesign([...layers], { width: 120, height: 80, transparent: true });
  const { doc, warnings } = await importAnyFile("Cover.psd", await writeSample());
  expect(warnings).toEqual(["Opened 8 layers from Photoshop."]);
  expect(doc.artboards[0]!.print).toMatchObject({ kind: "page", dpi: 300 });
  const nameOf = (id: unknown) => doc.layers.find((layer) => layer.id === id)?.name;
  for (const {
    name,
    parent,
    opacity = 1,
    blendMode,
    blendIf,
    clip,
    hidden,
    isolated,
    fillOpacity,
  } of layers) {
    const found = doc.layers.find((layer) => layer.name === name)!;
    expect(nameOf(found.parent)).toBe(parent);
    expect(found.opacity).toBeCloseTo(opacity, 2);
    expect(found.fillOpacity ?? 1).toBeCloseTo(fillOpacity ?? 1, 2);
    expect(found.blendIf).toEqual(blendIf);
    expect([found.blendMode, found.clip, found.hidden, found.isolated]).toEqual([
      blendMode,
      clip,
      hidden,
      isolated,
    ]);
  }
  const draw = async ({ artboards, ...rest }: typeof doc) => {
    const canvas = await renderArtboard({ artboards, ...rest }, artboards[0]!, new ImageCache());
    return canvas.getContext("2d")!.getImageData(0, 0, 120, 80).data;
  };
  const [ours, theirs] = [await draw(design), await draw(doc)];
  expect(Math.max(...ours.map((value, at) => Math.abs(value - theirs[at]!)))).toBeLessThan(4);
});

test("any bytes are packed and unpacked the same", () => {
  for (let length = 1; length < 400; length += 7) {
    const bytes = Uint8Array.from({ length }, (_, at) => (at % 11 < 4 ? 7 : (at * at) % (1 + (length % 5))));
    const packed = new Uint8Array(mostPacked(length));
    const end = packBits(bytes, 0, length, packed, 0);
    const unpacked = new Uint8Array(length);
    unpackBits(packed, 0, end, unpacked, 0, length);
    expect(unpacked).toEqual(bytes);
  }
});

/** A document without layers: its header and one colour for each channel */
function flatFile(mode: number, depth: number, values: readonly number[], [width, height] = [2, 2]) {
  const writer = new ByteWriter();
  writer.text("8BPS");
  for (const word of [1, 0, 0, 0, values.length]) writer.u16(word);
  writer.u32(height!);
  writer.u32(width!);
  writer.u16(depth);
  writer.u16(mode);
  for (let section = 0; section < 3; section++) writer.u32(0);
  writer.u16(0);
  const pixels = width! * height!;
  if (pixels < 100_000)
    for (const value of values)
      for (let pixel = 0; pixel < pixels; pixel++) depth === 16 ? writer.u16(value * 257) : writer.u8(value);
  return writer.done();
}

test("flat documents open in their colours, and others are refused by a sentence", async () => {
  const colourOf = async (file: Uint8Array<ArrayBuffer>) => {
    const { doc, warnings } = await importAnyFile("flat.psd", file);
    const canvas = await renderArtboard(doc, doc.artboards[0]!, new ImageCache());
    return [[...canvas.getContext("2d")!.getImageData(0, 0, 1, 1).data.slice(0, 3)], warnings[0]];
  };
  const flattened = "This PSD had no readable layers, so it opened flattened.";
  expect(await colourOf(flatFile(3, 8, [10, 20, 30]))).toEqual([[10, 20, 30], flattened]);
  expect(await colourOf(flatFile(1, 16, [90]))).toEqual([
    [90, 90, 90],
    "16-bit channels were reduced to 8-bit.",
  ]);
  expect(await colourOf(flatFile(4, 8, [200, 100, 50, 128]))).toEqual([
    [100, 50, 25],
    "CMYK colours were converted to RGB for the screen.",
  ]);
  // No page here is as wide, and no canvas.
  const wide = await importAnyFile("wide.psd", flatFile(3, 8, [10, 20, 30], [40_000, 2]));
  expect([wide.doc.width, wide.doc.height]).toEqual([30_000, 2]);
  expect(wide.warnings.at(-1)).toBe("This document was scaled down to 30000 × 2 px, the largest page here.");
  expect((await colourOf(flatFile(3, 8, [10, 20, 30], [16_000, 2])))[0]).toEqual([10, 20, 30]);

  const refusals: [Uint8Array<ArrayBuffer>, string][] = [
    [new Uint8Array(40), "That isn't a Photoshop document."],
    [flatFile(9, 8, [1, 2, 3]), "Vemble opens RGB, greyscale and CMYK Photoshop files."],
    [flatFile(3, 8, [1, 2, 3], [20_000, 20_001]), "That document is too large to open."],
    [flatFile(3, 8, [1, 2, 3]).slice(0, 38), "Vemble couldn't read the pictures inside that document."],
  ];
  for (const [file, sentence] of refusals)
    await expect(importAnyFile("odd.psd", file)).rejects.toThrow(sentence);
});

/** The colour profile that the browser writes for screens with more colours */
async function wideProfile(): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(1, 1);
  canvas.getContext("2d", { colorSpace: "display-p3" })!.fillRect(0, 0, 1, 1);
  const png = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const text = new TextDecoder("latin1").decode(png);
  const start = text.indexOf("iCCP");
  const size = new DataView(png.buffer).getUint32(start - 4);
  const packed = png.subarray(text.indexOf("\0\0", start) + 2, start + 4 + size);
  const plain = new Blob([packed]).stream().pipeThrough(new DecompressionStream("deflate"));
  return new Uint8Array(await new Response(plain).arrayBuffer());
}

/** The colour in the corner of a flat document with that profile */
async function cornerOf(file: Uint8Array<ArrayBuffer>, profile: Uint8Array): Promise<number[]> {
  const resource = new ByteWriter();
  resource.text("8BIM");
  resource.u16(1039);
  resource.u16(0);
  resource.u32(profile.length);
  resource.bytes(profile);
  resource.pad(2);
  const length = new ByteWriter();
  length.u32(resource.length);
  const whole = new Blob([file.subarray(0, 30), length.done(), resource.done(), file.subarray(34)]);
  const { doc } = await importAnyFile("wide.psd", whole);
  const canvas = await renderArtboard(doc, doc.artboards[0]!, new ImageCache());
  return [...canvas.getContext("2d")!.getImageData(0, 0, 1, 1).data.slice(0, 3)];
}

test("colours look as the document's own profile has them", async () => {
  const shown = await cornerOf(flatFile(3, 8, [60, 180, 70]), await wideProfile());
  const context = new OffscreenCanvas(1, 1).getContext("2d")!;
  context.fillStyle = `color(display-p3 ${60 / 255} ${180 / 255} ${70 / 255})`;
  context.fillRect(0, 0, 1, 1);
  const wanted = context.getImageData(0, 0, 1, 1).data;
  expect(wanted[0]).toBeLessThan(20);
  expect(Math.max(...shown.map((value, at) => Math.abs(value - wanted[at]!)))).toBeLessThan(4);
});

/** What inks leave of the paper, and how it looks in a program that knows the press */
const printed: readonly (readonly [left: readonly number[], seen: readonly number[]])[] = [
  [
    [255, 255, 255, 255],
    [255, 255, 255],
  ],
  [
    [0, 0, 0, 0],
    [0, 0, 0],
  ],
  [
    [255, 255, 255, 0],
    [34, 31, 32],
  ],
  [
    [8, 255, 250, 255],
    [0, 175, 234],
  ],
  [
    [127, 140, 160, 230],
    [128, 124, 132],
  ],
];

test("inks look as on the press that the document's profile tells of", async () => {
  const press = await fetch("/pdf-reader/iccs/CGATS001Compat-v2-micro.icc");
  const profile = new Uint8Array(await press.arrayBuffer());
  for (const [left, wanted] of printed) {
    const seen = await cornerOf(flatFile(4, 8, left), profile);
    expect(Math.max(...seen.map((value, at) => Math.abs(value - wanted[at]!))), `${seen}`).toBeLessThan(4);
  }
});

test("a document that is damaged anywhere opens as far as it can, or is refused by a sentence", async () => {
  const whole = new Uint8Array(await (await writeSample()).arrayBuffer());
  for (let damage = 0; damage < 60; damage++) {
    const file = whole.slice(0, damage % 3 ? whole.length : (whole.length * damage) / 60);
    for (let spot = 0; spot < 3; spot++) file[(damage * 7919 + spot * 104_729) % file.length] = damage * 37;
    const outcome = await importAnyFile("damaged.psd", file).then(
      ({ warnings }) => warnings.at(-1)!,
      (error: Error) => error.message,
    );
    expect(outcome).toMatch(/^(?:Opened|This PSD|That|Vemble) .*\.$/);
  }
});
