const pageSize = 65_536;

/**
 * A module of pixel loops, compiled from `NAME.wasm.ts?bytes`, with its memory. The memory is kept and used again:
 * fresh memory costs more than the maths done in it. The module tells by `heapBase` where the caller's part begins.
 */
export function loadKernel<Functions>(bytes: string) {
  const module = new WebAssembly.Module(Uint8Array.from(atob(bytes), (character) => character.charCodeAt(0)));
  const { exports } = new WebAssembly.Instance(module, { env: { abort: () => undefined } });
  const memory = exports["memory"] as WebAssembly.Memory;
  const heapBase = (exports["heapBase"] as WebAssembly.Global<"i32">).value;

  /** Places for blocks of these sizes in bytes, valid until the next call. */
  function room(sizes: readonly number[]): { readonly addresses: number[]; readonly buffer: ArrayBuffer } {
    let end = (heapBase + 63) & ~63;
    const addresses = sizes.map((size) => {
      const start = end;
      end += (size + 63) & ~63;
      return start;
    });
    const missing = end - memory.buffer.byteLength;
    if (missing > 0) memory.grow(Math.ceil(missing / pageSize));
    return { addresses, buffer: memory.buffer };
  }

  return { functions: exports as unknown as Functions, room };
}
