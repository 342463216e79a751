import { expect, test } from "vitest";
import { unfinishedWork } from "../../base/unfinished-work.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Artboard } from "../../design/records/index.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { pictures } from "../../store/pictures.ts";
import { exportArtboards } from "./export-artboards.ts";
import type { ExportOptions } from "./job.ts";
import { planExportFiles } from "./plan.ts";
import { newExportRow } from "./rows.ts";

const square = createLayer("shape", { name: "Dot", background: "#ff0000", x: 0, y: 0, w: 50, h: 50 });
const print = { kind: "page", unit: "in", dpi: 300, trimW: 1, trimH: 1, bleed: 0.1 } as const;
const board = (fields: Partial<Artboard> = {}) => ({
  name: "A",
  width: 33,
  height: 47,
  background: "#0000ff",
  layers: [square],
  ...fields,
});
const design = designFromArtboards([
  board(),
  board({ transparent: true }),
  board({ print, width: 360, height: 360 }),
]);
const options: ExportOptions = {
  boards: design.artboards.slice(0, 2).map(({ id }) => id),
  assets: [{ layerID: square.id, boardID: design.artboards[1].id, name: "Dot" }],
  rows: [newExportRow("png", 1.5), { ...newExportRow("jpg"), width: 100 }, newExportRow("webp")],
  prefix: "",
  numbered: false,
  pdf: { onePDF: true, cropMarks: true },
  credits: true,
};

async function pixel(blob: Blob, x: number, y: number): Promise<number[]> {
  const canvas = new OffscreenCanvas(1, 1);
  const context = canvas.getContext("2d")!;
  context.drawImage(await createImageBitmap(blob), -x, -y);
  return [...context.getImageData(0, 0, 1, 1).data];
}

/** The same of a drawing as well */
async function drawnPixel(blob: Blob, x: number, y: number): Promise<number[]> {
  const picture = new Image();
  picture.src = URL.createObjectURL(blob);
  await picture.decode();
  const context = new OffscreenCanvas(1, 1).getContext("2d")!;
  context.drawImage(picture, -x, -y);
  return [...context.getImageData(0, 0, 1, 1).data];
}

test("what comes out has the planned names, sizes and types, and shows the artboards", async () => {
  const done: string[] = [];
  const files = await exportArtboards(design, options, new ImageCache(), {
    onProgress: (count, total, label) => done.push(`${count}/${total} ${label}`),
  });
  const plan = planExportFiles(design, options);
  expect(files.map(({ name }) => name)).toEqual(plan.map(({ name }) => name));
  for (const [index, { blob }] of files.entries()) {
    const bitmap = await createImageBitmap(blob);
    if (plan[index].width)
      expect([bitmap.width, bitmap.height]).toEqual([plan[index].width, plan[index].height]);
  }
  expect(done).toHaveLength(9);
  expect(done.at(-1)).toMatch(/^9\/9 /);

  const [opaque, clear, piece, jpeg, white, widePiece] = files;
  expect(await pixel(opaque.blob, 5, 5)).toEqual([255, 0, 0, 255]);
  expect(await pixel(opaque.blob, 45, 60)).toEqual([0, 0, 255, 255]);
  expect(await pixel(clear.blob, 45, 60)).toEqual([0, 0, 0, 0]);
  expect([piece.width, piece.height]).toEqual([25, 36]);
  expect(jpeg.blob.type).toBe("image/jpeg");
  expect(await pixel(white.blob, 90, 130)).toEqual([255, 255, 255, 255]);
  expect([widePiece.width, widePiece.height]).toEqual([100, 142]);
});

test("a smart object that is exported alone as a drawing shows its contents", async () => {
  const smart = createLayer("image", { x: 10, y: 10, w: 50, h: 50, smart: { boardID: "badge" } });
  const badge = { ...board({ name: "Badge", transparent: true }), id: "badge" };
  const page = designFromArtboards([board({ layers: [smart] }), badge]);
  const assets = [{ layerID: smart.id, boardID: page.artboards[0].id, name: "Badge" }];
  const rows = [newExportRow("svg")];
  const files = await exportArtboards(page, { ...options, boards: [], assets, rows }, new ImageCache());
  expect(await drawnPixel(files[0].blob, 3, 3)).toEqual([255, 0, 0, 255]);
});

test("a frame is exported with the photo in it, and the photo as its frame cuts it", async () => {
  const half = { y: 0, w: 50, h: 100 };
  const frame = createLayer("shape", { ...half, x: 0, background: "#00ff00", z: 1 });
  const photo = createLayer("shape", { ...half, x: 25, background: "#ff0000", clip: true, z: 2 });
  const page = designFromArtboards([board({ width: 40, height: 40, layers: [frame, photo] })]);
  const [{ id: boardID }] = page.artboards;
  const assets = [frame, photo].map(({ id: layerID }) => ({ layerID, boardID, name: "Photo" }));
  const rows = [newExportRow("png"), newExportRow("svg")];
  const files = await exportArtboards(page, { ...options, boards: [], assets, rows }, new ImageCache());
  const shown = files.map(async ({ blob, width }) => [width, (await drawnPixel(blob, 15, 9)).slice(0, 2)]);
  const [whole, part] = [
    [20, [255, 0]],
    [10, [0, 0]],
  ];
  expect(await Promise.all(shown)).toEqual([whole, part, whole, part]);
});

test("a marked layer is exported as it looks, also while the page hides it", async () => {
  const group = createLayer("group", { hidden: true });
  const badge = createLayer("shape", { parent: group.id, x: 0, y: 0, w: 50, h: 50, hidden: true });
  const page = designFromArtboards([board({ width: 40, height: 40, layers: [group, badge] })]);
  const assets = [{ layerID: badge.id, boardID: page.artboards[0].id, name: "Badge" }];
  const rows = [newExportRow("png"), newExportRow("svg")];
  const files = await exportArtboards(page, { ...options, boards: [], assets, rows }, new ImageCache());
  expect(files.map(({ width }) => width)).toEqual([20, 20]);
});

test("pictures of print pages tell how large they print", async () => {
  const boards = [design.artboards[2].id];
  const rows = [newExportRow("png", 0.5), newExportRow("jpg")];
  const [png, jpeg] = await exportArtboards(
    design,
    { ...options, boards, assets: [], rows },
    new ImageCache(),
  );
  const at = async ({ blob }: typeof png, start: number) =>
    new DataView(await blob.slice(start, start + 4).arrayBuffer());
  // Pixels a metre, and an inch
  expect((await at(png, 41)).getUint32(0)).toBe(5906);
  expect((await at(jpeg, 14)).getUint16(0)).toBe(300);
  for (const { blob, width } of [png, jpeg]) expect((await createImageBitmap(blob)).width).toBe(width);
});

test("a page that no canvas holds comes out as one picture, unless the format can't count so far", async () => {
  const wide = designFromArtboards([board({ width: 16_400, height: 40, name: "Frieze" })]);
  const asked = { ...options, boards: wide.artboards.map(({ id }) => id), assets: [] };
  const rows = [newExportRow("png"), newExportRow("jpg")];
  const shares: number[] = [];
  const files = await exportArtboards(wide, { ...asked, rows }, new ImageCache(), {
    onProgress: (done) => shares.push(done),
  });
  for (const { blob, width, height } of files) {
    expect([width, height]).toEqual([16_400, 40]);
    const [red, blue] = [await pixel(blob, 8100, 10), await pixel(blob, 16_390, 30)];
    expect(Math.abs(red[0] - 255) + red[1] + red[2]).toBeLessThan(6);
    expect(blue[0] + blue[1] + Math.abs(blue[2] - 255)).toBeLessThan(6);
  }
  expect(shares.at(-1)).toBe(2);
  await expect(
    exportArtboards(wide, { ...asked, rows: [newExportRow("webp")] }, new ImageCache()),
  ).rejects.toThrow("frieze.webp would be 16,400 × 40 pixels, but a WebP holds at most 16,383 on a side.");
});

test("a PDF has a page for each artboard at its printed size, and its table leads to every object", async () => {
  const boards = design.artboards.map(({ id }) => id);
  const [{ blob }] = await exportArtboards(
    design,
    { ...options, boards, assets: [], rows: [newExportRow("pdf")] },
    new ImageCache(),
  );
  const text = new TextDecoder("latin1").decode(await blob.arrayBuffer());
  expect([...text.matchAll(/MediaBox \[([^\]]+)/g)].map(([, box]) => box)).toEqual([
    "0 0 24.75 35.25",
    "0 0 24.75 35.25",
    "0 0 122.4 122.4",
  ]);
  expect(text).toContain("TrimBox [25.2 25.2 97.2 97.2]");
  const offsets = [...text.matchAll(/^(\d{10}) 00000 n /gm)].map(([, offset]) => Number(offset));
  expect(offsets.length).toBeGreaterThan(8);
  offsets.forEach((offset, index) => {
    expect(text.startsWith(`${index + 1} 0 obj`, offset)).toBe(true);
  });
});

test("an export that is cancelled gives nothing, be it at its last file; until then the window asks", async () => {
  const stop = new AbortController();
  const asked = { ...options, assets: [], rows: [newExportRow("png")] };
  const files = exportArtboards(design, asked, new ImageCache(), {
    signal: stop.signal,
    onProgress: (done, total) => done === total && stop.abort(),
  });
  expect(unfinishedWork.size).toBe(1);
  await expect(files).rejects.toThrow("aborted");
  expect(unfinishedWork.size).toBe(0);
});

test("an export goes on to its end when its design is closed", async () => {
  const canvas = new OffscreenCanvas(40, 40);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#00ff00";
  context.fillRect(0, 0, 40, 40);
  const src = await pictures.add(await canvas.convertToBlob());
  const photo = createLayer("image", { src, x: 0, y: 0, w: 100, h: 100 });
  const album = designFromArtboards(Array.from({ length: 4 }, () => board({ layers: [photo] })));
  const rows = [newExportRow("png", 1)];
  const boards = album.artboards.map(({ id }) => id);
  const inMinutes = performance.now() + 200_000;
  const files = await exportArtboards(album, { ...options, boards, assets: [], rows }, new ImageCache(), {
    onProgress() {
      pictures.closed([album]);
      for (const later of [0, 100_000]) pictures.sweep(inMinutes + later);
    },
  });
  for (const { name, blob } of files)
    if (name.endsWith(".png")) expect(await pixel(blob, 20, 20)).toEqual([0, 255, 0, 255]);
});
