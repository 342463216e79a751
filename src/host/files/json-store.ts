import { readFileSync } from "node:fs";
import { rename } from "node:fs/promises";
import { join } from "node:path";
import { createKeyedQueue } from "../../base/queue.ts";

/** The small JSON files in the user-data folder. */
export function createJsonStore(folder: string) {
  const place = (name: string) => join(folder, name);
  const unreadable = new Set<string>();
  const inOrder = createKeyedQueue();
  /** What is written next, by the file's name */
  const waiting = new Map<string, { value: unknown; readonly written: Promise<void> }>();

  const parse = <Value>(name: string, text: string, fallback: Value): Value => {
    try {
      const value: unknown = JSON.parse(text);
      if (typeof value !== "object" || Array.isArray(value) !== Array.isArray(fallback)) throw new Error();
      return (value as Value | null) ?? fallback;
    } catch {
      unreadable.add(name);
      return fallback;
    }
  };

  /** A file that couldn't be read is kept beside the new one. */
  async function writeNow(name: string, value: unknown): Promise<void> {
    if (unreadable.delete(name)) {
      await rename(place(name), place(`${name}.unreadable-${Date.now()}`)).catch(() => undefined);
    }
    // The browser's start waits for all that this file loads at once.
    const { atomicWrite } = await import("./atomic-write.ts");
    await atomicWrite(place(name), JSON.stringify(value, null, 1), { makeFolder: true, secret: true });
  }

  return {
    /** Any failure gives the fallback. These files are so small that waiting for a thread would take longer. */
    read<Value>(name: string, fallback: Value): Value {
      try {
        return parse(name, readFileSync(place(name), "utf8"), fallback);
      } catch {
        return fallback;
      }
    },
    /** Resolves when this value, or a newer one, is on the disk: of a thousand changes in a moment few are written. */
    write(name: string, value: unknown): Promise<void> {
      const next = waiting.get(name);
      if (next) {
        next.value = value;
        return next.written;
      }
      const written = inOrder(name, () => {
        const newest = waiting.get(name)!.value;
        waiting.delete(name);
        return writeNow(name, newest);
      });
      waiting.set(name, { value, written });
      return written;
    },
  };
}

export type JsonStore = ReturnType<typeof createJsonStore>;
