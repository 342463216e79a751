import { clamp } from "../../base/maths.ts";
import type { Artboard, Design, Layer, PictureRef, Point } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { maskToImageData } from "../photo/colour.ts";
import { softMagicWandMask } from "../photo/colour-range.ts";
import { readLayerPixels } from "./layer-pixels.ts";

/** Puts a mask of 0..255 into the picture store, for the mask operations of layers: white, the mask its alpha. */
function storeMask(mask: ArrayLike<number>, width: number, height: number): PictureRef {
  const canvas = createCanvas(width, height);
  const { data } = maskToImageData(mask, width, height);
  context2D(canvas).putImageData(new ImageData(data as Uint8ClampedArray<ArrayBuffer>, width, height), 0, 0);
  return pictures.addCanvas(canvas);
}

/** What the wand takes of a picture, at a point in percent of the layer's box; null while the picture loads. */
export function wandMask(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  point: Point,
  tolerance: number,
  contiguous: boolean,
): PictureRef | null {
  const pixels = readLayerPixels(board, layer, design, images);
  if (!pixels) return null;
  const { width, height } = pixels;
  const at = { x: (point.x / 100) * width, y: (point.y / 100) * height };
  return storeMask(softMagicWandMask(pixels, at.x, at.y, tolerance, contiguous, 1), width, height);
}

/** Distance in colour that one point of tolerance is worth, and over which the edge fades */
const perPoint = 4.42;
const fading = 18;

/**
 * Where a stroke meets the colour that it began on. Points in percent of the layer's box, the brush's diameter in
 * percent of its width. Null while the picture loads.
 */
export function colourRangeMask(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  points: readonly Point[],
  size: number,
  tolerance: number,
): PictureRef | null {
  const pixels = points.length ? readLayerPixels(board, layer, design, images) : null;
  if (!pixels) return null;
  const { data, width, height } = pixels;
  const radius = Math.max(1, ((size / 100) * width) / 2);
  const line = points.map(({ x, y }) => ({ x: (x / 100) * width, y: (y / 100) * height }));
  const first = {
    x: clamp(Math.floor(line[0].x), 0, width - 1),
    y: clamp(Math.floor(line[0].y), 0, height - 1),
  };
  const start = (first.y * width + first.x) * 4;
  const [red, green, blue] = [data[start], data[start + 1], data[start + 2]];
  const mask = new Uint8ClampedArray(width * height);

  const touch = (x: number, y: number) => {
    const bottom = Math.min(height - 1, Math.floor(y + radius));
    const right = Math.min(width - 1, Math.floor(x + radius));
    for (let row = Math.max(0, Math.ceil(y - radius)); row <= bottom; row++) {
      for (let column = Math.max(0, Math.ceil(x - radius)); column <= right; column++) {
        const pixel = row * width + column;
        if (mask[pixel] === 255 || (column - x) ** 2 + (row - y) ** 2 > radius * radius) continue;
        const at = pixel * 4;
        const distance = Math.sqrt(
          (data[at] - red) ** 2 + (data[at + 1] - green) ** 2 + (data[at + 2] - blue) ** 2,
        );
        // Each pixel has one colour, so whichever dab meets it gives the same answer.
        mask[pixel] = Math.round(255 * clamp(1 - (distance - tolerance * perPoint) / fading, 0, 1));
      }
    }
  };
  line.forEach((to, index) => {
    const from = line[Math.max(0, index - 1)];
    const steps = Math.max(1, Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / (0.3 * radius)));
    for (let step = 0; step <= steps; step++)
      touch(from.x + ((to.x - from.x) * step) / steps, from.y + ((to.y - from.y) * step) / steps);
  });
  return storeMask(mask, width, height);
}
