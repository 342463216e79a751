import { createWorkerPool, type WorkerPool } from "../../base/worker-pool.ts";
import type { ArtAnswer, ArtOrder } from "./art.worker.ts";

/** Paints pieces of the library beside the page. Its workers end when nothing has been wanted for a while. */
export const createArtPainter = (size = 1): WorkerPool<ArtOrder, ArtAnswer> =>
  createWorkerPool<ArtOrder, ArtAnswer>(
    () => new Worker(new URL("./art.worker.ts", import.meta.url), { type: "module" }),
    { size, restAfter: 20_000 },
  );
