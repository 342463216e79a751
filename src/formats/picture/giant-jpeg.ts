import { createWorkerPool } from "../../base/worker-pool.ts";
import { jpegSize } from "../../store/small-jpeg.ts";
import type { ReducedPicture, ReduceTask } from "./reduce-jpeg.worker.ts";

const pool = createWorkerPool<ReduceTask, ReducedPicture>(
  () => new Worker(new URL("./reduce-jpeg.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 2000 },
);

/**
 * A JPEG with a longer side than that, made smaller beside the page: it is decoded at a part of its size, which takes
 * a fraction of the time and memory. Null for all other files, and for those that can't be read to their end.
 */
export async function reduceGiantJpeg(
  file: Blob,
  longestSide: number,
  quality: number,
): Promise<ReducedPicture | null> {
  const size = await jpegSize(file);
  if (!size || Math.max(size.w, size.h) <= longestSide || !("ImageDecoder" in globalThis)) return null;
  return pool.run({ file, size, longestSide, quality }).catch(() => null);
}
