/*
 * Sends synthetic tones through Gate and Character and measures what comes out: loudness, upward
 * zero crossings, delay, distinct values. Signals are cut into blocks and joined again, so that
 * state carried from one block to the next is tested too. Each check compares output with input or
 * with a limit, not with stored sound.
 */
import { expect, test } from "vitest";
import { Character, characterValues } from "./character.ts";
import { Gate } from "./gate.ts";

const rate = 48_000;
const tone = (frequency: number, gain = 0.5, seconds = 0.5) =>
  Float32Array.from(
    { length: seconds * rate },
    (_, i) => gain * Math.sin((i * 2 * Math.PI * frequency) / rate),
  );

/** In blocks, as the audio thread does it */
function run(
  [left, right = left]: readonly Float32Array[],
  work: (input: Float32Array[], output: Float32Array[]) => void,
): Float32Array[] {
  const result = [new Float32Array(left.length), new Float32Array(left.length)];
  for (let start = 0; start < left.length; start += 128) {
    // Views, not copies: what the effect writes lands in the result. Half a second is 24,000
    // samples, so the last block has only 64.
    const part = (samples: Float32Array) => samples.subarray(start, start + 128);
    work([part(left), part(right)], result.map(part));
  }
  return result;
}

const change = (values: Partial<typeof characterValues>, ...input: Float32Array[]) => {
  // A new one for each call, so that no delay line or filter carries sound into the next check.
  const character = new Character(rate);
  return run(input, (from, to) => character.process(from, to, { ...characterValues, ...values }));
};

const power = (samples: Float32Array) =>
  Math.sqrt(samples.reduce((sum, value) => sum + value * value, 0) / samples.length);
const rises = (samples: Float32Array) =>
  samples.reduce((count, value, i) => count + Number(i > 0 && samples[i - 1] < 0 && value >= 0), 0);

test("a gate closes in pauses and lets words through", () => {
  const gate = new Gate(rate);
  const input = new Float32Array([...tone(300), ...tone(300, 0.001, 1), ...tone(300)]);
  // -40 dB is 0.01, between the loud parts at 0.5 and the pause at 0.001.
  const [heard] = run([input], (from, to) => gate.process(from, to, -40, 50, false));
  const share = (from: number, to: number) =>
    power(heard.subarray(from * rate, to * rate)) / power(input.subarray(from * rate, to * rate));
  expect(share(0.1, 0.5)).toBeCloseTo(1, 2);
  // The envelope needs about 0.16 s to fall from 0.5 to 0.01, and the hold adds 0.04 s. Only then
  // does the gain sink, so measuring starts 0.7 s into the pause.
  expect(share(1.2, 1.5)).toBeLessThan(0.01);
  expect(share(1.52, 2)).toBeCloseTo(1, 2);
});

test("each character effect does what it is called", () => {
  const [voice, hiss] = [tone(300), tone(9000)];
  expect(change({}, voice)[0]).toEqual(voice);
  // The quarter second left holds 75 cycles of 300 Hz; an octave up makes it 150.
  expect(rises(change({ pitchOn: 1, semitones: 12 }, voice)[0].subarray(rate / 4)) / 75).toBeCloseTo(2, 1);
  const [still] = change({ pitchOn: 1 }, voice);
  expect(still[5000]).toBeCloseTo(voice[5000 - 1082], 5);

  const louder = (samples: Float32Array) =>
    power(change({ deessOn: 1, deess: 1 }, samples)[0]) / power(samples);
  expect([louder(voice) > 0.95, louder(hiss) < 0.75]).toEqual([true, true]);

  const [left, right] = change({ widthOn: 1, width: 0 }, voice, hiss);
  expect(left).toEqual(right);
  const [coarse] = change({ lofiOn: 1, lofiRate: 0.01, bits: 1 }, voice);
  expect(new Set(coarse.subarray(0, 50)).size).toBe(1);
  expect([...new Set(coarse)].every((value) => Number.isInteger(value * 4))).toBe(true);

  // Only a flanger hears its own echo.
  const click = new Float32Array(rate / 10);
  click[0] = 1;
  const echoes = (modType: number) => {
    // 0 and 1 are the places of chorus and flanger in the list in stages.ts.
    const [heard] = change({ modOn: 1, modType, modRate: 0, modMix: 1, modDepth: 1 }, click);
    return heard.filter((value) => Math.abs(value) > 0.05).length;
  };
  expect(echoes(0)).toBeLessThan(3);
  expect(echoes(1)).toBeGreaterThan(4);
});
