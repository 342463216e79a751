/*
 * Makes each preset with five seeds, at its default controls but 1.5 seconds long, and checks the
 * finished samples. A sound must be loud enough, change with its seed unless it is listed as
 * tonal, and come out equal when made twice from one seed.
 */
import { expect, test } from "vitest";
import { defaultSoundControls, type SoundKind, soundDesignerPresets } from "./presets.ts";
import { synthesizeSound } from "./synthesize-sound.ts";

const make = (kind: SoundKind, seed: number, more = {}) =>
  synthesizeSound(kind, { ...defaultSoundControls(kind), seed, length: 1.5, ...more }).channels;

const power = (samples: Float32Array) => samples.reduce((sum, value) => sum + value * value, 0);

/** Made of waves alone: a seed changes nothing. */
const tonal: readonly string[] = ["laser", "boom", "braam", "pop", "ding", "sparkle", "heartbeat"];

test.each(soundDesignerPresets.map(({ id }) => id))("%s is heard with every seed", (kind) => {
  const made = [11, 12, 13, 14, 500_000].map((seed) => make(kind, seed));
  for (const [left, right] of made) {
    const peak = Math.max(
      ...[left, right].map((samples) => samples.reduce((a, b) => Math.max(a, Math.abs(b)), 0)),
    );
    expect(peak).toBeGreaterThan(0.3);
    // The fade at both ends multiplies the first and last sample by 0, so this holds exactly, not
    // nearly.
    expect(Math.abs(left[0]) + Math.abs(left.at(-1)!)).toBe(0);
  }
  // How much of one sound isn't in its neighbour
  const [[one], [other]] = made;
  const rest = power(one.map((value, index) => value - other[index])) / power(one);
  if (tonal.includes(kind)) expect(rest).toBe(0);
  else expect(rest).toBeGreaterThan(0.005);
  expect(make(kind, 11)[0]).toEqual(one);
});
