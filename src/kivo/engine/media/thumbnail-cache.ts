import { blobOf } from "../../../base/blob-of.ts";
import { createEmitter } from "../../../base/emitter.ts";
import { createMediaWorker } from "../../../media/worker/media-worker.ts";
import { decodeBlob } from "../../../store/decode-blob.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { addressOf } from "./address.ts";

interface Request {
  readonly key: string;
  readonly url: string;
  readonly isStill: boolean;
  readonly seconds: number;
  /** Milliseconds */
  readonly asked: number;
}

const height = 72;
const mostKept = 360;
const mostWaiting = 80;
/** Milliseconds within which requests belong to one drawing */
const together = 100;
/** Pictures of one film that may fail before it counts as unreadable */
const mostFailures = 2;

/** Neighbouring times share a picture. */
export function thumbnailTime(duration: number, seconds: number): number {
  const step = duration > 600 ? 5 : duration > 120 ? 2 : 0.5;
  return Math.min(Math.max(0, duration - 0.05), Math.round(seconds / step) * step);
}

async function smallStill(url: string): Promise<ImageBitmap> {
  const whole = await decodeBlob(await blobOf(await fetch(url)));
  try {
    return await createImageBitmap(whole, { resizeHeight: height, resizeQuality: "medium" });
  } finally {
    if (whole instanceof ImageBitmap) whole.close();
  }
}

/** Small pictures of films and stills for timeline, bin and strips of clips, taken in the background */
export function createThumbnailCache() {
  const worker = createMediaWorker();
  const ready = createEmitter();
  /** The one used last stands last. */
  const cache = new Map<string, ImageBitmap | "pending">();
  const queue: Request[] = [];
  const failures = new Map<string, number>();
  let busy = false;
  let open = "";
  /** Seconds of the last picture taken */
  let place = 0;

  /**
   * What was asked for last is what somebody looks at now. Of one drawing's pictures the next in the film comes first,
   * since going back means to decode anew.
   */
  function takeNext(): Request | undefined {
    const newest = queue.at(-1);
    if (!newest) return undefined;
    const way = ({ seconds }: Request) => (seconds < place ? seconds + 1_000_000 : seconds);
    let best = newest;
    for (const request of queue)
      if (request.url === newest.url && newest.asked - request.asked < together && way(request) < way(best))
        best = request;
    queue.splice(queue.indexOf(best), 1);
    return best;
  }

  async function pump(): Promise<void> {
    if (busy) return;
    busy = true;
    // Those of one drawing are all there in a moment.
    await Promise.resolve();
    for (let request = takeNext(); request; request = takeNext()) {
      const { key, url, isStill, seconds } = request;
      if (open && open !== url) worker.ask("close", { reader: open }).catch(() => undefined);
      open = isStill ? "" : url;
      place = seconds;
      const taking = isStill
        ? smallStill(url)
        : worker.ask("thumbnail", { reader: url, url, seconds, height });
      const bitmap = await taking.catch(() => null);
      if (bitmap) {
        if (cache.has(key)) cache.set(key, bitmap);
        trim();
        ready.emit();
      } else {
        failures.set(url, (failures.get(url) ?? 0) + 1);
        cache.delete(key);
        open = "";
        worker.ask("close", { reader: url }).catch(() => undefined);
      }
    }
    busy = false;
  }

  function trim(): void {
    for (const [key, oldest] of cache) {
      if (cache.size <= mostKept) break;
      cache.delete(key);
      if (oldest !== "pending") oldest.close();
    }
  }

  return {
    /** The film's picture near a time, or the still, or null while it is on its way: `onReady` tells. */
    get(media: MediaItem, seconds: number): ImageBitmap | null {
      const url = addressOf(media);
      if (media.kind === "audio" || (failures.get(url) ?? 0) >= mostFailures) return null;
      const isStill = media.kind === "image";
      const time = isStill ? 0 : thumbnailTime(media.duration, seconds);
      const key = `${url}@${time.toFixed(2)}`;
      const known = cache.get(key);
      if (known === "pending") return null;
      if (known) {
        cache.delete(key);
        cache.set(key, known);
        return known;
      }
      cache.set(key, "pending");
      queue.push({ key, url, isStill, seconds: time, asked: performance.now() });
      if (queue.length > mostWaiting) cache.delete(queue.shift()!.key);
      void pump();
      return null;
    },
    onReady: ready.on,
    /** Gives all memory back; what is asked for afterwards is taken anew. */
    dispose(): void {
      queue.length = 0;
      for (const bitmap of cache.values()) if (bitmap !== "pending") bitmap.close();
      cache.clear();
      failures.clear();
      open = "";
      worker.end();
    },
  };
}

export type ThumbnailCache = ReturnType<typeof createThumbnailCache>;
