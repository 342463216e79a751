/** The order in which files list the 64 values of a block: from the corner outwards, along the slopes */
export const zigzag: readonly number[] = Array.from({ length: 64 }, (_, place) => place).sort(
  (one, other) => {
    const [y, x, v, u] = [one >> 3, one & 7, other >> 3, other & 7];
    if (x + y !== u + v) return x + y - u - v;
    return (x + y) % 2 ? y - v : x - u;
  },
);

const part = (sixteenths: number): number => Math.cos((sixteenths * Math.PI) / 16) / 2;
const [c1, c2, c3, c4, c5, c6, c7] = [1, 2, 3, 4, 5, 6, 7].map(part);

/** Takes blocks of 8 × 8 apart into waves and rounds the strength of each, as JPEG stores them. */
export function createCosines() {
  const work = new Float32Array(64);

  /** Eight values that lie `step` apart; sums of opposite ones make the even waves, differences the odd ones. */
  const waves = (from: Float32Array, at: number, step: number, to: number, toStep: number): void => {
    const s0 = from[at] + from[at + 7 * step];
    const s1 = from[at + step] + from[at + 6 * step];
    const s2 = from[at + 2 * step] + from[at + 5 * step];
    const s3 = from[at + 3 * step] + from[at + 4 * step];
    const d0 = from[at] - from[at + 7 * step];
    const d1 = from[at + step] - from[at + 6 * step];
    const d2 = from[at + 2 * step] - from[at + 5 * step];
    const d3 = from[at + 3 * step] - from[at + 4 * step];
    work[to] = c4 * (s0 + s1 + s2 + s3);
    work[to + toStep] = c1 * d0 + c3 * d1 + c5 * d2 + c7 * d3;
    work[to + 2 * toStep] = c2 * (s0 - s3) + c6 * (s1 - s2);
    work[to + 3 * toStep] = c3 * d0 - c7 * d1 - c1 * d2 - c5 * d3;
    work[to + 4 * toStep] = c4 * (s0 - s1 - s2 + s3);
    work[to + 5 * toStep] = c5 * d0 - c1 * d1 + c7 * d2 + c3 * d3;
    work[to + 6 * toStep] = c6 * (s0 - s3) - c2 * (s1 - s2);
    work[to + 7 * toStep] = c7 * d0 - c5 * d1 + c3 * d2 - c1 * d3;
  };

  return (
    plane: Float32Array,
    at: number,
    stride: number,
    divisors: readonly number[],
    result: Int32Array,
  ): void => {
    for (let row = 0; row < 8; row++) waves(plane, at + row * stride, 1, 8 * row, 1);
    for (let column = 0; column < 8; column++) waves(work, column, 8, column, 8);
    for (let place = 0; place < 64; place++)
      result[place] = Math.round(work[zigzag[place]] / divisors[place]);
  };
}
