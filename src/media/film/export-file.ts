import type { VembleDesktop } from "../../bridge/channels.ts";
import type { WriteBytes } from "../mp4/muxer.ts";

type Host = NonNullable<VembleDesktop["kivo"]>;

/** Into a folder of pictures, the place is a file's name. */
export type WriteExport = (bytes: Uint8Array, place?: number | string) => Promise<void>;

/**
 * Writes an export where the user says, while it is made: `work` gets the way to write and the chosen path. Answers the
 * path once the file has its name, or null when the user cancelled or `signal` did. Whatever fails, no part of a file
 * is left. Runs on the page.
 */
export async function writeExport(
  host: Host,
  options: { suggestedName: string; extension: string; folder?: boolean },
  work: (write: WriteExport, path: string) => Promise<void>,
  signal?: AbortSignal,
): Promise<string | null> {
  const job = await host.exportBegin(options);
  if (!job) return null;
  let writes: Promise<unknown> = Promise.resolve();
  const write: WriteExport = (bytes, place) => {
    const written = host.exportWrite(job.id, bytes, place);
    writes = Promise.all([writes, written]);
    writes.catch(() => undefined);
    return written;
  };
  try {
    signal?.throwIfAborted();
    await work(write, job.path);
    await writes;
    signal?.throwIfAborted();
    return await host.exportEnd(job.id);
  } catch (error) {
    await writes.catch(() => undefined);
    await host.exportAbort(job.id).catch(() => undefined);
    if (signal?.aborted) return null;
    throw error;
  }
}

interface Piece {
  readonly id: number;
  readonly bytes: Uint8Array;
  readonly place?: number | string;
}

/** On the page: lets a worker write through the other end of the port. */
export function answerWrites(port: MessagePort, write: WriteExport): void {
  port.onmessage = ({ data }: MessageEvent<Piece>) => {
    const { id, bytes, place } = data;
    write(bytes, place).then(
      () => port.postMessage({ id }),
      (error) => port.postMessage({ id, error: error instanceof Error ? error.message : String(error) }),
    );
  };
}

/** In the worker: the bytes move to the page, so the caller must be done with them. */
export function writeThrough(port: MessagePort): WriteExport & WriteBytes {
  const waiting = new Map<number, { resolve(): void; reject(error: Error): void }>();
  let last = 0;
  port.onmessage = ({ data }: MessageEvent<{ id: number; error?: string }>) => {
    const asked = waiting.get(data.id);
    waiting.delete(data.id);
    if (data.error === undefined) asked?.resolve();
    else asked?.reject(new Error(data.error));
  };
  return (bytes, place) =>
    new Promise((resolve, reject) => {
      const id = ++last;
      waiting.set(id, { resolve, reject });
      port.postMessage({ id, bytes, place } satisfies Piece, [bytes.buffer as ArrayBuffer]);
    });
}
