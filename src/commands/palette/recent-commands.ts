import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";

const storageKey = "vemble-palette-recent-v1";
const kept = 12;

/** The ids of the commands that were run last, the newest first. */
export function readPaletteRecent(): readonly string[] {
  const stored = readStoredJson<unknown>(storageKey, []);
  return Array.isArray(stored) ? stored.filter((id) => typeof id === "string") : [];
}

export function rememberCommand(id: string): void {
  writeStoredJson(storageKey, [id, ...readPaletteRecent().filter((other) => other !== id)].slice(0, kept));
}
