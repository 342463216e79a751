import type { PixelPicture } from "../../../design/records/index.ts";
import { lightAt } from "./filter-work.ts";

/** Rows summed at a time, so that the sums of a large picture stay small. */
const bandRows = 192;

/** Every pixel takes the mean colour of the evenest of the four squares that meet in it. */
export function oilPaintPixels(picture: PixelPicture, radius: number): Uint8ClampedArray {
  const { data, width, height } = picture;
  const reach = Math.max(1, Math.round(radius));
  const result = data.slice();
  for (let start = 0; start < height; start += bandRows) {
    const end = Math.min(height, start + bandRows);
    const top = Math.max(0, start - reach);
    const bottom = Math.min(height, end + reach);
    const sums = summedAreaTables(data, width, top, bottom);
    for (let y = start; y < end; y++) paintRow(sums, y, top, bottom - 1);
  }
  return result;

  function paintRow(sums: Float64Array, y: number, first: number, last: number): void {
    const stride = (width + 1) * 5;
    const up = Math.max(first, y - reach);
    const down = Math.min(last, y + reach);
    for (let x = 0; x < width; x++) {
      const left = Math.max(0, x - reach);
      const right = Math.min(width - 1, x + reach);
      let least = Number.POSITIVE_INFINITY;
      let [r, g, b] = [0, 0, 0];
      for (let corner = 0; corner < 4; corner++) {
        const [x0, x1] = corner & 1 ? [x, right] : [left, x];
        const [y0, y1] = corner & 2 ? [y, down] : [up, y];
        const count = (x1 - x0 + 1) * (y1 - y0 + 1);
        const a = (y0 - first) * stride + x0 * 5;
        const c = (y0 - first) * stride + (x1 + 1) * 5;
        const d = (y1 + 1 - first) * stride + x0 * 5;
        const e = (y1 + 1 - first) * stride + (x1 + 1) * 5;
        const light = (sums[e + 3]! - sums[d + 3]! - sums[c + 3]! + sums[a + 3]!) / count;
        const square = (sums[e + 4]! - sums[d + 4]! - sums[c + 4]! + sums[a + 4]!) / count;
        const variance = square - light * light;
        if (variance >= least) continue;
        least = variance;
        r = (sums[e]! - sums[d]! - sums[c]! + sums[a]!) / count;
        g = (sums[e + 1]! - sums[d + 1]! - sums[c + 1]! + sums[a + 1]!) / count;
        b = (sums[e + 2]! - sums[d + 2]! - sums[c + 2]! + sums[a + 2]!) / count;
      }
      const at = (y * width + x) * 4;
      result[at] = r;
      result[at + 1] = g;
      result[at + 2] = b;
    }
  }
}

/**
 * Red, green, blue, light and its square, each summed over all that lies above and to the left. Light counts in
 * whole 128ths: the sums are exact, so that evenly coloured squares really tie.
 */
function summedAreaTables(data: Uint8ClampedArray, width: number, top: number, bottom: number): Float64Array {
  const stride = (width + 1) * 5;
  const sums = new Float64Array((bottom - top + 1) * stride);
  for (let y = top; y < bottom; y++) {
    const row = new Float64Array(5);
    let to = (y - top + 1) * stride + 5;
    for (let x = 0; x < width; x++, to += 5) {
      const at = (y * width + x) * 4;
      const light = Math.round(lightAt(data, at) * 128);
      row[0]! += data[at]!;
      row[1]! += data[at + 1]!;
      row[2]! += data[at + 2]!;
      row[3]! += light;
      row[4]! += light * light;
      for (let k = 0; k < 5; k++) sums[to + k] = sums[to + k - stride]! + row[k]!;
    }
  }
  return sums;
}
