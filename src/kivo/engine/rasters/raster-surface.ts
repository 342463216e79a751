import { clamp } from "../../../base/maths.ts";
import type { RasterJob } from "../pictures.ts";

const largest = 8192;

export interface RasterSurface {
  readonly canvas: OffscreenCanvas;
  /** Draws in project pixels */
  readonly context: OffscreenCanvasRenderingContext2D;
  /** Raster pixels for each project pixel: what shadows, which no transform reaches, are given in */
  readonly across: number;
  readonly down: number;
}

const fineness = (scale: number, finest = 4): number => clamp(scale, 0.05, finest);

/**
 * The next larger length that takes an even number of raster pixels. Pictures lie around their middle: with any other
 * size each of their pixels would fall on two of the film's, and letters lose their edges.
 */
export function evenLength(length: number, scale: number): number {
  const fine = fineness(scale);
  return (2 * Math.ceil((length * fine) / 2)) / fine;
}

/** The clip's canvas for a picture of this size in project pixels, ready to be drawn on. */
export function openSurface(
  { canvas, scale }: Pick<RasterJob<unknown>, "canvas" | "scale">,
  w: number,
  h: number,
  finest = 4,
): RasterSurface {
  const fine = fineness(scale, finest);
  const pixels = (length: number) => clamp(Math.ceil(length * fine - 0.001), 2, largest);
  const target = canvas(pixels(w), pixels(h));
  const context = target.getContext("2d") as OffscreenCanvasRenderingContext2D;
  const [across, down] = [target.width / w, target.height / h];
  context.scale(across, down);
  return { canvas: target, context, across, down };
}
