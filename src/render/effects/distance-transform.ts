/** Distance in a plane without any set pixel. */
export const nowhere = 1e10;

/**
 * For every pixel the exact distance to the nearest set one, 0 on those themselves. Down and up each column
 * first, which gives the nearest in the column; then along each row the lower envelope of the parabolas that
 * these values stand for.
 */
export function distanceTransform(mask: ArrayLike<number>, w: number, h: number): Float32Array {
  const result = new Float32Array(w * h);
  const far = w + h;
  // Rows from top to bottom and back: reading along rows is several times faster than along columns.
  for (let x = 0; x < w; x++) result[x] = mask[x] ? 0 : far;
  for (let i = w; i < w * h; i++) result[i] = mask[i] ? 0 : result[i - w]! + 1;
  for (let i = w * (h - 1) - 1; i >= 0; i--) {
    const below = result[i + w]! + 1;
    if (below < result[i]!) result[i] = below;
  }
  const squares = new Float64Array(w);
  const centres = new Int32Array(w);
  const starts = new Float64Array(w + 1);
  for (let y = 0; y < h; y++) {
    const row = y * w;
    let last = -1;
    for (let x = 0; x < w; x++) {
      const g = result[row + x]!;
      if (g >= far) continue;
      const square = g * g + x * x;
      let start = -Infinity;
      while (last >= 0) {
        const other = centres[last]!;
        start = (square - squares[last]!) / (2 * (x - other));
        if (start > starts[last]!) break;
        last -= 1;
        start = -Infinity;
      }
      last += 1;
      centres[last] = x;
      squares[last] = square;
      starts[last] = start;
    }
    if (last < 0) {
      result.fill(nowhere, row, row + w);
      continue;
    }
    starts[last + 1] = Infinity;
    for (let x = 0, k = 0; x < w; x++) {
      while (starts[k + 1]! < x) k += 1;
      const dx = x - centres[k]!;
      // What `squares` holds beside the centre's own square is the squared distance down its column.
      result[row + x] = Math.sqrt(dx * dx + squares[k]! - centres[k]! * centres[k]!);
    }
  }
  return result;
}
