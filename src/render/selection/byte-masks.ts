import { clamp } from "../../base/maths.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { type ByteMask, copyMask, releaseMasks, takeMask } from "./mask-memory.ts";

/**
 * The pixels whose colour is at most `tolerance` steps from that of the one at (x, y): all of them, or those that hang
 * together with it.
 */
export function magicWandMask(
  picture: PixelPicture,
  x: number,
  y: number,
  { tolerance, contiguous }: { readonly tolerance: number; readonly contiguous: boolean },
): ByteMask {
  const { width, height } = picture;
  const column = clamp(Math.round(x), 0, width - 1);
  const row = clamp(Math.round(y), 0, height - 1);
  const similar = similarPixels(picture, row * width + column, tolerance * tolerance);
  if (!contiguous) return similar;
  const mask = takeMask(similar.length);
  takeRegion(similar, width, height, row * width + column, (start, end) => void mask.fill(1, start, end));
  releaseMasks(similar);
  return mask;
}

function similarPixels({ data }: PixelPicture, seed: number, most: number): ByteMask {
  const pixels = new Uint32Array(data.buffer, data.byteOffset, data.length >> 2);
  const [red, green, blue, alpha] = data.subarray(seed * 4, seed * 4 + 4) as unknown as number[];
  const mask = takeMask(pixels.length);
  // Neighbours are often equal: the answer for the last colour is at hand.
  let last = pixels[seed];
  let answer = 1;
  for (let at = 0; at < pixels.length; at++) {
    const pixel = pixels[at];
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
export function takeRegion(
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

/** So far single steps are faster than a call of the engine's own search. */
const shortRun = 24;

/** The next place with that value, at most the limit. */
export function nextPlace(mask: ByteMask, value: 0 | 1, from: number, limit: number): number {
  const near = Math.min(limit, from + shortRun);
  let at = from;
  while (at < near && mask[at] !== value) at++;
  if (at < near || at === limit) return at;
  const found = mask.subarray(at, limit).indexOf(value);
  return found < 0 ? limit : at + found;
}

const endOfRun = (mask: ByteMask, from: number, limit: number): number => nextPlace(mask, 0, from, limit);

/** The first pixel of every run of ones between the two. */
function pushRuns(mask: ByteMask, start: number, end: number, seeds: number[]): void {
  for (let at = nextPlace(mask, 1, start, end); at < end; at = nextPlace(mask, 1, at, end)) {
    seeds.push(at);
    at = endOfRun(mask, at, end);
  }
}

/** Grown by a square: every pixel with a selected one at most `radius` columns and rows away. */
export function growMask(mask: ByteMask, width: number, height: number, radius: number): ByteMask {
  if (radius <= 0) return mask;
  const across = takeMask(mask.length);
  for (let row = 0; row < mask.length; row += width) {
    const limit = row + width;
    for (let start = nextPlace(mask, 1, row, limit); start < limit; ) {
      const end = endOfRun(mask, start, limit);
      across.fill(1, Math.max(row, start - radius), Math.min(limit, end + radius));
      start = nextPlace(mask, 1, end, limit);
    }
  }
  const grown = copyMask(across);
  for (let rows = 1; rows <= Math.min(radius, height - 1); rows++) {
    const shift = rows * width;
    addMask(grown.subarray(shift), across.subarray(0, mask.length - shift));
    addMask(grown.subarray(0, mask.length - shift), across.subarray(shift));
  }
  releaseMasks(across);
  return grown;
}

/** Four pixels at a time, where the rows lie so that this is possible */
function addMask(target: ByteMask, source: ByteMask): void {
  const aligned = (target.byteOffset | source.byteOffset) % 4 === 0;
  const words = aligned ? source.length >> 2 : 0;
  const into = words ? new Uint32Array(target.buffer, target.byteOffset, words) : [];
  const from = words ? new Uint32Array(source.buffer, source.byteOffset, words) : [];
  for (let at = 0; at < words; at++) into[at] |= from[at];
  for (let at = 4 * words; at < source.length; at++) target[at] |= source[at];
}

function inverted(mask: ByteMask): ByteMask {
  const result = copyMask(mask);
  const words = new Uint32Array(result.buffer, 0, result.length >> 2);
  for (let at = 0; at < words.length; at++) words[at] ^= 0x01010101;
  for (let at = 4 * words.length; at < result.length; at++) result[at] ^= 1;
  return result;
}

/** Selects every enclosed hole of at most that many pixels. */
export function fillMaskHoles(mask: ByteMask, width: number, height: number, largest: number): ByteMask {
  if (largest <= 0) return mask;
  const filled = copyMask(mask);
  const open = inverted(mask);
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
    if (enclosed) for (let run = 0; run < runs.length; run += 2) filled.fill(1, runs[run], runs[run + 1]);
  }
  releaseMasks(open);
  return filled;
}
