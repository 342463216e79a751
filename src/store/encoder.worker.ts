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
  if (size) {
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.imageSmoothingQuality = "high";
    context.drawImage(bitmap, 0, 0, width, height);
    bitmap.close();
    // Memory for a second picture of this size would take longer to get than the file takes to write.
  } else canvas.getContext("bitmaprenderer")!.transferFromImageBitmap(bitmap);
  const file = await canvas.convertToBlob({ type, quality });
  // The next collection of garbage may be far away.
  canvas.width = canvas.height = 0;
  return file;
});
