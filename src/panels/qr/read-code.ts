import { createWorkerPool } from "../../base/worker-pool.ts";

const pool = createWorkerPool<ImageData, string | null>(
  () => new Worker(new URL("./read-code.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 15_000 },
);

/** Phones see a code this large or smaller. */
const side = 720;

/** Looks for a code in a picture as a phone does: its text, or null where none can be read. */
export function readCode(picture: HTMLCanvasElement, signal?: AbortSignal): Promise<string | null> {
  const height = Math.round((side * picture.height) / picture.width);
  const canvas = new OffscreenCanvas(side, height);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0, side, height);
  const pixels = context.getImageData(0, 0, side, height);
  return pool.run(pixels, [pixels.data.buffer], signal);
}
