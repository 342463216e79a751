import { readStoredJson, writeStoredJson } from "../../../base/stored-json.ts";

/** Something that was placed lately. `Photo` is the stock photo's whole record, so that it can be placed again. */
export interface RecentAsset<Photo = unknown> {
  readonly id: string;
  readonly provider: "vemble" | "pexels" | "upload";
  readonly name: string;
  readonly previewURL: string;
  readonly category: string;
  readonly pexels?: Photo;
}

export const recentAssetsKey = "plimsa-vemble-recent-assets-v1";
/** Texts of the form "vemble:" and a catalogue id */
export const favouriteAssetsKey = "plimsa-vemble-favourite-assets-v1";
const mostRecent = 40;

export function readStoredList<Item>(key: string, fallback: readonly Item[] = []): readonly Item[] {
  const stored = readStoredJson<unknown>(key, fallback);
  return Array.isArray(stored) ? stored : fallback;
}

/** The new list, newest first; it is stored too. */
export function rememberRecentAsset(
  list: readonly RecentAsset[],
  entry: RecentAsset,
): readonly RecentAsset[] {
  const others = list.filter(({ id, provider }) => id !== entry.id || provider !== entry.provider);
  const next = [entry, ...others].slice(0, mostRecent);
  writeStoredJson(recentAssetsKey, next);
  return next;
}

export function toggleFavouriteAsset(list: readonly string[], key: string): readonly string[] {
  const next = list.includes(key) ? list.filter((other) => other !== key) : [...list, key];
  writeStoredJson(favouriteAssetsKey, next);
  return next;
}
