import { pointDistance } from "../points.ts";
import type { Point } from "../records/index.ts";
import { mixPoints } from "../vector-path.ts";

/**
 * Takes out the tremble of the hand and the steps of whole screen pixels. Ends stay, and so do turns that were meant:
 * no point moves farther than `limit` allows for it.
 */
export function steadyLine<Kind extends Point>(
  points: readonly Kind[],
  limit: (point: Kind) => number,
  passes = 2,
): Kind[] {
  let steady: readonly Point[] = points;
  for (let pass = 0; pass < passes; pass++) {
    steady = steady.map((point, index) => {
      const [before, after] = [steady[index - 1], steady[index + 1]];
      return before && after ? mixPoints(point, mixPoints(before, after, 0.5), 0.5) : point;
    });
  }
  return points.map((point, index) => {
    const part = Math.min(1, limit(point) / (pointDistance(point, steady[index]) || 1));
    return { ...point, ...mixPoints(point, steady[index], part) };
  });
}
