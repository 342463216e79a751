import { createTurns } from "../base/queue.ts";
import { createWorkerPool } from "../base/worker-pool.ts";
import type { Decoded, DecoderTask } from "./decoder.worker.ts";
import { finerThanDrawn, type PartDrawn } from "./part-drawn.ts";
import { jpegSize } from "./small-jpeg.ts";

/** Whole pictures that are decoded at a time: each may take a hundred megabytes. */
const inTurn = createTurns(4);

/** Files from so many bytes on wait for their turn. */
const largeFile = 2 ** 18;

/** With those that are decoded small, which take little memory */
const mostWorkers = Math.min(8, globalThis.navigator?.hardwareConcurrency ?? 4);

/** From so many bytes on a picture is decoded by a worker: the page would take in all files on its one thread. */
const heavyFile = 2 ** 22;

const pool = createWorkerPool<DecoderTask, Decoded>(
  () => new Worker(new URL("./decoder.worker.ts", import.meta.url), { type: "module" }),
  { size: mostWorkers, restAfter: 5000 },
);

const isForWorker = (file: Blob): boolean => file.size >= heavyFile && "document" in globalThis;

const decodeBitmap = async (file: Blob): Promise<ImageBitmap> =>
  isForWorker(file) ? (await pool.run({ file })).picture : createImageBitmap(file);

export interface SmallPicture extends Decoded {
  /** Of its own size, 0 to 1 */
  readonly part: number;
}

/** A heavy JPEG as fine as it will be drawn, where that takes less than to decode all of it; else null. */
export async function decodeSmall(file: Blob, drawn: PartDrawn): Promise<SmallPicture | null> {
  if (file.type !== "image/jpeg" || !isForWorker(file) || !("ImageDecoder" in globalThis)) return null;
  const stored = await jpegSize(file);
  if (!stored) return null;
  // It may lie on its side.
  const most = Math.max(drawn(stored), drawn({ w: stored.h, h: stored.w }));
  const part = Math.ceil(8 * finerThanDrawn * most) / 8;
  if (part > 0.5) return null;
  const longestSide = Math.max(stored.w, stored.h) * part;
  return { ...(await pool.run({ file, small: { stored, longestSide } })), part };
}

/**
 * A bitmap turned upright by its camera tag. SVG only decodes through an element, which also shows what can be
 * read of a picture that breaks off.
 */
export const decodeBlob = (blob: Blob): Promise<ImageBitmap | HTMLImageElement> =>
  blob.size < largeFile ? decodeWhole(blob) : inTurn(() => decodeWhole(blob));

async function decodeWhole(blob: Blob): Promise<ImageBitmap | HTMLImageElement> {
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
