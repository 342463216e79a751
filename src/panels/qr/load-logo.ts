import type { PictureRef } from "../../design/records/index.ts";
import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";

/** Pixels on the long side: enough for the largest code of a cover */
const longestSide = 512;

/** A picture file as a logo, in the picture store. Drawings have no size of their own and are drawn as large as any. */
export async function loadQrLogo(file: File): Promise<PictureRef> {
  try {
    const picture = await pictures.decode(await pictures.add(file));
    const { w, h } = pictureSize(picture);
    const drawn = file.type === "image/svg+xml" || /\.svg$/i.test(file.name);
    const fitting = longestSide / Math.max(w, h, 1);
    const scale = drawn ? fitting : Math.min(1, fitting);
    const size = (length: number) => Math.max(1, Math.round((length || longestSide / fitting) * scale));
    const canvas = createCanvas(size(w), size(h));
    const context = context2D(canvas);
    context.imageSmoothingQuality = "high";
    context.drawImage(picture, 0, 0, canvas.width, canvas.height);
    return await pictures.add(await encodePicture(canvas));
  } catch {
    throw new Error("That logo couldn't be opened.");
  }
}
