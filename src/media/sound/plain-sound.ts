import { RangeReader } from "../bytes/range-reader.ts";
import { mixDown, type PcmPiece, type SoundReader } from "./pcm.ts";

/** How a file that isn't compressed holds its samples */
interface Layout {
  readonly sampleRate: number;
  readonly channels: number;
  readonly bits: number;
  readonly float: boolean;
  readonly littleEndian: boolean;
  /** Bytes from the start of the file */
  readonly start: number;
  readonly end: number;
}

/** Bytes that are read at once */
const piece = 2 ** 21;

/** AIFF and CAF with plain samples, which the browser doesn't know; null for all else */
export async function openPlainSound(url: string): Promise<SoundReader | null> {
  const reader = new RangeReader(url);
  if (!(await reader.init()) || reader.size < 32) return null;
  const layout = await findLayout(reader);
  if (!layout) return null;
  const { sampleRate, channels, bits, start, end } = layout;
  const frame = (bits / 8) * channels;
  const count = Math.floor((end - start) / frame);
  return {
    sampleRate,
    duration: async () => count / sampleRate,
    async *pieces(from, to) {
      const last = Math.min(count, Math.ceil(to * sampleRate));
      const step = Math.floor(piece / frame);
      for (let first = Math.max(0, Math.floor(from * sampleRate)); first < last; first += step) {
        const length = Math.min(step, last - first);
        const bytes = await reader.exact(start + first * frame, length * frame);
        yield {
          time: first / sampleRate,
          sampleRate,
          channels: mixDown(split(bytes, layout, length)),
        } satisfies PcmPiece;
      }
    },
    close: () => undefined,
  };
}

async function findLayout(reader: RangeReader): Promise<Layout | null> {
  const head = new TextDecoder("latin1").decode(await reader.exact(0, 12));
  if (head.startsWith("FORM") && /^AIF[FC]$/.test(head.slice(8))) return readAiff(reader);
  return head.startsWith("caff") ? readCaf(reader) : null;
}

/** Chunks with a size of four bytes, or eight in CAF, which have no filling */
async function* chunksOf(reader: RangeReader, from: number, large: boolean) {
  const header = large ? 12 : 8;
  for (let at = from; at + header <= reader.size; ) {
    const head = await reader.read(at, Math.min(reader.size - at, 64));
    const view = new DataView(head.buffer, head.byteOffset, head.byteLength);
    const given = large ? Number(view.getBigInt64(4)) : view.getUint32(4);
    const start = at + header;
    // A recording that was broken off leaves its length open.
    const size = given < 0 ? reader.size - start : given;
    const type = String.fromCharCode(...head.subarray(0, 4));
    yield {
      type,
      start,
      end: Math.min(reader.size, start + size),
      view: new DataView(head.buffer, head.byteOffset + header, head.length - header),
    };
    at = start + size + (large ? 0 : size % 2);
  }
}

async function readAiff(reader: RangeReader): Promise<Layout | null> {
  let format: Omit<Layout, "start" | "end"> | null = null;
  for await (const { type, start, end, view } of chunksOf(reader, 12, false)) {
    if (type === "COMM") {
      const coding =
        end - start >= 22 ? String.fromCharCode(...[18, 19, 20, 21].map((at) => view.getUint8(at))) : "NONE";
      if (!/^(NONE|twos|sowt|in24|in32|fl32|fl64)$/i.test(coding)) return null;
      // An extended number: its exponent, then 64 bits that begin with a one
      const sampleRate = view.getUint32(10) * 2 ** ((view.getUint16(8) & 0x7fff) - 16383 - 31);
      const bits = Math.ceil(view.getUint16(6) / 8) * 8;
      const float = /^fl/i.test(coding);
      format = { sampleRate, channels: view.getUint16(0), bits, float, littleEndian: coding === "sowt" };
    } else if (type === "SSND" && format)
      return whole({ ...format, start: start + 8 + view.getUint32(0), end });
  }
  return null;
}

async function readCaf(reader: RangeReader): Promise<Layout | null> {
  let format: Omit<Layout, "start" | "end"> | null = null;
  for await (const { type, start, end, view } of chunksOf(reader, 8, true)) {
    if (type === "desc") {
      if (view.getUint32(8) !== 0x6c70636d) return null;
      const flags = view.getUint32(12);
      const channels = view.getUint32(24);
      const bits = (view.getUint32(16) / channels) * 8;
      format = {
        sampleRate: view.getFloat64(0),
        channels,
        bits,
        float: (flags & 1) > 0,
        littleEndian: (flags & 2) > 0,
      };
    } else if (type === "data" && format) return whole({ ...format, start: start + 4, end });
  }
  return null;
}

/** Null where the numbers make no sense */
function whole(layout: Layout): Layout | null {
  const { sampleRate, channels, bits, float, start, end } = layout;
  const known = float ? [32, 64] : [8, 16, 24, 32];
  const sound = sampleRate >= 1000 && sampleRate <= 1_000_000 && channels >= 1 && channels <= 64;
  return sound && known.includes(bits) && start < end ? layout : null;
}

function split(bytes: Uint8Array, layout: Layout, count: number): Float32Array<ArrayBuffer>[] {
  const { channels, bits, float, littleEndian } = layout;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const size = bits / 8;
  const read: (at: number) => number = float
    ? (at) => (bits === 32 ? view.getFloat32(at, littleEndian) : view.getFloat64(at, littleEndian))
    : bits === 8
      ? (at) => view.getInt8(at) / 128
      : bits === 16
        ? (at) => view.getInt16(at, littleEndian) / 32768
        : bits === 24
          ? (at) =>
              (littleEndian
                ? view.getUint16(at, true) + view.getInt8(at + 2) * 65536
                : view.getInt16(at) * 256 + view.getUint8(at + 2)) / 8388608
          : (at) => view.getInt32(at, littleEndian) / 2147483648;
  return Array.from({ length: channels }, (_, channel) => {
    const plane = new Float32Array(count);
    for (let frame = 0; frame < count; frame++) plane[frame] = read((frame * channels + channel) * size);
    return plane;
  });
}
