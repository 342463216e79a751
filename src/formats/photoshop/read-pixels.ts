import { createAllowance } from "../../base/queue.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import type { PhotoshopHeader } from "./header.ts";
import type { LayerPixels, MaskPicture, PixelTask, StoredLayer } from "./layer-pixels.worker.ts";
import type { Edges, PhotoshopRecord } from "./read-record.ts";
import type { PhotoshopFile } from "./read-structure.ts";

/** One core stays free for the page. */
const workers = Math.max(1, (globalThis.navigator?.hardwareConcurrency ?? 2) - 1);

const pool = createWorkerPool<PixelTask, readonly (LayerPixels | null)[]>(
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

  async function readBatch(batch: readonly PhotoshopRecord[]): Promise<void> {
    // What brings a worker down takes no other layer along.
    const alone = (record: PhotoshopRecord) =>
      unpackRecords(file, [record], header).then(
        ([layer]) => layer,
        () => null,
      );
    const unpacked = await unpackRecords(file, batch, header).catch(() => Promise.all(batch.map(alone)));
    batch.forEach((record, place) => {
      const { picture = null, mask = null } = unpacked[place] ?? {};
      found.set(record, {
        picture: picture && { source: store(picture), width: picture.width, height: picture.height },
        mask: mask && { ...mask, source: store(mask.picture) },
        failed: !unpacked[place] || (!picture && hasPixels(record)),
      });
    });
  }

  const reading: Promise<void>[] = [];
  for (const batch of inBatches(records, header)) {
    const pixels = batch.reduce((sum, record) => sum + pixelsOf(record), 0);
    await allowance.room(pixels);
    reading.push(allowance.hold(pixels, readBatch(batch)));
  }
  await Promise.all(reading);
  return found;
}

/** What a worker reads at a time, for getting a piece of a file costs as much as a megabyte of it */
const largestBatch = { bytes: 4_000_000, pixels: 6_000_000 };

const pixelsOf = (edges: Edges): number =>
  isEmpty(edges) ? 0 : (edges.right - edges.left) * (edges.bottom - edges.top);

/** Layers with something to read, neighbours together, so that all workers get their share */
export function inBatches(
  records: readonly PhotoshopRecord[],
  header: PhotoshopHeader,
): readonly (readonly PhotoshopRecord[])[] {
  const stored = records.filter((record) => storedLayer(record, header));
  const bytesOf = ({ channels }: PhotoshopRecord) => channels.reduce((sum, { length }) => sum + length, 0);
  const all = stored.reduce((sum, record) => sum + bytesOf(record), 0);
  const share = Math.min(largestBatch.bytes, all / workers);
  const batches: PhotoshopRecord[][] = [];
  let filled = 1;
  for (const record of stored) {
    if (filled >= 1) {
      batches.push([]);
      filled = 0;
    }
    batches.at(-1)!.push(record);
    filled += Math.max(bytesOf(record) / share, pixelsOf(record) / largestBatch.pixels);
  }
  return batches;
}

const hasPixels = (record: PhotoshopRecord): boolean => !record.divider && !isEmpty(record);

const edgesOf = ({ left, top, right, bottom }: Edges): Edges => ({ left, top, right, bottom });

/** What has to be read of a layer; null when it has neither pixels nor a mask */
function storedLayer(record: PhotoshopRecord, { width, height }: PhotoshopHeader): StoredLayer | null {
  const { channels, mask, vectorMask, fill, adjustment, divider } = record;
  if (adjustment || divider === "end" || !channels.length) return null;
  const isPicture = hasPixels(record);
  // Shapes are cut already: a second cut would eat their edges.
  const isCut = !vectorMask || vectorMask.disabled || mask?.isDrawn || (fill !== null && isPicture);
  if (!isPicture && !mask && isCut) return null;
  const edges = isPicture ? edgesOf(record) : null;
  return {
    edges,
    channels,
    mask: mask && { ...mask },
    vectorMask: isCut ? null : vectorMask,
    reach: edges ?? { left: 0, top: 0, right: width, bottom: height },
  };
}

/** What each layer of a batch shows and what its mask does, as bitmaps; null where it can't be read */
export function unpackRecords(
  file: Blob,
  batch: readonly PhotoshopRecord[],
  header: PhotoshopHeader,
): Promise<readonly (LayerPixels | null)[]> {
  const layers = batch.map((record) => storedLayer(record, header)!);
  const places = layers.flatMap(({ channels }) => channels);
  const start = Math.min(...places.map((channel) => channel.start));
  const end = Math.max(...places.map((channel) => channel.start + channel.length));
  const moved = layers.map((layer) => ({
    ...layer,
    channels: layer.channels.map((channel) => ({ ...channel, start: channel.start - start })),
  }));
  return pool.run({ header, data: file.slice(start, end), layers: moved });
}

/** The flattened picture, or null when it can't be read */
export async function readComposite(
  file: Blob,
  { header, composite }: PhotoshopFile,
): Promise<StoredPicture | null> {
  const data = file.slice(composite);
  const [whole] = await pool.run({ header, data, layers: null }).catch(() => []);
  const picture = whole?.picture;
  return picture
    ? { source: pictures.addCanvas(picture), width: picture.width, height: picture.height }
    : null;
}
