import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { Cut } from "./cut.worker.ts";

const pool = createWorkerPool<Cut, Blob>(
  () => new Worker(new URL("./cut.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 20_000 },
);

/** A picture as PNG, made as small as covers the size and cut to it. The picture is gone afterwards. */
export const cutPicture = (picture: ImageBitmap, width: number, height: number): Promise<Blob> =>
  pool.run({ picture, width, height }, [picture]);
