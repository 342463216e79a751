import type { StoredTexts } from "../bridge/wire.ts";
import type { JsonStore } from "./files/json-store.ts";

const file = "page.json";

/** A copy of the page's local storage, which the browser itself writes down too late for a power cut */
export function pageTexts(json: JsonStore) {
  const read = json.read<Partial<StoredTexts>>(file, {});
  let kept: StoredTexts = { at: Number(read.at) || 0, texts: read.texts ?? {} };
  let writing = Promise.resolve();

  return {
    now: () => kept,
    /** `text`: null when it is too long to be kept */
    keep(key: string, text: string | null, at: number): void {
      const { [key]: _, ...others } = kept.texts;
      kept = { at, texts: text === null ? others : { ...others, [key]: text } };
      writing = json.write(file, kept).catch(() => undefined);
    },
    /** What was kept until now is on the disk. */
    written: () => writing,
  };
}
