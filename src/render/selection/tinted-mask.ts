import { hexToRgb } from "../../base/colour.ts";
import type { PixelPicture, Rect } from "../../design/records/index.ts";
import { nextPlace } from "./byte-masks.ts";
import { type ByteMask, releaseMasks, takeMask } from "./mask-memory.ts";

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
  const cropped = takeMask(w * h);
  if (w === width) cropped.set(mask.subarray(y * width, (y + h) * width));
  else {
    for (let row = 0; row < h; row++) {
      const start = (y + row) * width + x;
      cropped.set(mask.subarray(start, start + w), row * w);
    }
  }
  return cropped;
}

/** A mask as it is painted: rectangles of one opacity, in mask pixels. Most areas are a few thousand of them. */
export interface PaintedMask {
  readonly width: number;
  readonly height: number;
  /** x, y, width, height and opacity (0 to 255) of each */
  readonly rects: Int32Array<ArrayBuffer>;
}

const inside = 5;
/** Pixels beside the mask take a little of the colour from each neighbour, so that its edge is soft. */
const sideAlpha = 70;
const alphaOf = (level: number): number => (level === inside ? 255 : Math.min(255, sideAlpha * level));

export function paintMask(mask: ByteMask, width: number): PaintedMask {
  const levels = softened(mask, width);
  const height = mask.length / width;
  let rects = new Int32Array(5 * 1024);
  let length = 0;
  for (let top = 0; top < height; ) {
    const bottom = endOfEqualRows(levels, width, top, height);
    for (let x = 0; x < width; ) {
      const level = levels[top * width + x];
      let end = x + 1;
      while (end < width && levels[top * width + end] === level) end++;
      if (level) {
        if (length === rects.length) {
          const larger = new Int32Array(2 * length);
          larger.set(rects);
          rects = larger;
        }
        rects.set([x, top, end - x, bottom - top, alphaOf(level)], length);
        length += 5;
      }
      x = end;
    }
    top = bottom;
  }
  releaseMasks(levels);
  return { width, height, rects: rects.slice(0, length) };
}

/** 0 outside, else how many neighbours are in the mask, or `inside` */
function softened(mask: ByteMask, width: number): ByteMask {
  const levels = takeMask(mask.length);
  const soften = (at: number) => {
    if (!mask[at]) levels[at]!++;
  };
  const softenRow = (from: number, to: number) => {
    for (let at = nextPlace(mask, 0, from, to); at < to; at = nextPlace(mask, 0, at + 1, to)) soften(at);
  };
  for (let row = 0; row < mask.length; row += width) {
    const limit = row + width;
    for (let start = nextPlace(mask, 1, row, limit); start < limit; ) {
      const end = nextPlace(mask, 0, start, limit);
      levels.fill(inside, start, end);
      if (start > row) soften(start - 1);
      if (end < limit) soften(end);
      if (row > 0) softenRow(start - width, end - width);
      if (limit < mask.length) softenRow(start + width, end + width);
      start = nextPlace(mask, 1, end, limit);
    }
  }
  return levels;
}

/** The first row below that differs */
function endOfEqualRows(levels: ByteMask, width: number, top: number, height: number): number {
  const inWords = width % 4 === 0;
  const values = inWords ? new Uint32Array(levels.buffer, 0, levels.length >> 2) : levels;
  const across = inWords ? width >> 2 : width;
  for (let row = top + 1; row < height; row++) {
    for (let at = row * across, above = at - across; above < row * across; at++, above++) {
      if (values[at] !== values[above]) return row;
    }
  }
  return height;
}

/** The pixels of the painted mask, for areas of so many specks that drawing each would take long */
export function painted({ width, height, rects }: PaintedMask, colour: string): PixelPicture {
  const data = new Uint8ClampedArray(4 * width * height);
  const pixels = new Uint32Array(data.buffer);
  const { r, g, b } = hexToRgb(colour);
  for (let rect = 0; rect < rects.length; rect += 5) {
    const [x, y, w, h, alpha] = rects.subarray(rect, rect + 5) as unknown as [
      number,
      number,
      number,
      number,
      number,
    ];
    const pixel = ((alpha << 24) | (b << 16) | (g << 8) | r) >>> 0;
    for (let row = y; row < y + h; row++) pixels.fill(pixel, row * width + x, row * width + x + w);
  }
  return { data, width, height };
}
