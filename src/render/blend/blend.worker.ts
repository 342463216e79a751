/** What `blend-kernel.shared.wasm.ts` exports for workers. */
export interface BlendKernel {
  work(job: number): void;
}

/** What a worker needs to help. */
export interface BlendHelp {
  readonly module: WebAssembly.Module;
  readonly memory: WebAssembly.Memory;
  readonly job: number;
}

/** Sleeps until there is a ground to blend on, and takes its share. Never hears another message. */
self.onmessage = ({ data: { module, memory, job } }: MessageEvent<BlendHelp>) => {
  const { work } = new WebAssembly.Instance(module, { env: { memory } }).exports as unknown as BlendKernel;
  const words = new Int32Array(memory.buffer);
  for (let turn = 0; ; ) {
    Atomics.wait(words, job >> 2, turn);
    turn = Atomics.load(words, job >> 2);
    work(job);
  }
};
