import { clamp } from "../../base/maths.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { pictureSize } from "../canvas.ts";
import type { Patch } from "../paint/picture-versions.ts";
import type { BendField } from "./bend.ts";
import type { BendTask } from "./bend.worker.ts";

const size = clamp(Math.floor((navigator.hardwareConcurrency ?? 2) / 2), 1, 4);
const pool = createWorkerPool<BendTask, Patch[]>(
  () => new Worker(new URL("./bend.worker.ts", import.meta.url), { type: "module" }),
  { size, restAfter: 10_000 },
);

/** Rows that a worker draws at least */
const fewestRows = 512;

/** Bends a whole picture at its own size. Gives the pixels that change. */
export async function bendPicture(
  picture: DecodedPicture,
  { w, h, dx, dy, open }: BendField,
): Promise<Patch[]> {
  const { w: width, h: height } = pictureSize(picture);
  const field = { w, h, dx, dy, open };
  const rows = Math.max(fewestRows, Math.ceil(height / size));
  const parts: Promise<Patch[]>[] = [];
  const frame = new VideoFrame(picture, { timestamp: 0 });
  for (let top = 0; top < height; top += rows) {
    const bottom = Math.min(height, top + rows);
    const source = frame.clone();
    const task = { source, seen: rowsSeen(field, height, top, bottom), width, height, top, bottom, field };
    parts.push(pool.run(task, [source]));
  }
  frame.close();
  return (await Promise.all(parts)).flat();
}

/** The rows of the picture that show between two others once it is bent */
function rowsSeen({ w, h, dy, open }: BendField, height: number, top: number, bottom: number) {
  const perRow = height / h;
  const first = Math.max(0, Math.floor(top / perRow) - 1);
  const last = Math.min(h - 1, Math.ceil(bottom / perRow) + 1);
  const seen = { top: height, bottom: 0 };
  for (let y = first; y <= last; y++)
    for (let place = y * w; place < (y + 1) * w; place++) {
      const row = (y + dy[place]) * perRow;
      if (open && (row < -2 * perRow || row > height + 2 * perRow)) continue;
      seen.top = Math.min(seen.top, row);
      seen.bottom = Math.max(seen.bottom, row);
    }
  // Two cells further, for what lies between cells and between pixels
  const start = clamp(Math.floor(seen.top - 2 * perRow - 2), 0, height - 1);
  return { top: start, bottom: clamp(Math.ceil(seen.bottom + 2 * perRow + 2), start + 1, height) };
}
