/*
 * Takes brush files of each accepted kind through `importBrushFile` and checks what comes out or
 * which message refuses them. The files are made in the tests themselves, from canvases, JSON
 * text, hand-built PNG chunks and zip archives. Because tips are real pictures, several tests
 * decode them again through the `pictures` store to see their size or pixels.
 */
import { zipSync, zlibSync } from "fflate";
import { expect, test } from "vitest";
import { brushPresetById } from "../../design/brushes/brush-presets.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { pngChunk } from "../large-picture/png-file.ts";
import { brushPresetToFile, importBrushFile } from "./brush-files.ts";

/**
 * Only the left half is painted, the right half stays transparent, so that a test can tell the two
 * apart by their alpha.
 */
async function png(width: number, height: number, colour = "#ffffff"): Promise<Blob> {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.fillStyle = colour;
  context.fillRect(0, 0, width / 2, height);
  return new Promise((resolve) => canvas.toBlob((blob) => resolve(blob!)));
}
const bytesOf = async (picture: Blob) => new Uint8Array(await picture.arrayBuffer());
const brushFile = (content: unknown, name = "My set.vemblebrush", type = "") =>
  importBrushFile(
    new File([typeof content === "string" ? content : JSON.stringify(content)], name, { type }),
  );
const sizeOf = async (source = "") => {
  const picture = await pictures.decode(source);
  return [picture.width, picture.height];
};

test("a brush comes back from its file with its pictures, under a new id and without who shared it", async () => {
  const [tip] = await importBrushFile(new File([await png(2000, 1000)], "Wool.png", { type: "image/png" }));
  // The name comes from the file, and 2000 by 1000 is scaled down to 256 by 128, keeping its
  // proportions.
  expect([tip!.name, tip!.spacing, await sizeOf(tip!.tip.src)]).toEqual(["Wool", 18, [256, 128]]);
  const shared = {
    ...tip!,
    locked: true,
    credit: { commonsID: "c", title: "T", handle: "h", licence: "free" },
  };
  const text = await brushPresetToFile(shared as typeof tip & object);
  expect(text.startsWith('{\n "format": "vemble-brush",\n "version": 1')).toBe(true);
  const [back] = await brushFile(text);
  expect(await sizeOf(back!.tip.src)).toEqual([256, 128]);
  // The id must differ and the picture's source may, so both are set apart before the rest is
  // compared.
  const { id, tip: backTip, ...fields } = back!;
  expect(id).not.toBe(tip!.id);
  expect({ ...fields, tip: { ...backTip, src: "" } }).toEqual({
    ...{ ...tip!, id: undefined },
    blend: "normal",
    tip: { ...tip!.tip, src: "" },
  });
});

test("a tip of gigantic size is refused by what its file says, before it fills the memory", async () => {
  const side = 20_000;
  // Each row takes a filter byte and 20,000 / 8 = 2,500 bytes of pixels, some 50 MB in all, but
  // zeros pack into very little.
  const packed = zlibSync(new Uint8Array((1 + side / 8) * side), { level: 1 });
  const head = new DataView(new ArrayBuffer(13));
  head.setUint32(0, side);
  head.setUint32(4, side);
  // Black and white, a bit each
  head.setUint8(8, 1);
  const chunks = [
    pngChunk("IHDR", [new Uint8Array(head.buffer)]),
    pngChunk("IDAT", [packed as Uint8Array<ArrayBuffer>]),
    pngChunk("IEND", []),
  ];
  // The first eight bytes of any PNG are its signature, borrowed here from a real one.
  const signature = (await bytesOf(await png(1, 1))).slice(0, 8);
  const file = new File([signature, ...chunks], "Huge.png", { type: "image/png" });
  // The file itself is under 1 MiB, so its own length can't be what gets it refused.
  expect(file.size).toBeLessThan(2 ** 20);
  await expect(importBrushFile(file)).rejects.toThrow("too large for a brush");
});

test("packs give several brushes, and no brush may name pictures elsewhere", async () => {
  const ink = brushPresetById("b-ink")!;
  const spy = { ...ink, tip: { ...ink.tip, shape: "image", src: "https://example.org/pixel.png" } };
  // The ending decides before the type does: this pack is read as JSON although it claims to be a
  // PNG. The tip that points elsewhere falls back to round, and the empty object becomes a plain
  // brush.
  const pack = await brushFile([ink, spy, {}], "pack.JSON", "image/png");
  expect(pack.map(({ name, tip }) => [name, tip.shape])).toEqual([
    ["Ink pen", "round"],
    ["Ink pen", "round"],
    ["Brush", "round"],
  ]);
  // Two of the brushes come from the same preset and still need ids of their own.
  expect(new Set(pack.map(({ id }) => id)).size).toBe(3);
});

test("Procreate sets give a brush for each shape, with the grain that lies beside it", async () => {
  const shape = await bytesOf(await png(400, 400));
  // The grain is spelled in another case than the shape, and only folder A has one, so B must come
  // out without grain.
  const set = zipSync({
    "A/Shape.png": shape,
    "A/grain.PNG": shape,
    "B/Shape.png": shape,
    "B/Brush.archive": new Uint8Array(9),
  });
  const brushes = await importBrushFile(new File([set as Uint8Array<ArrayBuffer>], "Wet.brushset"));
  expect(brushes.map(({ name, grain }) => [name, grain.kind])).toEqual([
    ["Wet 1", "image"],
    ["Wet 2", "none"],
  ]);
  const context = context2D(createCanvas(256, 256));
  context.drawImage(await pictures.decode(brushes[0].tip.src!), 0, 0);
  const alphaAt = (x: number) => context.getImageData(x, 100, 1, 1).data[3];
  // 50 lies in the painted half, 200 in the empty one.
  expect([alphaAt(50), alphaAt(200)]).toEqual([255, 0]);
});

// An empty list, a bare number, broken JSON and a broken archive share one message; an unknown
// ending is refused without reading the content.
test.each([
  ["x.vemblebrush", "[]", "That brush couldn't be read."],
  ["x.json", "7", "That brush couldn't be read."],
  ["x.json", "{cut off", "That brush couldn't be read."],
  ["x.brushset", "no archive", "That brush couldn't be read."],
  ["x.txt", "{}", "Use a .vemblebrush, a PNG tip, or a Procreate .brush or .brushset."],
])("%s with %s is refused", async (name, text, message) => {
  await expect(brushFile(text, name)).rejects.toThrow(message);
});

test("archives without shapes, pictures that would fill the memory and broken ones are refused", async () => {
  const zip = (files: Record<string, Uint8Array>) =>
    importBrushFile(new File([zipSync(files, { level: 1 }) as Uint8Array<ArrayBuffer>], "x.brush"));
  await expect(zip({ "a.txt": new Uint8Array(3) })).rejects.toThrow("No brush shapes were found");
  // One MiB above the limit for a single entry.
  await expect(zip({ "Shape.png": new Uint8Array(65 * 2 ** 20) })).rejects.toThrow("are too large");
  // Small enough to be unpacked, so it fails later, when the picture is opened.
  await expect(zip({ "Shape.png": new Uint8Array(3) })).rejects.toThrow("That picture couldn't be opened.");
});
