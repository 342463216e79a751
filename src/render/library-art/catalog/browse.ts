/*
 * Sorts the library's categories into titled sections for browsing and picks preview pieces for
 * each category. Both results are worked out once, when the module loads, from artCategories and
 * assetCatalog.
 */
import { type ArtAsset, artCategories, assetCatalog } from "./asset-catalog.ts";

/**
 * The items are category names and must match the catalogue's spelling to the letter, since
 * sectionsFor compares them as plain strings.
 */
export interface BrowseSection {
  readonly title: string;
  readonly items: readonly string[];
}

const sections: readonly BrowseSection[] = [
  {
    title: "Watercolour",
    items: ["Flowers", "Foliage", "Arrangements", "Washes", "Frames", "Dividers", "Patterns", "Backgrounds"],
  },
  {
    title: "By genre",
    items: [
      "Bookish",
      "Romance",
      "Dark romance",
      "Fantasy",
      "Comedy",
      "Mystery",
      "Horror",
      "Sci-fi",
      "Spicy",
      "Cosy",
    ],
  },
  {
    title: "Style packs",
    items: [
      "Ink doodles",
      "Flat modern",
      "Riso print",
      "Retro groovy",
      "Celestial foil",
      "Paper cut",
      "Pencil sketch",
      "Gradient blobs",
      "Vintage labels",
      "Textures",
      "Washi & tape",
      "Scribbles",
    ],
  },
  {
    title: "Stylish & trending",
    items: [
      "Art Deco",
      "Y2K chrome",
      "Editorial",
      "Collage",
      "Dark academia",
      "Cottagecore",
      "Pressed botanicals",
      "Boho line & shape",
    ],
  },
  { title: "Stickers", items: ["Stickers", "Plimsa stickers"] },
];

/** The sections, and one more for categories that none of them names */
export function sectionsFor(
  categories: readonly string[],
  named: readonly BrowseSection[] = sections,
): readonly BrowseSection[] {
  // Names from all sections go into one set, so a category counts as placed wherever it stands.
  const placed = new Set(named.flatMap(({ items }) => items));
  // What is left keeps the order of the categories passed in.
  const rest = categories.filter((category) => !placed.has(category));
  // With nothing left over, the caller gets the very array passed as named, not a copy.
  return rest.length ? [...named, { title: "More", items: rest }] : named;
}

/**
 * The sections above name all 40 categories, so no "More" is added here.
 */
export const libraryBrowseSections = sectionsFor(artCategories);

/** Four pieces that stand for each category */
export const categoryPreviews: Readonly<Record<string, readonly ArtAsset[]>> = Object.fromEntries(
  artCategories.map((category) => [
    category,
    assetCatalog.filter((asset) => asset.category === category).slice(0, 4),
  ]),
);

/**
 * Plain words, tied to no category: "Cozy" here and "Cosy" in the catalogue are separate texts.
 */
export const photoSuggestions: readonly string[] = [
  "Books",
  "Flowers",
  "Coffee",
  "Libraries",
  "Cozy",
  "Dark academia",
  "Fantasy",
  "Romance",
  "Nature",
  "Seasonal",
  "Paper",
  "Desk",
  "Writing",
  "Candles",
  "Rain",
];
