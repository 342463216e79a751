/*
 * Checks the finished catalogue against the packs and characters it is drawn from, then the
 * search, the browse sections and the stored lists of recent and favourite pieces. The counts are
 * written out as numbers, so adding or removing a piece means changing them here too.
 */
import { existsSync } from "node:fs";
import { beforeEach, expect, test, vi } from "vitest";
import { packs } from "../packs/index.ts";
import { marksOf } from "../pens/marks.ts";
import { writeSticker } from "../pens/svg.ts";
import { character, stickers } from "../subjects/characters.ts";
import {
  artCatalogRows,
  artCategories,
  artCategoryCounts,
  artSearchText,
  assetCatalog,
  searchArt,
  stickerTitle,
} from "./asset-catalog.ts";
import { categoryPreviews, libraryBrowseSections, sectionsFor } from "./browse.ts";
import {
  favouriteAssetsKey,
  type RecentAsset,
  readStoredList,
  recentAssetsKey,
  rememberRecentAsset,
  toggleFavouriteAsset,
} from "./kept-lists.ts";
import { stickerNames } from "./sticker-names.ts";

// Each test starts with an empty storage of its own, so a list stored by one can't reach the next.
beforeEach(() => {
  const kept = new Map<string, string>();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
  });
});

test("the catalogue holds what the packs and characters draw, and every picture is there", () => {
  const drawn = packs.flatMap(({ category, pieces }) =>
    pieces.map(({ id, name, collection, keywords }) => [id, name, category, collection, keywords]),
  );
  // Only the first five fields are compared, because width and height come from painting and the
  // packs don't hold them.
  expect(artCatalogRows.map((row) => row.slice(0, 5))).toEqual(drawn);
  // The same replacement as in drawStickers: the mood "in love" of the ghost gives
  // "ghost-in-love".
  const named = Object.entries(stickers).flatMap(([one, moods]) =>
    Object.keys(moods).map((mood) => `${one}-${mood.replace(/\W+/g, "-")}`),
  );
  expect(stickerNames).toEqual(named.sort());
  // 647 drawn rows and 300 stickers, which are 12 characters in 25 moods.
  expect([assetCatalog.length, artCatalogRows.length]).toEqual([947, 647]);
  expect([artCategoryCounts.Textures, artCategoryCounts["Art Deco"]]).toEqual([21, 23]);
  expect(Object.keys(artCategoryCounts).sort()).toEqual([...artCategories].sort());
  const files = assetCatalog.flatMap(({ src, thumb }) => [src, thumb]);
  // Comparing the missing files with an empty list makes a failure name them. The paths are
  // relative to the folder the tests run in.
  expect(files.filter((file) => !existsSync(`art${file}`))).toEqual([]);
});

test("a sticker is a small file that needs nothing else", () => {
  const text = writeSticker(marksOf(character("ghost", "in love")));
  expect(text.length).toBeLessThan(6000);
  expect(text).toMatch(/^<svg [^>]*width="240" height="240"/);
  expect(text).not.toMatch(/NaN|undefined/);
  expect(stickerTitle("ghost-in-love")).toBe("Ghost In Love");
});

test("a search reads names, categories, collections and words", () => {
  expect(searchArt("  PLIMSA ")).toHaveLength(300);
  const apart = searchArt("background sunset");
  expect(apart.length).toBeGreaterThan(0);
  expect(apart.every((art) => /sunset/.test(artSearchText(art)))).toBe(true);
  expect(searchArt("moth").length).toBeGreaterThan(10);
  expect(searchArt("watercolour paper").map(({ category }) => category)).toEqual(
    Array(14).fill("Backgrounds"),
  );
  // True where a word begins with "ring", false where it only stands inside one, as in "spring".
  // The last true must come before the first false, and at least one false must exist, or indexOf
  // gives -1 and the check fails.
  const rings = searchArt("ring").map((art) => /\bring/.test(artSearchText(art)));
  expect(rings.lastIndexOf(true)).toBeLessThan(rings.indexOf(false));
});

test("every category has its place and its previews", () => {
  expect(libraryBrowseSections.map(({ title }) => title)).toEqual([
    "Watercolour",
    "By genre",
    "Style packs",
    "Stylish & trending",
    "Stickers",
  ]);
  expect(sectionsFor(["Horror", "Cook books"]).at(-1)).toEqual({ title: "More", items: ["Cook books"] });
  // Previews are cut at four, so this also demands at least four pieces in each category.
  for (const category of artCategories) expect(categoryPreviews[category]).toHaveLength(4);
});

test("lately used pieces come first, once, and no more than forty", () => {
  const entry = (id: string, provider: RecentAsset["provider"] = "vemble"): RecentAsset => ({
    id,
    provider,
    name: id,
    previewURL: "",
    category: "",
  });
  // An entry is the same only if id and provider both match: "vemble b" moves to the front, while
  // "upload b" stays.
  let list = rememberRecentAsset([entry("a"), entry("b"), entry("b", "upload")], entry("b"));
  expect(list.map(({ id, provider }) => `${provider} ${id}`)).toEqual(["vemble b", "vemble a", "upload b"]);
  for (let count = 0; count < 45; count++) list = rememberRecentAsset(list, entry(`n${count}`));
  // After n0 to n44 the forty newest are n44 down to n5; n0 to n4 and the three older entries have
  // dropped off.
  expect([list.length, list[0]?.id, list.at(-1)?.id]).toEqual([40, "n44", "n5"]);
  expect(readStoredList(recentAssetsKey)).toEqual(list);
});

test("favourites go on and off, and a broken list is an empty one", () => {
  const marked = toggleFavouriteAsset(["vemble:a"], "vemble:b");
  expect(marked).toEqual(["vemble:a", "vemble:b"]);
  expect(toggleFavouriteAsset(marked, "vemble:b")).toEqual(["vemble:a"]);
  localStorage.setItem(favouriteAssetsKey, "{broken");
  expect(readStoredList(favouriteAssetsKey)).toEqual([]);
});
