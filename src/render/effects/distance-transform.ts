/** Distance in a plane without any set pixel. */
export const nowhere = 1e10;

/** For every pixel the exact distance to the nearest set one, 0 on those themselves. */
export function distanceTransform(mask: ArrayLike<number>, w: number, h: number): Float32Array {
  const seeds = new Float32Array(w * h);
  for (let i = 0; i < seeds.length; i++) if (!mask[i]) seeds[i] = nowhere;
  return spreadSeeds(seeds, w, h);
}

/**
 * Gives every pixel, in place, the least of each seed plus the distance to it; `nowhere` marks pixels without a
 * seed. Down and up each column first, then along each row the lower envelope of the parabolas that the columns'
 * results stand for.
 */
export function spreadSeeds(plane: Float32Array, w: number, h: number): Float32Array {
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
  for (let y = 0; y < h; y++) spreadAlongRow(plane, y * w, w, squares, centres, starts);
  return plane;
}

function spreadAlongRow(
  plane: Float32Array,
  row: number,
  w: number,
  squares: Float64Array,
  centres: Int32Array,
  starts: Float64Array,
): void {
  let last = -1;
  for (let x = 0; x < w; x++) {
    const g = plane[row + x]!;
    if (g >= nowhere) continue;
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
  if (last < 0) return;
  starts[last + 1] = Infinity;
  for (let x = 0, k = 0; x < w; x++) {
    while (starts[k + 1]! < x) k += 1;
    const centre = centres[k]!;
    const dx = x - centre;
    // Beside the centre's own square, `squares` holds the squared distance down its column.
    plane[row + x] = Math.sqrt(dx * dx + squares[k]! - centre * centre);
  }
}
