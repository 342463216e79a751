/** Metres that one cycle of steps covers: whoever moves somebody along a path counts with it, and so do the feet. */
export const personStride = (runs: boolean): number => (runs ? 1.5 : 0.95);

export const petStride = (height: number, runs: boolean): number =>
  Math.max(0.1, height * (runs ? 2.6 : 1.6));
