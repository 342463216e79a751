/** Distance in a plane without any set pixel. */
export const nowhere = 1e10;

/**
 * For every pixel the exact distance to the nearest set one, 0 on those themselves. Distances beyond `limit` may
 * come out larger than they are, which saves most of the work.
 */
export function distanceTransform(
  mask: ArrayLike<number>,
  w: number,
  h: number,
  limit = Number.POSITIVE_INFINITY,
): Float32Array {
  const seeds = new Float32Array(w * h);
  for (let i = 0; i < seeds.length; i++) if (!mask[i]) seeds[i] = nowhere;
  return spreadSeeds(seeds, w, h, limit);
}

/**
 * Gives every pixel, in place, the least of each seed plus the distance to it; `nowhere` marks pixels without a
 * seed. Down and up each column first, then along each row the lower envelope of the parabolas that the columns'
 * results stand for.
 */
export function spreadSeeds(
  plane: Float32Array,
  w: number,
  h: number,
  limit = Number.POSITIVE_INFINITY,
): Float32Array {
  // Rows from top to bottom and back: reading along rows is several times faster than along columns.
  for (let i = w; i < w * h; i++) {
    const above = plane[i - w]! + 1;
    if (above < plane[i]!) plane[i] = above;
  }
  for (let i = w * (h - 1) - 1; i >= 0; i--) {
    const below = plane[i + w]! + 1;
    if (below < plane[i]!) plane[i] = below;
  }
  const squares = new Float64Array(w);
  const centres = new Int32Array(w);
  const starts = new Float64Array(w + 1);
  const most = Math.min(limit, nowhere - 1);
  for (let y = 0; y < h; y++) spreadAlongRow(plane, y * w, w, most, squares, centres, starts);
  return plane;
}

function spreadAlongRow(
  plane: Float32Array,
  row: number,
  w: number,
  limit: number,
  squares: Float64Array,
  centres: Int32Array,
  starts: Float64Array,
): void {
  let last = -1;
  for (let x = 0; x < w; x++) {
    const g = plane[row + x]!;
    if (g > limit) continue;
    const square = g * g + x * x;
    let start = -Infinity;
    while (last >= 0) {
      start = (square - squares[last]!) / (2 * (x - centres[last]!));
      if (start > starts[last]!) break;
      last -= 1;
      start = -Infinity;
    }
    last += 1;
    centres[last] = x;
    squares[last] = square;
    starts[last] = start;
  }
  starts[last + 1] = Number.POSITIVE_INFINITY;
  for (let k = 0; k <= last; k++) {
    const centre = centres[k]!;
    // Beside the centre's own square, `squares` holds the squared distance down its column.
    const down = squares[k]! - centre * centre;
    const from = Math.max(0, Math.ceil(starts[k]!), Math.ceil(centre - limit));
    const to = Math.min(w - 1, Math.ceil(starts[k + 1]!) - 1, Math.floor(centre + limit));
    for (let x = from; x <= to; x++) plane[row + x] = Math.sqrt((x - centre) * (x - centre) + down);
  }
}
