import { type Box, contentOf, findBox, listBoxes, viewOf } from "./boxes.ts";
import { mp4CodecString } from "./codec-string.ts";

/** How the samples of a track are coded */
export interface SampleEntry {
  readonly codec: string;
  readonly fourcc: string;
  /** The codec's record, as the platform's decoders want it */
  readonly description?: Uint8Array<ArrayBuffer>;
  /** Pixels as coded; 0 for sound */
  readonly width: number;
  readonly height: number;
  /** Width of a pixel by its height */
  readonly pixelShape: number;
  /** What the file says of its colours */
  readonly colours?: VideoColorSpaceInit;
  /** 0 for pictures */
  readonly channels: number;
  readonly sampleRate: number;
}

const videoConfigs = ["avcC", "hvcC", "av1C", "vpcC"];

export function readVideoEntry(bytes: Uint8Array, entry: Box): SampleEntry | null {
  const start = entry.start + entry.header;
  const end = entry.start + entry.size;
  if (end - start < 78) return null;
  const view = viewOf(bytes);
  const children = listBoxes(bytes, start + 78, end);
  const config = children.findLast(({ type }) => videoConfigs.includes(type));
  const description = config && contentOf(bytes, config).slice();
  const shape = children.find(({ type }) => type === "pasp");
  const [across, down] = shape ? [0, 4].map((at) => viewOf(contentOf(bytes, shape)).getUint32(at)) : [1, 1];
  const colours = children.find(({ type }) => type === "colr");
  return {
    codec: mp4CodecString(entry.type, description?.length ? description : undefined),
    fourcc: entry.type,
    description,
    width: view.getUint16(start + 24),
    height: view.getUint16(start + 26),
    pixelShape: across && down ? across / down : 1,
    colours: colours && readColours(contentOf(bytes, colours)),
    channels: 0,
    sampleRate: 0,
  };
}

const primaries: Record<number, string> = {
  1: "bt709",
  5: "bt470bg",
  6: "smpte170m",
  9: "bt2020",
  12: "smpte432",
};
const transfers: Record<number, string> = {
  1: "bt709",
  6: "smpte170m",
  8: "linear",
  13: "iec61966-2-1",
  16: "pq",
  18: "hlg",
};
const matrices: Record<number, string> = {
  0: "rgb",
  1: "bt709",
  5: "bt470bg",
  6: "smpte170m",
  9: "bt2020-ncl",
};

/** Undefined when the file leaves the matrix open. */
function readColours(content: Uint8Array): VideoColorSpaceInit | undefined {
  const kind = String.fromCharCode(...content.subarray(0, 4));
  if ((kind !== "nclx" && kind !== "nclc") || content.length < 10) return undefined;
  const view = viewOf(content);
  const matrix = matrices[view.getUint16(8)];
  if (!matrix) return undefined;
  return {
    primaries: primaries[view.getUint16(4)],
    transfer: transfers[view.getUint16(6)],
    matrix,
    fullRange: kind === "nclx" && content.length > 10 && content[10] >> 7 === 1,
  } as VideoColorSpaceInit;
}

export function readAudioEntry(bytes: Uint8Array, entry: Box, timescale: number): SampleEntry | null {
  const start = entry.start + entry.header;
  const end = entry.start + entry.size;
  if (end - start < 28) return null;
  const view = viewOf(bytes);
  const version = view.getUint16(start + 8);
  const children = start + 28 + (version === 1 ? 16 : version === 2 ? 36 : 0);
  if (children > end) return null;
  const description = soundConfig(bytes, children, end);
  const sampleRate = version === 2 ? view.getFloat64(start + 32) : view.getUint32(start + 24) / 65536;
  return {
    codec: mp4CodecString(entry.type, description),
    fourcc: entry.type,
    description,
    width: 0,
    height: 0,
    pixelShape: 1,
    channels: version === 2 ? view.getUint32(start + 40) : view.getUint16(start + 16),
    sampleRate: sampleRate || timescale,
  };
}

/** QuickTime lays the codec's record into a box "wave" of its own. */
function soundConfig(bytes: Uint8Array, from: number, to: number): Uint8Array<ArrayBuffer> | undefined {
  for (const box of listBoxes(bytes, from, to)) {
    const found =
      box.type === "esds"
        ? readEsdsConfig(contentOf(bytes, box))
        : box.type === "dOps" || box.type === "dfLa"
          ? contentOf(bytes, box).slice()
          : box.type === "wave"
            ? soundConfig(bytes, box.start + box.header, box.start + box.size)
            : undefined;
    if (found) return found;
  }
  return undefined;
}

/** Digs through the nested descriptors of an "esds" box for the decoder's own bytes. */
export function readEsdsConfig(payload: Uint8Array): Uint8Array<ArrayBuffer> | undefined {
  for (let at = 4; at < payload.length; ) {
    const tag = payload[at++];
    let length = 0;
    for (let count = 0; count < 4 && at < payload.length; count++) {
      const byte = payload[at++];
      length = length * 128 + (byte & 127);
      if (byte < 128) break;
    }
    if (tag === 5) return payload.slice(at, at + length);
    at += tag === 3 ? 3 : tag === 4 ? 13 : length;
  }
  return undefined;
}

/** The first entry of a track's sample descriptions */
export function firstEntry(bytes: Uint8Array, table: Box): Box | undefined {
  const descriptions = findBox(bytes, table, "stsd");
  if (!descriptions) return undefined;
  const { start, header, size } = descriptions;
  return listBoxes(bytes, start + header + 8, start + size)[0];
}
