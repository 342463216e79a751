import { answerRequests } from "../../base/worker-pool.ts";
import type { Patch } from "../paint/picture-versions.ts";
import { type BendField, createBender } from "./bend.ts";

export interface BendTask {
  readonly picture: ImageBitmap;
  readonly field: BendField;
}

/** Pixels on a side of the squares that are given back */
const side = 512;
const stripRows = 256;

/** Gives only the squares in which something moves. */
answerRequests<BendTask, Patch[]>(
  ({ picture, field }) => {
    const { width, height } = picture;
    const bender = createBender({ width, height }, field, { w: side, h: side });
    const strip = new OffscreenCanvas(width, stripRows).getContext("2d", { willReadFrequently: true })!;
    for (let top = 0; top < height; top += stripRows) {
      strip.clearRect(0, 0, width, stripRows);
      strip.drawImage(picture, 0, -top);
      bender.fill(strip.getImageData(0, 0, width, Math.min(stripRows, height - top)).data, top);
    }
    picture.close();
    bender.take(field);
    const patches: Patch[] = [];
    for (let y = 0; y < height; y += side)
      for (let x = 0; x < width; x += side) {
        const rect = { x, y, w: Math.min(side, width - x), h: Math.min(side, height - y) };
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
