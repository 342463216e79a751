import type { Point } from "../design/records/index.ts";
import type { DecodedPicture } from "../store/pictures.ts";
import { pictureSize } from "./canvas.ts";

/** Corners in the order top-left, top-right, bottom-right, bottom-left of what is mapped. */
export type Quad = readonly [Point, Point, Point, Point];

/** A row-major 3 by 3 matrix that maps the unit square onto a quad. */
export type Homography = readonly number[];

export function quadHomography([p0, p1, p2, p3]: Quad): Homography {
  const dx1 = p1.x - p2.x;
  const dx2 = p3.x - p2.x;
  const dy1 = p1.y - p2.y;
  const dy2 = p3.y - p2.y;
  const sx = p0.x - p1.x + p2.x - p3.x;
  const sy = p0.y - p1.y + p2.y - p3.y;
  const det = dx1 * dy2 - dx2 * dy1;
  const g = det ? (sx * dy2 - dx2 * sy) / det : 0;
  const h = det ? (dx1 * sy - sx * dy1) / det : 0;
  return [
    p1.x - p0.x + g * p1.x,
    p3.x - p0.x + h * p3.x,
    p0.x,
    p1.y - p0.y + g * p1.y,
    p3.y - p0.y + h * p3.y,
    p0.y,
    g,
    h,
    1,
  ];
}

export function applyHomography(m: Homography, u: number, v: number): Point {
  const w = m[6]! * u + m[7]! * v + m[8]!;
  return { x: (m[0]! * u + m[1]! * v + m[2]!) / w, y: (m[3]! * u + m[4]! * v + m[5]!) / w };
}

/** Draws the part of a picture inside the source triangle onto the target triangle. */
export function drawImageTriangle(
  context: CanvasRenderingContext2D,
  picture: DecodedPicture,
  [s0, s1, s2]: readonly [Point, Point, Point],
  target: readonly [Point, Point, Point],
): void {
  const area = (s1.x - s0.x) * (s2.y - s0.y) - (s2.x - s0.x) * (s1.y - s0.y);
  if (!area) return;
  const [t0, t1, t2] = target;
  const along = (d1: number, d2: number) => (d1 * (s2.y - s0.y) - d2 * (s1.y - s0.y)) / area;
  const down = (d1: number, d2: number) => (d2 * (s1.x - s0.x) - d1 * (s2.x - s0.x)) / area;
  const a = along(t1.x - t0.x, t2.x - t0.x);
  const b = along(t1.y - t0.y, t2.y - t0.y);
  const c = down(t1.x - t0.x, t2.x - t0.x);
  const d = down(t1.y - t0.y, t2.y - t0.y);
  const centre = { x: (t0.x + t1.x + t2.x) / 3, y: (t0.y + t1.y + t2.y) / 3 };
  context.save();
  context.beginPath();
  // Grown a little, or the page shows through between neighbours.
  for (const { x, y } of target) context.lineTo(x + (x - centre.x) * 0.02, y + (y - centre.y) * 0.02);
  context.closePath();
  context.clip();
  context.transform(a, b, c, d, t0.x - a * s0.x - c * s0.y, t0.y - b * s0.x - d * s0.y);
  context.drawImage(picture, 0, 0);
  context.restore();
}

/** Warps a whole picture into four corners, in perspective, by `mesh` × `mesh` cells. */
export function drawImageInQuad(
  context: CanvasRenderingContext2D,
  picture: DecodedPicture,
  quad: Quad,
  mesh = 18,
): void {
  const { w, h } = pictureSize(picture);
  if (!w || !h) return;
  const map = quadHomography(quad);
  const corner = (column: number, row: number) => {
    const u = column / mesh;
    const v = row / mesh;
    return { from: { x: u * w, y: v * h }, to: applyHomography(map, u, v) };
  };
  for (let row = 0; row < mesh; row++) {
    for (let column = 0; column < mesh; column++) {
      const a = corner(column, row);
      const b = corner(column + 1, row);
      const c = corner(column + 1, row + 1);
      const d = corner(column, row + 1);
      drawImageTriangle(context, picture, [a.from, b.from, c.from], [a.to, b.to, c.to]);
      drawImageTriangle(context, picture, [a.from, c.from, d.from], [a.to, c.to, d.to]);
    }
  }
}
