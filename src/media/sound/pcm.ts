/** Samples from -1 to 1, one or two channels of equal length */
export interface PcmAudio {
  readonly sampleRate: number;
  readonly channels: readonly Float32Array<ArrayBuffer>[];
}

/** A stretch of sound within its file */
export interface PcmPiece extends PcmAudio {
  /** Seconds on the file's clock; negative where a coder's run-in lies, which nobody shall hear */
  readonly time: number;
}

/** The sound of a file, whatever its format */
export interface SoundReader {
  /** Of the samples as they are decoded; the file may tell another one */
  readonly sampleRate: number;
  /** Seconds. In a recording that doesn't tell, its end has to be looked for, which takes long. */
  duration(): Promise<number>;
  /**
   * What sounds between two times, in order; the first piece may begin earlier and the last end later. The samples of a
   * piece are gone when the next one is asked for.
   */
  pieces(from: number, to: number): AsyncGenerator<PcmPiece, void, void>;
  close(): void;
}

const side = Math.SQRT1_2;
/** What left and right get of each further channel, by how many there are, in the order that decoders give */
const shares: Readonly<Record<number, readonly (readonly [number, number])[]>> = {
  3: [[side, side]],
  4: [
    [side, 0],
    [0, side],
  ],
  5: [
    [side, side],
    [side, 0],
    [0, side],
  ],
  // The fourth is for deep effects, which small speakers can't give.
  6: [
    [side, side],
    [0, 0],
    [side, 0],
    [0, side],
  ],
  7: [
    [side, side],
    [0, 0],
    [0.5, 0.5],
    [side, 0],
    [0, side],
  ],
  8: [
    [side, side],
    [0, 0],
    [side, 0],
    [0, side],
    [side, 0],
    [0, side],
  ],
};

/** Mixes many channels down to left and right: voices in films stand in the centre. */
export function mixDown(planes: Float32Array<ArrayBuffer>[]): Float32Array<ArrayBuffer>[] {
  if (planes.length <= 2) return planes;
  const [left, right, ...others] = planes;
  others.forEach((plane, index) => {
    const [toLeft, toRight] = shares[planes.length]?.[index] ?? [0, 0];
    for (let sample = 0; sample < plane.length; sample++) {
      left[sample] += plane[sample] * toLeft;
      right[sample] += plane[sample] * toRight;
    }
  });
  return [left, right];
}

/** Decoded sound as the platform's decoders and others give it */
interface DecodedSound {
  readonly numberOfChannels: number;
  readonly numberOfFrames: number;
  readonly sampleRate: number;
  copyTo(samples: Float32Array<ArrayBuffer>, options: { planeIndex: number; format: "f32" }): void;
  close(): void;
}

/**
 * Takes the samples out of neighbours in one piece, and gives the memory of the decoder back. All pieces of one sampler
 * lie in the same memory: new one for each would take a fifth of the decoder's own time, and so would a call for each
 * channel of each packet.
 */
export function createSampler() {
  let woven = new Float32Array(0);
  let planes: Float32Array<ArrayBuffer>[] = [];

  return (decoded: readonly DecodedSound[], time: number): PcmPiece => {
    const [{ numberOfChannels, sampleRate }] = decoded;
    const length = decoded.reduce((sum, { numberOfFrames }) => sum + numberOfFrames, 0);
    if (woven.length < length * numberOfChannels || planes.length !== numberOfChannels) {
      woven = new Float32Array(length * numberOfChannels);
      planes = Array.from({ length: numberOfChannels }, () => new Float32Array(length));
    }
    let start = 0;
    for (const each of decoded) {
      const size = each.numberOfFrames * numberOfChannels;
      each.copyTo(woven.subarray(start, start + size), { planeIndex: 0, format: "f32" });
      start += size;
      each.close();
    }
    for (const [channel, plane] of planes.entries())
      for (let sample = 0, at = channel; sample < length; sample++, at += numberOfChannels)
        plane[sample] = woven[at];
    return { time, sampleRate, channels: mixDown(planes.map((plane) => plane.subarray(0, length))) };
  };
}

/** Everything between two times as one stretch, silent where the file has nothing; null when it can't be decoded. */
export async function readSound(reader: SoundReader, from: number, to: number): Promise<PcmAudio | null> {
  let channels: Float32Array<ArrayBuffer>[] = [];
  let sampleRate = 0;
  let length = 0;
  for await (const piece of reader.pieces(from, to)) {
    if (!sampleRate) {
      sampleRate = piece.sampleRate;
      length = Math.round((to - from) * sampleRate);
    }
    while (channels.length < piece.channels.length)
      channels = [...channels, channels.length ? channels[0].slice() : new Float32Array(length)];
    const start = Math.round((piece.time - from) * sampleRate);
    const size = piece.channels[0].length;
    const first = Math.max(0, -start);
    const last = Math.min(size, length - start);
    if (last <= first) continue;
    for (const [index, channel] of channels.entries()) {
      const samples = piece.channels[Math.min(index, piece.channels.length - 1)];
      channel.set(samples.subarray(first, last), start + first);
    }
  }
  return channels.length ? { sampleRate, channels } : null;
}
