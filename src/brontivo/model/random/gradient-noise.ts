import { clamp, lerp } from "../../../base/maths.ts";
import { SplitMix64 } from "./split-mix.ts";

/** Each octave is turned by so many radians more, or its grid would show through. A 25th would change nothing. */
const turnsBy = (angle: number) => ({
  cos: Float64Array.from({ length: 24 }, (_, octave) => Math.cos(angle * octave)),
  sin: Float64Array.from({ length: 24 }, (_, octave) => Math.sin(angle * octave)),
});
const softTurns = turnsBy(0.7);
const ridgeTurns = turnsBy(0.9);

const directions = [
  [1, 1],
  [-1, 1],
  [1, -1],
  [-1, -1],
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
] as const;

/** Smooth hills and hollows between about -1 and 1, the same for the same seed: land, rocks and stones are made of it. */
export class GradientNoise {
  /** The numbers 0 to 255 in a random order, twice over */
  private readonly perm = new Int32Array(512);
  /** One of eight directions for each of them */
  private readonly alongX = new Float64Array(512);
  private readonly alongY = new Float64Array(512);

  constructor(seed: number) {
    const random = new SplitMix64((Math.imul(seed, -1640531535) + 97) | 0);
    const list = Array.from({ length: 256 }, (_, index) => index);
    for (let index = 255; index > 0; index--) {
      const other = Math.trunc(random.unit() * (index + 1)) % (index + 1);
      [list[index], list[other]] = [list[other]!, list[index]!];
    }
    for (let index = 0; index < 512; index++) {
      const drawn = list[index % 256]!;
      this.perm[index] = drawn;
      this.alongX[index] = directions[drawn & 7]![0];
      this.alongY[index] = directions[drawn & 7]![1];
    }
  }

  noise(x: number, y: number): number {
    const column = Math.floor(x);
    const row = Math.floor(y);
    const fx = x - column;
    const fy = y - row;
    const { perm, alongX, alongY } = this;
    const left = perm[column & 255]! + (row & 255);
    const right = perm[(column & 255) + 1]! + (row & 255);
    const along = fade(fx);
    const top = lerp(
      alongX[left]! * fx + alongY[left]! * fy,
      alongX[right]! * (fx - 1) + alongY[right]! * fy,
      along,
    );
    const bottom = lerp(
      alongX[left + 1]! * fx + alongY[left + 1]! * (fy - 1),
      alongX[right + 1]! * (fx - 1) + alongY[right + 1]! * (fy - 1),
      along,
    );
    return lerp(top, bottom, fade(fy)) * 0.9;
  }

  /** Noise on noise, each finer and weaker than the one before */
  fbm(x: number, y: number, octaves: number, gain: number): number {
    let sum = 0;
    let weights = 0;
    for (let octave = 0, weight = 1, scale = 1; octave < Math.min(24, octaves); octave++) {
      const cos = softTurns.cos[octave]!;
      const sin = softTurns.sin[octave]!;
      const across = (x * cos - y * sin) * scale + 17.3 * octave;
      const down = (x * sin + y * cos) * scale - 9.1 * octave;
      sum += this.noise(across, down) * weight;
      weights += weight;
      weight *= gain;
      scale *= 2.02;
    }
    return sum / Math.max(0.0001, weights);
  }

  /** From 0 to 1, with sharp crests: mountains. Fine ridges stand only on coarse ones. */
  ridged(x: number, y: number, octaves: number, gain: number, sharpness: number): number {
    let sum = 0;
    let weights = 0;
    let held = 1;
    for (let octave = 0, weight = 1, scale = 1; octave < Math.min(24, octaves); octave++) {
      const cos = ridgeTurns.cos[octave]!;
      const sin = ridgeTurns.sin[octave]!;
      const across = (x * cos - y * sin) * scale + 5.7 * octave;
      const down = (x * sin + y * cos) * scale + 11.9 * octave;
      const crest = Math.max(0, 1 - Math.abs(this.noise(across, down))) ** (1.5 + 2 * sharpness) * held;
      held = clamp(1.6 * crest, 0, 1);
      sum += crest * weight;
      weights += weight;
      weight *= gain;
      scale *= 2.05;
    }
    return sum / Math.max(0.0001, weights);
  }
}

const fade = (t: number): number => t * t * t * (t * (6 * t - 15) + 10);
