/** The highest sample of the last moment, 0 to 1 and above */
export interface SoundLevels {
  readonly master: readonly [left: number, right: number];
  /** By the ids of audio tracks */
  readonly tracks: ReadonlyMap<string, number>;
}

export const silence: SoundLevels = { master: [0, 0], tracks: new Map() };

export interface Meters {
  addTrack(id: string, output: AudioNode): void;
  /** The same record each time, with new numbers: it is asked for with every picture. */
  read(): SoundLevels;
}

export function createMeters(out: AudioNode): Meters {
  const tracks = new Map<string, AnalyserNode>();
  const split = new ChannelSplitterNode(out.context, { numberOfOutputs: 2 });
  out.connect(split);
  const sides = [0, 1].map((side) => meterOf(split, 2048, side));
  const samples = new Float32Array(2048);
  const levels = { master: [0, 0] as [number, number], tracks: new Map<string, number>() };

  function peakOf(meter: AnalyserNode): number {
    meter.getFloatTimeDomainData(samples);
    let peak = 0;
    for (let index = 0; index < meter.fftSize; index++) peak = Math.max(peak, Math.abs(samples[index]));
    return peak;
  }

  return {
    addTrack: (id, output) => void tracks.set(id, meterOf(output, 1024)),
    read() {
      for (const side of [0, 1]) levels.master[side] = peakOf(sides[side]);
      for (const [id, meter] of tracks) levels.tracks.set(id, peakOf(meter));
      return levels;
    },
  };
}

function meterOf(node: AudioNode, fftSize: number, output = 0): AnalyserNode {
  const meter = new AnalyserNode(node.context, { fftSize, smoothingTimeConstant: 0 });
  node.connect(meter, output);
  return meter;
}
