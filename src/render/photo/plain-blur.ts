import type { PixelPicture } from "../../design/records/index.ts";

/** Box blur of the given radius; transparent pixels lend no colour. */
export function plainBlur({ data, width, height }: PixelPicture, radius: number): Uint8ClampedArray {
  const reach = Math.max(1, Math.round(radius));
  const planes = [0, 1, 2, 3].map((channel) => {
    const plane = new Float64Array(width * height);
    for (let i = 0; i < plane.length; i++) {
      const value = data[i * 4 + channel]!;
      plane[i] = channel === 3 ? value : (value * data[i * 4 + 3]!) / 255;
    }
    boxPlane(plane, width, height, reach);
    return plane;
  });
  const [red, green, blue, alpha] = planes as [Float64Array, Float64Array, Float64Array, Float64Array];
  const result = new Uint8ClampedArray(data.length);
  for (let i = 0; i < alpha.length; i++) {
    const share = alpha[i]! > 0 ? 255 / alpha[i]! : 0;
    result[i * 4] = red[i]! * share;
    result[i * 4 + 1] = green[i]! * share;
    result[i * 4 + 2] = blue[i]! * share;
    result[i * 4 + 3] = alpha[i]!;
  }
  return result;
}

/** Averages every entry with its neighbours up to `reach` away, along rows and then columns, edges repeated. */
export function boxPlane(
  plane: Float32Array | Float64Array,
  width: number,
  height: number,
  reach: number,
): void {
  for (let y = 0; y < height; y++) boxLine(plane, y * width, 1, width, reach);
  for (let x = 0; x < width; x++) boxLine(plane, x, width, height, reach);
}

function boxLine(
  plane: Float32Array | Float64Array,
  start: number,
  step: number,
  length: number,
  reach: number,
): void {
  const line = new Float64Array(length);
  for (let i = 0; i < length; i++) line[i] = plane[start + i * step]!;
  const at = (i: number) => line[i < 0 ? 0 : i >= length ? length - 1 : i]!;
  let sum = 0;
  for (let i = -reach; i <= reach; i++) sum += at(i);
  for (let i = 0; i < length; i++) {
    plane[start + i * step] = sum / (2 * reach + 1);
    sum += at(i + reach + 1) - at(i - reach);
  }
}
