import type { PixelPicture } from "../../design/records/index.ts";

/** Box blur of the given radius; transparent pixels lend no colour. */
export function plainBlur({ data, width, height }: PixelPicture, radius: number): Uint8ClampedArray {
  const reach = Math.max(1, Math.round(radius));
  const [red, green, blue, alpha] = [0, 1, 2, 3].map((channel) => {
    const plane = new Float64Array(width * height);
    for (let i = 0; i < plane.length; i++)
      plane[i] = data[i * 4 + 3] * (channel === 3 ? 1 : data[i * 4 + channel]);
    boxSums(plane, width, height, reach);
    return plane;
  }) as [Float64Array, Float64Array, Float64Array, Float64Array];
  const result = new Uint8ClampedArray(data.length);
  for (let i = 0; i < alpha.length; i++) {
    if (!alpha[i]) continue;
    result[i * 4] = red[i] / alpha[i];
    result[i * 4 + 1] = green[i] / alpha[i];
    result[i * 4 + 2] = blue[i] / alpha[i];
    result[i * 4 + 3] = alpha[i] / (2 * reach + 1) ** 2;
  }
  return result;
}

/**
 * Every entry becomes the sum over the square up to `reach` around it, edges repeated. Whole numbers stay whole,
 * so that a band of a picture comes out exactly as it does in the whole.
 */
export function boxSums(plane: Float64Array, width: number, height: number, reach: number): void {
  const line = new Float64Array(Math.max(width, height));
  for (let y = 0; y < height; y++) sumLine(plane, line, y * width, 1, width, reach);
  for (let x = 0; x < width; x++) sumLine(plane, line, x, width, height, reach);
}

function sumLine(
  plane: Float64Array,
  line: Float64Array,
  start: number,
  step: number,
  length: number,
  reach: number,
): void {
  for (let i = 0; i < length; i++) line[i] = plane[start + i * step];
  const at = (i: number) => line[i < 0 ? 0 : i >= length ? length - 1 : i];
  let sum = 0;
  for (let i = -reach; i <= reach; i++) sum += at(i);
  for (let i = 0; i < length; i++) {
    plane[start + i * step] = sum;
    sum += at(i + reach + 1) - at(i - reach);
  }
}
