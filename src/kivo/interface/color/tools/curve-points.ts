import { clamp } from "../../../../base/maths.ts";
import { evalCurve } from "../../../engine/looks/grade/curves.ts";
import type { CurvePoints } from "../../../model/records/grade.ts";

/** Two points come no closer along the axis. */
const apart = 0.005;

export const byPlace = (points: CurvePoints): CurvePoints => points.toSorted((a, b) => a[0] - b[0]);

/** The curve with a point more, which lies on it and so changes nothing; or with one that is there already. */
export function withPointAt(
  points: CurvePoints,
  x: number,
  periodic: boolean,
): { readonly points: CurvePoints; readonly index: number } {
  const near = points.findIndex(([other]) => Math.abs(other - x) < apart);
  if (near >= 0) return { points, index: near };
  const point = [x, clamp(evalCurve(points, x, periodic), 0, 1)] as const;
  const next = byPlace([...points, point]);
  return { points: next, index: next.indexOf(point) };
}

const isEnd = (points: CurvePoints, index: number): boolean => index === 0 || index === points.length - 1;

/** Red lies at both ends of a curve that goes round: two points there are one, seen twice. */
const isSeam = (points: CurvePoints, index: number, periodic: boolean): boolean =>
  periodic && points.length > 1 && isEnd(points, index) && points[0]![0] === 0 && points.at(-1)![0] === 1;

export function movePoint(
  points: CurvePoints,
  index: number,
  [x, y]: readonly [number, number],
  periodic: boolean,
): CurvePoints {
  const high = clamp(y, 0, 1);
  // Two heights there would draw a hard edge through all that is red.
  if (isSeam(points, index, periodic)) return points.with(0, [0, high]).with(-1, [1, high]);
  if (!periodic && isEnd(points, index)) return points.with(index, [points[index]![0], high]);
  const least = index > 0 ? points[index - 1]![0] + apart : 0;
  const most = index < points.length - 1 ? points[index + 1]![0] - apart : 1;
  return points.with(index, [clamp(x, least, most), high]);
}

/** The ends of a curve that doesn't go round stay. */
export const removePoint = (points: CurvePoints, index: number, periodic: boolean): CurvePoints =>
  (!periodic && isEnd(points, index)) || points.length === 1 ? points : points.toSpliced(index, 1);
