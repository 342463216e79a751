import type { Readable } from "node:stream";
import type { ByteRange } from "../../bridge/records.ts";
import { lengthOf } from "./byte-shares.ts";

/** A blob that still lies in the page. Only its pieces can be read, so that no file is ever whole in the host's memory. */
export class PageBlob extends Blob {
  readonly #size: number;
  readonly #open: (parts: readonly ByteRange[]) => Promise<Readable>;

  constructor(size: number, open: (parts: readonly ByteRange[]) => Promise<Readable>) {
    super();
    this.#size = size;
    this.#open = open;
  }

  override get size(): number {
    return this.#size;
  }

  /** These parts one behind the other, as often as asked for; fails when the page can't send them to their end. */
  async *read(parts: readonly ByteRange[]): AsyncGenerator<Uint8Array> {
    const length = lengthOf(parts);
    let size = 0;
    for await (const bytes of await this.#open(parts)) {
      size += (bytes as Uint8Array).length;
      if (size <= length) yield bytes as Uint8Array;
    }
    if (size !== length) throw new Error("The studio's window closed before the file was whole.");
  }
}
