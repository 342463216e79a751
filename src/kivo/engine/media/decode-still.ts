import { blobOf } from "../../../base/blob-of.ts";
import { weigh } from "../../../media/pictures/see-through.ts";
import { decodeBlob } from "../../../store/decode-blob.ts";
import type { PixelBytes } from "../pictures.ts";

/** Pixels that a drawing without pixels of its own gets along its longer side */
const drawingSize = 2048;

/**
 * At most so many pixels along the longer side, as bytes: without a graphics card these are there in a fortieth of the
 * time that a bitmap takes.
 */
export async function decodeStill(url: string, longest: number): Promise<PixelBytes> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error("The picture is gone.");
  const picture = await decodeBlob(await blobOf(answer));
  // A drawing may have no size of its own.
  const drawing = !(picture instanceof ImageBitmap);
  const width = drawing ? picture.naturalWidth || 1920 : picture.width;
  const height = drawing ? picture.naturalHeight || 1080 : picture.height;
  const side = Math.max(width, height);
  const scale = Math.min(longest, drawing ? Math.max(side, drawingSize) : side) / side;
  const [w, h] = [Math.round(width * scale), Math.round(height * scale)];
  const canvas = new OffscreenCanvas(w, h);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, w, h);
  if (!drawing) picture.close();
  const { data } = context.getImageData(0, 0, w, h);
  weigh(data);
  return { data, width: w, height: h };
}
