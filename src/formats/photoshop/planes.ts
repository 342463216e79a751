import { giveMemory, takeMemory } from "../../base/spare-memory.ts";
import { unpackBits } from "./unpack.ts";

export interface PlaneFormat {
  readonly width: number;
  readonly height: number;
  readonly depth: 8 | 16 | 32;
  readonly big: boolean;
}

/** One byte a pixel, in memory to be given back by `releasePlane` */
export type Plane = Uint8Array;

const takePlane = (pixels: number): Plane => new Uint8Array(takeMemory(pixels), 0, pixels);
export const releasePlane = (...planes: readonly (Plane | null | undefined)[]): void =>
  giveMemory(...planes.flatMap((plane) => (plane ? [plane.buffer as ArrayBuffer] : [])));

const packings = { plain: 0, runs: 1, zip: 2, zipWithDifferences: 3 } as const;

/** A layer's channel as the file has it, with the number of its packing in front; null for an unknown one. */
export async function readPlane(
  bytes: Uint8Array,
  format: PlaneFormat,
  isLight = false,
): Promise<Plane | null> {
  if (bytes.length < 2) return null;
  const packing = (bytes[0]! << 8) | bytes[1]!;
  const content = bytes.subarray(2);
  const { width, height, depth } = format;
  const size = (width * height * depth) / 8;
  if (packing === packings.plain) return toBytes(content, format, isLight);
  if (packing === packings.runs) {
    const rows = unpackRows(content, format, 0, 1);
    if (depth === 8) return rows;
    const plane = toBytes(rows, format, isLight);
    releasePlane(rows);
    return plane;
  }
  if (packing !== packings.zip && packing !== packings.zipWithDifferences) return null;
  const samples = await inflate(content, size);
  if (packing === packings.zipWithDifferences) addDifferences(samples, format);
  return toBytes(samples, format, isLight);
}

/** One of several planes whose rows are packed, behind a table of how long each row is */
export function unpackRows(
  bytes: Uint8Array,
  { width, height, depth, big }: PlaneFormat,
  index: number,
  planes: number,
): Plane {
  const row = (width * depth) / 8;
  const target = takePlane(row * height);
  const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const entry = big ? 4 : 2;
  const table = entry * height * planes;
  if (table > bytes.length) return target.fill(0);
  const lengthOf = (line: number) => (big ? data.getUint32(4 * line) : data.getUint16(2 * line));
  let place = table;
  for (let line = 0; line < index * height; line++) place += lengthOf(line);
  for (let y = 0; y < height; y++) {
    const length = lengthOf(index * height + y);
    unpackBits(bytes, place, length, target, y * row, row);
    place += length;
  }
  return target;
}

/** No more than the picture needs, whatever the file claims */
async function inflate(bytes: Uint8Array, size: number): Promise<Uint8Array> {
  const target = new Uint8Array(size);
  const unpacker = new DecompressionStream("deflate");
  const writer = unpacker.writable.getWriter();
  const writing = writer.write(bytes as Uint8Array<ArrayBuffer>).then(() => writer.close());
  writing.catch(() => undefined);
  const reader = unpacker.readable.getReader();
  let at = 0;
  try {
    while (at < size) {
      const { done, value } = await reader.read();
      if (done) break;
      target.set(value.subarray(0, size - at), at);
      at += value.length;
    }
  } catch (error) {
    // What came before the damage is shown.
    if (!at) throw error;
  }
  reader.cancel().catch(() => undefined);
  return target;
}

/** Each sample was stored as what it differs by from the one before it in its row. */
function addDifferences(samples: Uint8Array, { width, height, depth }: PlaneFormat): void {
  const row = (width * depth) / 8;
  for (let start = 0; start < row * height; start += row) {
    if (depth === 16) {
      let value = 0;
      for (let at = start; at < start + row; at += 2) {
        value = (value + ((samples[at]! << 8) | samples[at + 1]!)) & 0xffff;
        samples[at] = value >> 8;
        samples[at + 1] = value & 255;
      }
      continue;
    }
    for (let at = start + 1; at < start + row; at++) samples[at] = (samples[at]! + samples[at - 1]!) & 255;
    if (depth === 8) continue;
    // The first bytes of all numbers stand together, then the second ones, and so on.
    const apart = samples.slice(start, start + row);
    for (let x = 0; x < width; x++)
      for (let part = 0; part < 4; part++) samples[start + 4 * x + part] = apart[part * width + x]!;
  }
}

/** `isLight`: 32-bit colours are amounts of light, which screens expect brightened. */
export function toBytes(samples: Uint8Array, { width, height, depth }: PlaneFormat, isLight: boolean): Plane {
  const pixels = width * height;
  const plane = takePlane(pixels);
  if (depth === 8) {
    plane.set(samples.subarray(0, pixels));
    return plane.fill(0, Math.min(samples.length, pixels));
  }
  if (depth === 16) {
    for (let at = 0; at < pixels; at++) plane[at] = samples[2 * at] ?? 0;
    return plane;
  }
  const data = new DataView(samples.buffer, samples.byteOffset, samples.byteLength);
  const whole = Math.min(pixels, samples.length >> 2);
  for (let at = 0; at < whole; at++) {
    const value = Math.min(1, Math.max(0, data.getFloat32(4 * at)));
    plane[at] = Math.round(255 * (isLight ? screenValue(value) : value));
  }
  return plane.fill(0, whole);
}

/** What a screen needs to show that amount of light, both 0..1 */
export const screenValue = (light: number): number =>
  light <= 0.0031308 ? 12.92 * light : 1.055 * light ** (1 / 2.4) - 0.055;
