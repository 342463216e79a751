import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { PixelBytes } from "../pictures.ts";
import { decodeStill } from "./decode-still.ts";
import type { StillTask } from "./still.worker.ts";

const workers = createWorkerPool<StillTask, PixelBytes>(
  () => new Worker(new URL("./still.worker.ts", import.meta.url), { type: "module" }),
  { size: 2, restAfter: 10_000 },
);

/**
 * `decodeStill` without holding up the page, which the forty layers of a design would. Drawings, and pictures
 * that break off, are read by the page alone.
 */
export const decodeAside = (url: string, longest: number): Promise<PixelBytes> =>
  workers.run({ url, longest }).catch(() => decodeStill(url, longest));
