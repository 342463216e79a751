import { createStore } from "../../base/store.ts";
import { type ArtAsset, assetCatalog, searchArt } from "../../render/library-art/catalog/asset-catalog.ts";
import { favouriteKey } from "../kept.ts";

export type ElementsMode = "all" | "recent" | "favourites";

interface ElementsView {
  readonly mode: ElementsMode;
  readonly search: string;
  /** The open category; a search leaves it open. */
  readonly category: string | null;
  readonly shown: number;
}

/** Pieces that a press of "Show more" adds */
export const batch = 48;

/** Lives beside the panel, which is made anew whenever it opens. */
export const elementsView = createStore<ElementsView>({
  mode: "all",
  search: "",
  category: null,
  shown: batch,
});

/** Whatever changes the results begins them at the top. */
export const look = (patch: Partial<Omit<ElementsView, "shown">>): void =>
  elementsView.patch({ ...patch, shown: batch });

/** A search in "All" goes through the whole library, in "Favourites" through these alone. */
export function resultsOf(
  { mode, search, category }: ElementsView,
  favourites: readonly string[],
): readonly ArtAsset[] {
  const found = searchArt(search);
  if (mode === "favourites") return found.filter(({ id }) => favourites.includes(favouriteKey(id)));
  if (search.trim()) return found;
  return category ? assetCatalog.filter((art) => art.category === category) : [];
}
