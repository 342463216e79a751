import type { DecodedPicture } from "../store/pictures.ts";
import { context2D, createCanvas } from "./canvas.ts";

export interface ShrunkSize {
  readonly width: number;
  readonly height: number;
}

/** The size at which a large picture was last made smaller */
const lastSizes = new WeakMap<DecodedPicture, ShrunkSize>();
/** Small copies that came with a picture from a worker */
const madeAhead = new WeakMap<DecodedPicture, ImageBitmap>();

export const lastShrunkSize = (picture: DecodedPicture): ShrunkSize | null => lastSizes.get(picture) ?? null;

export function bringShrunk(picture: DecodedPicture, copy: ImageBitmap): void {
  madeAhead.set(picture, copy);
}

/** A smaller copy of a large picture. Making one holds up the page, so that workers send theirs along. */
export function shrunkPicture(
  picture: DecodedPicture,
  { width, height }: ShrunkSize,
): HTMLCanvasElement | ImageBitmap {
  lastSizes.set(picture, { width, height });
  const ahead = madeAhead.get(picture);
  if (ahead?.width === width && ahead.height === height) return ahead;
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, width, height);
  return canvas;
}
