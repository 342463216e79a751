import { clamp } from "../../base/maths.ts";

/** Pools the paint at the rims and thins it inside, like a wash that dried; `strength` 0..1, radius in pixels. */
export function wetEdges(context: CanvasRenderingContext2D, strength: number, radius: number): void {
  const { width, height } = context.canvas;
  const pixels = context.getImageData(0, 0, width, height);
  const { data } = pixels;
  const words = new Uint32Array(data.buffer);
  const reach = Math.max(1, Math.round(radius));
  const washes = Float32Array.from({ length: 256 }, (_, own) => own + (wash(own) - own) * strength);
  const { own, across, sums } = planes(width, height);
  for (let pixel = 0; pixel < words.length; pixel++) own[pixel] = washes[words[pixel] >>> 24];
  blurRows(own, across, width, height, reach);

  // Down the columns by whole rows, which memory likes better
  const last = (height - 1) * width;
  sums.fill(0);
  for (let y = -reach; y <= reach; y++) {
    const row = Math.min(last, Math.max(0, y * width));
    for (let x = 0; x < width; x++) sums[x] += across[row + x];
  }
  const share = 1 / (2 * reach + 1);
  const thinned = 1 - 0.5 * strength;
  const pooled = 5 * strength;
  for (let row = 0; row <= last; row += width) {
    const entering = Math.min(last, row + (reach + 1) * width);
    const leaving = Math.max(0, row - reach * width);
    for (let x = 0; x < width; x++) {
      const alpha = own[row + x];
      if (alpha > 0) {
        const over = alpha - sums[x] * share;
        data[4 * (row + x) + 3] = alpha * thinned + (over > 0 ? over * pooled : 0);
      }
      sums[x] += across[entering + x] - across[leaving + x];
    }
  }
  context.putImageData(pixels, 0, 0);
}

/** A soft brush leaves an even wash with a shore: paint thinner than that runs back into it. */
function wash(alpha: number): number {
  const t = clamp((alpha - 18) / 26, 0, 1);
  return t * t * (3 - 2 * t) * (72 + 0.55 * alpha);
}

/** The mean of so many pixels on either side */
function blurRows(from: Float32Array, to: Float32Array, width: number, height: number, reach: number): void {
  const share = 1 / (2 * reach + 1);
  for (let row = 0; row < width * height; row += width) {
    const end = row + width - 1;
    let sum = (reach + 1) * from[row];
    for (let step = 1; step <= reach; step++) sum += from[Math.min(end, row + step)];
    for (let at = row; at <= end; at++) {
      to[at] = sum * share;
      const entering = at + reach + 1;
      const leaving = at - reach;
      sum += from[Math.min(entering, end)] - from[Math.max(leaving, row)];
    }
  }
}

/** Kept from dab to dab: new ones would have to be cleared and collected all the time. */
let kept = { own: new Float32Array(), across: new Float32Array(), sums: new Float32Array() };

function planes(width: number, height: number): typeof kept {
  if (kept.own.length < width * height)
    kept = { ...kept, own: new Float32Array(width * height), across: new Float32Array(width * height) };
  if (kept.sums.length < width) kept = { ...kept, sums: new Float32Array(width) };
  return kept;
}
