/*
 * Compares pictures of sample pages that are drawn along different paths: by the painter for the
 * screen, as a thumbnail, as a full render, as a near part of one, and in a worker. Pictures of
 * different sizes are first shrunk to 80 by 100, then judged by how far their channel values lie
 * apart; the worker's picture is compared at full size. One image cache serves all renders on the
 * page. `onScreen` awaits nothing, so what it shows has to be in that cache before it is called.
 */
import { expect, onTestFinished, test } from "vitest";
import { matchCanvas } from "../../../tests/golden/page.ts";
import { defaultDropShadow, defaultGradientOverlay, defaultInnerGlow } from "../../design/layer-effects.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { passPictures } from "../../store/passed-pictures.ts";
import { pictures } from "../../store/pictures.ts";
import { context2D, createCanvas, cutOut } from "../canvas.ts";
import { defaultBevel } from "../effects/bevel-options.ts";
import { defaultHalftoneShading } from "../effects/halftone-options.ts";
import { ImageCache } from "../image-cache.ts";
import { addFontFiles } from "../text/fonts/computer-font-files.ts";
import { fontFilesOf } from "../text/fonts/files.ts";
import { createArtboardPainter } from "./artboard-painter.ts";
import { preloadPictures } from "./preload.ts";
import { renderThumbnail } from "./ready-renders.ts";
import { renderArtboard } from "./render-artboard.ts";
import { sampleDesign, sampleLayer } from "./sample-design.ts";
import { sceneAssets } from "./sample-picture.ts";

const images = new ImageCache();

/**
 * From the lowest up, with places in percent of the page. `sampleDesign` takes a name as the id,
 * which is how `parent: "set"` finds its group. The text has to stay the eighth and last: the
 * worker test takes the first seven to leave it out and adds words of its own.
 */
const layers: Partial<Layer>[] = [
  {
    shape: "star",
    x: 5,
    y: 5,
    w: 40,
    h: 32,
    background: "#c94a70",
    effects: { dropShadow: defaultDropShadow, bevel: { ...defaultBevel, size: 16 } },
  },
  {
    x: 52,
    y: 6,
    w: 40,
    h: 28,
    rotation: 12,
    background: "#f0a53c",
    effects: { halftone: { ...defaultHalftoneShading, size: 14 } },
  },
  { name: "set", kind: "group", x: 8, y: 42, w: 50, h: 40, effects: { dropShadow: defaultDropShadow } },
  { name: "frame", parent: "set", shape: "ellipse", x: 8, y: 42, w: 50, h: 40 },
  { name: "photo", parent: "set", clip: true, kind: "image", assetID: "scene", x: 5, y: 40, w: 55, h: 45 },
  { x: 40, y: 30, w: 40, h: 50, background: "#2f7fd8", blendMode: "multiply" },
  { kind: "adjust", x: 60, y: 50, w: 35, h: 40, adjustments: { vignette: 70, saturation: 150 } },
  {
    kind: "text",
    text: "Low tide",
    fontSize: 70,
    fontWeight: 800,
    color: "#1d2b53",
    x: 10,
    y: 84,
    w: 80,
    h: 12,
  },
];

/** A page with a neighbour that hangs over its right edge. */
function twoPages(): Design {
  const design = sampleDesign(
    layers,
    { width: 800, height: 1000, background: "#f3ead8" },
    { assets: sceneAssets() },
  );
  const [page] = design.artboards;
  const over = sampleLayer({
    id: "over",
    shape: "ellipse",
    x: -20,
    y: 40,
    w: 40,
    h: 20,
    background: "#2f6f73",
  });
  // The ellipse starts 160 pixels left of its own page (-20 % of 800) and is 320 wide. With this
  // page beginning at 800, the first one's width, the left half lies over the first page's last
  // 160 pixels. Size and background are taken over from the first page, its layers are not.
  const next: Artboard = { ...page, id: "next", x: 800, layers: [over] };
  return { ...design, artboards: [page, next] };
}

function onScreen(design: Design, scale: number): HTMLCanvasElement {
  const canvas = createCanvas(800 * scale, 1000 * scale);
  const state = { doc: design, images, asyncGrade: true };
  // Painted once and returned at once, so the comparison sees exactly what this single call leaves
  // on the canvas.
  createArtboardPainter(canvas).paint(design.artboards[0], state, { scale, left: 0, top: 0 });
  return canvas;
}

/** All at one size, small enough that the cells of a halftone melt into their tone. */
function small(picture: CanvasImageSource): HTMLCanvasElement {
  const canvas = createCanvas(80, 100);
  const context = context2D(canvas);
  // A file at scale 2 has 1600 by 2000 pixels, so 20 by 20 of them become one here. Coarser
  // smoothing could pick out single dots of the halftone instead of their mean.
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, 80, 100);
  return canvas;
}

const pixels = (canvas: HTMLCanvasElement) => context2D(canvas).getImageData(0, 0, 80, 100).data;

function distance(found: Uint8ClampedArray, expected: Uint8ClampedArray) {
  // Alpha counts as a fourth channel: where both pictures are opaque, colours that are off by 2 in
  // each channel give an average of 1.5. An `expected` that is shorter than `found` would turn the
  // results into NaN.
  const distances = Array.from(found, (value, place) => Math.abs(value - expected[place]));
  // Reduced, not spread into `Math.max`: the worker test passes 800 × 1000 × 4 = 3,200,000 values,
  // too many for the arguments of one call.
  return {
    average: distances.reduce((sum, each) => sum + each, 0) / found.length,
    most: distances.reduce((most, each) => Math.max(most, each), 0),
  };
}

test("a page looks the same on screen at 50 % and 200 %, in the thumbnail and in the file", async () => {
  const design = twoPages();
  // `renderArtboard` and `renderThumbnail` load what they need themselves; this is for `onScreen`.
  await preloadPictures(design, images);
  const file = await renderArtboard(design, design.artboards[0], images, { scale: 2 });
  const thumbnail = new Image();
  thumbnail.src = await renderThumbnail(design, images, 500);
  // The side of 500 gives a scale of 500 / 1000, so this is a JPEG of 400 by 500. Before it is
  // decoded, `drawImage` could draw nothing of it.
  await thumbnail.decode();
  const expected = pixels(small(file));
  const others = { "50 %": onScreen(design, 0.5), "200 %": onScreen(design, 2), thumbnail };
  for (const [name, picture] of Object.entries(others)) {
    const { average, most } = distance(pixels(small(picture)), expected);
    // The average catches a tone that is off everywhere, the largest distance a fault in one place
    // that the average would hide.
    expect(average, `${name}, on average`).toBeLessThan(1.5);
    expect(most, `${name}, at the most`).toBeLessThan(40);
  }
  await matchCanvas(await renderArtboard(design, design.artboards[0], images, { scale: 0.4 }), "render/page");
});

test("a corner of a large layer keeps its gradient and its inner glow when it is seen from very near", async () => {
  const gradientOverlay = { ...defaultGradientOverlay, opacity: 1 };
  const effects = { gradientOverlay, innerGlow: { ...defaultInnerGlow, size: 60 } };
  const design = sampleDesign([{ x: 0, y: 0, w: 100, h: 100, effects }], { width: 800, height: 1000 });
  // In device pixels of the whole picture: divided by the scale of 12, it is the area of 80 by 100
  // that begins at 50, 50 on the page. The box cut out below is the same area at scale 2.
  const near = { x: 600, y: 600, w: 960, h: 1200 };
  const seen = await renderArtboard(design, design.artboards[0], images, { scale: 12, part: near });
  const whole = await renderArtboard(design, design.artboards[0], images, { scale: 2 });
  const expected = pixels(small(cutOut(whole, { x: 100, y: 100, w: 160, h: 200 })));
  expect(distance(pixels(small(seen)), expected).most).toBeLessThan(6);
});

test("a worker draws what the page draws, with the user's own fonts, drawings and photo settings", async () => {
  const [face] = await fontFilesOf("Great Vibes");
  const bytes = await (await fetch(face.url)).arrayBuffer();
  // The text layer has to use the family name that comes back from here, as the file is added
  // under a name of its own.
  const [family] = await addFontFiles([new File([bytes], "My Hand.woff2")]);
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><circle cx="4" cy="4" r="4" fill="#2a7"/></svg>`;
  const drawing = await pictures.add(new Blob([svg], { type: "image/svg+xml" }));
  const word: Partial<Layer> = { kind: "text", color: "#223", x: 5, w: 90, h: 20, fontSize: 90 };
  const design = sampleDesign(
    [
      ...layers.slice(0, 7),
      { kind: "image", src: drawing, x: 70, y: 70, w: 20, h: 20 },
      { kind: "image", assetID: "scene", x: 2, y: 70, w: 25, h: 20, adjustments: { contrast: 140 } },
      { ...word, text: "Hand", fontFamily: family, y: 10 },
      { ...word, text: "Title", fontFamily: "Playfair Display", fontWeight: 700, fontStyle: "italic", y: 40 },
    ],
    { width: 800, height: 1000 },
    { assets: sceneAssets() },
  );
  const worker = new Worker(new URL("./drawing.fixture.worker.ts", import.meta.url), { type: "module" });
  // Registered before anything can fail, so the worker ends with the test even when an expectation
  // throws.
  onTestFinished(() => worker.terminate());
  const drawn = new Promise<unknown>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data);
    worker.onerror = ({ message }) => reject(new Error(message));
  });
  // The worker has its own module state, so pictures added on this page have to travel with the
  // design.
  worker.postMessage({ design, pictures: await passPictures(design) });
  const bitmap = await drawn;
  expect(bitmap).toBeInstanceOf(ImageBitmap);
  const page = await renderArtboard(design, design.artboards[0], images);
  const read = (picture: CanvasImageSource) => {
    const context = context2D(createCanvas(800, 1000));
    context.drawImage(picture, 0, 0);
    return context.getImageData(0, 0, 800, 1000).data;
  };
  const { average } = distance(read(bitmap as ImageBitmap), read(page));
  // Over 3,200,000 values this allows a summed difference of 160,000. Only the average is checked,
  // so single pixels may differ more.
  expect(average).toBeLessThan(0.05);
});
