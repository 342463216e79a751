import { clamp } from "../../../../base/maths.ts";

/** Samples a second */
export const rate = 48_000;

/** Made sounds are kept by their seeds, so this row of numbers may never change. */
export class SeededRandom {
  private state: number;

  constructor(seed: number) {
    this.state = (seed % 2147483646) + 1;
  }

  /** 0 to 1 */
  next(): number {
    this.state = (this.state * 16807) % 2147483647;
    return this.state / 2147483647;
  }

  /** -1 to 1 */
  white(): number {
    return 2 * this.next() - 1;
  }
}

/** One number for each seed. Those of neighbours differ: a generator's own first numbers would be nearly equal. */
export function scattered(seed: number): number {
  let mixed = Math.imul(Math.trunc(seed) ^ 0x5bd1e995, 0x85ebca6b);
  mixed = Math.imul(mixed ^ (mixed >>> 13), 0xc2b2ae35);
  return new SeededRandom((mixed ^ (mixed >>> 16)) >>> 0).next();
}

/** Splits a sound at a frequency in Hz; `damping` is small where it shall ring. */
export class StateVariableFilter {
  low = 0;
  band = 0;
  high = 0;

  run(input: number, frequency: number, damping: number): this {
    const share = 2 * Math.sin(Math.PI * Math.min(0.49, frequency / rate));
    this.high = input - this.low - damping * this.band;
    this.band += share * this.high;
    this.low += share * this.band;
    return this;
  }
}

/** Rises at once and dies away; times in seconds */
export const envelope = (time: number, attack: number, decay: number): number =>
  time < attack ? time / attack : Math.exp(-(time - attack) / Math.max(0.0001, decay));

/** Adds the echo of a room; both are 0 to 1. */
export function addRoom(channels: readonly Float32Array[], amount: number, size: number): void {
  if (amount <= 0) return;
  for (const [channel, samples] of channels.entries()) echo(samples, channel * 23, amount, clamp(size, 0, 1));
}

function echo(samples: Float32Array, spread: number, amount: number, size: number): void {
  const combs = [1557, 1617, 1491, 1422].map(
    (length) => new Float64Array(Math.floor((length + spread) * (0.6 + 0.8 * size))),
  );
  const passes = [225, 556].map((length) => new Float64Array(length + spread));
  const damped = new Float64Array(combs.length);
  const feedback = 0.78 + 0.18 * size;
  for (let index = 0; index < samples.length; index++) {
    const input = samples[index] * 0.3;
    let wet = 0;
    for (let comb = 0; comb < combs.length; comb++) {
      const line = combs[comb];
      const place = index % line.length;
      const past = line[place];
      damped[comb] = 0.75 * past + 0.25 * damped[comb];
      line[place] = input + damped[comb] * feedback;
      wet += past;
    }
    for (const line of passes) {
      const place = index % line.length;
      const past = line[place];
      line[place] = wet + 0.5 * past;
      wet = past - wet;
    }
    samples[index] = samples[index] * (1 - 0.35 * amount) + wet * 0.6 * amount;
  }
}
