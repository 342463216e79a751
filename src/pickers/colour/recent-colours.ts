import { normalizeHex } from "../../base/colour.ts";
import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";

/** The colour panel and the colour picker remember their colours apart, each under its own key. */
export const panelRecent = createRecent("vemble-colour-recent-v1", 14);
export const pickerRecent = createRecent("plimsa-vemble-recent-colours-v1", 12);

function createRecent(key: string, most: number) {
  const read = (): readonly string[] => {
    const stored = readStoredJson<unknown>(key, []);
    if (!Array.isArray(stored)) return [];
    return stored.flatMap((entry) => (typeof entry === "string" && normalizeHex(entry)) || []).slice(0, most);
  };
  return {
    /** Newest first */
    read,
    push(colour: string): void {
      const others = read().filter((other) => other !== normalizeHex(colour));
      writeStoredJson(key, [colour, ...others].slice(0, most));
    },
  };
}
