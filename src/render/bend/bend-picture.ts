import { createWorkerPool } from "../../base/worker-pool.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { Patch } from "../paint/picture-versions.ts";
import type { BendField } from "./bend.ts";
import type { BendTask } from "./bend.worker.ts";

const pool = createWorkerPool<BendTask, Patch[]>(
  () => new Worker(new URL("./bend.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 10_000 },
);

/** Bends a whole picture at its own size. Gives the pixels that change. */
export async function bendPicture(
  picture: DecodedPicture,
  { w, h, dx, dy, open }: BendField,
): Promise<Patch[]> {
  const whole = await createImageBitmap(picture);
  return pool.run({ picture: whole, field: { w, h, dx, dy, open } }, [whole]);
}
