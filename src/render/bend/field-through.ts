import { clamp } from "../../base/maths.ts";
import type { Point, Rect } from "../../design/records/index.ts";
import type { BendField } from "./bend.ts";

interface Forward {
  /** Where a place of the picture goes, both in cells of the field */
  readonly map: (place: Point) => Point;
  /** Pieces into which the picture is cut along its longer side; within each the way is even. */
  readonly count: number;
  /** 1 for each cell where the picture can be seen: what is clear never covers what isn't. */
  readonly shows?: Uint8Array;
  /** What of the picture is moved, in cells; the rest of it is gone. All of it without one. */
  readonly area?: Rect;
}

/** Of a cell that nothing has moved to: far beyond the picture, where there is nothing to see */
const nowhere = -1e6;
const tolerance = 1e-6;

/** The columns and rows of a mesh over a picture, so many along its longer side */
export const meshSize = (w: number, h: number, count: number): { columns: number; rows: number } => ({
  columns: Math.max(4, Math.round(w >= h ? count : (count * w) / h)),
  rows: Math.max(4, Math.round(h > w ? count : (count * h) / w)),
});

/** Turns a map that says where things go into a field that says where they come from. */
export function fieldThrough(
  w: number,
  h: number,
  { map, count, shows, area = { x: 0, y: 0, w, h } }: Forward,
): BendField {
  const { columns, rows } = meshSize(area.w, area.h, count);
  const dx = new Float32Array(w * h).fill(nowhere);
  const dy = new Float32Array(w * h).fill(nowhere);
  const ranks = new Uint8Array(w * h);
  // A ring of pieces around the picture tells where its edge lies between two cells.
  const across = columns + 3;
  const from: Point[] = [];
  for (let row = -1; row <= rows + 1; row++)
    for (let column = -1; column <= columns + 1; column++)
      from.push({ x: area.x + (column / columns) * area.w, y: area.y + (row / rows) * area.h });
  const to = from.map(map);

  const rankOf = (x: number, y: number): number =>
    !shows || shows[clamp(Math.round(y), 0, h - 1) * w + clamp(Math.round(x), 0, w - 1)] ? 3 : 2;

  function triangle(corners: readonly [number, number, number], within: boolean): void {
    const [a, b, c] = corners.map((corner) => to[corner]);
    const [p, q, r] = corners.map((corner) => from[corner]);
    const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (Math.abs(area) < 1e-9) return;
    const right = Math.min(w - 1, Math.floor(Math.max(a.x, b.x, c.x) + tolerance));
    const bottom = Math.min(h - 1, Math.floor(Math.max(a.y, b.y, c.y) + tolerance));
    for (let y = Math.max(0, Math.ceil(Math.min(a.y, b.y, c.y) - tolerance)); y <= bottom; y++)
      for (let x = Math.max(0, Math.ceil(Math.min(a.x, b.x, c.x) - tolerance)); x <= right; x++) {
        const u = ((x - a.x) * (c.y - a.y) - (c.x - a.x) * (y - a.y)) / area;
        const v = ((b.x - a.x) * (y - a.y) - (x - a.x) * (b.y - a.y)) / area;
        if (u < -tolerance || v < -tolerance || u + v > 1 + tolerance) continue;
        const sourceX = p.x + (q.x - p.x) * u + (r.x - p.x) * v;
        const sourceY = p.y + (q.y - p.y) * u + (r.y - p.y) * v;
        const rank = within ? rankOf(sourceX, sourceY) : 1;
        const place = y * w + x;
        if (rank < ranks[place]) continue;
        ranks[place] = rank;
        dx[place] = sourceX - x;
        dy[place] = sourceY - y;
      }
  }

  for (const within of [false, true])
    for (let row = 0; row < rows + 2; row++)
      for (let column = 0; column < columns + 2; column++) {
        const inner = row > 0 && row <= rows && column > 0 && column <= columns;
        if (inner !== within) continue;
        const start = row * across + column;
        triangle([start, start + 1, start + across + 1], within);
        triangle([start, start + across + 1, start + across], within);
      }
  return { w, h, dx, dy, open: true };
}
