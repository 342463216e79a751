import type { Point, Rect } from "../../design/records/index.ts";
import type { BendField } from "./bend.ts";

/** From where on and until where in a row a share that begins so and grows by a step isn't negative */
const from = (start: number, step: number): number =>
  step > 0 ? (-tolerance - start) / step : step === 0 && start < -tolerance ? Infinity : 0;
const until = (start: number, step: number): number => (step < 0 ? (-tolerance - start) / step : Infinity);

interface Forward {
  /** Where a place of the picture goes, both in cells of the field */
  readonly map: (place: Point) => Point;
  /** Pieces into which the picture is cut along its longer side; within each the way is even. */
  readonly count: number;
  /** 1 for each cell where the picture can be seen: what is clear never covers what isn't. */
  readonly shows?: Uint8Array;
  /** What of the picture is moved, in cells; the rest of it is gone. All of it without one. */
  readonly area?: Rect;
  /** A field of that size that is needed no more: fresh memory takes longer than the rest. */
  readonly into?: BendField | undefined;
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
  { map, count, shows, area = { x: 0, y: 0, w, h }, into }: Forward,
): BendField {
  const { columns, rows } = meshSize(area.w, area.h, count);
  const dx = (into?.dx ?? new Float32Array(w * h)).fill(nowhere);
  const dy = (into?.dy ?? new Float32Array(w * h)).fill(nowhere);
  const ranks = new Uint8Array(w * h);
  // A ring of pieces around the picture tells where its edge lies between two cells.
  const across = columns + 3;
  const corners: Point[] = [];
  for (let row = -1; row <= rows + 1; row++)
    for (let column = -1; column <= columns + 1; column++)
      corners.push({ x: area.x + (column / columns) * area.w, y: area.y + (row / rows) * area.h });
  const to = corners.map(map);

  const nearest = (place: number, count: number): number =>
    Math.max(0, Math.min(count - 1, Math.trunc(place + 0.5)));
  const rankOf = (x: number, y: number): number =>
    !shows || shows[nearest(y, h) * w + nearest(x, w)] ? 3 : 2;

  function triangle(places: readonly [number, number, number], within: boolean): void {
    const [a, b, c] = places.map((place) => to[place]);
    const [p, q, r] = places.map((place) => corners[place]);
    const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (Math.abs(area) < 1e-9) return;
    const top = Math.max(0, Math.ceil(Math.min(a.y, b.y, c.y) - tolerance));
    const bottom = Math.min(h - 1, Math.floor(Math.max(a.y, b.y, c.y) + tolerance));
    // How much of the ways from the first corner to the other two leads to a place, for each step across and down
    const [uAcross, uDown] = [(c.y - a.y) / area, (a.x - c.x) / area];
    const [vAcross, vDown] = [(a.y - b.y) / area, (b.x - a.x) / area];
    const tAcross = -uAcross - vAcross;
    const [qx, qy, rx, ry] = [q.x - p.x, q.y - p.y, r.x - p.x, r.y - p.y];
    for (let y = top; y <= bottom; y++) {
      const u0 = (y - a.y) * uDown - a.x * uAcross;
      const v0 = (y - a.y) * vDown - a.x * vAcross;
      const t0 = 1 - u0 - v0;
      const left = Math.ceil(Math.max(0, from(u0, uAcross), from(v0, vAcross), from(t0, tAcross)));
      const right = Math.floor(Math.min(w - 1, until(u0, uAcross), until(v0, vAcross), until(t0, tAcross)));
      for (let x = left, place = y * w + left; x <= right; x++, place++) {
        const u = u0 + x * uAcross;
        const v = v0 + x * vAcross;
        const sourceX = p.x + qx * u + rx * v;
        const sourceY = p.y + qy * u + ry * v;
        const rank = within ? rankOf(sourceX, sourceY) : 1;
        if (rank < ranks[place]) continue;
        ranks[place] = rank;
        dx[place] = sourceX - x;
        dy[place] = sourceY - y;
      }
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
