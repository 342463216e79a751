import { decodeBlob } from "../../../store/decode-blob.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { addressOf } from "./address.ts";

/** Pixels that a drawing without pixels of its own gets along its longer side */
const drawingSize = 2048;

/** Decoded pictures, ready to be handed to the GPU: bottom row first, colours multiplied by alpha. */
export function createStillCache() {
  const items = new Map<string, Promise<ImageBitmap | null>>();
  const keyOf = (media: MediaItem, longest: number) => `${addressOf(media)}:${longest}`;
  return {
    /** At most so many pixels along the longer side; null when the picture can't be read, which isn't tried again. */
    get(media: MediaItem, longest: number): Promise<ImageBitmap | null> {
      const key = keyOf(media, longest);
      const known = items.get(key);
      if (known !== undefined) return known;
      const decoding = decodeStill(addressOf(media), longest).catch(() => null);
      items.set(key, decoding);
      return decoding;
    },
    /** Gives its memory back. It is decoded again when it is asked for. */
    drop(media: MediaItem, longest: number): void {
      const key = keyOf(media, longest);
      void items.get(key)?.then((bitmap) => bitmap?.close());
      items.delete(key);
    },
    dispose(): void {
      for (const item of items.values()) void item.then((bitmap) => bitmap?.close());
      items.clear();
    },
  };
}

export type StillCache = ReturnType<typeof createStillCache>;

async function decodeStill(url: string, longest: number): Promise<ImageBitmap> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error("The picture is gone.");
  const picture = await decodeBlob(await answer.blob());
  const drawing = !(picture instanceof ImageBitmap);
  const width = drawing ? picture.naturalWidth || 1920 : picture.width;
  const height = drawing ? picture.naturalHeight || 1080 : picture.height;
  const side = Math.max(width, height);
  const scale = Math.min(longest, drawing ? Math.max(side, drawingSize) : side) / side;
  const [resizeWidth, resizeHeight] = [Math.round(width * scale), Math.round(height * scale)];
  const form = { imageOrientation: "flipY", premultiplyAlpha: "premultiply" } as const;
  try {
    if (!drawing)
      return await createImageBitmap(picture, {
        ...form,
        ...(scale === 1 ? {} : { resizeWidth, resizeHeight, resizeQuality: "high" }),
      });
    // A drawing without a size of its own gives an empty bitmap, but a canvas takes it.
    const canvas = new OffscreenCanvas(resizeWidth, resizeHeight);
    canvas.getContext("2d")!.drawImage(picture, 0, 0, resizeWidth, resizeHeight);
    return await createImageBitmap(canvas, form);
  } finally {
    if (!drawing) picture.close();
  }
}
