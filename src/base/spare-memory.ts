/** How much is kept, and for how many milliseconds after the last was given back */
const most = { blocks: 16, bytes: 256 * 2 ** 20 };
const patience = 10_000;

const spare: ArrayBuffer[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;

/**
 * A block of at least that many bytes with anything in it, or with zeros. The first touch of fresh memory costs many
 * times the work that is done there, so large blocks are handed on from one piece of work to the next.
 */
export function takeMemory(bytes: number, zeros = false): ArrayBuffer {
  const place = spare.findIndex(({ byteLength }) => byteLength >= bytes && byteLength <= 2 * bytes);
  const [buffer] = place < 0 ? [] : spare.splice(place, 1);
  if (buffer && zeros) new Uint8Array(buffer, 0, bytes).fill(0);
  return buffer ?? new ArrayBuffer(bytes);
}

/** Nobody may read or write them any more. */
export function giveMemory(...buffers: readonly ArrayBuffer[]): void {
  for (const buffer of buffers) if (buffer.byteLength && !spare.includes(buffer)) spare.push(buffer);
  let bytes = spare.reduce((sum, { byteLength }) => sum + byteLength, 0);
  while (spare.length > most.blocks || bytes > most.bytes) bytes -= spare.shift()!.byteLength;
  clearTimeout(timer);
  timer = setTimeout(() => spare.splice(0), patience);
}
