import type { StoredTexts } from "../bridge/wire.ts";
import type { JsonStore } from "./files/json-store.ts";

const file = "page.json";

/** A copy of the page's local storage, which the browser itself writes down too late for a power cut */
export function pageTexts(json: JsonStore) {
  const read = json.read<Partial<StoredTexts>>(file, {});
  let kept: StoredTexts = { at: Number(read.at) || 0, texts: read.texts ?? {} };
  let writing: Promise<void> | null = null;

  /** The newest state, one write at a time */
  async function write(): Promise<void> {
    for (let written: StoredTexts | null = null; written !== kept; ) {
      written = kept;
      await json.write(file, kept).catch(() => undefined);
    }
    writing = null;
  }

  return {
    now: () => kept,
    keep(key: string, text: string, at: number): void {
      kept = { at, texts: { ...kept.texts, [key]: text } };
      writing ??= write();
    },
    /** What was kept until now is on the disk. */
    written: async () => writing ?? undefined,
  };
}
