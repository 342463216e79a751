import type { PcmAudio, SoundReader } from "./pcm.ts";

/** The outline of a sound: its lowest and highest sample in each short stretch, one after the other */
export interface PeakData {
  /** Pairs a second, about 200 */
  readonly rate: number;
  readonly data: Float32Array<ArrayBuffer>;
}

/** Looks at every second sample, of all channels together. */
export function waveformPeaks({ sampleRate, channels }: PcmAudio): PeakData {
  const outline = createOutline(sampleRate, channels[0].length);
  outline.add(0, channels);
  return outline.peaks();
}

/** The outline of a whole file, in one pass that keeps no samples; null when it has no sound that can be decoded */
export async function readWaveform(reader: SoundReader): Promise<PeakData | null> {
  let outline: ReturnType<typeof createOutline> | undefined;
  for await (const { time, sampleRate, channels } of reader.pieces(0, Number.POSITIVE_INFINITY)) {
    outline ??= createOutline(sampleRate, Math.ceil(reader.duration * sampleRate));
    outline.add(Math.round(time * sampleRate), channels);
  }
  return outline?.peaks() ?? null;
}

function createOutline(sampleRate: number, length: number) {
  const bucket = Math.max(1, Math.floor(sampleRate / 200));
  const data = new Float32Array(2 * Math.ceil(length / bucket));
  return {
    add(start: number, channels: readonly Float32Array[]): void {
      const end = Math.min(start + channels[0].length, (data.length / 2) * bucket);
      for (let at = Math.max(0, start); at < end; ) {
        const place = Math.floor(at / bucket);
        const next = Math.min(end, (place + 1) * bucket);
        let low = data[place * 2];
        let high = data[place * 2 + 1];
        const first = at + ((at - place * bucket) % 2) - start;
        for (const samples of channels) {
          for (let index = first; index < next - start; index += 2) {
            const value = samples[index];
            if (value < low) low = value;
            else if (value > high) high = value;
          }
        }
        data[place * 2] = low;
        data[place * 2 + 1] = high;
        at = next;
      }
    },
    peaks: (): PeakData => ({ rate: sampleRate / bucket, data }),
  };
}
