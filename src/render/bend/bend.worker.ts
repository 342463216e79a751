import { answerRequests } from "../../base/worker-pool.ts";
import type { Patch } from "../paint/picture-versions.ts";
import { type BendField, createBender } from "./bend.ts";

export interface BendTask {
  readonly width: number;
  readonly height: number;
  /** The rows to draw */
  readonly top: number;
  readonly bottom: number;
  /** The picture, and its rows that show in them */
  readonly source: VideoFrame;
  readonly seen: { readonly top: number; readonly bottom: number };
  readonly field: BendField;
}

/** Pixels on a side of the squares that are given back */
const side = 512;

/** Gives only the squares in which something moves. */
answerRequests<BendTask, Patch[]>(
  async ({ width, height, top, bottom, source, seen, field }) => {
    const bender = createBender({ width, height }, field, { largest: { w: side, h: side }, rows: seen });
    const rect = { x: 0, y: seen.top, width, height: seen.bottom - seen.top };
    // Colours come multiplied by their alpha, straight into the kernel's memory: fresh memory takes long to get.
    await source.copyTo(bender.weighed, { format: "RGBA", rect });
    source.close();
    bender.take(field);
    const patches: Patch[] = [];
    for (let y = top; y < bottom; y += side)
      for (let x = 0; x < width; x += side) {
        const rect = { x, y, w: Math.min(side, width - x), h: Math.min(side, bottom - y) };
        if (!moves(field, rect, field.w / width, field.h / height)) continue;
        patches.push({ ...rect, data: bender.draw(rect).data.slice() });
      }
    return patches;
  },
  (patches) => patches.map(({ data }) => data.buffer),
);

function moves(
  { w, h, dx, dy }: BendField,
  rect: { x: number; y: number; w: number; h: number },
  perX: number,
  perY: number,
): boolean {
  const right = Math.min(w - 1, Math.ceil((rect.x + rect.w) * perX));
  const bottom = Math.min(h - 1, Math.ceil((rect.y + rect.h) * perY));
  for (let y = Math.floor(rect.y * perY); y <= bottom; y++)
    for (let i = y * w + Math.floor(rect.x * perX); i <= y * w + right; i++) if (dx[i] || dy[i]) return true;
  return false;
}
