import { createWorkerPool } from "../base/worker-pool.ts";

/** Each may take a hundred megabytes. */
export const decodersAtOnce = 4;

/** From so many bytes on a picture is decoded by a worker: the page would take in all files on its one thread. */
const heavyFile = 2 ** 22;

const pool = createWorkerPool<Blob, ImageBitmap>(
  () => new Worker(new URL("./decoder.worker.ts", import.meta.url), { type: "module" }),
  { size: decodersAtOnce, restAfter: 5000 },
);

function decodeBitmap(file: Blob): Promise<ImageBitmap> {
  const isForWorker = file.size >= heavyFile && "document" in globalThis;
  return isForWorker ? pool.run(file) : createImageBitmap(file);
}

/**
 * A bitmap turned upright by its camera tag. SVG only decodes through an element, which also shows what can be
 * read of a picture that breaks off.
 */
export async function decodeBlob(blob: Blob): Promise<ImageBitmap | HTMLImageElement> {
  const bitmap = blob.type === "image/svg+xml" ? null : await decodeBitmap(blob).catch(() => null);
  if (bitmap) return bitmap;
  const address = URL.createObjectURL(blob);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return image;
  } finally {
    URL.revokeObjectURL(address);
  }
}
