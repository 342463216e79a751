const pageSize = 65_536;
/** Bytes that a module may keep for good, and milliseconds after the last work until it gives back more than that */
const kept = 32 * 2 ** 20;
const patience = 10_000;

export const compileKernel = (bytes: string): WebAssembly.Module =>
  new WebAssembly.Module(Uint8Array.from(atob(bytes), (character) => character.charCodeAt(0)));

/**
 * A module of pixel loops, compiled from `NAME.wasm.ts?bytes`, with its memory. The memory is kept and used again:
 * fresh memory costs more than the maths done in it. The module tells by `heapBase` where the caller's part begins.
 */
export function loadKernel<Functions>(bytes: string) {
  const module = compileKernel(bytes);
  const functions = {} as Functions & { memory: WebAssembly.Memory; heapBase: WebAssembly.Global<"i32"> };
  let resting: ReturnType<typeof setTimeout> | undefined;

  /** Memory can only grow: to give it back, another instance takes the place of the one that has it. */
  const start = () =>
    Object.assign(functions, new WebAssembly.Instance(module, { env: { abort: () => undefined } }).exports);
  start();

  /** Places for blocks of these sizes in bytes, valid until the next call. */
  function room(sizes: readonly number[]): { readonly addresses: number[]; readonly buffer: ArrayBuffer } {
    const { memory, heapBase } = functions;
    let end = (heapBase.value + 63) & ~63;
    const addresses = sizes.map((size) => {
      const start = end;
      end += (size + 63) & ~63;
      return start;
    });
    const missing = end - memory.buffer.byteLength;
    if (missing > 0) memory.grow(Math.ceil(missing / pageSize));
    clearTimeout(resting);
    if (memory.buffer.byteLength > kept) resting = setTimeout(start, patience);
    return { addresses, buffer: memory.buffer };
  }

  return { functions: functions as Functions, room };
}
