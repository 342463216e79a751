import type { DecodedPicture } from "../../store/pictures.ts";

/** Pixels that are looked at a time */
const stripPixels = 250_000;

/** Whether nothing of the picture is see-through: looked at in rows, no further than the first pixel that is. */
export async function isSolid(picture: DecodedPicture): Promise<boolean> {
  const bitmap = await createImageBitmap(picture).catch(() => null);
  // A drawing without a size of its own
  if (!bitmap) return false;
  const { width, height } = bitmap;
  const frame = new VideoFrame(bitmap, { timestamp: 0 });
  bitmap.close();
  const most = Math.min(height, Math.max(1, Math.floor(stripPixels / width)));
  const pixels = new Uint8Array(4 * width * most);
  try {
    for (let y = 0; y < height; y += most) {
      const rows = Math.min(most, height - y);
      await frame.copyTo(pixels, { format: "RGBA", rect: { x: 0, y, width, height: rows } });
      for (let at = 3; at < 4 * width * rows; at += 4) if (pixels[at] < 255) return false;
    }
    return true;
  } finally {
    frame.close();
  }
}
