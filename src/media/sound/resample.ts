import type { PcmAudio } from "./pcm.ts";

/** Samples a second at which all sound is mixed */
export const mixRate = 48_000;

/** Samples on each side that a new one is made of */
const reach = 16;

/** Weights for each place between two samples, one row after the other */
const tables = new Map<string, { readonly weights: Float32Array; readonly side: number }>();

/**
 * Brings sound to the rate of the mix. What browsers do by themselves makes records of 44.1 kHz dull: they draw straight
 * lines between samples. The answer begins `lead` seconds into the sound and takes `seconds`.
 */
export function resample(audio: PcmAudio, lead: number, seconds: number): PcmAudio {
  const { sampleRate, channels } = audio;
  const divisor = greatestDivisor(Math.round(sampleRate), mixRate);
  const up = mixRate / divisor;
  const down = Math.round(sampleRate) / divisor;
  const { weights, side } = tableFor(up, down);
  const first = Math.round(lead * sampleRate);
  const length = Math.round(seconds * mixRate);
  return { sampleRate: mixRate, channels: channels.map(brought) };

  function brought(samples: Float32Array): Float32Array<ArrayBuffer> {
    const result = new Float32Array(length);
    for (let index = 0; index < length; index++) {
      const start = first + Math.floor((index * down) / up) - side + 1;
      const row = ((index * down) % up) * side * 2;
      const from = Math.max(0, -start);
      const to = Math.min(side * 2, samples.length - start);
      let sum = 0;
      for (let tap = from; tap < to; tap++) sum += samples[start + tap] * weights[row + tap];
      result[index] = sum;
    }
    return result;
  }
}

function tableFor(up: number, down: number) {
  const key = `${up}/${down}`;
  const known = tables.get(key);
  if (known) return known;
  const shrink = Math.max(1, down / up);
  const side = Math.ceil(reach * shrink);
  const weights = new Float32Array(up * side * 2);
  // A little below the highest tone that the lower of both rates can hold
  const cutoff = 0.94 / shrink;
  for (let phase = 0; phase < up; phase++) {
    const row = weights.subarray(phase * side * 2, (phase + 1) * side * 2);
    for (let tap = 0; tap < row.length; tap++) {
      const distance = tap - side + 1 - phase / up;
      const angle = Math.PI * distance * cutoff;
      const window = (Math.PI * distance) / side;
      const fade =
        Math.abs(distance) < side ? 0.42 + 0.5 * Math.cos(window) + 0.08 * Math.cos(2 * window) : 0;
      row[tap] = (angle ? Math.sin(angle) / angle : 1) * fade;
    }
    const sum = row.reduce((total, weight) => total + weight, 0);
    for (let tap = 0; tap < row.length; tap++) row[tap] /= sum;
  }
  const table = { weights, side };
  tables.set(key, table);
  return table;
}

const greatestDivisor = (a: number, b: number): number => (b ? greatestDivisor(b, a % b) : a);
