import { createStore } from "../../base/store.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { PexelsPhoto } from "../../service/api/records.ts";
import { type Failure, failureOf } from "../../service/api/request.ts";

interface PhotoSearch {
  readonly photos: readonly PexelsPhoto[];
  readonly page: number;
  readonly more: boolean;
  readonly loading: boolean;
  readonly failure: Failure | null;
}

/** What was found stays while another tab of the library shows. */
export const photoSearch = createStore<PhotoSearch>({
  photos: [],
  page: 1,
  more: false,
  loading: false,
  failure: null,
});

let running = new AbortController();

export const stopPhotoSearch = (): void => running.abort();

/** The first page takes the place of the old photos, later ones follow them. The newest request wins. */
export async function searchPhotos(text: string, page = 1): Promise<void> {
  running.abort();
  running = new AbortController();
  const { signal } = running;
  photoSearch.patch({ loading: true, failure: null });
  try {
    const answer = await plimsaApi.vemblePexels({ type: "photo", q: text.trim(), page, signal });
    if (signal.aborted) return;
    const found = answer.assets.filter(({ type }) => type === "photo");
    const { photos: old } = photoSearch.get();
    const photos =
      page === 1 ? found : [...old, ...found.filter(({ id }) => !old.some((one) => one.id === id))];
    photoSearch.patch({ photos, page, more: answer.hasMore, loading: false });
  } catch (error) {
    if (signal.aborted) return;
    const failure = failureOf(error, "Pexels couldn't be reached.");
    // The photos shown belong to another search: what is loaded next takes their place.
    photoSearch.patch({ loading: false, failure, ...(page === 1 && { page: 0 }) });
  }
}
