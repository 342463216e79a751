import type { WriteBytes } from "../mp4/muxer.ts";

/** Bytes that go to the disk together: a call for each small packet would cost more than the writing. */
const pieceSize = 2 ** 21;
const mostOnTheirWay = 8;

/** Gathers small writes to large ones, which go out one after another. */
export function gatherBytes(write: WriteBytes) {
  let held: Uint8Array[] = [];
  let size = 0;
  let waiting = 0;
  let failure: unknown;
  let last = Promise.resolve();

  function send(bytes: Uint8Array, position?: number): void {
    waiting++;
    last = last
      .then(() => (failure === undefined ? write(bytes, position) : undefined))
      .catch((error) => {
        failure ??= error;
      })
      .finally(() => {
        waiting--;
      });
  }

  function flush(): void {
    if (!size) return;
    const piece = new Uint8Array(size);
    let end = 0;
    for (const bytes of held) {
      piece.set(bytes, end);
      end += bytes.length;
    }
    held = [];
    size = 0;
    send(piece);
  }

  return {
    async write(bytes: Uint8Array, position?: number): Promise<void> {
      if (position !== undefined) {
        flush();
        send(bytes, position);
        return;
      }
      held.push(bytes);
      size += bytes.length;
      if (size >= pieceSize) flush();
    },
    /** Fails as soon as a write has; waits only while the disk is far behind. */
    async check(): Promise<void> {
      if (waiting > mostOnTheirWay) await last;
      if (failure !== undefined) throw failure;
    },
    async finish(): Promise<void> {
      flush();
      await last;
      if (failure !== undefined) throw failure;
    },
  };
}
