import { clamp } from "../base/maths.ts";

/** Pixels; no file holds a longer page */
export const longestPageSide = 30_000;

/** The whole number of pixels nearest to the length that a page can have */
export const pageSide = (length: number, shortest = 1): number =>
  clamp(Math.round(length) || shortest, shortest, longestPageSide);
