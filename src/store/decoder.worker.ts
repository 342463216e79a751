import { answerRequests } from "../base/worker-pool.ts";
import type { PixelSize } from "./part-drawn.ts";
import { decodeSmallJpeg } from "./small-jpeg.ts";

export interface DecoderTask {
  readonly file: Blob;
  /** Of a JPEG that is wanted small */
  readonly small?: { readonly stored: PixelSize; readonly longestSide: number };
}

export interface Decoded {
  readonly picture: ImageBitmap;
  /** Of the whole picture */
  readonly size: PixelSize;
}

answerRequests(
  async ({ file, small }: DecoderTask): Promise<Decoded> => {
    if (!small) {
      const picture = await createImageBitmap(file);
      return { picture, size: { w: picture.width, h: picture.height } };
    }
    const { frame, size } = await decodeSmallJpeg(file, small.stored, small.longestSide);
    const picture = await createImageBitmap(frame);
    frame.close();
    return { picture, size };
  },
  ({ picture }) => [picture],
);
