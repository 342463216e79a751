import type { EncodedPacket, EncodedPacketSink, Input, InputTrack, PacketRetrievalOptions } from "mediabunny";
import { createPassingMap } from "../../base/passing-map.ts";
import { RangeReader } from "../bytes/range-reader.ts";

/** What was found out about a recording: where nothing in it says that, looking for a place takes seconds. */
const inputs = createPassingMap<Promise<Input | null>>(8, 60_000);

/**
 * Opens what our own readers can't: WebM and Matroska, MP4 in fragments, and the many formats of sound. Others may read
 * by the same input, so nobody ends it.
 */
export function openForeign(url: string): Promise<Input | null> {
  const known = inputs.get(url);
  if (known !== undefined) return known;
  const opening = open(url).catch(() => null);
  inputs.set(url, opening);
  // Its disk may only have been away.
  void opening.then((input) => input ?? inputs.delete(url));
  return opening;
}

async function open(url: string): Promise<Input | null> {
  const reader = new RangeReader(url);
  if (!(await reader.init())) return null;
  const { ALL_FORMATS, CustomSource, Input } = await import("mediabunny");
  const input = new Input({
    formats: ALL_FORMATS,
    source: new CustomSource({
      getSize: () => reader.size,
      read: (start, end) => reader.exact(start, end - start),
      prefetchProfile: "network",
    }),
  });
  // What fails here would fail for as long as the input is kept.
  const tracks = await input.getTracks().catch(() => []);
  if (tracks.length) return input;
  input.dispose();
  return null;
}

/**
 * Seconds at which the first picture of a Matroska file lies: sound of a coder's run-in pushes it behind the file's
 * start. In other formats each track has a clock of its own.
 */
export async function clockStart(input: Input): Promise<number> {
  const { name } = await input.getFormat();
  const pictures = /matroska|webm/i.test(name) ? await input.getPrimaryVideoTrack() : null;
  return pictures ? pictures.getFirstTimestamp() : 0;
}

/** Seconds: more than any recording lasts, and less than any packet */
const [longest, shortest] = [2 ** 18, 2 ** -10];

/**
 * The packet that counts at a time, else the nearest one. A recording that was broken off tells of packets that never
 * came: there the last one that did has to be looked for.
 */
export async function packetAt(
  sink: EncodedPacketSink,
  seconds: number,
  options?: PacketRetrievalOptions,
): Promise<EncodedPacket | null> {
  const packet = await sink.getPacket(seconds, options);
  if (packet) return packet;
  let near = await sink.getFirstPacket(options);
  if (!near || seconds <= near.timestamp) return near;
  for (let step = longest; step >= shortest; step /= 2)
    near = (await sink.getPacket(near.timestamp + step, options)) ?? near;
  return near;
}

/** Seconds at which the last of some tracks ends */
export async function endOf(tracks: readonly InputTrack[]): Promise<number> {
  const { EncodedPacketSink } = await import("mediabunny");
  const ends = tracks.map(async (track) => {
    const last = await packetAt(new EncodedPacketSink(track), Number.POSITIVE_INFINITY, {
      metadataOnly: true,
    });
    return last ? last.timestamp + last.duration : 0;
  });
  return Math.max(0, ...(await Promise.all(ends)));
}
