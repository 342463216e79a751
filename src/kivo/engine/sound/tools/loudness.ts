import type { PcmAudio } from "../../../../media/sound/pcm.ts";

export interface LoudnessResult {
  /** LUFS */
  readonly integrated: number;
  /** The highest sample, 1 at full scale */
  readonly peak: number;
}

/** Factors of the last three samples that came in, and of the last two that went out */
type Biquad = readonly [b0: number, b1: number, b2: number, a1: number, a2: number];

/** What an ear makes of a sound by the shape of the head: high tones count more. */
function headFilter(sampleRate: number): Biquad {
  const k = Math.tan((Math.PI * 1681.974450955533) / sampleRate);
  const q = 0.7071752369554196;
  const high = 10 ** (3.999843853973347 / 20);
  const band = high ** 0.4996667741545416;
  const a0 = 1 + k / q + k * k;
  return [
    (high + (band * k) / q + k * k) / a0,
    (2 * (k * k - high)) / a0,
    (high - (band * k) / q + k * k) / a0,
    (2 * (k * k - 1)) / a0,
    (1 - k / q + k * k) / a0,
  ];
}

/** Deep tones count less. */
function depthFilter(sampleRate: number): Biquad {
  const k = Math.tan((Math.PI * 38.13547087602444) / sampleRate);
  const q = 0.5003270373238773;
  const a0 = 1 + k / q + k * k;
  return [1, -2, 1, (2 * (k * k - 1)) / a0, (1 - k / q + k * k) / a0];
}

const quietest = -70;
const loudnessOf = (power: number): number => -0.691 + 10 * Math.log10(Math.max(power, 1e-12));
const mean = (values: readonly number[]): number => values.reduce((a, b) => a + b, 0) / values.length;

/** How loud a mix is as a whole, by ITU-R BS.1770: pauses and quiet passages don't count. */
export function measureLoudness({ sampleRate, channels }: PcmAudio): LoudnessResult {
  // Blocks of 0.4 s that begin every 0.1 s are sums of four steps.
  const step = Math.floor(0.1 * sampleRate);
  const steps = new Float64Array(Math.floor(channels[0].length / step));
  let peak = 0;
  for (const samples of channels) peak = Math.max(peak, addPower(samples, sampleRate, step, steps));
  const blocks = Array.from(
    { length: Math.max(0, steps.length - 3) },
    (_, block) => (steps[block] + steps[block + 1] + steps[block + 2] + steps[block + 3]) / (4 * step),
  );
  const heard = blocks.filter((power) => loudnessOf(power) > quietest);
  if (!heard.length) return { integrated: quietest, peak };
  const least = loudnessOf(mean(heard)) - 10;
  return { integrated: loudnessOf(mean(heard.filter((power) => loudnessOf(power) > least))), peak };
}

/** Adds the power of each step as an ear weighs it, and answers with the highest plain sample. */
function addPower(samples: Float32Array, sampleRate: number, step: number, steps: Float64Array): number {
  const [b0, b1, b2, a1, a2] = headFilter(sampleRate);
  const [, , , c1, c2] = depthFilter(sampleRate);
  let [x1, x2, y1, y2, z1, z2, peak] = [0, 0, 0, 0, 0, 0, 0];
  for (let place = 0; place < steps.length; place++) {
    let power = 0;
    for (let index = place * step; index < (place + 1) * step; index++) {
      const x = samples[index];
      const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
      const z = y - 2 * y1 + y2 - c1 * z1 - c2 * z2;
      x2 = x1;
      x1 = x;
      y2 = y1;
      y1 = y;
      z2 = z1;
      z1 = z;
      power += z * z;
      if (x > peak) peak = x;
      else if (-x > peak) peak = -x;
    }
    steps[place] += power;
  }
  for (let index = steps.length * step; index < samples.length; index++)
    peak = Math.max(peak, Math.abs(samples[index]));
  return peak;
}
