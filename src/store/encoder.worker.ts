import { answerRequests } from "../base/worker-pool.ts";

export interface EncodingOptions {
  readonly type?: string;
  /** 0..1, for JPEG and WebP */
  readonly quality?: number;
  /** Pixels, when the file gets another size than the picture */
  readonly size?: { readonly width: number; readonly height: number };
}

export interface EncodingTask extends EncodingOptions {
  readonly bitmap: ImageBitmap;
}

answerRequests(async ({ bitmap, type, quality, size }: EncodingTask) => {
  const { width, height } = size ?? bitmap;
  const canvas = new OffscreenCanvas(width, height);
  const whole = size ? null : canvas.getContext("bitmaprenderer")!;
  // Memory for a second picture of this size would take longer to get than the file takes to write.
  whole?.transferFromImageBitmap(bitmap);
  if (!whole) {
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.imageSmoothingQuality = "high";
    context.drawImage(bitmap, 0, 0, width, height);
    bitmap.close();
  }
  const file = await canvas.convertToBlob({ type, quality });
  // The next collection of garbage may be far away: another picture drives the large one out, none would not.
  whole?.transferFromImageBitmap(await createImageBitmap(new ImageData(1, 1)));
  canvas.width = canvas.height = 0;
  return file;
});
