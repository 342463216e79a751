import { createEmitter } from "../base/emitter.ts";
import { within } from "../base/patience.ts";
import { createKeyedQueue } from "../base/queue.ts";
import { writeBeforeClosing } from "../base/waiting-writes.ts";
import { desktop } from "../bridge/desktop.ts";
import type { createDatabase } from "./database.ts";

interface Kept {
  readonly id: string;
}

type Database = ReturnType<typeof createDatabase>;

/** Told with how many records came back after the browser's database had lost them */
export const recordsCameBack = createEmitter<[count: number]>();

/** Records that change several times in a moment are written once. */
const delay = 1000;
/** Milliseconds for which a closing window waits for them: thousands may have changed */
const patience = 3000;

const unreadable = "Local Vemble data could not be read.";

/**
 * The browser's database can lose all that it holds by one damaged byte. Its records have a second copy in files of
 * the host, written a little later, from which they come back; what was deleted stays deleted.
 */
export function secondCopies(database: Database, prefix: string) {
  const inOrder = createKeyedQueue();
  const compared = new Map<string, Promise<void>>();
  const waiting = new Map<string, { readonly store: string; readonly record: Kept }>();
  const writing = new Set<Promise<unknown>>();
  const shelfOf = (store: string) => `${prefix}-${store}`;

  async function compare(store: string): Promise<void> {
    const { library } = desktop();
    if (!library) return;
    const names = new Set(await library.names(shelfOf(store)));
    const keys = await database.run(store, "readonly", unreadable, (records) => records.getAllKeys());
    const there = new Set(keys.result.map(String));
    const lost = [...names].filter((name) => !there.has(name));
    let back = 0;
    for (const name of lost) {
      const record = await library
        .read(shelfOf(store), name)
        .then((file) => file && readKept(file))
        .catch(() => null);
      if (!record) continue;
      await database.run(store, "readwrite", unreadable, (records) => void records.put(record));
      back++;
    }
    if (back) recordsCameBack.emit(back);
    // Nobody waits for copies that are still to be written.
    keepAll(
      store,
      [...there].filter((id) => !names.has(id)),
    ).catch(console.error);
  }

  async function keepAll(store: string, ids: readonly string[]): Promise<void> {
    for (const id of ids) {
      const found = await database.run(store, "readonly", unreadable, (records) => records.get(id));
      if (found.result) keep(store, found.result as Kept);
    }
  }

  function keep(store: string, record: Kept): void {
    if (!desktop().library) return;
    const key = `${store}/${record.id}`;
    const isWaiting = waiting.has(key);
    waiting.set(key, { store, record });
    if (!isWaiting) setTimeout(() => write(key), delay);
  }

  function write(key: string): void {
    const done: Promise<unknown> = inOrder(key, async () => {
      const newest = waiting.get(key);
      waiting.delete(key);
      if (!newest) return;
      const { store, record } = newest;
      // A copy that can't be written now is written after the next start, when it is found missing.
      await desktop().library?.write(shelfOf(store), record.id, writeKept(record)).catch(console.error);
    }).finally(() => writing.delete(done));
    writing.add(done);
  }

  // One that is left older than its record would bring that older state back.
  writeBeforeClosing(() => {
    for (const key of waiting.keys()) write(key);
    return within(patience, Promise.all(writing), undefined);
  });

  return {
    keep,
    /** Ids of all records that have a copy */
    names: async (store: string): Promise<readonly string[]> =>
      (await desktop().library?.names(shelfOf(store))) ?? [],
    /** Before the first use of a store: brings back what it has lost. A failure is no reason to keep the rest from anybody. */
    ready(store: string): Promise<void> {
      const comparing = compared.get(store) ?? compare(store).catch(console.error);
      compared.set(store, comparing);
      return comparing;
    },
    async forget(store: string, id: string): Promise<void> {
      const key = `${store}/${id}`;
      waiting.delete(key);
      await inOrder(key, async () => desktop().library?.remove(shelfOf(store), id)).catch(console.error);
    },
  };
}

/** One line of JSON, then the bytes of a font, which no text could hold */
function writeKept(record: Kept): Blob {
  const { data, ...rest } = record as Kept & { data?: unknown };
  const isBinary = data instanceof ArrayBuffer || data instanceof Uint8Array;
  if (!isBinary) return new Blob([JSON.stringify(record)]);
  return new Blob([JSON.stringify({ ...rest, data: null }), "\n", data as BlobPart]);
}

async function readKept(file: Blob): Promise<Kept> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  const end = bytes.indexOf(10);
  const record = JSON.parse(new TextDecoder().decode(end < 0 ? bytes : bytes.subarray(0, end)));
  return end < 0 ? record : { ...record, data: bytes.slice(end + 1).buffer };
}
