import type { PeakData } from "../../../../media/sound/waveform.ts";

/** The same outline again and again, each with one pair for two of the one before */
type Pyramid = readonly Float32Array[];

const pyramids = new WeakMap<PeakData, Pyramid>();

function pyramidOf(peaks: PeakData): Pyramid {
  const known = pyramids.get(peaks);
  if (known) return known;
  const levels: Float32Array[] = [peaks.data];
  for (let below = levels[0]!; below.length > 2; below = levels.at(-1)!) {
    const pairs = below.length >> 2;
    const level = new Float32Array(pairs * 2);
    for (let pair = 0; pair < pairs; pair++) {
      level[pair * 2] = Math.min(below[pair * 4]!, below[pair * 4 + 2]!);
      level[pair * 2 + 1] = Math.max(below[pair * 4 + 1]!, below[pair * 4 + 3]!);
    }
    levels.push(level);
  }
  pyramids.set(peaks, levels);
  return levels;
}

/** The lowest and highest sample of some pairs, both counted in, but never above and below silence */
export function peaksBetween(
  peaks: PeakData,
  first: number,
  last: number,
): readonly [low: number, high: number] {
  const levels = pyramidOf(peaks);
  let [low, high] = [0, 0];
  const look = (level: Float32Array, pair: number) => {
    low = Math.min(low, level[pair * 2]!);
    high = Math.max(high, level[pair * 2 + 1]!);
  };
  let from = Math.max(0, first);
  let to = Math.min(peaks.data.length / 2 - 1, last);
  // Pairs at the ends that have no partner in the range are looked at; the others are so one level up.
  for (let depth = 0; from <= to; depth++) {
    const level = levels[depth]!;
    if (from % 2 === 1) look(level, from++);
    if (to % 2 === 0) look(level, to--);
    from /= 2;
    to = (to - 1) / 2;
  }
  return [low, high];
}
