import { crc32 } from "../../base/crc32.ts";

const signature = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

/** A piece of one compressed stream, which each band begins anew */
export interface CompressedBand {
  readonly data: Blob;
  /** Before the compression: how many, and their Adler-32 sum */
  readonly bytes: number;
  readonly sum: number;
}

type Sums = readonly Pick<CompressedBand, "bytes" | "sum">[];

/** The two bytes with which a compressed stream begins */
const streamHead = new Uint8Array([0x78, 0x9c]);

/** An empty last block, and the sum of all that was compressed */
function streamTail(bands: Sums): Uint8Array<ArrayBuffer> {
  const end = new DataView(new ArrayBuffer(6));
  end.setUint8(0, 3);
  end.setUint32(2, joinAdler(bands));
  return new Uint8Array(end.buffer);
}

export const joinBands = (bands: readonly CompressedBand[]): Blob =>
  new Blob([streamHead, ...bands.map(({ data }) => data), streamTail(bands)]);

export function pngHead(width: number, height: number, transparent: boolean): Blob {
  const header = new DataView(new ArrayBuffer(13));
  header.setUint32(0, width);
  header.setUint32(4, height);
  header.setUint8(8, 8);
  header.setUint8(9, transparent ? 6 : 2);
  const chunks = [pngChunk("IHDR", [new Uint8Array(header.buffer)]), pngChunk("IDAT", [streamHead])];
  return new Blob([signature, ...chunks]);
}

export const pngTail = (bands: Sums): Blob =>
  new Blob([pngChunk("IDAT", [streamTail(bands)]), pngChunk("IEND", [])]);

export function pngChunk(name: string, pieces: readonly Uint8Array<ArrayBuffer>[]): Blob {
  const head = new DataView(new ArrayBuffer(8));
  head.setUint32(
    0,
    pieces.reduce((size, piece) => size + piece.length, 0),
  );
  [...name].forEach((letter, index) => {
    head.setUint8(4 + index, letter.charCodeAt(0));
  });
  const tail = new DataView(new ArrayBuffer(4));
  tail.setUint32(
    0,
    pieces.reduce((sum, piece) => crc32(piece, sum), crc32(new Uint8Array(head.buffer, 4))),
  );
  return new Blob([head, ...pieces, tail]);
}

const adlerPrime = 65_521;

/** The checksum of zlib: a plain sum, and a sum of that sum after every byte. */
export function addToAdler(before: number, bytes: Uint8Array): number {
  let plain = before & 0xffff;
  let running = before >>> 16;
  // So many bytes can't overflow 32 bits.
  for (let at = 0; at < bytes.length; ) {
    for (const end = Math.min(at + 5000, bytes.length); at < end; at++) running += plain += bytes[at];
    plain %= adlerPrime;
    running %= adlerPrime;
  }
  return ((running << 16) | plain) >>> 0;
}

/** The sum of all bands in a row from the sum of each, which began at 1. */
function joinAdler(bands: Sums): number {
  let plain = 1;
  let running = 0;
  for (const { bytes, sum } of bands) {
    // What stood in the plain sum before the band is added once more for each of its bytes.
    const before = (plain - 1 + adlerPrime) % adlerPrime;
    running = (running + (bytes % adlerPrime) * before + (sum >>> 16)) % adlerPrime;
    plain = (before + (sum & 0xffff)) % adlerPrime;
  }
  return ((running << 16) | plain) >>> 0;
}
