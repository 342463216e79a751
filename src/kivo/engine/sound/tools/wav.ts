import type { PcmAudio } from "../../../../media/sound/pcm.ts";

/** The bytes of a WAV file, 16 bits a sample */
export function encodeWav({ sampleRate, channels }: PcmAudio): Uint8Array<ArrayBuffer> {
  const { length } = channels[0];
  const frame = channels.length * 2;
  const bytes = new Uint8Array(44 + length * frame);
  const view = new DataView(bytes.buffer);
  const write = (text: string, at: number) => bytes.set(new TextEncoder().encode(text), at);
  write("RIFF", 0);
  view.setUint32(4, 36 + length * frame, true);
  write("WAVEfmt ", 8);
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, channels.length, true);
  view.setUint32(24, sampleRate, true);
  view.setUint32(28, sampleRate * frame, true);
  view.setUint16(32, frame, true);
  view.setUint16(34, 16, true);
  write("data", 36);
  view.setUint32(40, length * frame, true);
  const samples = new Int16Array(bytes.buffer, 44);
  for (const [channel, values] of channels.entries()) {
    for (let index = 0, at = channel; index < length; index++, at += channels.length) {
      const value = Math.max(-1, Math.min(1, values[index]));
      // What is no number becomes silence here, and fractions are cut off.
      samples[at] = value * (value < 0 ? 32768 : 32767);
    }
  }
  return bytes;
}
