import { answerRequests } from "../base/worker-pool.ts";

export interface EncodingTask {
  readonly bitmap: ImageBitmap;
  readonly type: string;
  /** 0..1, for JPEG and WebP */
  readonly quality?: number;
}

answerRequests(async ({ bitmap, type, quality }: EncodingTask) => {
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
  canvas.getContext("bitmaprenderer")!.transferFromImageBitmap(bitmap);
  return canvas.convertToBlob({ type, quality });
});
