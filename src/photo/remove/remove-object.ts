import { createWorkerPool } from "../../base/worker-pool.ts";
import { pointsBounds } from "../../design/geometry.ts";
import { pictureSize } from "../../render/canvas.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { PaintedLine, Removed, RemoveTask } from "./remove.worker.ts";

const pool = createWorkerPool<RemoveTask, Removed>(
  () => new Worker(new URL("./remove.worker.ts", import.meta.url), { type: "module" }),
  { size: 2, restAfter: 30_000 },
);

/** Rebuilds what lies under a line, in pixels of the picture, from the rest of it. Gives the pixels that change. */
export async function removeObject(
  picture: DecodedPicture,
  { points, width }: PaintedLine,
  signal?: AbortSignal,
): Promise<Removed> {
  const { w, h } = pictureSize(picture);
  const bounds = pointsBounds(points);
  // A little more than the filling will look at
  const around = 8 + width + Math.max(48, 1.6 * (Math.max(bounds.w, bounds.h) + width + 8));
  const left = Math.max(0, Math.floor(bounds.x - around));
  const top = Math.max(0, Math.floor(bounds.y - around));
  const wide = Math.min(w, Math.ceil(bounds.x + bounds.w + around)) - left;
  const high = Math.min(h, Math.ceil(bounds.y + bounds.h + around)) - top;
  if (wide < 1 || high < 1) return { patches: [], copied: false };
  const part = await createImageBitmap(picture, left, top, wide, high);
  const line = { points: points.map(({ x, y }) => ({ x: x - left, y: y - top })), width };
  const { patches, copied } = await pool.run({ picture: part, ...line }, [part], signal);
  return { patches: patches.map((patch) => ({ ...patch, x: patch.x + left, y: patch.y + top })), copied };
}
