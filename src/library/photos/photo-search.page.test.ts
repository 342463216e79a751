import { expect, onTestFinished, test, vi } from "vitest";
import { photoSearch, searchPhotos } from "./photo-search.ts";

test("after a search that failed, more photos take the place of the old search's", async () => {
  let failing = false;
  vi.stubGlobal("fetch", async (address: string) => {
    const query = new URL(address, location.href).searchParams;
    const assets = [{ id: `${query.get("q")} ${query.get("page")}`, type: "photo" }];
    return new Response(JSON.stringify({ assets, hasMore: true }), { status: failing ? 500 : 200 });
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const shown = () => photoSearch.get().photos.map(({ id }) => id);
  const loadMore = (text: string) => searchPhotos(text, photoSearch.get().page + 1);
  await searchPhotos("sea");
  await loadMore("sea");
  failing = true;
  await searchPhotos("moth");
  expect(shown()).toEqual(["sea 1", "sea 2"]);
  failing = false;
  await loadMore("moth");
  expect(shown()).toEqual(["moth 1"]);
});
