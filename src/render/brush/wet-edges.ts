import { clamp } from "../../base/maths.ts";

/** Pools the paint at the rims and thins it inside, like a wash that dried; `strength` 0..1, radius in pixels. */
export function wetEdges(context: CanvasRenderingContext2D, strength: number, radius: number): void {
  const { width, height } = context.canvas;
  const pixels = context.getImageData(0, 0, width, height);
  const { data } = pixels;
  const alpha = new Float32Array(width * height);
  for (let pixel = 0; pixel < alpha.length; pixel++) {
    const own = data[pixel * 4 + 3]!;
    if (own) alpha[pixel] = own + (wash(own) - own) * strength;
  }
  const blurred = boxBlur(alpha, width, height, Math.max(1, Math.round(radius)));
  for (let pixel = 0; pixel < alpha.length; pixel++) {
    const own = alpha[pixel]!;
    if (!own) continue;
    const rim = Math.max(0, own - blurred[pixel]!) * 5 * strength;
    data[pixel * 4 + 3] = Math.min(255, own * (1 - 0.5 * strength) + rim);
  }
  context.putImageData(pixels, 0, 0);
}

/** A soft brush leaves an even wash with a shore: paint thinner than that runs back into it. */
function wash(alpha: number): number {
  const t = clamp((alpha - 18) / 26, 0, 1);
  return t * t * (3 - 2 * t) * (72 + 0.55 * alpha);
}

/** One pass along the rows, one down the columns by whole rows, which memory likes better. */
function boxBlur(plane: Float32Array, width: number, height: number, radius: number): Float32Array {
  const across = new Float32Array(plane.length);
  const share = 1 / (2 * radius + 1);
  for (let y = 0; y < height; y++) {
    const row = y * width;
    const at = (x: number) => plane[row + Math.min(width - 1, Math.max(0, x))]!;
    let sum = 0;
    for (let x = -radius; x <= radius; x++) sum += at(x);
    for (let x = 0; x < width; x++) {
      across[row + x] = sum * share;
      sum += at(x + radius + 1) - at(x - radius);
    }
  }
  const result = new Float32Array(plane.length);
  const sums = new Float32Array(width);
  const rowAt = (y: number) => Math.min(height - 1, Math.max(0, y)) * width;
  for (let y = -radius; y <= radius; y++) {
    const row = rowAt(y);
    for (let x = 0; x < width; x++) sums[x]! += across[row + x]!;
  }
  for (let y = 0; y < height; y++) {
    const entering = rowAt(y + radius + 1);
    const leaving = rowAt(y - radius);
    for (let x = 0; x < width; x++) {
      result[y * width + x] = sums[x]! * share;
      sums[x]! += across[entering + x]! - across[leaving + x]!;
    }
  }
  return result;
}
