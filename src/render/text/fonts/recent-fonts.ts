import { readStoredJson, writeStoredJson } from "../../../base/stored-json.ts";

const storageKey = "vemble-recent-fonts";
const most = 10;

/** Families that were chosen lately, the newest first. */
export function recentFonts(): readonly string[] {
  const stored = readStoredJson<unknown>(storageKey, []);
  if (!Array.isArray(stored)) return [];
  return stored.filter((family) => typeof family === "string").slice(0, most);
}

export function addRecentFont(family: string): void {
  if (!family) return;
  const others = recentFonts().filter((other) => other !== family);
  writeStoredJson(storageKey, [family, ...others].slice(0, most));
}
