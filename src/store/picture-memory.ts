import type { PictureRef } from "../design/records/index.ts";
import { decodedBytes, type Entry } from "./picture-entry.ts";

/** What was drawn a moment ago is probably on screen and drawn again: dropping it would only decode it again. */
const recentUse = 4000;

/** Bytes of decoded pictures that may stay in memory beside those that are not encoded yet */
export interface PictureBudgets {
  readonly photos: number;
  readonly paint: number;
}

/** Sees to it that decoded pictures don't fill the memory. `write` makes the file of one that has none. */
export function createPictureMemory(
  entries: ReadonlyMap<PictureRef, Entry>,
  budgets: PictureBudgets,
  write: (reference: PictureRef) => Promise<unknown>,
) {
  let trimmingAgain: ReturnType<typeof setTimeout> | undefined;

  /** Half of the budget is left to pictures of which every pixel counts. */
  function hasRoomFor(more: number): boolean {
    let bytes = more;
    for (const { decoded } of entries.values()) if (decoded) bytes += decodedBytes(decoded);
    return bytes <= budgets.photos / 2;
  }

  /**
   * Drops decoded pictures beyond their budgets, the longest unused first; they decode again when asked for. Photos and
   * painted layers don't take each other's room.
   */
  function trim(share = 1): void {
    clearTimeout(trimmingAgain);
    const loaded = [...entries].flatMap(([reference, entry]) => {
      const { decoded, painted, small } = entry;
      const picture = decoded ?? small?.picture;
      const size = painted?.memory || (picture ? decodedBytes(picture) : 0);
      return size ? { reference, entry, size } : [];
    });
    const photos = trimTo(
      share * budgets.photos,
      loaded.filter(({ entry }) => !entry.painted),
    );
    const paint = trimTo(
      share * budgets.paint,
      loaded.filter(({ entry }) => entry.painted),
    );
    // What was in use just now may go soon.
    if (photos || paint) trimmingAgain = setTimeout(trim, recentUse);
  }

  /** Answers whether more is there than should be. */
  function trimTo(budget: number, loaded: { reference: PictureRef; entry: Entry; size: number }[]): boolean {
    let bytes = loaded.reduce((sum, { size }) => sum + size, 0);
    const recent = performance.now() - recentUse;
    for (const { reference, entry, size } of loaded.sort((a, b) => a.entry.used - b.entry.used)) {
      if (bytes <= budget || entry.used > recent) break;
      if (entry.pins) continue;
      if (entry.unencoded) {
        // Once it has a file this runs again.
        if (!entry.encoded) entry.unencoded();
        continue;
      }
      bytes -= size;
      if (!entry.painted) {
        if (entry.decoded) entry.decoded = null;
        else entry.small = null;
      }
      // Without a file the canvas stays until there is one; then this runs again.
      else if (!entry.painted.letGo(entry.blob)) write(reference).catch(() => undefined);
    }
    return bytes > budget;
  }

  return { hasRoomFor, trim };
}
