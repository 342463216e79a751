import { createWorkerPool } from "../base/worker-pool.ts";
import type { EncodingOptions, EncodingTask, PictureOver } from "./encoder.worker.ts";
import { pictureForWorker } from "./picture-for-worker.ts";

/** One core stays free for the page. */
const encoders = Math.max(1, (globalThis.navigator?.hardwareConcurrency ?? 2) - 1);

const pool = createWorkerPool<EncodingTask, Blob>(
  () => new Worker(new URL("./encoder.worker.ts", import.meta.url), { type: "module" }),
  { size: encoders, restAfter: 15_000 },
);

/**
 * A drawn picture as a file (PNG unless told otherwise), encoded beside the page. A canvas may be drawn into again
 * as soon as the call has returned. `over`: what takes the place of the picture's own pixels
 */
export async function encodePicture(
  picture: HTMLCanvasElement | OffscreenCanvas | ImageBitmap | HTMLImageElement,
  { type = "image/png", ...options }: EncodingOptions = {},
  over: readonly PictureOver[] = [],
): Promise<Blob> {
  const own = await pictureForWorker(picture);
  const task = { picture: own, over, type, ...options };
  const blob = await pool.run(task, [own, ...over.map((place) => place.picture)]);
  // Types that the browser can't write come out as PNG without a word.
  if (blob.type !== type && !options.photo) throw new Error(`Vemble can't write ${type} files here.`);
  return blob;
}
