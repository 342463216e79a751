import { pointDistance, vecAdd, vecNormalize, vecScale, vecSub } from "../points.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { circlePolygon } from "../polygons.ts";
import type { Point, Polygon, PolygonSet } from "../records/index.ts";

/** Board pixels; pressure 0 to 1 */
export interface StrokePoint extends Point {
  readonly pressure?: number;
}

interface Dab extends Point {
  readonly radius: number;
}

/** The area that a round brush covers on its way. */
export function strokeOutline(
  points: readonly StrokePoint[],
  radius: number,
  usePressure = true,
): PolygonSet {
  const dabs = spreadPoints(points, radius / 4).map(
    ({ x, y, pressure = 0.5 }): Dab => ({
      ...{ x, y },
      radius: usePressure ? Math.max(0.5, radius * (0.35 + 1.3 * Math.min(1, pressure))) : radius,
    }),
  );
  const bridges = dabs.slice(1).flatMap((dab, index) => bridge(dabs[index], dab));
  return dabs.length ? polygonBooleanOps.union([...dabs.map(circle), ...bridges]) : [];
}

/** The first, the last, and between them only points that bring the stroke on. */
function spreadPoints(points: readonly StrokePoint[], distance: number): StrokePoint[] {
  const kept = points.slice(0, 1);
  for (const point of points.slice(1, -1)) {
    if (pointDistance(point, kept[kept.length - 1]) >= distance) kept.push(point);
  }
  return points.length > 1 ? [...kept, points[points.length - 1]] : kept;
}

/** Sides enough that no corner of them is seen, however large the brush. */
const circle = (dab: Dab): Polygon =>
  circlePolygon(dab, dab.radius, Math.max(18, Math.ceil(7 * Math.sqrt(dab.radius))));

/** What lies between two dabs: from each one's width to the other's. */
function bridge(from: Dab, to: Dab): PolygonSet {
  const way = vecSub(to, from);
  if (Math.hypot(way.x, way.y) <= 0.01) return [];
  const across = vecNormalize({ x: -way.y, y: way.x });
  const corners = [
    vecAdd(from, vecScale(across, from.radius)),
    vecAdd(to, vecScale(across, to.radius)),
    vecAdd(to, vecScale(across, -to.radius)),
    vecAdd(from, vecScale(across, -from.radius)),
  ].map(({ x, y }) => [x, y] as const);
  return [[[...corners, corners[0]]]];
}
