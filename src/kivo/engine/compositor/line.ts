import { clamp } from "../../../base/maths.ts";

/** Where the pixels of a row or a column of the frame lie in a picture */
export interface Line {
  /** The first pixel of the frame that the picture reaches, and how many */
  readonly from: number;
  readonly count: number;
  /** Pixels of the picture for each one of the frame */
  readonly step: number;
  /** The picture's pixel at `from`, where pixel falls on pixel; else null */
  readonly start: number | null;
  /** As the kernel reads it: the first of two neighbours in bytes, their weights, how much is covered */
  readonly table: Uint32Array;
}

export interface LineOptions {
  /** Pixels of the frame */
  readonly pixels: number;
  /** Pixels of the picture, and bytes from one to the next */
  readonly length: number;
  readonly stride: number;
  /** The place in the picture, as a fraction of its length, at a place of the frame: `scale` × place + `shift` */
  readonly scale: number;
  readonly shift: number;
  readonly mirrored: boolean;
  /** Fractions that are cut away at the start and the end, before it is mirrored */
  readonly cut: readonly [number, number];
}

const fullWeight = 2 ** 14;

const within = (value: number): number => clamp(value, 0, 1);

/** Edges cover pixels by their share, as on a graphics card. */
export function lineOf(options: LineOptions): Line {
  const { pixels, length, stride, scale, shift, mirrored, cut } = options;
  const pixel = Math.abs(scale);
  const [low, high] = [cut[0], 1 - cut[1]];
  const ends = [low - pixel / 2, high + pixel / 2].map((end) => (end - shift) / scale - 0.5);
  const from = Math.max(0, Math.ceil(Math.min(...ends)));
  const count = Math.max(0, Math.min(pixels, Math.floor(Math.max(...ends)) + 1) - from);
  const table = new Uint32Array(count * 3);
  const covers = new Float32Array(table.buffer);
  let start: number | null = null;
  for (let i = 0; i < count; i++) {
    const place = scale * (from + i + 0.5) + shift;
    const texel = (mirrored ? 1 - place : place) * length - 0.5;
    const first = Math.min(Math.max(Math.floor(texel), 0), length - 2);
    const weight = Math.round(within(texel - first) * fullWeight);
    const cover = within((place - low) / pixel + 0.5) + within((high - place) / pixel + 0.5) - 1;
    table[3 * i] = first * stride;
    table[3 * i + 1] = (fullWeight - weight) | (weight << 16);
    covers[3 * i + 2] = Math.max(0, cover);
    const exact = weight % fullWeight === 0 && cover > 0.999 ? first + weight / fullWeight : null;
    if (i === 0) start = exact;
    else if (start !== null && exact !== start + i) start = null;
  }
  return { from, count, step: pixel * length, start, table };
}
