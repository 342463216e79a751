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

/** Seconds from which on a sound is read in two halves at the same time: a decoder keeps only one core busy. */
const long = 60;
/** Seconds that a decoder needs at most until all is as if it had come from the start */
const runIn = 0.5;

/** The outline of a whole file, in one pass that keeps no samples; null when it has no sound that can be decoded */
export async function readWaveform(reader: SoundReader): Promise<PeakData | null> {
  const duration = await reader.duration();
  let outline: ReturnType<typeof createOutline> | undefined;
  const read = async (from: number, to: number) => {
    for await (const { time, sampleRate, channels } of reader.pieces(Math.max(0, from - runIn), to)) {
      outline ??= createOutline(sampleRate, Math.ceil(duration * sampleRate));
      outline.add(Math.round(time * sampleRate), channels, from * sampleRate, to * sampleRate);
    }
  };
  const middle = duration >= long ? Math.floor(duration / 2) : Number.POSITIVE_INFINITY;
  await Promise.all([read(0, middle), middle < duration && read(middle, Number.POSITIVE_INFINITY)]);
  return outline?.peaks() ?? null;
}

function createOutline(sampleRate: number, length: number) {
  const bucket = Math.max(1, Math.floor(sampleRate / 200));
  const data = new Float32Array(2 * Math.ceil(length / bucket));
  return {
    /** Only what lies between two samples of the file counts. */
    add(start: number, channels: readonly Float32Array[], from = 0, to = Number.POSITIVE_INFINITY): void {
      const end = Math.min(start + channels[0].length, (data.length / 2) * bucket, to);
      for (let at = Math.max(from, start); at < end; ) {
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
