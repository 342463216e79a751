/**
 * What comes along with a small read, so that neighbours need no request of their own: little after a jump, since
 * somebody waits for a single picture, then more and more.
 */
const [leastAhead, mostAhead] = [2 ** 19, 2 ** 23];
/** No picture and no table is larger: who asks for more was told so by a broken file. */
const mostAtOnce = 2 ** 28;

let lastBytes = 0;

/** Milliseconds since bytes of any file came, or since a moment of the page's clock */
export const silenceSince = (moment: number): number => performance.now() - Math.max(moment, lastBytes);

/** Reads a file by pieces through its address. Never holds more than the last piece read ahead. */
export class RangeReader {
  readonly url: string;
  /** Bytes; 0 until `init` */
  size = 0;
  #ahead = leastAhead;
  #piece: Piece | null = null;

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
    const known = this.#piece;
    if (known && offset >= known.start && offset + length <= known.end) return known.read(offset, length);
    const goesOn = known && offset >= known.start && offset <= known.end;
    this.#ahead = goesOn ? Math.min(mostAhead, this.#ahead * 4) : leastAhead;
    const wanted = Math.max(length, this.#ahead, Math.min(soon, mostAhead));
    known?.stop();
    this.#piece = new Piece(this.url, offset, this.#checked(offset, offset + wanted));
    return this.#piece.read(offset, length);
  }

  /** Exactly these bytes, and nothing is kept */
  exact(offset: number, length: number): Promise<Uint8Array<ArrayBuffer>> {
    const end = this.#checked(offset, offset + length);
    return new Piece(this.url, offset, end).read(offset, end - offset);
  }

  /** The end of what there is to read */
  #checked(start: number, wantedEnd: number): number {
    const end = Math.min(this.size, wantedEnd);
    if (start < 0 || end <= start || end - start > mostAtOnce)
      throw new Error("The file says that its media lie where they can't.");
    return end;
  }
}

/** Bytes on their way: the first ones can be used while the last are still being read. */
class Piece {
  readonly start: number;
  readonly end: number;
  readonly #bytes: Uint8Array<ArrayBuffer>;
  readonly #stop = new AbortController();
  #length = 0;
  #ended = false;
  #waiting: (() => void)[] = [];

  constructor(url: string, start: number, end: number) {
    this.start = start;
    this.end = end;
    this.#bytes = new Uint8Array(end - start);
    void this.#fetch(url)
      .catch(() => undefined)
      .finally(() => {
        this.#ended = true;
        this.#wake();
      });
  }

  async read(offset: number, length: number): Promise<Uint8Array<ArrayBuffer>> {
    const from = offset - this.start;
    const to = Math.min(from + length, this.#bytes.length);
    while (this.#length < to) {
      if (this.#ended) throw new Error("The file can't be read to its end.");
      await new Promise<void>((resolve) => this.#waiting.push(resolve));
    }
    return this.#bytes.subarray(from, to);
  }

  /** Nobody will ask for more. */
  stop(): void {
    if (!this.#waiting.length) this.#stop.abort();
  }

  async #fetch(url: string): Promise<void> {
    const range = `bytes=${this.start}-${this.end - 1}`;
    const { status, body } = await fetch(url, { headers: { range }, signal: this.#stop.signal });
    if (status !== 206 || !body) return;
    for await (const bytes of body) {
      this.#bytes.set(bytes, this.#length);
      this.#length += bytes.length;
      lastBytes = performance.now();
      this.#wake();
    }
  }

  #wake(): void {
    const waiting = this.#waiting;
    this.#waiting = [];
    for (const resolve of waiting) resolve();
  }
}
