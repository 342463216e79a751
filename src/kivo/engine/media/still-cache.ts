import type { MediaItem } from "../../model/records/media.ts";
import type { PixelBytes } from "../pictures.ts";
import { addressOf } from "./address.ts";
import { decodeStill } from "./decode-still.ts";

/** Decoded pictures, ready to be handed to the GPU */
export function createStillCache(decode = decodeStill) {
  const items = new Map<string, Promise<PixelBytes | null>>();
  const keyOf = (media: MediaItem, longest: number) => `${addressOf(media)}:${longest}`;
  return {
    /** At most so many pixels along the longer side; null when the picture can't be read, which isn't tried again. */
    get(media: MediaItem, longest: number): Promise<PixelBytes | null> {
      const key = keyOf(media, longest);
      const known = items.get(key);
      if (known !== undefined) return known;
      const decoding = decode(addressOf(media), longest).catch(() => null);
      items.set(key, decoding);
      return decoding;
    },
    /** Gives its memory back. It is decoded again when it is asked for. */
    drop(media: MediaItem, longest: number): void {
      items.delete(keyOf(media, longest));
    },
    dispose: () => items.clear(),
  };
}

export type StillCache = ReturnType<typeof createStillCache>;
