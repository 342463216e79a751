import type { Point } from "../../design/records/index.ts";
import type { LatticeRing } from "./contours.ts";

/** Radians: points along which the line bends less altogether carry nothing. */
const straightBend = 0.02;

/** Pixels: closer points say the same twice. */
const spacing = 1.25;

/** What soft edges tell of the way between the pixels. */
export interface SoftEdges {
  readonly width: number;
  readonly height: number;
  /**
   * How far the true edge lies inside the pixel at `inside` (above 0) or in its neighbour `outside` (below 0), in
   * parts of a pixel.
   */
  shift(inside: number, outside: number): number;
}

/** A ring of pixel steps as a smooth line. `smooth` from 0 to 100 is up to three passes over its points. */
export function smoothTraceRing(ring: LatticeRing, smooth: number, edges?: SoftEdges): Point[] {
  const count = ring.length / 2;
  let xs = new Float64Array(count);
  let ys = new Float64Array(count);
  for (let index = 0; index < count; index++) {
    const next = index + 1 < count ? index + 1 : 0;
    const [x, y] = [ring[2 * index], ring[2 * index + 1]];
    const [dx, dy] = [ring[2 * next] - x, ring[2 * next + 1] - y];
    const offset = edges ? stepShift(edges, x, y, dx, dy) : 0;
    // The middles of the steps already cut the corners of the pixels. Inside lies to the right of the way.
    xs[index] = x + dx / 2 - dy * offset;
    ys[index] = y + dy / 2 + dx * offset;
  }
  for (let pass = Math.round(smooth / 34); pass > 0; pass--) {
    xs = smoothed(xs);
    ys = smoothed(ys);
  }
  // A speck has no points to spare.
  return count < 16 ? Array.from(xs, (x, index) => ({ x, y: ys[index] })) : bendingPoints(xs, ys);
}

function stepShift(
  { width, height, shift }: SoftEdges,
  x: number,
  y: number,
  dx: number,
  dy: number,
): number {
  const onBorder = dy === 0 ? y === 0 || y === height : x === 0 || x === width;
  if (onBorder) return 0;
  const column = dx < 0 || dy > 0 ? x - 1 : x;
  const row = dx < 0 || dy < 0 ? y - 1 : y;
  const inside = row * width + column;
  return shift(inside, inside - dx * width + dy);
}

function smoothed(values: Float64Array<ArrayBuffer>): Float64Array<ArrayBuffer> {
  const count = values.length;
  const next = new Float64Array(count);
  for (let index = 0; index < count; index++) {
    const before = values[index > 0 ? index - 1 : count - 1];
    const after = values[index + 1 < count ? index + 1 : 0];
    next[index] = (before + 2 * values[index] + after) / 4;
  }
  return next;
}

function bendingPoints(xs: Float64Array, ys: Float64Array): Point[] {
  const count = xs.length;
  const points: Point[] = [];
  /** The latest point left out: kept after all when a straight side begins there, or that would tilt */
  let skipped: Point | null = null;
  let bend = 0;
  for (let index = 0; index < count; index++) {
    const [x, y] = [xs[index], ys[index]];
    const before = index > 0 ? index - 1 : count - 1;
    const after = index + 1 < count ? index + 1 : 0;
    const [ax, ay, bx, by] = [x - xs[before], y - ys[before], xs[after] - x, ys[after] - y];
    const along = ax * bx + ay * by;
    // For small turns the sine is the angle.
    bend += (ax * by - ay * bx) / (along || 1);
    if (along > 0 && Math.abs(bend) <= straightBend) continue;
    bend = 0;
    const point = { x, y };
    if (skipped && isFar(skipped, point)) points.push(skipped);
    const last = points[points.length - 1];
    skipped = last && !isFar(last, point) ? point : null;
    if (!skipped) points.push(point);
  }
  return skipped ? [...points, skipped] : points;
}

const isFar = (a: Point, b: Point): boolean => (a.x - b.x) ** 2 + (a.y - b.y) ** 2 > spacing ** 2;
