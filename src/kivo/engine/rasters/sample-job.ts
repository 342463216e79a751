import type { RasterJob } from "../pictures.ts";

/** A job as sheets and tests hand it to a rasterizer */
export const sampleJob = <Content>(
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
