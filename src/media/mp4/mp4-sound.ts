import { RangeReader } from "../bytes/range-reader.ts";
import { decodeChunks } from "../sound/decode-chunks.ts";
import type { SoundReader } from "../sound/pcm.ts";
import { type Mp4Track, probeMp4, sampleAt } from "./tracks.ts";

/** Bytes that are read at once where samples lie near each other */
const longestRun = 2 ** 22;
/** Bytes of pictures between two samples that are read along: another request would take longer. */
const widestGap = 2 ** 19;
/** Seconds that a decoder needs before a place to sound right there */
const runIn = 0.1;

/** The sound of an MP4 file, read without its pictures; null when it has none that we can read */
export async function openMp4Sound(url: string): Promise<SoundReader | null> {
  const track = (await probeMp4(url))?.audio;
  if (!track || typeof AudioDecoder === "undefined") return null;
  const { codec, fourcc, sampleRate, channels, description, duration } = track;
  // Other codings want their record in another form; without one it is MP3, or something older.
  if (fourcc !== "mp4a" || !description) return null;
  const config = { codec, sampleRate, numberOfChannels: Math.max(1, channels), description };
  const answer = await AudioDecoder.isConfigSupported(config).catch(() => null);
  const reader = new RangeReader(url);
  if (!answer?.supported || !(await reader.init())) return null;
  return {
    sampleRate,
    duration: async () => duration,
    pieces: (from, to) => decodeChunks(config, readRuns(track, reader, from, to)),
    close: () => undefined,
  };
}

interface Run {
  readonly first: number;
  /** The sample after the last */
  readonly next: number;
  readonly bytes: Promise<Uint8Array<ArrayBuffer>>;
}

/** Fetches each run while the one before is decoded. */
async function* readRuns(track: Mp4Track, reader: RangeReader, from: number, to: number) {
  let run = readRun(track, reader, sampleAt(track, from - runIn), to);
  while (run) {
    const following = readRun(track, reader, run.next, to);
    // Its failure counts when its turn comes.
    following?.bytes.catch(() => undefined);
    yield chunksOf(track, run, await run.bytes);
    run = following;
  }
}

function readRun(
  { offsets, sizes, pts, count }: Mp4Track,
  reader: RangeReader,
  first: number,
  to: number,
): Run | null {
  if (first >= count || pts[first] >= to) return null;
  let next = first;
  let end = offsets[first];
  while (next < count && pts[next] < to && end - offsets[first] < longestRun) {
    const gap = offsets[next] - end;
    if (gap < 0 || gap > widestGap) break;
    end = offsets[next] + sizes[next++];
  }
  return { first, next, bytes: reader.exact(offsets[first], end - offsets[first]) };
}

function* chunksOf({ offsets, sizes, pts }: Mp4Track, { first, next }: Run, bytes: Uint8Array<ArrayBuffer>) {
  for (let sample = first; sample < next; sample++) {
    const start = offsets[sample] - offsets[first];
    const data = bytes.subarray(start, start + sizes[sample]);
    yield new EncodedAudioChunk({ type: "key", timestamp: Math.round(pts[sample] * 1_000_000), data });
  }
}
