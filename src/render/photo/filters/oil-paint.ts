import type { PixelPicture } from "../../../design/records/index.ts";
import { lightAt } from "./filter-work.ts";

/**
 * Every pixel takes the mean colour of the evenest of the four squares that meet in it. A square serves all four
 * pixels at its corners, so each is measured once, by sums that slide down and along.
 */
export function oilPaintPixels(picture: PixelPicture, radius: number): Uint8ClampedArray {
  const { data, width, height } = picture;
  const reach = Math.max(1, Math.round(radius));
  const result = data.slice();
  const light = lightPlane(picture);
  /** Red, green, blue, light and its square of each column, over the rows of the squares at hand */
  const columns = new Float64Array(width * 5);
  /** The last rows of squares, by their left edges from -reach on: how uneven, and which colour */
  const across = width + reach;
  const kept = reach + 1;
  const unevenness = new Float64Array(across * kept);
  const colours = new Uint8ClampedArray(across * kept * 4);

  for (let top = -reach; top < height; top++) {
    if (top + reach < height) addRow(top + reach, 1);
    if (top > 0) addRow(top - 1, -1);
    const rows = Math.min(height, top + reach + 1) - Math.max(0, top);
    measureSquares(((top + reach) % kept) * across, rows);
    if (top >= 0) paintRow(top);
  }
  return result;

  function addRow(y: number, sign: number): void {
    for (let x = 0, i = y * width, to = 0; x < width; x++, i++, to += 5) {
      const own = light[i];
      columns[to] += sign * data[i * 4];
      columns[to + 1] += sign * data[i * 4 + 1];
      columns[to + 2] += sign * data[i * 4 + 2];
      columns[to + 3] += sign * own;
      columns[to + 4] += sign * own * own;
    }
  }

  function measureSquares(start: number, rows: number): void {
    let r = 0;
    let g = 0;
    let b = 0;
    let sum = 0;
    let squares = 0;
    for (let left = -reach, to = start; left < width; left++, to++) {
      const entering = (left + reach) * 5;
      if (left + reach < width) {
        r += columns[entering];
        g += columns[entering + 1];
        b += columns[entering + 2];
        sum += columns[entering + 3];
        squares += columns[entering + 4];
      }
      const leaving = (left - 1) * 5;
      if (left > 0) {
        r -= columns[leaving];
        g -= columns[leaving + 1];
        b -= columns[leaving + 2];
        sum -= columns[leaving + 3];
        squares -= columns[leaving + 4];
      }
      const count = rows * (Math.min(width, left + reach + 1) - Math.max(0, left));
      const mean = sum / count;
      unevenness[to] = squares / count - mean * mean;
      colours[to * 4] = r / count;
      colours[to * 4 + 1] = g / count;
      colours[to * 4 + 2] = b / count;
    }
  }

  function paintRow(y: number): void {
    const up = (y % kept) * across;
    const down = ((y + reach) % kept) * across;
    for (let x = 0, to = y * width * 4; x < width; x++, to += 4) {
      let best = up + x;
      if (unevenness[up + x + reach] < unevenness[best]) best = up + x + reach;
      if (unevenness[down + x] < unevenness[best]) best = down + x;
      if (unevenness[down + x + reach] < unevenness[best]) best = down + x + reach;
      result[to] = colours[best * 4];
      result[to + 1] = colours[best * 4 + 1];
      result[to + 2] = colours[best * 4 + 2];
    }
  }
}

/** Light in whole 128ths: all sums stay exact, so that evenly coloured squares really tie. */
function lightPlane({ data, width, height }: PixelPicture): Uint16Array {
  const plane = new Uint16Array(width * height);
  for (let i = 0; i < plane.length; i++) plane[i] = Math.round(lightAt(data, i * 4) * 128);
  return plane;
}
