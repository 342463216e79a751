import { createAllowance } from "../../base/queue.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import type { PhotoshopHeader } from "./header.ts";
import type { LayerPixels, MaskPicture, PixelTask } from "./layer-pixels.worker.ts";
import type { Edges, PhotoshopRecord } from "./read-record.ts";
import type { PhotoshopFile } from "./read-structure.ts";

/** One core stays free for the page. */
const workers = Math.max(1, (globalThis.navigator?.hardwareConcurrency ?? 2) - 1);

const pool = createWorkerPool<PixelTask, LayerPixels>(
  () => new Worker(new URL("./layer-pixels.worker.ts", import.meta.url), { type: "module" }),
  { size: workers, restAfter: 5000 },
);

export interface StoredPicture {
  readonly source: PictureRef;
  readonly width: number;
  readonly height: number;
}

export interface StoredMask extends Omit<MaskPicture, "picture"> {
  readonly source: PictureRef;
}

export interface RecordPixels {
  readonly picture: StoredPicture | null;
  readonly mask: StoredMask | null;
  readonly failed: boolean;
}

/** Pixels that may wait for their encoding; each of them lies in memory twice meanwhile. */
const waitingPixels = 100_000_000;

export const isEmpty = ({ left, top, right, bottom }: Edges): boolean => right <= left || bottom <= top;

/** Puts the pictures and masks of all layers into the store. They can be drawn at once, and become files unseen. */
export async function readPixels(
  file: Blob,
  { header, records }: PhotoshopFile,
): Promise<ReadonlyMap<PhotoshopRecord, RecordPixels>> {
  const allowance = createAllowance(waitingPixels);
  const found = new Map<PhotoshopRecord, RecordPixels>();
  const store = (bitmap: ImageBitmap): PictureRef => {
    const source = pictures.addCanvas(bitmap);
    const pixels = bitmap.width * bitmap.height;
    void allowance.hold(pixels, pictures.blob(source)).catch(() => undefined);
    return source;
  };

  async function readRecord(record: PhotoshopRecord): Promise<void> {
    try {
      const unpacked = await unpackRecord(file, record, header);
      if (!unpacked) return;
      const { picture, mask } = unpacked;
      found.set(record, {
        picture: picture && { source: store(picture), width: picture.width, height: picture.height },
        mask: mask && { ...mask, source: store(mask.picture) },
        failed: !picture && hasPixels(record),
      });
    } catch {
      found.set(record, { picture: null, mask: null, failed: true });
    }
  }

  const reading: Promise<void>[] = [];
  for (const record of records) {
    const pixels = (record.right - record.left) * (record.bottom - record.top);
    await allowance.room(pixels);
    reading.push(allowance.hold(pixels, readRecord(record)));
  }
  await Promise.all(reading);
  return found;
}

const hasPixels = (record: PhotoshopRecord): boolean => !record.divider && !isEmpty(record);

const edgesOf = ({ left, top, right, bottom }: Edges): Edges => ({ left, top, right, bottom });

/** What a layer shows and what its mask does, as bitmaps; null when it has neither */
export async function unpackRecord(
  file: Blob,
  record: PhotoshopRecord,
  header: PhotoshopHeader,
): Promise<LayerPixels | null> {
  const { channels, mask, vectorMask, fill, adjustment, divider } = record;
  if (adjustment || divider === "end" || !channels.length) return null;
  const isPicture = hasPixels(record);
  // Shapes are cut already: a second cut would eat their edges.
  const isCut = !vectorMask || vectorMask.disabled || mask?.isDrawn || (fill !== null && isPicture);
  if (!isPicture && !mask && isCut) return null;
  const { start } = channels[0]!;
  const last = channels.at(-1)!;
  return pool.run({
    header,
    data: file.slice(start, last.start + last.length),
    edges: isPicture ? edgesOf(record) : null,
    channels: channels.map((channel) => ({ ...channel, start: channel.start - start })),
    mask: mask && { ...mask },
    vectorMask: isCut ? null : vectorMask,
    reach: isPicture ? edgesOf(record) : { left: 0, top: 0, right: header.width, bottom: header.height },
  });
}

/** The flattened picture, or null when it can't be read */
export async function readComposite(
  file: Blob,
  { header, composite }: PhotoshopFile,
): Promise<StoredPicture | null> {
  const data = file.slice(composite);
  const none = { edges: null, channels: null, mask: null, vectorMask: null };
  const reach = { left: 0, top: 0, right: header.width, bottom: header.height };
  const { picture } = await pool.run({ header, data, ...none, reach }).catch(() => ({ picture: null }));
  return picture && { source: pictures.addCanvas(picture), width: picture.width, height: picture.height };
}
