/*
 * Turns the points of a tone curve into byte lookup tables. Points are first put in rising order,
 * then given tangents that keep the curve from overshooting, and then joined by cubic pieces. The
 * shared curve and a channel's own are folded into one table, and null stands for no change
 * throughout.
 */
import type { Curves, Point } from "../../design/records/index.ts";

/** The 256 output bytes of a tone curve through the points, or null when it changes nothing. */
export function curveTable(points: readonly Point[] | undefined): Uint8ClampedArray | null {
  const kept = risingPoints(points ?? []);
  if (kept.length < 2 || kept.every(({ x, y }) => Math.abs(x - y) < 0.5)) return null;
  const tangents = monotoneTangents(kept);
  const table = new Uint8ClampedArray(256);
  let k = 0;
  for (let i = 0; i < 256; i++) {
    // `k` only moves forward because `i` rises, and stops at the last pair so that `k + 1` exists.
    while (k < kept.length - 2 && i > kept[k + 1].x) k++;
    const [from, to] = [kept[k], kept[k + 1]];
    if (i <= from.x) table[i] = from.y;
    else if (i >= to.x) table[i] = to.y;
    else {
      const width = to.x - from.x;
      const t = (i - from.x) / width;
      const u = 1 - t;
      // A cubic Hermite piece. From (0, 0) to (100, 200) both tangents are 2, so at 50 it gives 25
      // + 100 - 25 = 100. The clamped array rounds the result.
      table[i] =
        u * u * (1 + 2 * t) * from.y +
        u * u * t * width * tangents[k] +
        t * t * (3 - 2 * t) * to.y -
        t * t * u * width * tangents[k + 1];
    }
  }
  return table;
}

/** The curve of all channels followed by each channel's own, as one table for red, green and blue. */
export function joinedCurves(curves: Curves | undefined): readonly Uint8ClampedArray[] | null {
  const all = curveTable(curves?.rgb);
  const own = [curveTable(curves?.r), curveTable(curves?.g), curveTable(curves?.b)];
  if (!all && !own.some(Boolean)) return null;
  return own.map((table) =>
    Uint8ClampedArray.from({ length: 256 }, (_, i) => {
      // The shared curve comes first: if it turns 100 into 120, the channel's table is read at
      // 120.
      const value = all ? all[i] : i;
      return table ? table[value] : value;
    }),
  );
}

/**
 * Sorts a copy and keeps the first of points with equal x, since a repeated x would make a slope
 * divide by zero.
 */
function risingPoints(points: readonly Point[]): Point[] {
  const kept: Point[] = [];
  for (const point of [...points].sort((a, b) => a.x - b.x))
    if (!kept.length || point.x > kept.at(-1)!.x) kept.push(point);
  return kept;
}

function monotoneTangents(points: readonly Point[]): number[] {
  const slopes = points.slice(1).map(({ x, y }, i) => (y - points[i].y) / (x - points[i].x));
  const tangents = points.map((_, i) => {
    const [before, after] = [slopes[i - 1], slopes[i]];
    if (before === undefined) return after!;
    if (after === undefined) return before;
    // Where the slope changes sign the tangent is flat, so a peak stays at its point.
    return before * after <= 0 ? 0 : (before + after) / 2;
  });
  slopes.forEach((slope, k) => {
    if (slope === 0) {
      tangents[k] = tangents[k + 1] = 0;
      return;
    }
    // Tangents too steep for their segment are shortened together to a length of 3, which keeps
    // the piece monotone.
    const length = Math.hypot(tangents[k] / slope, tangents[k + 1] / slope);
    if (length > 3) {
      tangents[k] *= 3 / length;
      tangents[k + 1] *= 3 / length;
    }
  });
  return tangents;
}
