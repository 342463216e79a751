import { expect, test } from "vitest";
import type { PictureRef, Rect } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { createArtboardPainter } from "../artboard/artboard-painter.ts";
import { drawArtboard } from "../artboard/draw-artboard.ts";
import { sampleDesign } from "../artboard/sample-design.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { ImageCache } from "../image-cache.ts";
import { changeable, nextVersion } from "./picture-versions.ts";

const [w, h] = [2600, 1800];
const sky = [215, 235, 250, 255];

const showing = (source: PictureRef) =>
  sampleDesign([{ id: "photo", kind: "image", x: 10, y: 0, w: 90, h: 100, fit: "cover", src: source }], {
    width: w,
    height: h,
  });

test("a change of a large photo and its Undo renew only their own place, and nothing is missing there", async () => {
  const drawn = new OffscreenCanvas(w, h);
  const context = drawn.getContext("2d")!;
  for (let row = 0; row < h; row += 20) {
    context.fillStyle = `hsl(${row} 60% 60%)`;
    context.fillRect(0, row, w, 20);
  }
  const steps = [await pictures.add(await drawn.convertToBlob({ type: "image/jpeg", quality: 1 }))];
  for (const x of [700, 1500]) {
    const spot = { x, y: 600, w: 210, h: 160 };
    const data = new Uint8ClampedArray(4 * spot.w * spot.h).map((_, at) => sky[at % 4]!);
    steps.push((await nextVersion(await changeable(steps.at(-1)!), [{ ...spot, data }]))());
  }
  const images = new ImageCache();
  for (const step of steps) await images.load(step);

  const scale = 0.4;
  const paintOn = () => {
    const canvas = createCanvas(w * scale, h * scale);
    const painter = createArtboardPainter(canvas);
    return (step: PictureRef) => {
      const doc = showing(step);
      const view = { scale, left: 0, top: 0 };
      const region = painter.paint(doc.artboards[0]!, { doc, images, asyncGrade: true }, view)!;
      const { data } = context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
      return { part: (region.w * region.h) / (canvas.width * canvas.height), data };
    };
  };
  const paint = paintOn();
  paint(steps[0]!);
  for (const step of [1, 2, 1, 0, 2]) {
    // Versions wanted in turns sooner than a hand can undo are taken to be on the screen together.
    await new Promise((resolve) => setTimeout(resolve, 50));
    const { part, data } = paint(steps[step]!);
    const whole = paintOn()(steps[step]!);
    expect(part, `to step ${step}`).toBeLessThan(0.15);
    expect(data.findIndex((value, at) => Math.abs(value - whole.data[at]!) > 1)).toBe(-1);
  }
});

test("what was removed from a large photo leaves no grid and no outline in the sky, however small or faint it is shown", async () => {
  const drawn = new OffscreenCanvas(w, h);
  const context = drawn.getContext("2d")!;
  context.fillStyle = `rgb(${sky.slice(0, 3).join(" ")})`;
  context.fillRect(0, 0, w, h);
  context.fillStyle = "#301810";
  context.fillRect(701, 403, 333, 250);
  let source = await pictures.add(await drawn.convertToBlob({ type: "image/jpeg", quality: 1 }));

  // The second spot begins in the middle of the first.
  const spots: readonly Rect[] = [
    { x: 680, y: 380, w: 210, h: 300 },
    { x: 861, y: 380, w: 200, h: 300 },
  ];
  for (const spot of spots) {
    const data = new Uint8ClampedArray(4 * spot.w * spot.h).map((_, at) => sky[at % 4]!);
    source = (await nextVersion(await changeable(source), [{ ...spot, data }]))();
  }

  const images = new ImageCache();
  await images.load(source);
  const layer = { kind: "image", x: 0, y: 0, w: 100, h: 100, fit: "fill", src: source } as const;
  for (const [scale, faint] of [
    [0.27, {}],
    [0.4, {}],
    [0.4, { opacity: 0.5 }],
    [0.4, { blendMode: "multiply" }],
    [0.61, {}],
  ] as const) {
    const doc = sampleDesign([{ ...layer, ...faint }], { width: w, height: h, background: "#808080" });
    const canvas = createCanvas(w * scale, h * scale);
    const shown = context2D(canvas);
    shown.scale(scale, scale);
    drawArtboard(shown, doc.artboards[0]!, { doc, images, asyncGrade: true });
    const { data } = shown.getImageData(600 * scale, 300 * scale, 550 * scale, 450 * scale);
    const beside = shown.getImageData(10, 10, 1, 1).data;
    const furthest = data.reduce((most, value, at) => Math.max(most, Math.abs(value - beside[at % 4]!)), 0);
    expect(furthest, `at ${scale} ${JSON.stringify(faint)}`).toBeLessThanOrEqual(3);
  }
});
