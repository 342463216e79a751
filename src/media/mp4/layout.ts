/** Pieces that boxes are made of, all big-endian */

export function joinBytes(pieces: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
  let end = 0;
  for (const piece of pieces) {
    whole.set(piece, end);
    end += piece.length;
  }
  return whole;
}

export const u8 = (...values: number[]): Uint8Array => Uint8Array.from(values);

export const u16 = (...values: number[]): Uint8Array =>
  numbers(values, 2, (view, at, value) => view.setUint16(at, value));

/** Negative values are written in two's complement. */
export const u32 = (...values: number[]): Uint8Array =>
  numbers(values, 4, (view, at, value) => view.setUint32(at, value));

export const u64 = (...values: number[]): Uint8Array =>
  numbers(values, 8, (view, at, value) => view.setBigUint64(at, BigInt(value)));

function numbers(
  values: ArrayLike<number>,
  size: number,
  set: (view: DataView, at: number, value: number) => void,
): Uint8Array {
  const bytes = new Uint8Array(values.length * size);
  const view = new DataView(bytes.buffer);
  for (let index = 0; index < values.length; index++) set(view, index * size, values[index]);
  return bytes;
}

/** A whole column of a table */
export const column = (values: ArrayLike<number>, bits: 32 | 64): Uint8Array =>
  bits === 32
    ? numbers(values, 4, (view, at, value) => view.setUint32(at, value))
    : numbers(values, 8, (view, at, value) => view.setBigUint64(at, BigInt(value)));

export const zeros = (count: number): Uint8Array => new Uint8Array(count);

export const ascii = (text: string): Uint8Array => Uint8Array.from(text, (each) => each.charCodeAt(0));

export function writeBox(type: string, ...content: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const size = content.reduce((sum, { length }) => sum + length, 8);
  return joinBytes([u32(size), ascii(type), ...content]);
}

export const writeFullBox = (
  type: string,
  version: number,
  flags: number,
  ...content: readonly Uint8Array[]
) => writeBox(type, u32(version * 2 ** 24 + flags), ...content);

/** An MPEG-4 descriptor; its length always takes four bytes. */
export function writeDescriptor(tag: number, ...content: readonly Uint8Array[]): Uint8Array {
  const payload = joinBytes(content);
  const size = payload.length;
  const length = [21, 14, 7].map((shift) => 0x80 | ((size >> shift) & 0x7f));
  return joinBytes([u8(tag, ...length, size & 0x7f), payload]);
}
