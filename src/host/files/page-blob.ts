import type { Readable } from "node:stream";

/** A blob that still lies in the page. Only its pieces can be read, so that no file is ever whole in the host's memory. */
export class PageBlob extends Blob {
  readonly #size: number;
  readonly #open: () => Promise<Readable>;

  constructor(size: number, open: () => Promise<Readable>) {
    super();
    this.#size = size;
    this.#open = open;
  }

  override get size(): number {
    return this.#size;
  }

  /** As often as asked for; fails when the page can't send it to its end. */
  async *pieces(): AsyncGenerator<Uint8Array> {
    let size = 0;
    for await (const piece of await this.#open()) {
      size += (piece as Uint8Array).length;
      yield piece as Uint8Array;
    }
    if (size !== this.#size) throw new Error("The studio's window closed before the file was whole.");
  }
}
