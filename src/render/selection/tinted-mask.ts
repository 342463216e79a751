import { hexToRgb } from "../../base/colour.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import type { ByteMask } from "./byte-masks.ts";

export interface TintedMask extends PixelPicture {
  /** The corner of what it covers, in mask pixels */
  readonly x: number;
  readonly y: number;
}

const sideAlpha = 70;

/** The mask in a colour, cut to what it covers, with soft outer edges; null when nothing is selected. */
export function tintMask(mask: ByteMask, width: number, height: number, colour: string): TintedMask | null {
  const first = mask.indexOf(1);
  if (first < 0) return null;
  let top = Math.floor(first / width);
  let bottom = Math.floor(mask.lastIndexOf(1) / width);
  let left = width;
  let right = 0;
  for (let row = top * width; row <= bottom * width; row += width) {
    for (let x = 0; x < left; x++) if (mask[row + x]) left = x;
    for (let x = width - 1; x > right; x--) if (mask[row + x]) right = x;
  }
  right = Math.min(width - 1, Math.max(left, right) + 1);
  left = Math.max(0, left - 1);
  top = Math.max(0, top - 1);
  bottom = Math.min(height - 1, bottom + 1);
  const size = { width: right - left + 1, height: bottom - top + 1 };
  const data = new Uint8ClampedArray(size.width * size.height * 4);
  const pixels = new Uint32Array(data.buffer);
  const { r, g, b } = hexToRgb(colour);
  const opaque = ((255 << 24) | (b << 16) | (g << 8) | r) >>> 0;
  let at = 0;
  for (let y = top; y <= bottom; y++) {
    for (let x = left; x <= right; x++, at++) {
      const pixel = y * width + x;
      if (mask[pixel]) {
        pixels[at] = opaque;
        continue;
      }
      const sides =
        (x > 0 ? mask[pixel - 1]! : 0) +
        (x < width - 1 ? mask[pixel + 1]! : 0) +
        (y > 0 ? mask[pixel - width]! : 0) +
        (y < height - 1 ? mask[pixel + width]! : 0);
      if (sides) pixels[at] = ((Math.min(255, sides * sideAlpha) << 24) | (opaque & 0xffffff)) >>> 0;
    }
  }
  return { data, ...size, x: left, y: top };
}
