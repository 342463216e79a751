/**
 * What comes along with a small read, so that neighbours need no request of their own: little after a jump, since
 * somebody waits for a single picture, then more and more.
 */
const [leastAhead, mostAhead] = [2 ** 19, 2 ** 23];
/** No picture and no table is larger: who asks for more was told so by a broken file. */
const mostAtOnce = 2 ** 28;

/** Reads a file by pieces through its address. Never holds more than the last piece read ahead. */
export class RangeReader {
  readonly url: string;
  /** Bytes; 0 until `init` */
  size = 0;
  #ahead = leastAhead;
  #window: { readonly start: number; readonly bytes: Uint8Array<ArrayBuffer> } | null = null;

  constructor(url: string) {
    this.url = url;
  }

  /** False when the file isn't there or empty. */
  async init(): Promise<boolean> {
    const answer = await fetch(this.url, { method: "HEAD" }).catch(() => null);
    this.size = answer?.ok ? Number(answer.headers.get("content-length") ?? 0) : 0;
    return this.size > 0;
  }

  /** For reads that go on where the last one ended. `soon` bytes from the offset on are sure to be wanted next. */
  async read(offset: number, length: number, soon = 0): Promise<Uint8Array<ArrayBuffer>> {
    const known = this.#window;
    if (known && offset >= known.start && offset + length <= known.start + known.bytes.length)
      return known.bytes.subarray(offset - known.start, offset - known.start + length);
    const goesOn = known && offset >= known.start && offset <= known.start + known.bytes.length;
    this.#ahead = goesOn ? Math.min(mostAhead, this.#ahead * 4) : leastAhead;
    const wanted = Math.max(length, this.#ahead, Math.min(soon, mostAhead));
    const bytes = await this.#fetch(offset, Math.min(this.size, offset + wanted));
    this.#window = { start: offset, bytes };
    return bytes.subarray(0, length);
  }

  /** Exactly these bytes, and nothing is kept */
  exact(offset: number, length: number): Promise<Uint8Array<ArrayBuffer>> {
    return this.#fetch(offset, Math.min(this.size, offset + length));
  }

  async #fetch(start: number, end: number): Promise<Uint8Array<ArrayBuffer>> {
    if (start < 0 || end <= start || end - start > mostAtOnce)
      throw new Error("The file says that its media lie where they can't.");
    const answer = await fetch(this.url, { headers: { range: `bytes=${start}-${end - 1}` } });
    const bytes = answer.status === 206 ? new Uint8Array(await answer.arrayBuffer()) : null;
    if (bytes?.length !== end - start) throw new Error("The file can't be read to its end.");
    return bytes;
  }
}
