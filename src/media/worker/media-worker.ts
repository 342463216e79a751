import type { MediaTask, MediaTasks } from "./media.worker.ts";

/**
 * A worker that reads films and sounds beside the page. Unlike those of a pool it is asked for many things at a time
 * and keeps its files open, so whoever started it ends it.
 */
export interface MediaWorker {
  /** Fails only when the worker itself does. */
  ask<Kind extends keyof MediaTasks>(
    kind: Kind,
    task: MediaTasks[Kind]["task"],
    transfer?: Transferable[],
  ): Promise<MediaTasks[Kind]["answer"]>;
  end(): void;
}

interface Waiting {
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/** Also for a pool, which then asks one thing at a time: sections of sound, outlines, facts */
export const startMediaWorker = (): Worker =>
  new Worker(new URL("./media.worker.ts", import.meta.url), { type: "module" });

/** Starts with the first request, and anew after a crash. */
export function createMediaWorker(): MediaWorker {
  const waiting = new Map<number, Waiting>();
  let worker: Worker | null = null;
  let lastID = 0;

  function end(message = "The reader of this film was closed."): void {
    worker?.terminate();
    worker = null;
    for (const { reject } of waiting.values()) reject(new Error(message));
    waiting.clear();
  }

  function start(): Worker {
    const started = startMediaWorker();
    started.onmessage = ({
      data,
    }: MessageEvent<{ id: number; value?: unknown; error?: { message: string } }>) => {
      const asked = waiting.get(data.id);
      waiting.delete(data.id);
      if (data.error) asked?.reject(new Error(data.error.message));
      else asked?.resolve(data.value);
    };
    started.onerror = ({ message }) => end(message || "The reader of films stopped unexpectedly.");
    return started;
  }

  return {
    ask: (kind, task, transfer = []) =>
      new Promise((resolve, reject) => {
        worker ??= start();
        const id = ++lastID;
        waiting.set(id, { resolve: resolve as Waiting["resolve"], reject });
        worker.postMessage({ id, request: { kind, ...task } as MediaTask }, transfer);
      }),
    end: () => end(),
  };
}
