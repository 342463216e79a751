import { createSpares } from "./spares.ts";

const most = { blocks: 16, bytes: 256 * 2 ** 20 };

const spares = createSpares<ArrayBuffer>(
  (kept) =>
    kept.length <= most.blocks && kept.reduce((sum, { byteLength }) => sum + byteLength, 0) <= most.bytes,
);

/**
 * A block of at least that many bytes with anything in it, or with zeros. The first touch of fresh memory costs many
 * times the work that is done there, so large blocks are handed on from one piece of work to the next.
 */
export function takeMemory(bytes: number, zeros = false): ArrayBuffer {
  const buffer = spares.take(({ byteLength }) => byteLength >= bytes && byteLength <= 2 * bytes);
  if (buffer && zeros) new Uint8Array(buffer, 0, bytes).fill(0);
  return buffer ?? new ArrayBuffer(bytes);
}

/** Nobody may read or write them any more. */
export function giveMemory(...buffers: readonly ArrayBuffer[]): void {
  spares.give(...buffers.filter(({ byteLength }) => byteLength));
}
