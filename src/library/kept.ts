import { createStore } from "../base/store.ts";
import { writeStoredJson } from "../base/stored-json.ts";
import { assetCatalog } from "../render/library-art/catalog/asset-catalog.ts";
import {
  favouriteAssetsKey,
  type RecentAsset,
  readStoredList,
  recentAssetsKey,
  rememberRecentAsset,
  toggleFavouriteAsset,
} from "../render/library-art/catalog/kept-lists.ts";

export const favouriteKey = (artID: string): string => `vemble:${artID}`;

/** The two lists that the library's tabs share */
interface Kept {
  readonly recent: readonly RecentAsset[];
  readonly favourites: readonly string[];
}

/** Art that an update took out of the library is neither counted nor shown. */
const known = new Set(assetCatalog.map(({ id }) => favouriteKey(id)));

export const kept = createStore<Kept>({
  recent: readStoredList<RecentAsset>(recentAssetsKey).filter(
    (entry) => entry?.id && (entry.provider !== "vemble" || known.has(favouriteKey(entry.id))),
  ),
  favourites: readStoredList<string>(favouriteAssetsKey).filter((key) => known.has(key)),
});

export const remember = (entry: RecentAsset): void =>
  kept.patch({ recent: rememberRecentAsset(kept.get().recent, entry) });

/** An upload that is gone can't be placed again. */
export function forgetRecent(id: string): void {
  const recent = kept.get().recent.filter((entry) => entry.provider !== "upload" || entry.id !== id);
  writeStoredJson(recentAssetsKey, recent);
  kept.patch({ recent });
}

export const toggleFavourite = (artID: string): void =>
  kept.patch({ favourites: toggleFavouriteAsset(kept.get().favourites, favouriteKey(artID)) });
