import { createWorkerPool } from "../../base/worker-pool.ts";
import { pointsBounds } from "../../design/geometry.ts";
import { pictureSize } from "../../render/canvas.ts";
import { isLargePhoto, pictureForWorker } from "../../store/picture-for-worker.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { PaintedLine, Removed, RemoveTask } from "./remove.worker.ts";

const pool = createWorkerPool<RemoveTask, Removed>(
  () => new Worker(new URL("./remove.worker.ts", import.meta.url), { type: "module" }),
  { size: 2, restAfter: 30_000 },
);

/** Cutting a larger part out would hold up the page: the worker gets the whole photo, which isn't copied. */
const largestCut = 2_000_000;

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
  const isWhole = wide * high > largestCut && isLargePhoto(picture);
  const sent = isWhole
    ? await pictureForWorker(picture)
    : await createImageBitmap(picture, left, top, wide, high);
  const part = { x: isWhole ? left : 0, y: isWhole ? top : 0, w: wide, h: high };
  const line = { points: points.map(({ x, y }) => ({ x: x - left, y: y - top })), width };
  const { patches, copied } = await pool.run({ picture: sent, part, ...line }, [sent], signal);
  return { patches: patches.map((patch) => ({ ...patch, x: patch.x + left, y: patch.y + top })), copied };
}
