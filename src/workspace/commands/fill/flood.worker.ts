import { answerRequests } from "../../../base/worker-pool.ts";
import { type FilledArea, type FloodTask, flood } from "./flood.ts";

export interface FrameTask extends FloodTask {
  /** The picture. Its pixels are read here, into memory that is at hand; the colours are multiplied by their alpha. */
  readonly frame: VideoFrame;
}

let pixels = new Uint8ClampedArray();

answerRequests(
  async ({ frame, ...task }: FrameTask): Promise<FilledArea | null> => {
    const { width, height } = frame.visibleRect!;
    const length = 4 * width * height;
    if (pixels.length < length) pixels = new Uint8ClampedArray(length);
    const data = pixels.subarray(0, length);
    await frame.copyTo(data, { format: "RGBA" });
    frame.close();
    return flood({ data, width, height }, task);
  },
  (filled) => (filled ? [filled.rects.buffer, ...(filled.data ? [filled.data.buffer] : [])] : []),
);
