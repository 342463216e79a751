import { Deflate } from "fflate";
import type { BandPixels } from "./band-pixels.ts";
import { addToAdler, type CompressedBand, pngChunk } from "./png-file.ts";

/** Rows that are read and compressed at a time */
const step = 32;

/**
 * The rows of a band, filtered and compressed as a piece of the file's one stream. Each band can be unpacked without
 * the ones before it, so that all are compressed at the same time.
 */
export function encodePngBand(pixels: BandPixels, transparent: boolean): CompressedBand {
  const { width, height } = pixels;
  const channels = transparent ? 4 : 3;
  const rowBytes = 1 + channels * width;
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  const deflate = new Deflate({ level: 4 }, (piece) => pieces.push(piece as Uint8Array<ArrayBuffer>));
  const filter = createRowFilter(width, channels);
  let sum = 1;
  for (let top = 0; top < height; top += step) {
    const count = Math.min(step, height - top);
    const data = pixels.rows(top, count);
    const rows = new Uint8Array(count * rowBytes);
    for (let row = 0; row < count; row++)
      filter(data, 4 * row * width, rows.subarray(row * rowBytes, (row + 1) * rowBytes));
    sum = addToAdler(sum, rows);
    deflate.push(rows);
  }
  // Ends on a whole byte, where the next band's stream can follow.
  deflate.flush(true);
  return { data: pngChunk("IDAT", pieces), bytes: height * rowBytes, sum };
}

/**
 * Writes each row as its differences from what stands left of it, above it or both: whichever of PNG's filters leaves
 * the smallest numbers. The first row knows of none above it.
 */
function createRowFilter(width: number, channels: number) {
  const size = channels * width;
  // A pixel of zeros stands before each row.
  let row = new Uint8Array(channels + size);
  let above = new Uint8Array(channels + size);
  const tries = [1, 2, 3, 4].map((kind) => ({ kind, bytes: new Uint8Array(size) }));
  const [left, up, mean, nearest] = tries.map(({ bytes }) => bytes);
  let first = true;

  return (data: Uint8ClampedArray, from: number, target: Uint8Array): void => {
    for (let at = channels, end = channels + size; at < end; from += 4)
      for (let channel = 0; channel < channels; channel++) row[at++] = data[from + channel];
    let [sumLeft, sumUp, sumMean, sumNearest] = [0, 0, 0, 0];
    for (let at = 0; at < size; at++) {
      const value = row[at + channels];
      const a = row[at];
      const b = above[at + channels];
      const c = above[at];
      const toA = Math.abs(b - c);
      const toB = Math.abs(a - c);
      const toC = Math.abs(a + b - 2 * c);
      const guess = toA <= toB && toA <= toC ? a : toB <= toC ? b : c;
      // A difference counts as its distance from zero, where 255 is -1.
      sumLeft += Math.abs(((left[at] = value - a) << 24) >> 24);
      sumUp += Math.abs(((up[at] = value - b) << 24) >> 24);
      sumMean += Math.abs(((mean[at] = value - ((a + b) >> 1)) << 24) >> 24);
      sumNearest += Math.abs(((nearest[at] = value - guess) << 24) >> 24);
    }
    const sums = first ? [sumLeft] : [sumLeft, sumUp, sumMean, sumNearest];
    const best = tries[sums.indexOf(Math.min(...sums))];
    target[0] = best.kind;
    target.set(best.bytes, 1);
    first = false;
    [row, above] = [above, row];
  };
}
