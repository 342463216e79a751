import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import type { DecodedPicture } from "../../store/pictures.ts";

/** Whether nothing of the picture is see-through: looked at in rows, no further than the first pixel that is. */
export function isSolid(picture: DecodedPicture): boolean {
  const { w, h } = pictureSize(picture);
  const rows = Math.max(1, Math.floor(1_000_000 / w));
  const context = context2D(createCanvas(w, Math.min(rows, h)));
  for (let top = 0; top < h; top += rows) {
    const count = Math.min(rows, h - top);
    context.clearRect(0, 0, w, count);
    context.drawImage(picture, 0, -top);
    const { data } = context.getImageData(0, 0, w, count);
    for (let at = 3; at < data.length; at += 4) if (data[at] < 255) return false;
  }
  return true;
}
