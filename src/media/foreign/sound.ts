import type { AudioSampleSink, Input, InputAudioTrack } from "mediabunny";
import { bytesOf } from "../bytes/bytes-of.ts";
import { decodeChunks } from "../sound/decode-chunks.ts";
import { createSampler, type SoundReader } from "../sound/pcm.ts";
import { clockStart, endOf, openForeign, packetAt } from "./input.ts";

export async function openForeignSound(url: string): Promise<SoundReader | null> {
  const input = await openForeign(url);
  const track = await input?.getPrimaryAudioTrack();
  if (!input || !track || !(await track.canDecode())) return null;
  const { AudioSampleSink } = await import("mediabunny");
  const read = (await readPackets(input, track)) ?? readSamples(new AudioSampleSink(track));
  const start = await clockStart(input);
  return {
    sampleRate: await track.getSampleRate(),
    duration: async () => (await endOf([track])) - start,
    async *pieces(from, to) {
      for await (const piece of read(from + start, to + start)) yield { ...piece, time: piece.time - start };
    },
    close: () => undefined,
  };
}

const readSamples = (sink: AudioSampleSink): SoundReader["pieces"] =>
  async function* (from, to) {
    const take = createSampler();
    for await (const sample of sink.samples(from, to)) yield take([sample], sample.timestamp);
  };

/** Seconds that a decoder needs before a place to sound right there */
const runIn = 0.3;

/** Recordings tell the time of each packet, which counts where some got lost. Null for files that count their samples. */
async function readPackets(input: Input, track: InputAudioTrack): Promise<SoundReader["pieces"] | null> {
  const { name } = await input.getFormat();
  const codec = await track.getCodec();
  const given = await track.getDecoderConfig();
  if (!/matroska|webm|mp4/i.test(name) || !(codec === "aac" || codec === "opus") || !given) return null;
  const config = codec === "opus" ? withoutSkip(given) : given;
  const { EncodedPacketSink } = await import("mediabunny");
  const sink = new EncodedPacketSink(track);

  async function* chunks(from: number, to: number) {
    const first = await packetAt(sink, from - runIn);
    if (!first) return;
    for await (const packet of sink.packets(first)) {
      if (packet.timestamp >= to) return;
      yield [packet.toEncodedAudioChunk()];
    }
  }
  return (from, to) => decodeChunks(config, chunks(from, to));
}

/** The decoder would leave out the coder's run-in wherever it begins, and not only at the file's start. */
function withoutSkip(config: AudioDecoderConfig): AudioDecoderConfig {
  if (!config.description) return config;
  const description = bytesOf(config.description).slice();
  description.fill(0, 10, 12);
  return { ...config, description };
}
