import { answerRequests } from "../../base/worker-pool.ts";

export interface ReduceTask {
  readonly file: Blob;
  /** Pixels as they are stored */
  readonly width: number;
  readonly height: number;
  readonly longestSide: number;
  /** 0..1 */
  readonly quality: number;
}

export interface ReducedPicture {
  readonly file: Blob;
  readonly picture: ImageBitmap;
}

answerRequests(
  async ({ file, width, height, longestSide, quality }: ReduceTask): Promise<ReducedPicture> => {
    const longest = Math.max(width, height);
    // JPEG can be decoded at any number of eighths of its size; the decoder takes the largest that is no larger.
    const eighths = Math.ceil((8 * longestSide) / longest);
    const decoder = new ImageDecoder({
      type: "image/jpeg",
      data: file.stream(),
      desiredWidth: Math.ceil((width * eighths) / 8),
      desiredHeight: Math.ceil((height * eighths) / 8),
    });
    const { image } = await decoder.decode();
    // Upright, as the camera's tag says
    const scale = longestSide / Math.max(image.displayWidth, image.displayHeight);
    const canvas = new OffscreenCanvas(
      Math.max(1, Math.round(image.displayWidth * scale)),
      Math.max(1, Math.round(image.displayHeight * scale)),
    );
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    image.close();
    decoder.close();
    const reduced = await canvas.convertToBlob({ type: "image/jpeg", quality });
    return { file: reduced, picture: canvas.transferToImageBitmap() };
  },
  ({ picture }) => [picture],
);
