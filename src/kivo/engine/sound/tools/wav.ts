/*
 * Turns float audio into a 16-bit PCM WAV file: a head of 44 bytes, then the samples with channels
 * interleaved. The head can also be made alone, from the length, before any samples exist.
 */
import type { PcmAudio } from "../../../../media/sound/pcm.ts";

/** The bytes of a WAV file, 16 bits a sample */
export function encodeWav({ sampleRate, channels }: PcmAudio): Uint8Array<ArrayBuffer> {
  const samples = wavSamples(channels);
  const bytes = new Uint8Array(44 + samples.length);
  bytes.set(wavHead(sampleRate, channels.length, channels[0].length));
  bytes.set(samples, 44);
  return bytes;
}

/** What stands before the samples; `length` counts those of one channel. */
export function wavHead(sampleRate: number, channels: number, length: number): Uint8Array<ArrayBuffer> {
  const frame = channels * 2;
  const bytes = new Uint8Array(44);
  const view = new DataView(bytes.buffer);
  const write = (text: string, at: number) => bytes.set(new TextEncoder().encode(text), at);
  write("RIFF", 0);
  // Counts what follows this field: the 44 bytes of the head less the first 8, plus the samples.
  view.setUint32(4, 36 + length * frame, true);
  write("WAVEfmt ", 8);
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, channels, true);
  view.setUint32(24, sampleRate, true);
  // Bytes per second: 48000 * 4 = 192000 for stereo.
  view.setUint32(28, sampleRate * frame, true);
  view.setUint16(32, frame, true);
  view.setUint16(34, 16, true);
  write("data", 36);
  view.setUint32(40, length * frame, true);
  return bytes;
}

/**
 * The first channel sets the length for all. Channel c fills places c, c + n, c + 2n and so on,
 * with n channels.
 */
export function wavSamples(channels: PcmAudio["channels"]): Uint8Array<ArrayBuffer> {
  const { length } = channels[0];
  const samples = new Int16Array(length * channels.length);
  for (const [channel, values] of channels.entries()) {
    for (let index = 0, at = channel; index < length; index++, at += channels.length) {
      const value = Math.max(-1, Math.min(1, values[index]));
      // What is no number becomes silence here, and fractions are cut off.
      samples[at] = value * (value < 0 ? 32768 : 32767);
    }
  }
  return new Uint8Array(samples.buffer);
}
