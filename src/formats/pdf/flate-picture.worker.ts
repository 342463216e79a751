import { Deflate } from "fflate";
import { answerRequests } from "../../base/worker-pool.ts";
import { addToAdler, type CompressedBand } from "../large-picture/png-file.ts";
import { inksOfPixels } from "../print-colour/ink-table.ts";
import { plainColours, readRows } from "../shared/picture-rows.ts";
import { spreadColours } from "./spread-colours.ts";

export interface FlateTask {
  readonly picture: ImageBitmap;
  /** The rows to compress */
  readonly top: number;
  readonly height: number;
  /** Nothing may be see-through: the picture is laid on white. */
  readonly onWhite: boolean;
  /** The `cmyk` table of a print condition, for a picture in inks */
  readonly inks?: Float32Array;
}

/** A band of a picture as PDF wants it: colours and transparency apart, each compressed without loss */
export interface FlateBand {
  readonly colours: CompressedBand;
  readonly alpha: CompressedBand | null;
  readonly isSolid: boolean;
}

answerRequests(async ({ picture, top, height, onWhite, inks }: FlateTask): Promise<FlateBand> => {
  const { width } = picture;
  const colours = createCompressor(width, inks ? [0, 1, 2, 3] : [0, 1, 2]);
  const alpha = onWhite ? null : createCompressor(width, [3]);
  let isSolid = true;
  await readRows(picture, { x: 0, y: top, w: width, h: height }, (pixels) => {
    const isCovered = showPlainly(pixels, onWhite);
    if (!isCovered && !onWhite) spreadColours(pixels, width);
    isSolid &&= isCovered;
    alpha?.add(pixels);
    colours.add(inks ? inksOfPixels(pixels, inks, false) : pixels);
  });
  picture.close();
  return { colours: colours.end(), alpha: alpha?.end() ?? null, isSolid };
});

/** Colours come multiplied by their alpha. Answers whether nothing is see-through. */
function showPlainly(pixels: Uint8Array, onWhite: boolean): boolean {
  let isSolid = true;
  for (let at = 0; at < pixels.length; at += 4) {
    const alpha = pixels[at + 3];
    if (alpha === 255) continue;
    isSolid = false;
    for (let channel = at; channel < at + 3; channel++)
      pixels[channel] = onWhite
        ? pixels[channel] + 255 - alpha
        : plainColours[(alpha << 8) | pixels[channel]];
  }
  return isSolid;
}

const filters = { none: 0, up: 2 } as const;

/** Each row as its difference from the row above, which compresses far better than the values themselves */
function createCompressor(width: number, channels: readonly number[]) {
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  const deflate = new Deflate({ level: 4 }, (piece) => pieces.push(piece as Uint8Array<ArrayBuffer>));
  const count = channels.length;
  const [first] = channels;
  const size = count * width;
  let above: Uint8Array | null = null;
  let [sum, bytes] = [1, 0];
  return {
    add(pixels: Uint8Array): void {
      const height = pixels.length / (4 * width);
      const rows = new Uint8Array(height * (1 + size));
      for (let y = 0, to = 0; y < height; y++) {
        const row = new Uint8Array(size);
        for (let at = 0, from = 4 * y * width + first; at < size; from += 4)
          for (let channel = 0; channel < count; channel++) row[at++] = pixels[from + channel];
        // The row above the first one lies in another band.
        rows[to++] = above ? filters.up : filters.none;
        if (above) for (let at = 0; at < size; at++) rows[to++] = row[at] - above[at];
        else {
          rows.set(row, to);
          to += size;
        }
        above = row;
      }
      sum = addToAdler(sum, rows);
      bytes += rows.length;
      deflate.push(rows);
    },
    /** Ends on a whole byte, where the next band can follow. */
    end(): CompressedBand {
      deflate.flush(true);
      return { data: new Blob(pieces), bytes, sum };
    },
  };
}
