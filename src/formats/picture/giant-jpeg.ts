import { createWorkerPool } from "../../base/worker-pool.ts";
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
  if (!size || Math.max(size.width, size.height) <= longestSide || !("ImageDecoder" in globalThis))
    return null;
  return pool.run({ file, ...size, longestSide, quality }).catch(() => null);
}

/** Bytes in which the size of any usual file stands; camera data and thumbnails come before it. */
const headBytes = 2 ** 20;

/** Pixels as they are stored, which may lie on their side; null when the file isn't a JPEG or says nothing */
export async function jpegSize(file: Blob): Promise<{ width: number; height: number } | null> {
  const head = new DataView(await file.slice(0, headBytes).arrayBuffer());
  if (head.byteLength < 4 || head.getUint16(0) !== 0xffd8) return null;
  for (let at = 2; at + 9 <= head.byteLength; at += 2 + head.getUint16(at + 2)) {
    if (head.getUint8(at) !== 0xff) return null;
    const kind = head.getUint8(at + 1);
    // Frames of every kind; the others in this range are tables.
    if (kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind))
      return { width: head.getUint16(at + 7), height: head.getUint16(at + 5) };
  }
  return null;
}
