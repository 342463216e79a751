import type { EncodedPacket } from "mediabunny";
import { assumedColours, type PacketSource } from "../pictures/packets.ts";
import { endOf, openForeign, packetAt } from "./input.ts";

/** Matroska keeps whole milliseconds. */
const rounding = 0.001;

/**
 * The file's clock starts with its first picture, wherever that lies behind the first sound. `asMatte` gives the pictures
 * that tell what is transparent.
 */
export async function openForeignPictures(url: string, asMatte = false): Promise<PacketSource | null> {
  const input = await openForeign(url);
  const track = await input?.getPrimaryVideoTrack();
  const config = await track?.getDecoderConfig();
  if (!input || !track || !config) return null;
  const { EncodedPacketSink } = await import("mediabunny");
  const sink = new EncodedPacketSink(track);
  const light = { metadataOnly: true };
  let next: EncodedPacket | null = await sink.getFirstPacket();
  let place = next?.sequenceNumber ?? 0;
  const first = next;
  const start = first?.timestamp ?? 0;
  const microseconds = ({ timestamp }: EncodedPacket) => Math.round((timestamp - start) * 1_000_000);
  const { averagePacketRate } = await track.computePacketStats(100);
  const height = await track.getCodedHeight();
  const isSeenThrough = Boolean(first?.sideData.alpha);

  return {
    config: {
      ...config,
      ...(isSeenThrough && { hardwareAcceleration: "prefer-software" }),
      colorSpace: config.colorSpace?.matrix ? config.colorSpace : assumedColours(height),
      rotation: await track.getRotation(),
    } as VideoDecoderConfig,
    width: await track.getDisplayWidth(),
    height: await track.getDisplayHeight(),
    // Of the whole film: somebody may speak on for minutes over the last page of a talk.
    duration: async () => (await endOf(await input.getTracks())) - start,
    fps: Math.round(averagePacketRate * 1000) / 1000,
    matte: isSeenThrough && !asMatte ? await openForeignPictures(url, true) : null,
    get place() {
      return place;
    },
    async find(seconds) {
      const shown = await packetAt(sink, seconds + start + rounding, light);
      const key = shown && ((await sink.getKeyPacket(shown.timestamp + rounding, light)) ?? first);
      if (!shown || !key) throw new Error("The film has no pictures.");
      return {
        place: shown.sequenceNumber,
        time: microseconds(shown),
        keyPlace: key.sequenceNumber,
        keyTime: key.microsecondTimestamp,
      };
    },
    async seek(seconds) {
      const goal = await packetAt(sink, seconds + start + rounding, light);
      next = (goal && (await sink.getKeyPacket(goal.timestamp + rounding))) ?? first;
      place = next?.sequenceNumber ?? place;
    },
    async next() {
      const packet = next;
      if (!packet) return null;
      next = await sink.getNextPacket(packet);
      place = next?.sequenceNumber ?? packet.sequenceNumber + 1;
      return {
        place: packet.sequenceNumber,
        time: microseconds(packet),
        duration: packet.microsecondDuration || 1_000_000 / (averagePacketRate || 1),
        key: packet.type === "key",
        data: (asMatte && packet.sideData.alpha) || packet.data,
      };
    },
    close: () => undefined,
  };
}
