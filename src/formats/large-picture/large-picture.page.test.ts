/*
 * Checks that a picture put together from bands shows the same as one drawn in one go. A sample
 * canvas is cut into parts, encoded and decoded again. PNG has to match value for value, while
 * JPEG is measured against the browser's own file of the same quality.
 */
import { expect, test } from "vitest";
import type { Rect } from "../../design/records/index.ts";
import { createCanvas } from "../../render/canvas.ts";
import { encodeLargePicture, type LargePicture } from "./large-picture.ts";

/**
 * Neither side is a multiple of 8 or 16, so JPEG blocks reach past the edges: 203 pixels need 13
 * columns of 16, which is 208, and the last band has just 6 rows.
 */
const size = { width: 203, height: 150 };

/** Soft colours, hard edges and every degree of transparency */
function sample(transparent: boolean): HTMLCanvasElement {
  const canvas = createCanvas(size.width, size.height);
  const context = canvas.getContext("2d")!;
  const sky = context.createLinearGradient(0, 0, 203, 150);
  sky.addColorStop(0, "#2f6f73");
  sky.addColorStop(1, transparent ? "#e8c15a00" : "#e8c15a");
  context.fillStyle = sky;
  context.fillRect(0, 0, 203, 150);
  context.fillStyle = "#c94a70";
  context.font = "48px serif";
  context.fillText("Ampersand", 4, 90);
  return canvas;
}

/** In bands of 48 rows, each of two parts */
const bands = [0, 48, 96, 144].map((y) => [
  { x: 0, y, w: 110, h: Math.min(48, 150 - y) },
  { x: 110, y, w: 93, h: Math.min(48, 150 - y) },
]);

function encode(canvas: HTMLCanvasElement, picture: Omit<LargePicture, "width" | "height">): Promise<Blob> {
  return encodeLargePicture({ ...size, ...picture }, bands, async ({ x, y, w, h }: Rect) => {
    const part = createCanvas(w, h);
    // Shifts the canvas so that the part's corner lands at 0, 0; whatever lies outside the part is
    // cut off.
    part.getContext("2d")!.drawImage(canvas, -x, -y);
    return part;
  });
}

async function pixels(picture: Blob | HTMLCanvasElement): Promise<Uint8ClampedArray> {
  const context = createCanvas(size.width, size.height).getContext("2d")!;
  const shown = await createImageBitmap(picture);
  expect([shown.width, shown.height]).toEqual([size.width, size.height]);
  context.drawImage(shown, 0, 0);
  return context.getImageData(0, 0, size.width, size.height).data;
}

test.each([true, false])(
  "a PNG made of bands has exactly what was drawn (transparent: %s)",
  async (transparent) => {
    const canvas = sample(transparent);
    const file = await encode(canvas, { type: "image/png", quality: 1, transparent });
    // Both sides take the same way through a bitmap and a canvas, so any rounding of
    // half-transparent colours there is the same for both.
    expect(await pixels(file)).toEqual(await pixels(canvas));
  },
);

test.each([1, 0.92, 0.5])(
  "a JPEG made of bands is as true as the browser's own of quality %s",
  async (quality) => {
    const canvas = sample(false);
    const drawn = await pixels(canvas);
    // The mean squared difference over all RGBA values.
    const loss = async (file: Blob) =>
      (await pixels(file)).reduce((sum, value, at) => sum + (value - drawn[at]) ** 2, 0) / drawn.length;
    const banded = await encode(canvas, { type: "image/jpeg", quality, transparent: false });
    const whole = await new Promise<Blob | null>((done) => canvas.toBlob(done, "image/jpeg", quality));
    // The 0.1 leaves room where the loss is close to zero and 2 % of it would be next to nothing;
    // a loss of 10 allows 10.3.
    expect(await loss(banded)).toBeLessThan(1.02 * (await loss(whole!)) + 0.1);
    expect(banded.size).toBeLessThan(1.5 * whole!.size);
  },
);
