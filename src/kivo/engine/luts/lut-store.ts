import { createStore, type ReadableStore } from "../../../base/store.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import { desktop } from "../../../bridge/desktop.ts";
import type { LutTable } from "../pictures.ts";
import type { VideoLut } from "./cube-file.ts";

/** The colour tables that grades name by the paths of their files */
export interface LutStore {
  /** The table, or null until it is read; the first question begins that. A file that failed waits for `retry`. */
  get(path: string): LutTable | null;
  /** Reads the file anew, also after a failure. Fails with a sentence for the user. */
  load(path: string): Promise<VideoLut>;
  failed(path: string): boolean;
  /** Reads those that failed anew: their disk may be back. */
  retry(): void;
  /** Counts answers: who shows whether a file has failed hears of it here. */
  readonly changes: ReadableStore<number>;
}

/** The largest files take seconds. */
const workers = createWorkerPool<string, VideoLut>(
  () => new Worker(new URL("./lut.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 10_000 },
);

/** `onChange` tells when a table has come or a file has failed. */
export function createLutStore(onChange: () => void = () => {}): LutStore {
  const tables = new Map<string, LutTable | "reading" | "failed">();
  const changes = createStore(0);

  async function load(path: string): Promise<VideoLut> {
    const { kivo } = desktop();
    if (!kivo) throw new Error("That LUT couldn't be read.");
    if (typeof tables.get(path) !== "object") tables.set(path, "reading");
    try {
      const table = await workers.run(await kivo.readText(path));
      tables.set(path, table);
      return table;
    } catch (error) {
      tables.set(path, "failed");
      throw error;
    } finally {
      changes.set((count) => count + 1);
      onChange();
    }
  }

  return {
    load,
    changes,
    failed: (path) => tables.get(path) === "failed",
    retry() {
      for (const [path, table] of tables) if (table === "failed") load(path).catch(() => {});
    },
    get(path) {
      const table = tables.get(path);
      if (typeof table === "object") return table;
      if (!table) load(path).catch(() => {});
      return null;
    },
  };
}
