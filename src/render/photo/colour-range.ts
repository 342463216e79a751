import { hexToRgbBytes } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { takeRegion } from "../selection/byte-masks.ts";
import { takeMask } from "../selection/mask-memory.ts";
import type { Rgb } from "./colour.ts";

/** Distance in colour that one point of tolerance is worth: 100 covers every colour. */
const perPoint = 4.42;

export function colourDistance(data: Uint8ClampedArray, at: number, [r, g, b]: Rgb): number {
  return Math.sqrt((data[at] - r) ** 2 + (data[at + 1] - g) ** 2 + (data[at + 2] - b) ** 2);
}

/** A soft selection, 0..255 a pixel, of the colour under (x, y); holes in the picture count as that colour. */
export function softMagicWandMask(
  { data, width, height }: PixelPicture,
  x: number,
  y: number,
  tolerance: number,
  contiguous = true,
  softness = 1,
): Uint8ClampedArray {
  const mask = new Uint8ClampedArray(width * height);
  const seed = clamp(Math.round(y), 0, height - 1) * width + clamp(Math.round(x), 0, width - 1);
  const colour: Rgb = [data[seed * 4], data[seed * 4 + 1], data[seed * 4 + 2]];
  const limit = tolerance * perPoint;
  const band = Math.max(1, softness * 6);
  const whole = takeMask(mask.length);
  for (let pixel = 0; pixel < mask.length; pixel++) {
    const distance = data[pixel * 4 + 3] ? colourDistance(data, pixel * 4, colour) : 0;
    if (distance > limit) {
      if (distance < limit + band) mask[pixel] = Math.round(255 * (1 - (distance - limit) / band));
    } else {
      mask[pixel] = 255;
      whole[pixel] = 1;
    }
  }
  if (!contiguous) return mask;
  const found = new Uint8ClampedArray(mask.length);
  const take = (start: number, end: number) => found.set(mask.subarray(start, end), start);
  // With the pixels around each run, which are the soft edge or belong to it anyway
  takeRegion(whole, width, height, seed, (start, end) => {
    const row = start - (start % width);
    take(Math.max(row, start - 1), Math.min(row + width, end + 1));
    if (row) take(start - width, end - width);
    if (row + width < mask.length) take(start + width, end + width);
  });
  return found;
}

/** Makes a colour transparent: everywhere, or inwards from the picture's edges. */
export function eraseColourRange(
  { data, width, height }: PixelPicture,
  colour: string,
  tolerance: number,
  softness: number,
  contiguous: boolean,
): void {
  const target = hexToRgbBytes(colour);
  const limit = tolerance * perPoint;
  const band = Math.max(1, softness * 2.2);
  const erase = (pixel: number) => {
    const keep = clamp((colourDistance(data, pixel * 4, target) - limit) / band, 0, 1);
    if (keep < 1) data[pixel * 4 + 3] = Math.round(data[pixel * 4 + 3] * keep);
    return keep < 1;
  };
  if (contiguous) flood(borderPixels(width, height), width, height, erase);
  else for (let pixel = 0; pixel < width * height; pixel++) erase(pixel);
}

/** Visits each pixel once, going on to the four neighbours wherever `visit` says so. */
function flood(start: number[], width: number, height: number, visit: (pixel: number) => boolean): void {
  const seen = new Uint8Array(width * height);
  const stack = start;
  while (stack.length) {
    const pixel = stack.pop()!;
    if (seen[pixel]) continue;
    seen[pixel] = 1;
    if (!visit(pixel)) continue;
    const x = pixel % width;
    if (x > 0 && !seen[pixel - 1]) stack.push(pixel - 1);
    if (x < width - 1 && !seen[pixel + 1]) stack.push(pixel + 1);
    if (pixel >= width && !seen[pixel - width]) stack.push(pixel - width);
    if (pixel < width * (height - 1) && !seen[pixel + width]) stack.push(pixel + width);
  }
}

function borderPixels(width: number, height: number): number[] {
  const pixels: number[] = [];
  for (let x = 0; x < width; x++) pixels.push(x, (height - 1) * width + x);
  for (let y = 0; y < height; y++) pixels.push(y * width, y * width + width - 1);
  return pixels;
}
