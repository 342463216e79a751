import { hexToRgb } from "../../base/colour.ts";
import type { PixelPicture, Rect } from "../../design/records/index.ts";
import { type ByteMask, nextPlace } from "./byte-masks.ts";

export interface TintedMask extends PixelPicture {
  /** The corner of what it covers, in mask pixels */
  readonly x: number;
  readonly y: number;
}

/** What the mask covers, grown by so many pixels within the picture; null when nothing is selected. */
export function maskBounds(mask: ByteMask, width: number, height: number, room = 0): Rect | null {
  const first = mask.indexOf(1);
  if (first < 0) return null;
  const top = Math.floor(first / width);
  const bottom = Math.floor(mask.lastIndexOf(1) / width);
  let left = width - 1;
  let right = 0;
  for (let row = top * width; row <= bottom * width; row += width) {
    for (let x = 0; x < left; x++) if (mask[row + x]) left = x;
    for (let x = width - 1; x > right; x--) if (mask[row + x]) right = x;
  }
  const [x, y] = [Math.max(0, left - room), Math.max(0, top - room)];
  return { x, y, w: Math.min(width, right + 1 + room) - x, h: Math.min(height, bottom + 1 + room) - y };
}

export function cropMask(mask: ByteMask, width: number, { x, y, w, h }: Rect): ByteMask {
  if (w === width) return mask.slice(y * width, (y + h) * width);
  const cropped = new Uint8Array(w * h);
  for (let row = 0; row < h; row++) {
    const start = (y + row) * width + x;
    cropped.set(mask.subarray(start, start + w), row * w);
  }
  return cropped;
}

const sideAlpha = 70;

/** The mask in a colour; pixels beside it take a little of it, so that its edge is soft. */
export function tintMask(mask: ByteMask, width: number, height: number, colour: string): PixelPicture {
  const data = new Uint8ClampedArray(mask.length * 4);
  const pixels = new Uint32Array(data.buffer);
  const { r, g, b } = hexToRgb(colour);
  const tint = (b << 16) | (g << 8) | r;
  const soften = (at: number) => {
    if (!mask[at]) pixels[at] = ((Math.min(255, data[4 * at + 3]! + sideAlpha) << 24) | tint) >>> 0;
  };
  const softenRow = (from: number, to: number) => {
    for (let at = nextPlace(mask, 0, from, to); at < to; at = nextPlace(mask, 0, at + 1, to)) soften(at);
  };
  for (let row = 0; row < mask.length; row += width) {
    const limit = row + width;
    for (let start = nextPlace(mask, 1, row, limit); start < limit; ) {
      const end = nextPlace(mask, 0, start, limit);
      pixels.fill(((255 << 24) | tint) >>> 0, start, end);
      if (start > row) soften(start - 1);
      if (end < limit) soften(end);
      if (row > 0) softenRow(start - width, end - width);
      if (limit < mask.length) softenRow(start + width, end + width);
      start = nextPlace(mask, 1, end, limit);
    }
  }
  return { data, width, height };
}
