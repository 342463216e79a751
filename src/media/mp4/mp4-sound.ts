import { RangeReader } from "../bytes/range-reader.ts";
import { decodeChunks } from "../sound/decode-chunks.ts";
import type { SoundReader } from "../sound/pcm.ts";
import { type Mp4Track, probeMp4, sampleAt } from "./tracks.ts";

/** Bytes that are read at once where samples lie side by side */
const longestRun = 2 ** 22;
/** Seconds that a decoder needs before a place to sound right there */
const runIn = 0.1;

/** The sound of an MP4 file, read without its pictures; null when it has none that we can read */
export async function openMp4Sound(url: string): Promise<SoundReader | null> {
  const track = (await probeMp4(url))?.audio;
  if (!track || typeof AudioDecoder === "undefined") return null;
  const { codec, sampleRate, channels, description, duration } = track;
  const config = { codec, sampleRate, numberOfChannels: Math.max(1, channels), description };
  const answer = await AudioDecoder.isConfigSupported(config).catch(() => null);
  const reader = new RangeReader(url);
  if (!answer?.supported || !(await reader.init())) return null;
  return {
    sampleRate,
    duration,
    pieces: (from, to) => decodeChunks(config, readRuns(track, reader, from, to)),
    close: () => undefined,
  };
}

async function* readRuns(track: Mp4Track, reader: RangeReader, from: number, to: number) {
  const { offsets, sizes, pts, count } = track;
  for (let first = sampleAt(track, from - runIn); first < count && pts[first] < to; ) {
    let next = first;
    let end = offsets[first];
    while (next < count && pts[next] < to && offsets[next] === end && end - offsets[first] < longestRun)
      end += sizes[next++];
    const bytes = await reader.exact(offsets[first], end - offsets[first]);
    const chunks: EncodedAudioChunk[] = [];
    for (let sample = first; sample < next; sample++) {
      const start = offsets[sample] - offsets[first];
      chunks.push(
        new EncodedAudioChunk({
          type: "key",
          timestamp: Math.round(pts[sample] * 1_000_000),
          data: bytes.subarray(start, start + sizes[sample]),
        }),
      );
    }
    yield chunks;
    first = next;
  }
}
