import { expect, test } from "vitest";
import { rgbToHex } from "../../base/colour.ts";
import { activeArtboard, designFromArtboards } from "../../design/document.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { pictures } from "../../store/pictures.ts";
import type { PhotoCrop } from "../edits/crop.ts";
import { photoDesign } from "../edits/photo-design.ts";
import { type BatchItem, loadBatchFile, runActionBatch } from "./batch.ts";
import { runActionSteps } from "./run-steps.ts";
import { type ActionStep, newActionStep } from "./steps.ts";

/** Four stripes of 100 pixels from left to right */
const stripes = ["#ff0000", "#00ff00", "#0000ff", "#ffff00"];

function striped(): OffscreenCanvas {
  const canvas = new OffscreenCanvas(400, 100);
  const context = canvas.getContext("2d")!;
  stripes.forEach((colour, index) => {
    context.fillStyle = colour;
    context.fillRect(index * 100, 0, 100, 100);
  });
  return canvas;
}

async function colours(blob: Blob, xs: readonly number[], y: number): Promise<string[]> {
  const picture = await createImageBitmap(blob);
  const context = new OffscreenCanvas(picture.width, picture.height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  return xs.map((x) => {
    const [r, g, b, a] = context.getImageData(x, y, 1, 1).data;
    return a ? rgbToHex(r, g, b) : "clear";
  });
}

/** Half of the first stripe and half of the second: what lies outside was cropped away. */
const half: PhotoCrop = { cx: 0.25, cy: 0.5, w: 0.25, h: 1, angle: 0 };

const run = (...steps: ActionStep[]) => runOn(half, steps);

async function runOn(crop: PhotoCrop, steps: readonly ActionStep[] = []) {
  const picture = { source: pictures.addCanvas(striped()), width: 400, height: 100 };
  const photo = photoDesign("Stripes.png", picture, { crop });
  const png = newActionStep("export", { format: "png" });
  const { doc, outputs } = await runActionSteps(photo, { steps: [...steps, png] }, new ImageCache());
  const { width, height } = activeArtboard(doc);
  return { doc, width, height, blob: await outputs[0].blob };
}

test("a photo that was turned stands upright, whole", async () => {
  const turned = await runOn({ cx: 0.5, cy: 0.5, w: 0.25, h: 4, angle: 90 });
  expect([turned.width, turned.height]).toEqual([100, 400]);
  const column = [50, 150, 250, 350].map((y) => colours(turned.blob, [50], y));
  expect((await Promise.all(column)).flat()).toEqual(["#ff0000", "#00ff00", "#0000ff", "#ffff00"]);
  const small = await runOn({ cx: 0.375, cy: 0.5, w: 0.05, h: 0.2, angle: 30 });
  expect(await colours(small.blob, [0, 19], 10)).toEqual(["#00ff00", "#00ff00"]);
});

test("what a crop hides stays hidden under a border and when the photo is mirrored", async () => {
  const bordered = await run(newActionStep("border", { size: 10, color: "#102030" }));
  expect([bordered.width, bordered.height]).toEqual([120, 120]);
  expect(await colours(bordered.blob, [2, 20, 100, 117], 60)).toEqual([
    "#102030",
    "#ff0000",
    "#00ff00",
    "#102030",
  ]);
  const mirrored = await run(newActionStep("flip"));
  expect(await colours(mirrored.blob, [2, 45, 55, 97], 60)).toEqual([
    "#00ff00",
    "#00ff00",
    "#ff0000",
    "#ff0000",
  ]);
});

test("a design of which only files are made stays as it was saved", async () => {
  const photo = photoDesign("Stripes.png", {
    source: pictures.addCanvas(striped()),
    width: 400,
    height: 100,
  });
  const { doc } = await runActionSteps(photo, { steps: [newActionStep("export")] }, new ImageCache());
  expect(doc).toBe(photo);
});

test("steps follow one another on the page", async () => {
  const { doc, width, height, blob } = await run(
    newActionStep("crop-ratio", { ratio: 2 }),
    newActionStep("resize", { mode: "width", size: 300 }),
    newActionStep("look"),
    newActionStep("photo-edits", { adjustments: { exposure: 7, locals: [] } }),
    newActionStep("watermark", { text: "Nell", position: "br" }),
  );
  expect([width, height]).toEqual([300, 150]);
  const [photo, mark] = activeArtboard(doc).layers;
  expect(photo.adjustments).toMatchObject({ exposure: 7, lookAmount: 100 });
  expect(photo.adjustments).not.toHaveProperty("locals");
  expect(mark.x + mark.w).toBeCloseTo(97);
  expect(mark.y + mark.h).toBeCloseTo(94);
  expect((await createImageBitmap(blob)).width).toBe(300);
});

test("a batch names its files, goes on after a broken one, and keeps no pictures", async () => {
  const blob = await striped().convertToBlob();
  const fileNamed = (name: string, content: Blob): BatchItem => {
    const file = new File([content], name);
    return { name, load: () => loadBatchFile(file) };
  };
  const items = [
    fileNamed("Beach.jpg", blob),
    fileNamed("broken.jpg", new Blob(["no picture"])),
    fileNamed("beach.png", blob),
  ];
  const saved: string[] = [];
  const progress: string[] = [];
  const order = {
    items,
    action: { steps: [newActionStep("grayscale")] },
    save: async (file: { name: string; blob: Blob }) => void saved.push(`${file.name} ${file.blob.type}`),
    onProgress: (done: number, total: number, label: string) => progress.push(`${done}/${total} ${label}`),
  };
  expect(await runActionBatch(order)).toEqual({
    failed: ["broken.jpg couldn't be read as a picture."],
    warnings: [],
  });
  expect(saved).toEqual(["beach.jpg image/jpeg", "beach-2.jpg image/jpeg"]);
  expect(progress).toContain("0/3 Beach.jpg — Black & white");
  expect(progress.at(-1)).toBe("3/3 ");
  const source = await pictures.add(blob);
  expect(pictures.peek(source)).toBe(null);

  const full = new Error("The disk is full.");
  await expect(runActionBatch({ ...order, save: () => Promise.reject(full) })).rejects.toBe(full);
});

test("a photo that is made smaller is no more blurred than it was developed", async () => {
  const picture = { source: pictures.addCanvas(striped()), width: 400, height: 100 };
  const photo = photoDesign("Stripes.png", picture, { adjustments: { blur: 8 } });
  const small = newActionStep("resize", { mode: "width", size: 100 });
  const { doc } = await runActionSteps(photo, { steps: [small] }, new ImageCache());
  expect(activeArtboard(doc).layers[0].adjustments?.blur).toBe(2);
});

test("a page that an action makes larger covers none of its neighbours", async () => {
  const page = { name: "", width: 200, height: 200, background: "#ffffff" };
  const large = newActionStep("resize", { mode: "width", size: 600 });
  const { doc } = await runActionSteps(
    designFromArtboards([page, page]),
    { steps: [large] },
    new ImageCache(),
  );
  expect(doc.artboards.map(({ x, width }) => [x, width])).toEqual([
    [0, 600],
    [720, 200],
  ]);
});
