import { createWorkerPool } from "../../base/worker-pool.ts";

const pool = createWorkerPool<ImageData, string | null>(
  () => new Worker(new URL("./read-code.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 15_000 },
);

/** Most codes read in a small picture, ten times as fast; those of many squares need the large one, as phones see them. */
const sides = [360, 720];

/** Looks for a code in a picture as a phone does: its text, or null where none can be read. */
export async function readCode(picture: HTMLCanvasElement, signal?: AbortSignal): Promise<string | null> {
  for (const side of sides) {
    const height = Math.round((side * picture.height) / picture.width);
    const canvas = new OffscreenCanvas(side, height);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.drawImage(picture, 0, 0, side, height);
    const pixels = context.getImageData(0, 0, side, height);
    const text = await pool.run(pixels, [pixels.data.buffer], signal);
    if (text !== null) return text;
  }
  return null;
}
