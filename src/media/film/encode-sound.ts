import type { AudioSample } from "mediabunny";
import { bytesOf } from "../bytes/bytes-of.ts";
import type { PcmAudio } from "../sound/pcm.ts";

export interface SoundCoding {
  readonly codec: "aac" | "opus";
  /** Bits a second */
  readonly bitrate: number;
}

const sampleRate = 48_000;
const numberOfChannels = 2;
/** Samples that go to the encoder together */
const atOnce = 48_000;

/** AAC plays everywhere. Where the browser has no encoder for it, ours is loaded. */
export async function chooseSoundCoding(kbps: number): Promise<SoundCoding | null> {
  const { canEncodeAudio } = await import("mediabunny");
  const can = (codec: "aac" | "opus", bitrate: number) =>
    canEncodeAudio(codec, { numberOfChannels, sampleRate, bitrate }).catch(() => false);
  if (!(await can("aac", 128_000))) {
    const own = await import("@mediabunny/aac-encoder").catch(() => null);
    own?.registerAacEncoder();
  }
  for (const bitrate of [kbps * 1000, 192_000, 128_000])
    if (await can("aac", bitrate)) return { codec: "aac", bitrate };
  return (await can("opus", kbps * 1000)) ? { codec: "opus", bitrate: kbps * 1000 } : null;
}

export interface SoundTarget {
  setAudioDescription(bytes: Uint8Array): void;
  /** Ticks are samples. */
  addAudio(bytes: Uint8Array, duration: number): Promise<void>;
}

/** Encodes stretches of sound at 48 kHz that follow each other without a gap. */
export async function encodeSound(
  coding: SoundCoding,
  stretches: AsyncIterable<PcmAudio>,
  target: SoundTarget,
  check: () => Promise<void>,
): Promise<void> {
  const { AudioSample, AudioSampleSource, Mp4OutputFormat, NullTarget, Output } = await import("mediabunny");
  const source = new AudioSampleSource({
    ...coding,
    onEncodedPacket({ data, timestamp, duration }, meta) {
      const description = meta?.decoderConfig?.description;
      if (description) target.setAudioDescription(bytesOf(description));
      // What lies before the start is the encoder's run-in: written down, it would delay all sound.
      if (timestamp > -0.001)
        void target.addAudio(data, Math.round((duration || 1024 / sampleRate) * sampleRate));
    },
  });
  const output = new Output({ format: new Mp4OutputFormat(), target: new NullTarget() });
  output.addAudioTrack(source);
  await output.start();
  try {
    let done = 0;
    for await (const { channels } of stretches) {
      for (let start = 0; start < channels[0].length; start += atOnce) {
        await check();
        const sample = sampleOf(AudioSample, channels, start, done + start);
        await source.add(sample);
        sample.close();
      }
      done += channels[0].length;
    }
    await output.finalize();
  } catch (error) {
    await output.cancel().catch(() => undefined);
    throw error;
  }
}

function sampleOf(
  Sample: typeof AudioSample,
  channels: readonly Float32Array[],
  start: number,
  place: number,
): AudioSample {
  const length = Math.min(atOnce, channels[0].length - start);
  const data = new Float32Array(length * numberOfChannels);
  data.set(channels[0].subarray(start, start + length));
  data.set((channels[1] ?? channels[0]).subarray(start, start + length), length);
  return new Sample({
    data,
    format: "f32-planar",
    numberOfChannels,
    sampleRate,
    timestamp: place / sampleRate,
  });
}
