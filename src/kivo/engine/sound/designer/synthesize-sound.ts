/*
 * Runs the recipe of a kind over every sample, adds the room and evens out the result. The echo
 * comes before the last step, so that width, loudness and fades apply to it too.
 */
import type { PcmAudio } from "../../../../media/sound/pcm.ts";
import { addRoom, rate } from "./parts.ts";
import type { SoundControls, SoundKind } from "./presets.ts";
import { Bench, recipes } from "./recipes.ts";

/** These ring on for longer. */
const lasting: ReadonlySet<SoundKind> = new Set(["hit", "boom", "cinehit", "braam", "ding", "sparkle"]);
const loudest = 0.89;
/** Samples over which both ends fade, so that none clicks */
const edge = 192;

/** Makes a sound of noise and waves alone. The same controls always give the same samples. */
export function synthesizeSound(kind: SoundKind, controls: SoundControls): PcmAudio {
  const { length, space, width } = controls;
  // Room for the echo: a cinehit of 3.5 s with space 0.5 becomes 4.5 s long.
  const seconds = Math.max(0.05, length + (lasting.has(kind) ? 2 : 0.8) * space);
  const count = Math.floor(seconds * rate);
  const left = new Float32Array(count);
  const right = new Float32Array(count);
  const bench = new Bench(controls);
  const recipe = recipes[kind];
  for (let sample = 0; sample < count; sample++) {
    const t = sample / rate;
    // After the length, x stays at 1 and the switch is 0, but the recipe still runs, so that what
    // rings can die away.
    recipe(bench, t, Math.min(1, t / length), t < length ? 1 : 0);
    left[sample] = bench.left;
    right[sample] = bench.right;
  }
  addRoom([left, right], space, 0.5 + 0.5 * space);
  finish(left, right, width * 1.6);
  return { sampleRate: rate, channels: [left, right] };
}

function finish(left: Float32Array, right: Float32Array, width: number): void {
  let peak = 0;
  for (let sample = 0; sample < left.length; sample++) {
    const mid = (left[sample] + right[sample]) / 2;
    const side = ((left[sample] - right[sample]) / 2) * width;
    left[sample] = mid + side;
    right[sample] = mid - side;
    peak = Math.max(peak, Math.abs(mid + side), Math.abs(mid - side));
  }
  // Silence keeps gain 1; dividing by its peak of 0 would turn the samples into NaN.
  const gain = peak ? loudest / peak : 1;
  const fade = Math.min(left.length / 4, edge);
  for (let sample = 0; sample < left.length; sample++) {
    // The first and the last sample become exactly 0.
    const end = Math.min(1, sample / fade, (left.length - 1 - sample) / fade);
    left[sample] *= gain * end;
    right[sample] *= gain * end;
  }
}
