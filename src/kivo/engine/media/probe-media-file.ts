import { createWorkerPool } from "../../../base/worker-pool.ts";
import { mediaKindOf } from "../../../bridge/media-files.ts";
import type { MediaRecord } from "../../../bridge/records.ts";
import type { MediaTask } from "../../../media/worker/media.worker.ts";
import { startMediaWorker } from "../../../media/worker/media-worker.ts";
import type { MediaFacts } from "../../../media/worker/probe.ts";
import { newKivoId } from "../../model/records/ids.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { addressOf, countReturn } from "./address.ts";

const readers = createWorkerPool<MediaTask, MediaFacts | null>(startMediaWorker, {
  size: 2,
  restAfter: 10_000,
});

/** The record of a file for a project; null when the file can't be used. It never fails. */
export async function probeMediaFile(record: MediaRecord): Promise<MediaItem | null> {
  const { path, name, size, modified } = record;
  const kind = mediaKindOf(name);
  if (!kind) return null;
  const url = addressOf(record);
  const facts = await (kind === "image" ? probeStill(url) : probeInWorker(url, kind === "audio")).catch(
    () => null,
  );
  if (!facts) return null;
  const { fps, ...others } = facts;
  const found = facts.width ? kind : "audio";
  return { id: newKivoId("m"), path, name, kind: found, size, modified, ...others, ...(fps ? { fps } : {}) };
}

/**
 * A project's item as its file is now. One that was written anew under its name is read again, so
 * that its new pictures show.
 */
export async function renewMediaItem(item: MediaItem, record: MediaRecord | null): Promise<MediaItem> {
  if (!record) return { ...item, missing: true };
  const { size, modified } = record;
  if (item.missing) countReturn();
  const here = item.missing ? { ...item, missing: false } : item;
  if (size === item.size && modified === item.modified) return here;
  const { id, generated } = here;
  const found = await probeMediaFile(record);
  return found ? { ...found, id, ...(generated && { generated }) } : { ...here, size, modified };
}

const probeInWorker = (url: string, sound: boolean): Promise<MediaFacts | null> =>
  readers.run({ kind: "probe", url, sound });

/** Drawings may have no size of their own. */
async function probeStill(url: string): Promise<MediaFacts> {
  const picture = new Image();
  picture.decoding = "async";
  picture.src = url;
  await picture.decode();
  const { naturalWidth, naturalHeight } = picture;
  return { duration: 0, width: naturalWidth || 1920, height: naturalHeight || 1080, fps: 0, hasAudio: false };
}
