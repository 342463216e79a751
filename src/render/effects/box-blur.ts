/** Blurs a plane in place by moving averages, values beyond the border taken as the border's own. */
export function boxBlur(plane: Float32Array, w: number, h: number, radius: number, passes = 2): Float32Array {
  const r = Math.max(0, Math.round(radius));
  if (!r || !w || !h) return plane;
  const spare = new Float32Array(plane.length);
  for (let pass = 0; pass < passes; pass++) {
    blurRows(plane, spare, w, h, r);
    blurColumns(spare, plane, w, h, r);
  }
  return plane;
}

function blurRows(from: Float32Array, to: Float32Array, w: number, h: number, r: number): void {
  const share = 1 / (2 * r + 1);
  for (let y = 0; y < h; y++) {
    const first = y * w;
    const last = first + w - 1;
    let sum = from[first]! * (r + 1);
    for (let i = 1; i <= r; i++) sum += from[Math.min(last, first + i)]!;
    for (let i = first; i <= last; i++) {
      to[i] = sum * share;
      sum += from[Math.min(last, i + r + 1)]! - from[Math.max(first, i - r)]!;
    }
  }
}

/** A running sum for each column, moved down row by row: four times faster than column by column. */
function blurColumns(from: Float32Array, to: Float32Array, w: number, h: number, r: number): void {
  const share = 1 / (2 * r + 1);
  const sums = new Float64Array(w);
  for (let x = 0; x < w; x++) sums[x] = from[x]! * (r + 1);
  for (let i = 1; i <= r; i++) {
    const row = Math.min(h - 1, i) * w;
    for (let x = 0; x < w; x++) sums[x]! += from[row + x]!;
  }
  for (let y = 0; y < h; y++) {
    const row = y * w;
    const enters = Math.min(h - 1, y + r + 1) * w;
    const leaves = Math.max(0, y - r) * w;
    for (let x = 0; x < w; x++) {
      const sum = sums[x]!;
      to[row + x] = sum * share;
      sums[x] = sum + from[enters + x]! - from[leaves + x]!;
    }
  }
}
