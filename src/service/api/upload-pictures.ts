/*
 * Brings pictures under the upload limit before they are sent. What is small enough, or can't be
 * redrawn without loss of its nature, comes back untouched; the rest is decoded once, then drawn
 * and encoded with falling quality and size until it fits or the attempts run out.
 */
import { encodePicture } from "../../store/encode-picture.ts";

const largestUpload = 2 ** 20;
const readyTypes = ["image/jpeg", "image/png", "image/webp"];

/** Goes up as it is, without a second encoding. */
export const isUploadReady = ({ type, size }: Blob): boolean =>
  readyTypes.includes(type) && size <= largestUpload;

const attempts = 8;

/** The file itself, or a smaller picture of at most 1 MiB. */
export async function shrinkImageForUpload(file: File, longestSide = 2048): Promise<File> {
  // A canvas would keep one frame of a GIF and turn an SVG into pixels.
  const stays = !file.type.startsWith("image/") || ["image/gif", "image/svg+xml"].includes(file.type);
  if (stays || isUploadReady(file)) return file;
  const bitmap = await createImageBitmap(file, { imageOrientation: "from-image" }).catch(() => {
    throw new Error(`${file.name} couldn't be opened. Try a JPEG or PNG.`);
  });
  try {
    // WebP keeps the transparency that a PNG or WebP may have; JPEG has none.
    const type = ["image/png", "image/webp"].includes(file.type) ? "image/webp" : "image/jpeg";
    let side = longestSide;
    let quality = 0.9;
    for (let attempt = 0; attempt < attempts; attempt++) {
      const blob = await encodePicture(drawn(bitmap, side, type === "image/jpeg"), { type, quality });
      if (blob.size <= largestUpload) {
        const name = file.name.replace(/\.[a-z0-9]+$/i, "") + (type === "image/webp" ? ".webp" : ".jpg");
        return new File([blob], name, { type });
      }
      // From 2048 pixels the qualities are 0.9, 0.82, 0.74 and 0.66, then 0.84, 0.76 and 0.68 at
      // 1638, and the eighth and last is 0.84 at 1310.
      if (quality > 0.72) quality -= 0.08;
      else {
        side = Math.round(side * 0.8);
        quality = 0.84;
      }
    }
  } finally {
    bitmap.close();
  }
  throw new Error(`${file.name} is too big for Plimsa even after shrinking it. Try a smaller image.`);
}

function drawn(bitmap: ImageBitmap, side: number, onWhite: boolean): OffscreenCanvas {
  const scale = Math.min(1, side / Math.max(bitmap.width, bitmap.height));
  // A very thin picture would otherwise round to a side of 0.
  const width = Math.max(1, Math.round(bitmap.width * scale));
  const height = Math.max(1, Math.round(bitmap.height * scale));
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d");
  if (!context) throw new Error("There is not enough memory to shrink this picture.");
  // Transparent pixels would turn black in a JPEG.
  if (onWhite) {
    context.fillStyle = "#fff";
    context.fillRect(0, 0, width, height);
  }
  context.imageSmoothingQuality = "high";
  context.drawImage(bitmap, 0, 0, width, height);
  return canvas;
}
