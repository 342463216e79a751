import { expect, test } from "vitest";
import { resample } from "./resample.ts";

/** How far the answer is from the tone itself, also where two stretches meet */
test.each([
  { rate: 44_100, frequency: 15_000, miss: 0.003 },
  { rate: 22_050, frequency: 5000, miss: 0.003 },
  { rate: 96_000, frequency: 15_000, miss: 0.003 },
  // What 48 kHz can't hold is left out: it would come back as another tone.
  { rate: 96_000, frequency: 33_000, miss: 0.003, left: 0 },
])("$frequency Hz at $rate", ({ rate, frequency, miss, left = 1 }) => {
  const tone = (seconds: number) => 0.5 * Math.sin(2 * Math.PI * frequency * seconds);
  const stretch = (from: number) => {
    const samples = Float32Array.from({ length: 0.28 * rate }, (_, index) =>
      tone(from - 0.04 + index / rate),
    );
    return resample({ sampleRate: rate, channels: [samples] }, 0.04, 0.2).channels[0];
  };
  const heard = [...stretch(1), ...stretch(1.2)];
  expect(heard.length).toBe(19_200);
  const furthest = heard.reduce(
    (most, value, i) => Math.max(most, Math.abs(value - left * tone(1 + i / 48_000))),
    0,
  );
  expect(furthest).toBeLessThan(miss);
});
