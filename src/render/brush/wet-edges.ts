import { clamp } from "../../base/maths.ts";
import { loadKernel } from "../../base/wasm-kernel.ts";
import bytes from "./wet-edges.wasm.ts?bytes";

/** What `wet-edges.wasm.ts` exports; pixels, planes and tables are given by their addresses. */
interface KernelFunctions {
  wetEdges(
    pixels: number,
    width: number,
    height: number,
    reach: number,
    washes: number,
    own: number,
    across: number,
    sums: number,
    thinned: number,
    pooled: number,
  ): void;
}

let kernel: ReturnType<typeof loadKernel<KernelFunctions>> | null = null;

/** Rows are read and written a little past their end. */
const spare = 16;

/** Pools the paint at the rims and thins it inside, like a wash that dried; `strength` 0..1, radius in pixels. */
export function wetEdges(context: CanvasRenderingContext2D, strength: number, radius: number): void {
  const { width, height } = context.canvas;
  const pixels = context.getImageData(0, 0, width, height);
  const size = pixels.data.length;
  const washes = washesOf(strength);
  const reach = Math.max(1, Math.round(radius));
  kernel ??= loadKernel<KernelFunctions>(bytes);
  const blocks = [size, washes.byteLength, size, size, 4 * width].map((bytes) => bytes + spare);
  const { addresses, buffer } = kernel.room(blocks);
  const [at, table, own, across, sums] = addresses as [number, number, number, number, number];
  const memory = new Uint8ClampedArray(buffer);
  memory.set(pixels.data, at);
  new Float32Array(buffer).set(washes, table / 4);
  const [thinned, pooled] = [1 - 0.5 * strength, 5 * strength];
  kernel.functions.wetEdges(at, width, height, reach, table, own, across, sums, thinned, pooled);
  pixels.data.set(memory.subarray(at, at + size));
  context.putImageData(pixels, 0, 0);
}

/** What becomes of each alpha before the paint pools */
export const washesOf = (strength: number): Float32Array =>
  Float32Array.from({ length: 256 }, (_, own) => own + (wash(own) - own) * strength);

/** A soft brush leaves an even wash with a shore: paint thinner than that runs back into it. */
function wash(alpha: number): number {
  const t = clamp((alpha - 18) / 26, 0, 1);
  return t * t * (3 - 2 * t) * (72 + 0.55 * alpha);
}
