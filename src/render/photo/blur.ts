import type { PixelPicture } from "../../design/records/index.ts";
import { plainBlur } from "./plain-blur.ts";

/** New pixels: a box blur along rows and columns that keeps the colour of transparent places out. */
export function blurPixels(picture: PixelPicture, radius: number): Uint8ClampedArray {
  return plainBlur(picture, radius);
}
