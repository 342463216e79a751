import type { Point } from "./records/index.ts";

export const vecSub = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y });

export const vecAdd = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y });

export const vecScale = (a: Point, factor: number): Point => ({ x: a.x * factor, y: a.y * factor });

/** Not `Math.hypot`, which takes ten times as long */
export const vecLength = (a: Point): number => Math.sqrt(a.x * a.x + a.y * a.y);

/** The zero vector stays zero. */
export const vecNormalize = (a: Point): Point => vecScale(a, 1 / (vecLength(a) || 1));

export const vecDot = (a: Point, b: Point): number => a.x * b.x + a.y * b.y;

/** Above 0 when b turns clockwise from a on screen */
export const vecCross = (a: Point, b: Point): number => a.x * b.y - a.y * b.x;

export function pointDistance(a: Point, b: Point): number {
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  return Math.sqrt(dx * dx + dy * dy);
}
