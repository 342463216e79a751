import type { PixelPicture } from "../../design/records/index.ts";
import { passRows } from "./pixel-kernel.ts";

/** New pixels: a box blur along rows and columns that keeps the colour of transparent places out. */
export function blurPixels(picture: PixelPicture, radius: number): Uint8ClampedArray {
  const result = new Uint8ClampedArray(picture.data.length);
  const { width } = picture;
  const reaches = [Math.max(1, Math.round(radius))];
  passRows(picture, result, { reaches }, {}, ({ view }) => ({ target, blurred }) => {
    view.copyWithin(target, blurred[0]!, blurred[0]! + width * 4);
  });
  return result;
}
