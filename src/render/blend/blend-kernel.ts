import { clamp } from "../../base/maths.ts";
import { sharesMemory } from "../../base/shared-memory.ts";
import { compileKernel } from "../../base/wasm-kernel.ts";
import type { BlendHelp, BlendKernel } from "./blend.worker.ts";
import bytes from "./blend-kernel.shared.wasm.ts?bytes";

/** A picture in the shared memory, and where it lies on the ground */
export interface LaidPicture {
  readonly blend: GlobalCompositeOperation;
  readonly opacity: number;
  readonly address: number;
  /** From row to row */
  readonly bytes: number;
  readonly place: readonly [x: number, y: number, w: number, h: number];
}

export interface Stretch {
  readonly address: number;
  readonly bytes: number;
}

/** In the order of the kernel's numbers */
const modes: readonly GlobalCompositeOperation[] = [
  ...(["source-over", "multiply", "screen", "overlay", "darken", "lighten", "color-dodge"] as const),
  ...(["color-burn", "hard-light", "soft-light", "difference", "exclusion"] as const),
  ...(["hue", "saturation", "color", "luminosity", "lighter"] as const),
];

/** Workers beside the page itself; some processors are left to the browser, which shows the last frame meanwhile. */
const helpers = clamp((navigator.hardwareConcurrency || 4) - 3, 0, 6);
export const mostPictures = 200;
const [jobBytes, pictureBytes] = [64, 32];
/** Bytes that a worker touches at a time: whoever wants to blend has to wait for it. */
const fetchedAtOnce = 2 ** 20;
const longestRow = 65_536;
/** Rows that are taken at a time */
const bandRows = 16;
/** Milliseconds after which a worker that doesn't answer is taken for dead */
const patience = 2000;
/** Bytes that all together may take before the first ones lose theirs: less where the computer has less than 8 GB */
export const sharedBytes =
  600_000_000 * Math.min(1, ((navigator as { deviceMemory?: number }).deviceMemory ?? 8) / 8);
/** Milliseconds until that does no harm */
const unusedAfter = 500;
/** Milliseconds without work until workers and memory are given back */
const restAfter = 10_000;

export type BlendMemory = ReturnType<typeof openMemory>;

let open: BlendMemory | null = null;
let resting: ReturnType<typeof setTimeout> | undefined;

/** The memory in which pictures are blended. After a rest it is another one, with nothing in it. */
export function blendMemory(): BlendMemory {
  open ??= openMemory();
  clearTimeout(resting);
  resting = setTimeout(close, restAfter);
  return open;
}

function close(): void {
  open?.end();
  open = null;
}

function openMemory() {
  /** None once it has ended: stacks may still name this object, but the memory itself must go. */
  let live: ReturnType<typeof startShared> | null = startShared();
  const { start } = live;

  let next = start;
  let round = 0;
  let used = 0;
  /** Whether a ground is being blended that somebody will want to see */
  let isBlending = false;

  /**
   * Places for blocks of these sizes, for as long as `round` stays the same; null when a stack under way needs more
   * than there is. Memory that was used before is taken again as soon as it can: the first touch of fresh memory
   * costs more than the work done there.
   */
  function claim(sizes: readonly number[], isUnderWay = false): number[] | null {
    const bytes = sizes.reduce((sum, size) => sum + ((size + 63) & ~63), 0);
    const isFull = next + bytes > sharedBytes;
    if (isUnderWay && isFull) return null;
    if (!isUnderWay && (isFull || performance.now() - used > unusedAfter)) clear();
    // The last picture may need room for one row more. Growing fails where the computer has no more memory.
    const { memory } = live!;
    const missing = next + bytes + longestRow - memory.buffer.byteLength;
    if (missing > 0) memory.grow(Math.ceil(missing / 65_536));
    used = performance.now();
    return sizes.map((size) => {
      const address = next;
      next += (size + 63) & ~63;
      return address;
    });
  }

  /** All that lies there is lost to those who claimed it. */
  function clear(): void {
    next = start;
    round += 1;
  }

  function open(fields: readonly number[]): void {
    const { words } = live!;
    words.set([0, ...fields], 3);
    Atomics.store(words, 1, 1);
    Atomics.add(words, 0, 1);
    Atomics.notify(words, 0);
  }

  /**
   * Takes part in what is left to blend and waits for the last bands in work: a page must not sleep, and it takes a part
   * of a millisecond.
   */
  function finish(): void {
    const { words, work, job } = live!;
    if (isBlending) work(job);
    isBlending = false;
    Atomics.store(words, 1, 0);
    for (const last = performance.now() + patience; Atomics.load(words, 2); )
      if (performance.now() > last) {
        close();
        throw new Error("Layers could not be blended.");
      }
  }

  /** Lets the workers touch memory that was claimed and will be written soon, while the page goes on. */
  function fetch(stretches: readonly Stretch[]): void {
    finish();
    const { memory, pictureList, workers } = live!;
    if (!workers.length) return;
    const pieces = stretches.flatMap(({ address, bytes }) =>
      Array.from({ length: Math.ceil(bytes / fetchedAtOnce) }, (_, piece) => {
        const done = piece * fetchedAtOnce;
        return [0, address + done, Math.min(fetchedAtOnce, bytes - done), 0, 0, 0, 0, 0];
      }),
    );
    const list = pieces.slice(0, mostPictures);
    new Int32Array(memory.buffer, pictureList, (list.length * pictureBytes) / 4).set(list.flat());
    open([list.length, 0, 0, 0, 0, pictureList, 0]);
  }

  /**
   * Lets the workers lay pictures over an opaque ground, whose width is a multiple of four. All of it stays as it is until
   * `finish`.
   */
  function blend(ground: number, width: number, height: number, pictures: readonly LaidPicture[]): void {
    finish();
    const { memory, pictureList } = live!;
    const list = new Int32Array(memory.buffer, pictureList, (pictures.length * pictureBytes) / 4);
    list.set(
      pictures.flatMap(({ blend, opacity, address, bytes, place }) => [
        ...[modes.indexOf(blend), address, bytes, ...place],
        Math.round(opacity * 255),
      ]),
    );
    const bands = Math.ceil(height / bandRows);
    used = performance.now();
    open([bands, bandRows, ground, width, height, pictureList, pictures.length]);
    isBlending = true;
  }

  return {
    claim,
    clear,
    fetch,
    isFetching: () => {
      const { words } = live!;
      return !!words[1] && (Atomics.load(words, 3) < words[4]! || Atomics.load(words, 2) > 0);
    },
    /** `less`: the address of a picture that is taken away from it, or 0 */
    mend: (address: number, less: number, rowBytes: number, width: number, height: number) =>
      live?.mend(address, less, rowBytes, width, height),
    round: () => round,
    /** Whether anybody blends while the page does something else */
    hasWorkers: live.workers.length > 0,
    view: (address: number, bytes: number) => new Uint8ClampedArray(live!.memory.buffer, address, bytes),
    blend,
    finish,
    end: () => {
      for (const worker of live?.workers ?? []) worker.terminate();
      live = null;
    },
  };
}

function startShared() {
  const memory = new WebAssembly.Memory({ initial: 16, maximum: 65_536, shared: true });
  const module = compileKernel(bytes);
  const { exports } = new WebAssembly.Instance(module, { env: { memory } });
  const { work, mend, heapBase } = exports as unknown as BlendKernel & {
    mend(address: number, less: number, rowBytes: number, width: number, height: number): void;
    heapBase: WebAssembly.Global<"i32">;
  };
  const job = (heapBase.value + 63) & ~63;
  const pictureList = job + jobBytes;
  const words = new Int32Array(memory.buffer, job, jobBytes / 4);
  const workers = Array.from({ length: sharesMemory ? helpers : 0 }, () => {
    const worker = new Worker(new URL("./blend.worker.ts", import.meta.url), { type: "module" });
    worker.postMessage({ module, memory, job } satisfies BlendHelp);
    return worker;
  });
  const start = (pictureList + mostPictures * pictureBytes + 63) & ~63;
  return { memory, work, mend, words, job, pictureList, start, workers };
}
