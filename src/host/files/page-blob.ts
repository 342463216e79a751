import type { Readable } from "node:stream";
import { blobPieces } from "../../bridge/wire.ts";

/** A part of such a blob on its way */
export interface ComingPiece {
  /** Its place in the blob */
  readonly start: number;
  readonly bytes: AsyncIterable<Uint8Array>;
}

/** A blob that still lies in the page. Only its pieces can be read, so that no file is ever whole in the host's memory. */
export class PageBlob extends Blob {
  readonly #size: number;
  readonly #open: (piece: number) => Promise<Readable>;

  constructor(size: number, open: (piece: number) => Promise<Readable>) {
    super();
    this.#size = size;
    this.#open = open;
  }

  override get size(): number {
    return this.#size;
  }

  /** As often as asked for; to be read side by side. One fails when the page can't send it to its end. */
  pieces(): readonly ComingPiece[] {
    return blobPieces(this.#size).map(({ start, end }, piece) => ({
      start,
      bytes: this.#read(piece, end - start),
    }));
  }

  async *#read(piece: number, length: number): AsyncGenerator<Uint8Array> {
    let size = 0;
    for await (const bytes of await this.#open(piece)) {
      size += (bytes as Uint8Array).length;
      yield bytes as Uint8Array;
    }
    if (size !== length) throw new Error("The studio's window closed before the file was whole.");
  }
}
