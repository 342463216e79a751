import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { filmUrl } from "../../tests/media/page.ts";
import { Mp4Muxer } from "./mp4/muxer.ts";
import { readMp4Tracks, sampleAt } from "./mp4/tracks.ts";
import { VideoTrackDecoder } from "./pictures/track-decoder.ts";
import { openSound } from "./sound/open-sound.ts";
import { readSound } from "./sound/pcm.ts";
import { readWaveform } from "./sound/waveform.ts";

let tables: Promise<Uint8Array<ArrayBuffer>> | undefined;

/** Two hours with 216,000 pictures in groups that aren't shown in the order of their decoding */
const longFilm = () =>
  (tables ??= (async () => {
    const pieces: Uint8Array<ArrayBuffer>[] = [];
    const patches: [Uint8Array, number][] = [];
    const muxer = new Mp4Muxer(
      async (bytes, position) => {
        if (position === undefined) pieces.push(bytes.slice());
        else patches.push([bytes, position]);
      },
      { codec: "avc1.640028", width: 1920, height: 1080, timescale: 30_000, frameDuration: 1000 },
      { codec: "aac", sampleRate: 48_000, channels: 2 },
    );
    muxer.setVideoDescription(Uint8Array.of(1, 0x64, 0, 0x28, 0xff, 0xe0, 0));
    await muxer.start();
    const shifts = [1000, 3000, 0, 0];
    for (let index = 0; index < 216_000; index++) {
      void muxer.addVideo(Uint8Array.of(1), index % 60 === 0, shifts[index % 4], 1000);
      void muxer.addAudio(Uint8Array.of(2), 1024);
    }
    await muxer.finish();
    const file = new Uint8Array(await new Blob(pieces).arrayBuffer());
    for (const [bytes, position] of patches) file.set(bytes, position);
    return file;
  })());

const pieces = new Map<string, ArrayBuffer>();

/** Serves the film from memory while a reader is at work. */
async function readLong<Result>(read: (url: string, file: Uint8Array<ArrayBuffer>) => Promise<Result>) {
  const file = await longFilm();
  const { fetch } = globalThis;
  globalThis.fetch = async (_url, { headers } = {}) => {
    if (!headers) return new Response(null, { headers: { "content-length": String(file.length) } });
    const { range } = headers as { range: string };
    const [start, end] = range.slice(6).split("-").map(Number);
    // The rival reads from memory as well.
    const piece = pieces.get(range) ?? file.buffer.slice(start, end + 1);
    pieces.set(range, piece);
    return { status: 206, body: [new Uint8Array(piece)] } as unknown as Response;
  };
  return read("/long.mp4", file).finally(() => {
    globalThis.fetch = fetch;
  });
}

/** Decodes all packets and looks at nothing. */
async function decodeAlone(url: string): Promise<void> {
  const track = (await readMp4Tracks(url))!.audio!;
  const { codec, sampleRate, channels, description, count, offsets, sizes, pts } = track;
  const file = new Uint8Array(await (await fetch(url)).arrayBuffer());
  const decoder = new AudioDecoder({ output: (data) => data.close(), error: () => undefined });
  decoder.configure({ codec, sampleRate, numberOfChannels: channels, description });
  for (let sample = 0; sample < count; sample++) {
    const data = file.subarray(offsets[sample], offsets[sample] + sizes[sample]);
    decoder.decode(new EncodedAudioChunk({ type: "key", timestamp: pts[sample] * 1_000_000, data }));
  }
  await decoder.flush();
  decoder.close();
}

async function decodeInOrder(url: string): Promise<void> {
  const { ALL_FORMATS, BufferSource, Input, VideoSampleSink } = await import("mediabunny");
  const source = new BufferSource(await (await fetch(url)).arrayBuffer());
  const track = (await new Input({ source, formats: ALL_FORMATS }).getPrimaryVideoTrack())!;
  for await (const sample of new VideoSampleSink(track).samples()) sample.close();
}

export default [
  {
    name: "Films: the tables of two hours, beside those of mediabunny",
    limit: () =>
      medianTime(() =>
        readLong(async (_url, file) => {
          const { ALL_FORMATS, BufferSource, EncodedPacketSink, Input } = await import("mediabunny");
          const input = new Input({ source: new BufferSource(file), formats: ALL_FORMATS });
          const track = (await input.getPrimaryVideoTrack())!;
          await track.computeDuration();
          await new EncodedPacketSink(track).getPacket(3600);
          const sound = (await input.getPrimaryAudioTrack())!;
          await new EncodedPacketSink(sound).getPacket(3600);
        }),
      ),
    measure: () =>
      medianTime(() =>
        readLong(async (url) => {
          const { video, audio } = (await readMp4Tracks(url))!;
          sampleAt(video!, 3600);
          sampleAt(audio!, 3600);
        }),
      ),
  },
  {
    name: "Films: the outline of ten minutes of AAC, 1.2 times its decoder",
    limit: async () => {
      const url = await filmUrl("ten-minutes.m4a");
      return 1.2 * (await medianTime(() => decodeAlone(url), 3));
    },
    measure: async () => {
      const reader = (await openSound(await filmUrl("ten-minutes.m4a")))!;
      return medianTime(() => readWaveform(reader), 3);
    },
  },
  {
    name: "Films: ten seconds of sound out of the middle",
    limit: 100,
    measure: async () => {
      const reader = (await openSound(await filmUrl("ten-minutes.m4a")))!;
      return medianTime(() => readSound(reader, 300, 310));
    },
  },
  {
    name: "Films: 300 pictures of 1080p in order, 1.3 times those from memory",
    limit: async () => {
      const url = await filmUrl("hd.mp4");
      return 1.3 * (await medianTime(() => decodeInOrder(url), 3));
    },
    measure: async () => {
      const film = (await VideoTrackDecoder.open(await filmUrl("hd.mp4")))!;
      return medianTime(async () => {
        for (let frame = 0; frame < 300; frame++) (await film.frameAt(frame / 30))!.close();
      }, 3);
    },
  },
] satisfies readonly Figure[];
