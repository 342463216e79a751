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

/** The clip's canvas for a picture of this size in project pixels, ready to be drawn on. */
export function openSurface(
  { canvas, scale }: Pick<RasterJob<unknown>, "canvas" | "scale">,
  w: number,
  h: number,
  finest = 4,
): RasterSurface {
  const fine = clamp(scale, 0.05, finest);
  const target = canvas(clamp(Math.ceil(w * fine), 2, largest), clamp(Math.ceil(h * fine), 2, largest));
  const context = target.getContext("2d") as OffscreenCanvasRenderingContext2D;
  const [across, down] = [target.width / w, target.height / h];
  context.scale(across, down);
  return { canvas: target, context, across, down };
}
