/** Collects numbers and texts one after another, the highest byte first. */
export class ByteWriter {
  #bytes = new Uint8Array(1024);
  #data = new DataView(this.#bytes.buffer);
  length = 0;

  #room(size: number): number {
    const start = this.length;
    this.length += size;
    if (this.length > this.#bytes.length) {
      const larger = new Uint8Array(Math.max(this.length, 2 * this.#bytes.length));
      larger.set(this.#bytes);
      this.#bytes = larger;
      this.#data = new DataView(larger.buffer);
    }
    return start;
  }

  u8(value: number): void {
    const at = this.#room(1);
    this.#data.setUint8(at, value);
  }

  u16(value: number): void {
    const at = this.#room(2);
    this.#data.setUint16(at, value);
  }

  /** Negative numbers as well */
  u32(value: number): void {
    const at = this.#room(4);
    this.#data.setUint32(at, value);
  }

  bytes(values: Uint8Array): void {
    const at = this.#room(values.length);
    this.#bytes.set(values, at);
  }

  text = (text: string): void => this.bytes(new TextEncoder().encode(text));

  /** Zeros up to a multiple of so many bytes */
  pad = (size: number): void => void this.#room((size - (this.length % size)) % size);

  done = (): Uint8Array<ArrayBuffer> => this.#bytes.slice(0, this.length);
}
