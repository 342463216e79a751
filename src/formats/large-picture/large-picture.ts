import { createWorkerPool } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import type { BandTask } from "./band.worker.ts";
import { jpegHead, jpegTail, readJpegSetup } from "./jpeg-file.ts";
import { type CompressedBand, pngHead, pngTail } from "./png-file.ts";

export interface LargePicture {
  /** Pixels */
  readonly width: number;
  readonly height: number;
  readonly type: "image/png" | "image/jpeg";
  /** 0..1, for JPEG */
  readonly quality: number;
  readonly transparent: boolean;
}

export interface LargePictureEvents {
  /** 0..1, after each band */
  onProgress?(share: number): void;
  readonly signal?: AbortSignal;
}

/** Bands that may wait to be encoded while the next one is drawn; each is some 100 MB of pixels. */
const waitingBands = 4;

const pool = createWorkerPool<BandTask, CompressedBand>(
  () => new Worker(new URL("./band.worker.ts", import.meta.url), { type: "module" }),
  { size: waitingBands, restAfter: 15_000 },
);

/**
 * One file of a picture that no canvas holds: drawn in bands from top to bottom, each of parts side by side, which
 * workers encode at the same time. The page never has more than a few bands in memory.
 */
export async function encodeLargePicture(
  picture: LargePicture,
  bands: readonly (readonly Rect[])[],
  draw: (part: Rect) => Promise<HTMLCanvasElement>,
  { onProgress, signal }: LargePictureEvents = {},
): Promise<Blob> {
  const { width, height, type, quality, transparent } = picture;
  const isPng = type === "image/png";
  const jpeg = isPng ? null : await readJpegSetup(quality);
  const encoded: Promise<CompressedBand>[] = [];
  let done = 0;
  for (const [index, parts] of bands.entries()) {
    await encoded[index - waitingBands];
    const drawn: { bitmap: ImageBitmap; x: number }[] = [];
    for (const part of parts) {
      signal?.throwIfAborted();
      drawn.push({ bitmap: await createImageBitmap(await draw(part)), x: part.x });
    }
    const { y: top, h } = parts[0];
    const format = jpeg
      ? ({ kind: "jpeg", setup: jpeg, firstRow: top, last: top + h === height } as const)
      : ({ kind: "png", transparent } as const);
    const task: BandTask = { width, height: h, parts: drawn, format };
    const band = pool
      .run(
        task,
        drawn.map(({ bitmap }) => bitmap),
        signal,
      )
      .then((made) => {
        done += 1;
        onProgress?.(done / bands.length);
        return made;
      });
    band.catch(() => undefined);
    encoded.push(band);
  }
  const made = await Promise.all(encoded);
  const body = made.map(({ data }) => data);
  return jpeg
    ? new Blob([jpegHead(width, height, jpeg), ...body, jpegTail], { type })
    : new Blob([pngHead(width, height, transparent), ...body, pngTail(made)], { type });
}
