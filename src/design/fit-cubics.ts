import { clamp } from "../base/maths.ts";
import { pointDistance, vecAdd, vecDot, vecLength, vecNormalize, vecScale, vecSub } from "./points.ts";
import type { Point } from "./records/index.ts";
import { type CubicCurve, cubicPoint } from "./vector-path.ts";

/**
 * Curves that run along the points within the tolerance, few rather than many, each smooth into the next
 * (least squares, after Schneider). The end directions are unit vectors that point into the line.
 */
export function fitCubics(
  points: readonly Point[],
  startDirection: Point,
  endDirection: Point,
  tolerance: number,
): CubicCurve[] {
  const curves: CubicCurve[] = [];
  const last = points.length - 1;
  const open = [{ from: 0, to: last, start: startDirection, end: endDirection }];
  for (let span = open.pop(); span; span = open.pop()) {
    const { from, to, start, end } = span;
    const attempt = fitOne(points, from, to, start, end, tolerance);
    if (attempt.error <= tolerance || to - from < 2) {
      curves.push(attempt.curve);
      continue;
    }
    const middle = attempt.worst;
    const direction = directionAt(points, middle, from, to, 2 * tolerance);
    // The stack gives the first half back first, so the curves come in order.
    open.push({ from: middle, to, start: direction, end });
    open.push({ from, to: middle, start, end: vecScale(direction, -1) });
  }
  return curves;
}

/** Which way the line runs at a point, measured over some distance to both sides so that noise evens out. */
function directionAt(
  points: readonly Point[],
  place: number,
  from: number,
  to: number,
  reach: number,
): Point {
  let before = place - 1;
  let after = place + 1;
  while (before > from && pointDistance(points[before], points[place]) < reach) before--;
  while (after < to && pointDistance(points[after], points[place]) < reach) after++;
  const back = vecSub(points[place], points[before]);
  const ahead = vecSub(points[after], points[place]);
  const [short, long] = [vecLength(back), vecLength(ahead)];
  // The direction of the circle through the three points, however far apart they lie
  const mixed = vecAdd(vecScale(vecNormalize(back), long), vecScale(vecNormalize(ahead), short));
  return vecNormalize(vecLength(mixed) > 1e-9 ? mixed : ahead);
}

interface Attempt {
  readonly curve: CubicCurve;
  readonly error: number;
  /** The point farthest from the curve */
  readonly worst: number;
}

function fitOne(
  points: readonly Point[],
  from: number,
  to: number,
  start: Point,
  end: Point,
  tolerance: number,
): Attempt {
  const first = points[from];
  const last = points[to];
  if (to - from < 2) {
    const third = pointDistance(first, last) / 3;
    const curve = [
      first,
      vecAdd(first, vecScale(start, third)),
      vecAdd(last, vecScale(end, third)),
      last,
    ] as const;
    return { curve, error: 0, worst: from };
  }
  const { places, way } = chordPlaces(points, from, to);
  let best: Attempt | null = null;
  for (let round = 0; round < 6; round++) {
    const curve = leastSquares(points, from, to, places, way, start, end);
    const attempt = measure(points, from, to, places, curve);
    if (!best || attempt.error < best.error) best = attempt;
    // Far off, better places on the curve don't help any more.
    if (attempt.error <= tolerance || attempt.error > 6 * tolerance) break;
    for (let index = from + 1; index < to; index++) {
      places[index - from] = nearerPlace(curve, points[index], places[index - from]);
    }
  }
  return best!;
}

/** How far along the way each point lies, 0 to 1, and the length of the way. */
function chordPlaces(
  points: readonly Point[],
  from: number,
  to: number,
): { places: Float64Array; way: number } {
  const places = new Float64Array(to - from + 1);
  for (let index = from + 1; index <= to; index++) {
    places[index - from] = places[index - from - 1] + pointDistance(points[index - 1], points[index]);
  }
  const way = places[to - from] || 1;
  for (let index = 0; index < places.length; index++) places[index] /= way;
  return { places, way };
}

/** The lengths of the two handles that bring the curve nearest to the points. */
function leastSquares(
  points: readonly Point[],
  from: number,
  to: number,
  places: Float64Array,
  way: number,
  start: Point,
  end: Point,
): CubicCurve {
  const first = points[from];
  const last = points[to];
  let [c00, c01, c11, x0, x1] = [0, 0, 0, 0, 0];
  const between = vecDot(start, end);
  for (let index = from; index <= to; index++) {
    const t = places[index - from];
    const s = 1 - t;
    const [b0, b1, b2, b3] = [s * s * s, 3 * s * s * t, 3 * s * t * t, t * t * t];
    const rest = {
      x: points[index].x - first.x * (b0 + b1) - last.x * (b2 + b3),
      y: points[index].y - first.y * (b0 + b1) - last.y * (b2 + b3),
    };
    c00 += b1 * b1;
    c01 += b1 * b2 * between;
    c11 += b2 * b2;
    x0 += b1 * vecDot(start, rest);
    x1 += b2 * vecDot(end, rest);
  }
  const determinant = c00 * c11 - c01 * c01;
  const length = pointDistance(first, last);
  let a = determinant ? (x0 * c11 - x1 * c01) / determinant : 0;
  let b = determinant ? (c00 * x1 - c01 * x0) / determinant : 0;
  // Handles that turn back, vanish or run away make loops and cusps.
  const isSound = (handle: number) => handle > length * 0.01 && handle < way;
  if (!isSound(a) || !isSound(b)) a = b = length / 3;
  return [first, vecAdd(first, vecScale(start, a)), vecAdd(last, vecScale(end, b)), last];
}

function measure(
  points: readonly Point[],
  from: number,
  to: number,
  places: Float64Array,
  curve: CubicCurve,
): Attempt {
  let error = 0;
  let worst = (from + to) >> 1;
  for (let index = from + 1; index < to; index++) {
    const distance = pointDistance(cubicPoint(curve, places[index - from]), points[index]);
    if (distance <= error) continue;
    error = distance;
    worst = index;
  }
  return { curve, error, worst };
}

/** One step of Newton's towards the place on the curve that lies nearest to the point. */
function nearerPlace(curve: CubicCurve, point: Point, t: number): number {
  const [a, b, c, d] = curve;
  const s = 1 - t;
  const off = vecSub(cubicPoint(curve, t), point);
  const slope = (axis: "x" | "y") =>
    3 * (s * s * (b[axis] - a[axis]) + 2 * s * t * (c[axis] - b[axis]) + t * t * (d[axis] - c[axis]));
  const bend = (axis: "x" | "y") =>
    6 * (s * (c[axis] - 2 * b[axis] + a[axis]) + t * (d[axis] - 2 * c[axis] + b[axis]));
  const [dx, dy] = [slope("x"), slope("y")];
  const denominator = dx * dx + dy * dy + off.x * bend("x") + off.y * bend("y");
  if (Math.abs(denominator) < 1e-12) return t;
  return clamp(t - (off.x * dx + off.y * dy) / denominator, 0, 1);
}
