import { clamp } from "../base/maths.ts";
import { pointDistance } from "./points.ts";
import type { Point, VectorPath } from "./records/index.ts";
import {
  contourSegments,
  cubicPoint,
  flattenContour,
  isStraightSegment,
  mixPoints,
  segmentCurve,
} from "./vector-path.ts";

export interface LengthTable {
  /** Pixels of the box; a closed contour repeats its first point at the end */
  readonly pts: readonly Point[];
  /** Running length at each point */
  readonly lens: readonly number[];
  /** 1 for a contour without length */
  readonly total: number;
  readonly closed: boolean;
}

export function pathLengthTables(path: VectorPath, width: number, height: number): LengthTable[] {
  return path.contours.map((contour) => {
    const pts = flattenContour(contour).map((point) => ({
      x: (point.x / 100) * width,
      y: (point.y / 100) * height,
    }));
    if (contour.closed && pts.length) pts.push(pts[0]);
    let length = 0;
    const lens = pts.map((point, place) => {
      if (place > 0) length += Math.hypot(point.x - pts[place - 1].x, point.y - pts[place - 1].y);
      return length;
    });
    return { pts, lens, total: length || 1, closed: contour.closed };
  });
}

/** At a fraction of the first contour's length, in pixels of a box of that size; beyond 0 to 1 the ends run on. */
export function pointAtFraction(
  path: VectorPath,
  t: number,
  width: number,
  height: number,
): { p: Point; normal: Point } | null {
  const [table] = pathLengthTables(path, width, height);
  if (!table || table.pts.length < 2) return null;
  const { pts, lens, total } = table;
  const reach = t * total;
  const found = lens.findIndex((length, place) => place > 0 && length >= reach);
  const place = found < 0 ? pts.length - 1 : found;
  const [from, to] = [pts[place - 1], pts[place]];
  const step = lens[place] - lens[place - 1] || 1;
  return {
    p: mixPoints(from, to, (reach - lens[place - 1]) / step),
    normal: { x: -(to.y - from.y) / step, y: (to.x - from.x) / step },
  };
}

/** The nearest spot on the first contour: its fraction of the length and its distance in pixels of the box. */
export function nearestPathPoint(
  path: VectorPath,
  percent: Point,
  width: number,
  height: number,
): { t: number; d: number } {
  const point = { x: (percent.x / 100) * width, y: (percent.y / 100) * height };
  const [table] = pathLengthTables(path, width, height);
  let nearest = { t: 0, d: Infinity };
  if (!table) return nearest;
  const { pts, lens, total } = table;
  for (let place = 1; place < pts.length; place++) {
    const [from, to] = [pts[place - 1], pts[place]];
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    const square = dx * dx + dy * dy;
    const along = square ? clamp(((point.x - from.x) * dx + (point.y - from.y) * dy) / square, 0, 1) : 0;
    const d = Math.hypot(from.x + dx * along - point.x, from.y + dy * along - point.y);
    if (d < nearest.d) nearest = { t: (lens[place - 1] + along * Math.sqrt(square)) / total, d };
  }
  return nearest;
}

export interface SegmentHit {
  readonly contour: number;
  readonly segment: number;
  readonly t: number;
  /** In the path's own units */
  readonly distance: number;
  readonly at: Point;
}

const samples = 40;

/** Between two samples of a long line there is room for many clicks: from the nearest one it goes on in ever shorter steps. */
const closings = 16;

export function nearestPathSegment(path: VectorPath, point: Point): SegmentHit | null {
  let nearest: SegmentHit | null = null;
  let placeAt = (_t: number): Point => point;
  path.contours.forEach((contour, place) => {
    contourSegments(contour).forEach(([start, end], segment) => {
      const curve = isStraightSegment(start, end) ? null : segmentCurve(start, end);
      const along = (t: number) => (curve ? cubicPoint(curve, t) : mixPoints(start, end, t));
      for (let sample = 0; sample <= samples; sample++) {
        const t = sample / samples;
        const at = along(t);
        const distance = pointDistance(at, point);
        if (nearest && distance >= nearest.distance) continue;
        nearest = { contour: place, segment, t, distance, at };
        placeAt = along;
      }
    });
  });
  return nearest && closedInOn(nearest, placeAt, point);
}

function closedInOn(sample: SegmentHit, placeAt: (t: number) => Point, point: Point): SegmentHit {
  let nearest = sample;
  for (let step = 0.5 / samples, round = 0; round < closings; round++, step /= 2) {
    const { t: middle } = nearest;
    for (const t of [clamp(middle - step, 0, 1), clamp(middle + step, 0, 1)]) {
      const at = placeAt(t);
      const distance = pointDistance(at, point);
      if (distance < nearest.distance) nearest = { ...nearest, t, distance, at };
    }
  }
  return nearest;
}
