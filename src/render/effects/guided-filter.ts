import { boxBlur } from "./box-blur.ts";

/**
 * Smooths a plane but keeps the edges that the guide has: within each window the result is the guide, stretched and
 * shifted. All planes hold values 0..1. `evenness`: variance of the guide below which a window counts as flat.
 */
export function guidedFilter(...asked: Parameters<typeof guidedPlane>): Float32Array {
  const plane = guidedPlane(...asked);
  for (let i = 0; i < plane.length; i++) plane[i] = Math.min(1, Math.max(0, plane[i]));
  return plane;
}

/** The same, where values may go a little beyond 0..1. */
export function guidedPlane(
  guide: Float32Array,
  plane: Float32Array,
  w: number,
  h: number,
  radius: number,
  evenness: number,
): Float32Array {
  const mean = (values: Float32Array): Float32Array => boxBlur(values, w, h, radius, 1);
  const guideMean = mean(guide.slice());
  const planeMean = mean(plane.slice());
  const slope = mean(guide.map((value, i) => value * plane[i]));
  const square = mean(guide.map((value) => value * value));
  const shift = planeMean;
  for (let i = 0; i < slope.length; i++) {
    const m = guideMean[i];
    slope[i] = (slope[i] - m * planeMean[i]) / (square[i] - m * m + evenness);
    shift[i] -= slope[i] * m;
  }
  mean(slope);
  mean(shift);
  for (let i = 0; i < slope.length; i++) shift[i] += slope[i] * guide[i];
  return shift;
}
