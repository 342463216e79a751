/*
 * Computes the curve for saturation and the impulse response for reverb from settings alone. The
 * noise comes from fixed seeds, so the same settings and sample rate give the same room.
 */
import { clamp } from "../../../../base/maths.ts";
import { createPassingMap } from "../../../../base/passing-map.ts";
import type { AudioFx } from "../../../model/records/audio-effects.ts";

/** How saturation bends a sample: the louder, the flatter */
export function driveCurve(drive: number): Float32Array<ArrayBuffer> {
  const steep = 1 + 12 * drive;
  return Float32Array.from({ length: 1024 }, (_, index) => {
    const x = (index / 1023) * 2 - 1;
    // Dividing keeps full scale at full scale. With drive 0.5, steep is 7 and an input of 0.5
    // becomes about 0.998.
    return drive > 0 ? Math.tanh(x * steep) / Math.tanh(steep) : x;
  });
}

const rooms = createPassingMap<AudioBuffer>(12, 60_000);

/** Seconds */
export const longestRoom = 8;

/** What a clap leaves behind in a room. Made once for each setting: long ones are costly. */
export function reverbImpulse(
  sampleRate: number,
  { size, decay, tone, preDelay }: AudioFx["reverb"],
): AudioBuffer {
  // Settings that round alike share one buffer, so nobody may write into it.
  const key = [sampleRate, size.toFixed(2), decay.toFixed(2), tone.toFixed(2), preDelay.toFixed(3)].join(":");
  const known = rooms.get(key);
  if (known) return known;
  // Decay 2 and size 0.5 give 2 seconds. A buffer needs at least one sample.
  const length = Math.max(1, Math.floor(sampleRate * Math.min(longestRoom, decay * (0.6 + 0.8 * size))));
  const delay = Math.floor(sampleRate * preDelay);
  const room = new AudioBuffer({ numberOfChannels: 2, length: delay + length, sampleRate });
  for (const channel of [0, 1]) addEcho(room.getChannelData(channel).subarray(delay), channel);
  rooms.set(key, room);
  return room;

  function addEcho(samples: Float32Array, channel: number): void {
    const damping = clamp(1 - tone, 0.02, 0.98);
    const onset = 0.004 * sampleRate * size;
    const fading = Math.exp(-3 / sampleRate / Math.max(0.2, decay));
    // Another seed for each side, so that left and right differ and the room sounds wide.
    let random = 9973 * channel + 17;
    let dull = 0;
    let level = 1;
    for (let index = 0; index < length; index++) {
      random = (random * 16807) % 2147483647;
      const white = random / 1073741823.5 - 1;
      dull = dull * damping + white * (1 - damping);
      // Squared below, this brings the end to nearly zero even where the decay was cut short at
      // the longest room.
      const left = 1 - index / length;
      const rise = index < onset ? index / onset : 1;
      samples[index] = (1.6 * dull + 0.25 * tone * white) * left * left * level * rise;
      level *= fading;
    }
  }
}
