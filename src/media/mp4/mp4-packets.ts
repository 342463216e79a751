import { RangeReader } from "../bytes/range-reader.ts";
import { assumedColours, type PacketSource } from "../pictures/packets.ts";
import { type Mp4Track, probeMp4, sampleAt, showsUntil } from "./tracks.ts";

/** Decoders want so many further pictures before they give one out, since they work on several side by side. */
const behind = 16;

const microseconds = (seconds: number): number => Math.round(seconds * 1_000_000);

/** The pictures of an MP4 file; null when it has none that we can read */
export async function openMp4Pictures(url: string): Promise<PacketSource | null> {
  const track = (await probeMp4(url))?.video;
  const reader = new RangeReader(url);
  if (!track?.description || !(await reader.init())) return null;
  const { pts, key, count, offsets, sizes } = track;
  let next = 0;
  /** Place in the file behind all that the picture needs that was looked for */
  let goal = 0;
  // Pictures shown before the key picture that they follow also need the group before it.
  const keyOf = (sample: number): number => {
    let found = sample;
    while (found > 0 && !(key[found] && pts[found] <= pts[sample])) found--;
    return found;
  };
  return {
    config: decoderConfig(track),
    ...uprightSize(track),
    duration: async () => track.duration,
    fps: track.fps,
    get place() {
      return next;
    },
    async find(seconds) {
      const sample = sampleAt(track, seconds);
      const keyPlace = keyOf(sample);
      return {
        place: sample,
        time: microseconds(pts[sample]),
        keyPlace,
        keyTime: microseconds(pts[keyPlace]),
      };
    },
    async seek(seconds) {
      const sample = sampleAt(track, seconds);
      next = keyOf(sample);
      const last = Math.min(count - 1, sample + behind);
      goal = offsets[last] + sizes[last];
    },
    async next() {
      if (next >= count) return null;
      const place = next++;
      const data = await reader.read(offsets[place], sizes[place], goal - offsets[place]);
      const time = microseconds(pts[place]);
      return {
        place,
        time,
        duration: microseconds(showsUntil(track, place)) - time,
        key: key[place] === 1,
        data,
      };
    },
    close: () => undefined,
  };
}

/** Pixels as they are to be seen: square, and turned upright */
function uprightSize({ width, height, pixelShape, rotation }: Mp4Track) {
  const wide = Math.round(width * pixelShape);
  return rotation % 180 ? { width: height, height: wide } : { width: wide, height };
}

function decoderConfig(track: Mp4Track): VideoDecoderConfig {
  const { codec, description, width, height, pixelShape, colours, rotation } = track;
  return {
    codec,
    // VP9 carries all in its pictures.
    description: codec.startsWith("vp09") ? undefined : description,
    codedWidth: width,
    codedHeight: height,
    displayAspectWidth: Math.round(width * pixelShape),
    displayAspectHeight: height,
    colorSpace: colours ?? assumedColours(height),
    rotation,
  } as VideoDecoderConfig;
}
