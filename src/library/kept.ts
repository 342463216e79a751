import { createStore } from "../base/store.ts";
import {
  favouriteAssetsKey,
  type RecentAsset,
  readStoredList,
  recentAssetsKey,
  rememberRecentAsset,
  toggleFavouriteAsset,
} from "../render/library-art/catalog/kept-lists.ts";

/** The two lists that the library's tabs share */
interface Kept {
  readonly recent: readonly RecentAsset[];
  readonly favourites: readonly string[];
}

export const kept = createStore<Kept>({
  recent: readStoredList<RecentAsset>(recentAssetsKey),
  favourites: readStoredList<string>(favouriteAssetsKey),
});

export const remember = (entry: RecentAsset): void =>
  kept.patch({ recent: rememberRecentAsset(kept.get().recent, entry) });

export const favouriteKey = (artID: string): string => `vemble:${artID}`;

export const toggleFavourite = (artID: string): void =>
  kept.patch({ favourites: toggleFavouriteAsset(kept.get().favourites, favouriteKey(artID)) });
