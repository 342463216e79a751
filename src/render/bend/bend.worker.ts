import { answerRequests } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import type { Patch } from "../paint/patch.ts";
import { type BendField, createBender } from "./bend.ts";

/** Some rows of a field, up to but without the last */
export interface FieldRows extends BendField {
  readonly first: number;
  readonly last: number;
  readonly dx: Float32Array<ArrayBuffer>;
  readonly dy: Float32Array<ArrayBuffer>;
}

export interface BendTask {
  readonly width: number;
  readonly height: number;
  /** What to draw */
  readonly squares: readonly Rect[];
  /** The picture, and its rows that show there */
  readonly source: VideoFrame;
  readonly seen: { readonly top: number; readonly bottom: number };
  readonly field: FieldRows;
}

answerRequests<BendTask, Patch[]>(
  async ({ width, height, squares, source, seen, field }) => {
    const largest = { w: squares[0].w, h: squares[0].h };
    for (const { w, h } of squares) {
      largest.w = Math.max(largest.w, w);
      largest.h = Math.max(largest.h, h);
    }
    const bender = createBender({ width, height }, field, { largest, rows: seen });
    const rect = { x: 0, y: seen.top, width, height: seen.bottom - seen.top };
    // Colours come multiplied by their alpha, straight into the kernel's memory: fresh memory takes long to get.
    await source.copyTo(bender.weighed, { format: "RGBA", rect });
    source.close();
    bender.take(field, field.first, field.last, field.first);
    return squares.map((square) => ({ ...square, data: bender.draw(square).data.slice() }));
  },
  (patches) => patches.map(({ data }) => data.buffer),
);
