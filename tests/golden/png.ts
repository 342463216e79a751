/*
 * Reads and writes PNG files with nothing but zlib, turning them into plain RGBA bytes and back.
 * Decoding joins the compressed chunks, inflates them, undoes the prediction of each line and
 * widens RGB to RGBA. Encoding goes the other way but predicts nothing, so its files are simpler
 * than those it can read.
 */
import { deflateSync, inflateSync } from "node:zlib";

export interface Pixels {
  readonly width: number;
  readonly height: number;
  /** RGBA, a byte each */
  readonly data: Uint8Array;
}

/** PNGs as browsers write them: 8 bits a channel, RGB or RGBA, not interlaced. */
export function decodePng(png: Uint8Array): Pixels {
  const bytes = Buffer.from(png.buffer, png.byteOffset, png.byteLength);
  const packed: Buffer[] = [];
  // Starts behind the 8 bytes of signature. A chunk takes 12 bytes besides its data, for length,
  // name and checksum, so a header of 13 leads from 8 to 33.
  for (let at = 8; at < bytes.length; ) {
    const length = bytes.readUInt32BE(at);
    if (bytes.toString("latin1", at + 4, at + 8) === "IDAT")
      packed.push(bytes.subarray(at + 8, at + 8 + length));
    at += length + 12;
  }
  const width = bytes.readUInt32BE(16);
  const height = bytes.readUInt32BE(20);
  const channels = { 2: 3, 6: 4 }[bytes[25]];
  if (bytes[24] !== 8 || !channels || bytes[28])
    throw new Error("This kind of PNG isn't written by browsers.");
  const lines = inflateSync(Buffer.concat(packed));
  unfilter(lines, width * channels, height, channels);
  // Filled with 255 so that RGB pictures, which bring no fourth channel, come out opaque.
  const data = new Uint8Array(width * height * 4).fill(255);
  for (let y = 0, to = 0; y < height; y++) {
    let from = y * (width * channels + 1) + 1;
    for (let x = 0; x < width; x++, from += channels, to += 4) {
      for (let channel = 0; channel < channels; channel++) data[to + channel] = lines[from + channel];
    }
  }
  return { width, height, data };
}

/** Each line tells in its first byte by which neighbours it was predicted: left, above, their mean or the nearest. */
function unfilter(lines: Uint8Array, length: number, height: number, step: number): void {
  for (let y = 0; y < height; y++) {
    const start = y * (length + 1) + 1;
    const filter = lines[start - 1];
    if (!filter) continue;
    for (let x = 0; x < length; x++) {
      const left = x < step ? 0 : lines[start + x - step];
      const up = y ? lines[start + x - length - 1] : 0;
      const corner = x < step || !y ? 0 : lines[start + x - length - 1 - step];
      const guess =
        filter === 1 ? left : filter === 2 ? up : filter === 3 ? (left + up) >> 1 : nearest(left, up, corner);
      // Restored in place from left to right, as later guesses need finished neighbours. The byte
      // array wraps at 256: 250 + 10 becomes 4.
      lines[start + x] += guess;
    }
  }
}

function nearest(left: number, up: number, corner: number): number {
  const toLeft = Math.abs(up - corner);
  const toUp = Math.abs(left - corner);
  // Distances from left + up - corner. For 10, 20 and 12 they are 8, 2 and 6, so up is chosen;
  // ties prefer left, then up.
  const toCorner = Math.abs(left + up - 2 * corner);
  return toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner;
}

export function encodePng({ width, height, data }: Pixels): Buffer {
  const lines = Buffer.alloc((width * 4 + 1) * height);
  for (let y = 0; y < height; y++) {
    // The byte before each line stays 0, which means no prediction.
    lines.set(data.subarray(y * width * 4, (y + 1) * width * 4), y * (width * 4 + 1) + 1);
  }
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width, 0);
  head.writeUInt32BE(height, 4);
  head.set([8, 6, 0, 0, 0], 8);
  const chunks = [chunk("IHDR", head), chunk("IDAT", deflateSync(lines)), chunk("IEND", Buffer.alloc(0))];
  return Buffer.concat([Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]), ...chunks]);
}

function chunk(name: string, data: Buffer): Buffer {
  const whole = Buffer.alloc(data.length + 12);
  whole.writeUInt32BE(data.length, 0);
  whole.write(name, 4, "latin1");
  whole.set(data, 8);
  // Covers the name and the data, but not the length.
  whole.writeUInt32BE(checksum(whole.subarray(4, data.length + 8)), data.length + 8);
  return whole;
}

function checksum(bytes: Uint8Array): number {
  let sum = 0xffffffff;
  for (const byte of bytes) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit++) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0);
  }
  return (sum ^ 0xffffffff) >>> 0;
}
