import type { PictureRef } from "../design/records/index.ts";
import { picturesIn } from "./picture-references.ts";
import { type DecodedPicture, pictures } from "./pictures.ts";

/** A picture on its way to a worker, which has a store of its own */
export interface PassedPicture {
  readonly reference: PictureRef;
  readonly file: Blob;
  /** Of drawings: only a page can read them. */
  readonly bitmap: ImageBitmap | null;
}

/** The pictures that the records name, for a worker that draws them. */
export const passPictures = (records: unknown): Promise<PassedPicture[]> =>
  Promise.all(
    [...picturesIn(records)].map(async (reference) => {
      const file = await pictures.blob(reference);
      const isDrawing = file.type === "image/svg+xml";
      return { reference, file, bitmap: isDrawing ? drawLarge(await pictures.decode(reference)) : null };
    }),
  );

/** Drawings name any size, and are sharp at all of them: the longest side of their bitmap in pixels. */
const drawnSide = 2048;

function drawLarge(picture: DecodedPicture): ImageBitmap {
  const scale = drawnSide / Math.max(picture.width, picture.height);
  const [width, height] = [picture.width, picture.height].map((side) =>
    Math.max(1, Math.round(side * scale)),
  );
  const canvas = new OffscreenCanvas(width!, height!);
  canvas.getContext("2d")!.drawImage(picture, 0, 0, width!, height!);
  return canvas.transferToImageBitmap();
}

export function takePassedPictures(passed: readonly PassedPicture[]): void {
  for (const { reference, file, bitmap } of passed) pictures.adopt(reference, file, bitmap);
}
