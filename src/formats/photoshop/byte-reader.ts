/** The data ended before what was to be read. */
export class BeyondData extends RangeError {}

const latin1 = new TextDecoder("latin1");
const utf16 = new TextDecoder("utf-16be");

/** Reads numbers and texts one after another, the highest byte first. */
export class ByteReader {
  at = 0;
  readonly bytes: Uint8Array;
  readonly #data: DataView;

  constructor(bytes: Uint8Array) {
    this.bytes = bytes;
    this.#data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }

  #take(size: number): number {
    const { at } = this;
    if (!(size >= 0) || at + size > this.bytes.length) throw new BeyondData("This file breaks off.");
    this.at = at + size;
    return at;
  }

  u8 = (): number => this.#data.getUint8(this.#take(1));
  u16 = (): number => this.#data.getUint16(this.#take(2));
  i16 = (): number => this.#data.getInt16(this.#take(2));
  u32 = (): number => this.#data.getUint32(this.#take(4));
  i32 = (): number => this.#data.getInt32(this.#take(4));
  f64 = (): number => this.#data.getFloat64(this.#take(8));
  /** Exact up to 2^53 */
  u64 = (): number => this.u32() * 2 ** 32 + this.u32();
  skip = (size: number): void => void this.#take(size);
  take(size: number): Uint8Array {
    const start = this.#take(size);
    return this.bytes.subarray(start, start + size);
  }

  text = (size: number): string => latin1.decode(this.take(size));

  /** A length in one byte, the text, and zeros up to a multiple of `alignment` */
  pascal(alignment: number): string {
    const length = this.u8();
    const text = this.text(length);
    this.skip((alignment - ((1 + length) % alignment)) % alignment);
    return text;
  }

  /** A count and so many UTF-16 units, the last of which may be zeros */
  unicode(): string {
    return utf16.decode(this.take(2 * this.u32())).replace(/\0+$/, "");
  }
}
