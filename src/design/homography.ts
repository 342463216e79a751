import type { Point } from "./records/index.ts";

/** A 3 by 3 matrix by rows */
export type Homography = readonly [
  ...[number, number, number],
  ...[number, number, number],
  ...[number, number, number],
];

/** The images of (0, 0), (1, 0), (1, 1), (0, 1): top-left, top-right, bottom-right, bottom-left. */
export type Quad = readonly [Point, Point, Point, Point];

/** The corners of a layer, which are kept in percent of its box, in a box of this size */
export const quadIn = (corners: readonly Point[], w: number, h: number): Quad =>
  corners.map(({ x, y }) => ({ x: (x / 100) * w, y: (y / 100) * h })) as unknown as Quad;

/** How large a picture is that lies in four corners, by their mean sides */
export function quadSize([a, b, c, d]: Quad): { width: number; height: number } {
  const length = (from: Point, to: Point) => Math.hypot(to.x - from.x, to.y - from.y);
  return { width: (length(a, b) + length(d, c)) / 2, height: (length(a, d) + length(b, c)) / 2 };
}

/** Maps the unit square onto four corners in perspective. */
export function quadHomography([a, b, c, d]: Quad): Homography {
  const dx1 = b.x - c.x;
  const dx2 = d.x - c.x;
  const dy1 = b.y - c.y;
  const dy2 = d.y - c.y;
  const sx = a.x - b.x + c.x - d.x;
  const sy = a.y - b.y + c.y - d.y;
  const determinant = dx1 * dy2 - dx2 * dy1;
  const g = determinant === 0 ? 0 : (sx * dy2 - dx2 * sy) / determinant;
  const h = determinant === 0 ? 0 : (dx1 * sy - sx * dy1) / determinant;
  return [
    b.x - a.x + g * b.x,
    d.x - a.x + h * d.x,
    a.x,
    b.y - a.y + g * b.y,
    d.y - a.y + h * d.y,
    a.y,
    g,
    h,
    1,
  ];
}

/** Leads from places among the four corners back into the unit square; null when they lie in a line. */
export function inverseHomography(quad: Quad): Homography | null {
  const [a, b, c, d, e, f, g, h, i] = quadHomography(quad);
  const determinant = a * (e * i - f * h) - b * (d * i - f * g) + c * (d * h - e * g);
  if (!(Math.abs(determinant) > 1e-12)) return null;
  const rows = [
    ...[e * i - f * h, c * h - b * i, b * f - c * e],
    ...[f * g - d * i, a * i - c * g, c * d - a * f],
    ...[d * h - e * g, b * g - a * h, a * e - b * d],
  ].map((value) => value / determinant);
  return rows as unknown as Homography;
}

export function applyHomography(matrix: Homography, u: number, v: number): Point {
  const w = matrix[6] * u + matrix[7] * v + matrix[8];
  return {
    x: (matrix[0] * u + matrix[1] * v + matrix[2]) / w,
    y: (matrix[3] * u + matrix[4] * v + matrix[5]) / w,
  };
}
