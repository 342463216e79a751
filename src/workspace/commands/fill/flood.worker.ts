import { answerRequests } from "../../../base/worker-pool.ts";
import { type FilledArea, type FloodTask, flood } from "./flood.ts";

export interface FrameTask extends FloodTask {
  /**
   * The picture in bands from top to bottom. Its pixels are read here, into memory that is at hand; the colours are
   * multiplied by their alpha.
   */
  readonly frames: readonly VideoFrame[];
}

let pixels = new Uint8ClampedArray();

answerRequests(
  async ({ frames, ...task }: FrameTask): Promise<FilledArea | null> => {
    const { width } = frames[0]!.visibleRect!;
    const height = frames.reduce((sum, { visibleRect }) => sum + visibleRect!.height, 0);
    const length = 4 * width * height;
    if (pixels.length < length) pixels = new Uint8ClampedArray(length);
    let start = 0;
    for (const frame of frames) {
      const end = start + 4 * width * frame.visibleRect!.height;
      await frame.copyTo(pixels.subarray(start, end), { format: "RGBA" });
      // Until then its canvas can't be drawn on without a copy.
      frame.close();
      start = end;
    }
    return flood({ data: pixels.subarray(0, length), width, height }, task);
  },
  (filled) => (filled ? [filled.rects.buffer, ...(filled.data ? [filled.data.buffer] : [])] : []),
);
