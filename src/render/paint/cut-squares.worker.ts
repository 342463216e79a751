import { answerRequests } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";

export interface CutTask {
  readonly frame: VideoFrame;
  /** Begins at a corner of squares */
  readonly region: Rect;
  /** Pixels on a side of the squares */
  readonly side: number;
  /** Only squares of one colour are asked for. */
  readonly flatOnly: boolean;
}

/** A square's pixels or its one colour; null where it wasn't asked for or can't be told exactly */
export type CutSquare = Uint8ClampedArray<ArrayBuffer> | number | null;

/** A row of squares, in memory that is used again: fresh memory takes longer to get than to fill. */
let rows = new Uint32Array();

answerRequests(
  async ({ frame, region, side, flatOnly }: CutTask): Promise<CutSquare[]> => {
    const { x, y, w, h } = region;
    const squares: CutSquare[] = [];
    if (rows.length < w * side) rows = new Uint32Array(w * side);
    for (let top = y; top < y + h; top += side) {
      const height = Math.min(side, y + h - top);
      await frame.copyTo(rows, { format: "RGBA", rect: { x, y: top, width: w, height } });
      for (let left = 0; left < w; left += side) {
        const width = Math.min(side, w - left);
        squares.push(flatColour(left, w, width, height) ?? (flatOnly ? null : cut(left, w, width, height)));
      }
    }
    // The canvas can't be drawn on without a copy until then.
    frame.close();
    return squares;
  },
  (squares) => squares.flatMap((square) => (square instanceof Uint8ClampedArray ? [square.buffer] : [])),
);

function flatColour(start: number, rowLength: number, width: number, height: number): number | null {
  const colour = rows[start];
  for (let first = start, row = 0; row < height; row++, first += rowLength)
    for (let at = first; at < first + width; at++) if (rows[at] !== colour) return null;
  return isExact(colour) ? colour : null;
}

function cut(
  start: number,
  rowLength: number,
  width: number,
  height: number,
): Uint8ClampedArray<ArrayBuffer> | null {
  const pixels = new Uint32Array(width * height);
  for (let row = 0; row < height; row++) {
    const first = start + row * rowLength;
    pixels.set(rows.subarray(first, first + width), row * width);
  }
  return pixels.every(isExact) ? new Uint8ClampedArray(pixels.buffer) : null;
}

/** Half-transparent colours come multiplied by their alpha, and rounded on the way. */
const isExact = (colour: number): boolean => colour >>> 24 === 255 || colour === 0;
