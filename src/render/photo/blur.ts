import type { PixelPicture } from "../../design/records/index.ts";
import type { Rows } from "./grade-plan.ts";
import { passRows } from "./pixel-kernel.ts";

/**
 * A box blur along rows and columns that keeps the colour of transparent places out. `result` may be the picture's own
 * pixels: new memory for a large picture takes longer than the blur.
 */
export function blurPixels(
  picture: PixelPicture,
  radius: number,
  result: Uint8ClampedArray = new Uint8ClampedArray(picture.data.length),
  wanted?: Rows,
): Uint8ClampedArray {
  const { width } = picture;
  const reaches = [blurReach(radius)];
  passRows(picture, result, { reaches, wanted }, {}, ({ view }) => ({ target, blurred }) => {
    view.copyWithin(target, blurred[0], blurred[0] + width * 4);
  });
  return result;
}

/** Pixels on each side of one that it takes in */
export const blurReach = (radius: number): number => Math.max(1, Math.round(radius));
