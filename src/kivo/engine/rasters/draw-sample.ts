import type { Rasterizer, RasterJob, RasterResult } from "../pictures.ts";

/** A job of a film at 1080 lines and 30 frames a second */
const sampleJob = <Content>(
  content: Content,
  frame: number,
  others: Partial<RasterJob<Content>> = {},
): RasterJob<Content> => ({
  content,
  frame,
  length: 90,
  fps: 30,
  scale: 1,
  frameWidth: 1920,
  frameHeight: 1080,
  room: 0,
  seed: 7,
  canvas(width, height) {
    const canvas = new OffscreenCanvas(width, height);
    canvas.getContext("2d", { willReadFrequently: true });
    return canvas;
  },
  ...others,
});

/** For sheets and tests: a frame of some content, which has to be prepared */
export function drawSample<Content>(
  rasterizer: Rasterizer<Content>,
  content: Content,
  frame: number,
  others: Partial<RasterJob<Content>> = {},
): RasterResult {
  const drawn = rasterizer.draw(sampleJob(content, frame, others));
  if (!drawn) throw new Error("The content isn't prepared.");
  return drawn;
}
