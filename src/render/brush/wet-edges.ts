import { clamp } from "../../base/maths.ts";
import { loadKernel } from "../../base/wasm-kernel.ts";
import { context2D, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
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
  unfold(folded: number, pixels: number, third: number, colour: number): void;
}

let kernel: ReturnType<typeof loadKernel<KernelFunctions>> | null = null;

/** Rows are read and written a little past their end. */
const spare = 16;

/** Steps in which the scratch canvas of alphas grows, so that the next dab finds it again */
const step = 256;

interface Area {
  readonly width: number;
  readonly height: number;
}

/**
 * Pools the paint at the rims and thins it inside, like a wash that dried; `strength` 0..1, radius in pixels. `area`:
 * the part of the canvas, from its corner, that holds the paint. Paint of one `colour` (#rrggbb) gets it pure, and takes
 * half as long.
 */
export function wetEdges(
  context: CanvasRenderingContext2D,
  strength: number,
  radius: number,
  area: Area = context.canvas,
  colour?: string,
): void {
  const { width, height } = area;
  const third = width * Math.ceil(height / 3);
  const size = 12 * third;
  const washes = washesOf(strength);
  const reach = Math.max(1, Math.round(radius));
  kernel ??= loadKernel<KernelFunctions>(bytes);
  const blocks = [size, washes.byteLength, size, size, 4 * width].map((bytes) => bytes + spare);
  const { addresses, buffer } = kernel.room(blocks);
  const [at, table, own, across, sums] = addresses as [number, number, number, number, number];
  const memory = new Uint8ClampedArray(buffer);
  if (colour) {
    memory.set(foldedAlphas(context, area), own);
    const [red, green, blue] = [1, 3, 5].map((digit) => Number.parseInt(colour.slice(digit, digit + 2), 16));
    kernel.functions.unfold(own, at, third, red! | (green! << 8) | (blue! << 16));
  } else memory.set(context.getImageData(0, 0, width, height).data, at);
  new Float32Array(buffer).set(washes, table / 4);
  const [thinned, pooled] = [1 - 0.5 * strength, 5 * strength];
  kernel.functions.wetEdges(at, width, height, reach, table, own, across, sums, thinned, pooled);
  const dried = memory.subarray(at, at + 4 * width * height);
  context.putImageData(new ImageData(dried, width, height), 0, 0);
}

/**
 * The alphas of the paint, three to a pixel. The browser gets fresh memory for all pixels that it gives away, which takes
 * longer than drying them.
 */
function foldedAlphas(context: CanvasRenderingContext2D, { width, height }: Area): Uint8ClampedArray {
  const rows = Math.ceil(height / 3);
  const parts = ["#ff0000", "#00ff00", "#0000ff"].map((channel, place) => {
    const top = place * rows;
    return { channel, top, high: Math.max(0, Math.min(rows, height - top)) };
  });
  context.save();
  context.globalCompositeOperation = "source-atop";
  for (const { channel, top, high } of parts) {
    context.fillStyle = channel;
    context.fillRect(0, top, width, high);
  }
  context.restore();
  const folded = takeScratchCanvas(Math.ceil(width / step) * step, Math.ceil(rows / step) * step);
  const onto = context2D(folded);
  onto.fillRect(0, 0, width, rows);
  onto.globalCompositeOperation = "lighter";
  // Only now: a canvas that is painted on while another one still has to draw it is copied as a whole.
  for (const { top, high } of parts)
    if (high) onto.drawImage(context.canvas, 0, top, width, high, 0, 0, width, high);
  const { data } = onto.getImageData(0, 0, width, rows);
  releaseScratchCanvas(folded);
  return data;
}

/** What becomes of each alpha before the paint pools */
export const washesOf = (strength: number): Float32Array =>
  Float32Array.from({ length: 256 }, (_, own) => own + (wash(own) - own) * strength);

/** A soft brush leaves an even wash with a shore: paint thinner than that runs back into it. */
function wash(alpha: number): number {
  const t = clamp((alpha - 18) / 26, 0, 1);
  return t * t * (3 - 2 * t) * (72 + 0.55 * alpha);
}
