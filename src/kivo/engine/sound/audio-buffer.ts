import type { PcmAudio } from "../../../media/sound/pcm.ts";

/** Samples as nodes of a mix take them */
export function bufferOf({ sampleRate, channels }: PcmAudio): AudioBuffer {
  const { length } = channels[0];
  const buffer = new AudioBuffer({ length, numberOfChannels: channels.length, sampleRate });
  for (const [index, samples] of channels.entries()) buffer.copyToChannel(samples, index);
  return buffer;
}
