import { answerRequests } from "../../base/worker-pool.ts";
import type { PixelSize } from "../../store/part-drawn.ts";
import { decodeSmallJpeg } from "../../store/small-jpeg.ts";

export interface ReduceTask {
  readonly file: Blob;
  /** As it is stored */
  readonly size: PixelSize;
  readonly longestSide: number;
  /** 0..1 */
  readonly quality: number;
}

export interface ReducedPicture {
  readonly file: Blob;
  readonly picture: ImageBitmap;
}

answerRequests(
  async ({ file, size, longestSide, quality }: ReduceTask): Promise<ReducedPicture> => {
    const { frame } = await decodeSmallJpeg(file, size, longestSide);
    const scale = longestSide / Math.max(frame.displayWidth, frame.displayHeight);
    const canvas = new OffscreenCanvas(
      Math.max(1, Math.round(frame.displayWidth * scale)),
      Math.max(1, Math.round(frame.displayHeight * scale)),
    );
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.drawImage(frame, 0, 0, canvas.width, canvas.height);
    frame.close();
    const reduced = await canvas.convertToBlob({ type: "image/jpeg", quality });
    return { file: reduced, picture: canvas.transferToImageBitmap() };
  },
  ({ picture }) => [picture],
);
