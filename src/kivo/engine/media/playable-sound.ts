import type { PcmAudio } from "../../../media/sound/pcm.ts";

/** By the memory of their first channel */
const buffers = new WeakMap<ArrayBuffer, AudioBuffer>();

/** The same sound in memory from which any part of it can be played without another copy */
export function playable({ sampleRate, channels }: PcmAudio): PcmAudio {
  const { length } = channels[0];
  const buffer = new AudioBuffer({ length, numberOfChannels: channels.length, sampleRate });
  for (const [index, samples] of channels.entries()) buffer.copyToChannel(samples, index);
  const kept = channels.map((_, index) => buffer.getChannelData(index));
  buffers.set(kept[0].buffer, buffer);
  return { sampleRate, channels: kept };
}

/** Samples as nodes of a mix take them, and the seconds at which they begin there */
export function bufferOf(audio: PcmAudio): { readonly buffer: AudioBuffer; readonly offset: number } {
  const [{ buffer: memory, byteOffset }] = audio.channels;
  const buffer = buffers.get(memory);
  if (buffer) return { buffer, offset: byteOffset / 4 / audio.sampleRate };
  return bufferOf(playable(audio));
}
