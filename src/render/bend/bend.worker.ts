import { answerRequests } from "../../base/worker-pool.ts";
import type { Patch } from "../paint/picture-versions.ts";
import { type BendField, createBender } from "./bend.ts";

export interface BendTask {
  readonly width: number;
  readonly height: number;
  /** The rows to draw */
  readonly top: number;
  readonly bottom: number;
  /** All that shows in them, from that row on */
  readonly source: ImageBitmap;
  readonly sourceTop: number;
  readonly field: BendField;
}

/** Pixels on a side of the squares that are given back */
const side = 512;
const stripRows = 256;

/** Gives only the squares in which something moves. */
answerRequests<BendTask, Patch[]>(
  ({ width, height, top, bottom, source, sourceTop, field }) => {
    const rows = { top: sourceTop, bottom: sourceTop + source.height };
    const bender = createBender({ width, height }, field, { largest: { w: side, h: side }, rows });
    const strip = new OffscreenCanvas(width, stripRows).getContext("2d", { willReadFrequently: true })!;
    for (let row = 0; row < source.height; row += stripRows) {
      strip.clearRect(0, 0, width, stripRows);
      strip.drawImage(source, 0, -row);
      const high = Math.min(stripRows, source.height - row);
      bender.fill(strip.getImageData(0, 0, width, high).data, sourceTop + row);
    }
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
