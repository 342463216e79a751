import { loadKernel } from "../../base/wasm-kernel.ts";
import type { PixelPicture, Rect } from "../../design/records/index.ts";
import bytes from "./bend-kernel.wasm.ts?bytes";

/** For each cell of a grid over a picture, how far away the place lies that is shown there, in cells */
export interface BendField {
  readonly w: number;
  readonly h: number;
  readonly dx: Float32Array;
  readonly dy: Float32Array;
  /** Beyond the picture there is nothing; else its edge goes on. */
  readonly open?: boolean | undefined;
}

const { functions: kernel, room } = loadKernel<{
  weigh(pixels: number, bytes: number): void;
  bend(...numbers: number[]): void;
}>(bytes);

export interface Bender {
  /** Takes over these rows of the field; `first`: the one with which its arrays begin */
  take(field: BendField, from?: number, to?: number, first?: number): void;
  /** The picture's pixels, their colours multiplied by alpha */
  readonly weighed: Uint8Array;
  /** Rows of plain pixels */
  fill(pixels: Uint8ClampedArray, top: number): void;
  /** Draws whole pixels within the picture; what it gives is valid until the next call. */
  draw(rect: Rect): ImageData;
}

interface BenderOptions {
  /** What is drawn at once at most; all of it without one */
  readonly largest?: Pick<Rect, "w" | "h">;
  /** The rows that there will be, when the others are never seen */
  readonly rows?: { readonly top: number; readonly bottom: number };
}

/** Bends one picture again and again. Only the newest one works. */
export function createBender(
  { width, height }: Pick<PixelPicture, "width" | "height">,
  cells: Pick<BendField, "w" | "h">,
  { largest = { w: width, h: height }, rows = { top: 0, bottom: height } }: BenderOptions = {},
): Bender {
  const field = 4 * cells.w * cells.h;
  const kept = 4 * width * (rows.bottom - rows.top);
  const { addresses, buffer } = room([kept, field, field, 4 * largest.w * largest.h, 8 * cells.w]);
  const [first, dx, dy, target, line] = addresses;
  /** Where the picture's first row would be */
  const source = first - 4 * width * rows.top;
  let open = false;
  const planes = [dx, dy].map((address) => new Float32Array(buffer, address, cells.w * cells.h).fill(0));
  return {
    weighed: new Uint8Array(buffer, first, kept),
    take(changed, from = 0, to = cells.h, first = 0) {
      open = changed.open ?? false;
      const [start, end] = [(from - first) * cells.w, (to - first) * cells.w];
      planes[0].set(changed.dx.subarray(start, end), from * cells.w);
      planes[1].set(changed.dy.subarray(start, end), from * cells.w);
    },
    fill(pixels, top) {
      const start = source + 4 * top * width;
      new Uint8ClampedArray(buffer, start).set(pixels);
      kernel.weigh(start, pixels.length);
    },
    draw({ x, y, w, h }) {
      kernel.bend(source, width, height, target, x, y, w, h, dx, dy, cells.w, cells.h, Number(open), line);
      return new ImageData(new Uint8ClampedArray(buffer, target, 4 * w * h), w, h);
    },
  };
}
