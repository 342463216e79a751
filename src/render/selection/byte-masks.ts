import { clamp } from "../../base/maths.ts";
import type { PixelPicture } from "../../design/records/index.ts";

/** A byte for each pixel, row by row: 1 where it is selected. */
export type ByteMask = Uint8Array<ArrayBuffer>;

/** The pixels of much the same colour as the one at (x, y): all of them, or those that hang together with it. */
export function magicWandMask(
  picture: PixelPicture,
  x: number,
  y: number,
  { tolerance, contiguous }: { readonly tolerance: number; readonly contiguous: boolean },
): ByteMask {
  const { width, height } = picture;
  const column = clamp(Math.round(x), 0, width - 1);
  const row = clamp(Math.round(y), 0, height - 1);
  const similar = similarPixels(picture, row * width + column, 4 * tolerance * tolerance);
  if (!contiguous) return similar;
  const mask = new Uint8Array(similar.length);
  takeRegion(similar, width, height, row * width + column, (start, end) => void mask.fill(1, start, end));
  return mask;
}

function similarPixels({ data }: PixelPicture, seed: number, most: number): ByteMask {
  const pixels = new Uint32Array(data.buffer, data.byteOffset, data.length >> 2);
  const [red, green, blue, alpha] = data.subarray(seed * 4, seed * 4 + 4) as unknown as number[];
  const mask = new Uint8Array(pixels.length);
  // Neighbours are often equal: the answer for the last colour is at hand.
  let last = pixels[seed]!;
  let answer = 1;
  for (let at = 0; at < pixels.length; at++) {
    const pixel = pixels[at]!;
    if (pixel !== last) {
      last = pixel;
      const r = (pixel & 255) - red!;
      const g = ((pixel >>> 8) & 255) - green!;
      const b = ((pixel >>> 16) & 255) - blue!;
      const a = (pixel >>> 24) - alpha!;
      answer = r * r + g * g + b * b + a * a <= most || (!alpha && pixel >>> 24 === 0) ? 1 : 0;
    }
    mask[at] = answer;
  }
  return mask;
}

/**
 * Takes the region of ones around a pixel out of the mask and tells it as runs of pixels within a row. Works with a
 * stack of whole runs, so that no picture is too large.
 */
function takeRegion(
  mask: ByteMask,
  width: number,
  height: number,
  seed: number,
  take: (start: number, end: number) => void,
): void {
  const seeds = [seed];
  while (seeds.length) {
    const at = seeds.pop()!;
    if (!mask[at]) continue;
    const row = at - (at % width);
    let start = at;
    while (start > row && mask[start - 1]) start--;
    const end = endOfRun(mask, at, row + width);
    mask.fill(0, start, end);
    take(start, end);
    if (row > 0) pushRuns(mask, start - width, end - width, seeds);
    if (row < width * (height - 1)) pushRuns(mask, start + width, end + width, seeds);
  }
}

function endOfRun(mask: ByteMask, from: number, limit: number): number {
  let end = from;
  while (end < limit && mask[end]) end++;
  return end;
}

/** The first pixel of every run of ones between the two. */
function pushRuns(mask: ByteMask, start: number, end: number, seeds: number[]): void {
  for (let at = start; at < end; at++) {
    if (!mask[at]) continue;
    seeds.push(at);
    at = endOfRun(mask, at, end);
  }
}

/** Grown by a square: every pixel with a selected one at most `radius` columns and rows away. */
export function growMask(mask: ByteMask, width: number, height: number, radius: number): ByteMask {
  if (radius <= 0) return mask;
  const across = new Uint8Array(mask.length);
  for (let row = 0; row < mask.length; row += width) {
    for (let start = mask.indexOf(1, row); start >= 0 && start < row + width; ) {
      const end = endOfRun(mask, start, row + width);
      across.fill(1, Math.max(row, start - radius), Math.min(row + width, end + radius));
      start = mask.indexOf(1, end);
    }
  }
  const grown = new Uint8Array(mask.length);
  // For each column the rows for which a set pixel above still counts
  const reach = new Int32Array(width);
  const pass = (y: number) => {
    const row = y * width;
    for (let x = 0; x < width; x++) {
      if (across[row + x]) reach[x] = radius + 1;
      if (reach[x]! > 0) {
        grown[row + x] = 1;
        reach[x]!--;
      }
    }
  };
  for (let y = 0; y < height; y++) pass(y);
  reach.fill(0);
  for (let y = height - 1; y >= 0; y--) pass(y);
  return grown;
}

/** Selects every enclosed hole of at most that many pixels. */
export function fillMaskHoles(mask: ByteMask, width: number, height: number, largest: number): ByteMask {
  if (largest <= 0) return mask;
  const filled = mask.slice();
  const open = mask.map((value) => 1 - value);
  for (let seed = open.indexOf(1); seed >= 0; seed = open.indexOf(1, seed + 1)) {
    const runs: number[] = [];
    let size = 0;
    let enclosed = true;
    takeRegion(open, width, height, seed, (start, end) => {
      size += end - start;
      enclosed &&=
        start % width > 0 && end % width > 0 && start > width && end < mask.length - width && size <= largest;
      if (enclosed) runs.push(start, end);
    });
    if (enclosed) for (let run = 0; run < runs.length; run += 2) filled.fill(1, runs[run]!, runs[run + 1]);
  }
  return filled;
}
