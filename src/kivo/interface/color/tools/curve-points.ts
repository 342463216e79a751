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

/** The ends of a curve that doesn't go round keep their place along the axis. */
export const isFixed = (points: CurvePoints, index: number, periodic: boolean): boolean =>
  !periodic && (index === 0 || index === points.length - 1);

export function movePoint(
  points: CurvePoints,
  index: number,
  [x, y]: readonly [number, number],
  periodic: boolean,
): CurvePoints {
  const least = index > 0 ? points[index - 1]![0] + apart : 0;
  const most = index < points.length - 1 ? points[index + 1]![0] - apart : 1;
  const along = isFixed(points, index, periodic) ? points[index]![0] : clamp(x, least, most);
  return points.with(index, [along, clamp(y, 0, 1)]);
}

export const removePoint = (points: CurvePoints, index: number, periodic: boolean): CurvePoints =>
  isFixed(points, index, periodic) || points.length === 1 ? points : points.toSpliced(index, 1);
