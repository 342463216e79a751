import { createWorkerPool } from "../../base/worker-pool.ts";
import { knowAsSolid, pictureForWorker } from "../../store/picture-for-worker.ts";
import { bringShrunk, lastShrunkSize } from "../shrunk-picture.ts";
import type { LargeChange, LargeResult } from "./large-change.worker.ts";

const pool = createWorkerPool<LargeChange, LargeResult | null>(
  () => new Worker(new URL("./large-change.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 10_000 },
);

/**
 * A worker makes the changed picture, since the page would stand still while it gets memory for a large one. Without
 * patches and pieces it only gets ready for the change with that id.
 */
export async function changeLarge(
  picture: ImageBitmap | HTMLCanvasElement,
  change: Omit<LargeChange, "before" | "shrunk">,
): Promise<ImageBitmap | null> {
  const before = await pictureForWorker(picture);
  const buffers = change.patches?.map(({ data }) => data.buffer) ?? [];
  const pieces = change.pieces?.map((piece) => piece.picture) ?? [];
  const shrunk = change.patches ? lastShrunkSize(picture) : null;
  const changed = await pool.run({ ...change, before, shrunk }, [before, ...buffers, ...pieces]);
  if (!changed) return null;
  if (changed.shrunk) bringShrunk(changed.picture, changed.shrunk);
  return changed.solid ? knowAsSolid(changed.picture) : changed.picture;
}
