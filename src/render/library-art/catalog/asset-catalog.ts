import type { DrawnRow } from "../draw-library.ts";
import drawnRows from "./catalog-rows.json";
import { stickerNames } from "./sticker-names.ts";

/** One piece of the library, as its panel shows and places it */
export interface ArtAsset {
  readonly id: string;
  readonly name: string;
  readonly category: string;
  readonly collection: string;
  readonly keywords: readonly string[];
  readonly kind: "image";
  /** Paths on the studio's own origin */
  readonly src: string;
  readonly thumb: string;
  /** Pixels of the full picture */
  readonly width: number;
  readonly height: number;
  readonly license: "CC0" | "Plimsa";
}

export type ArtRow = readonly [
  id: string,
  name: string,
  category: string,
  collection: string,
  keywords: readonly string[],
  width: number,
  height: number,
];

const rows = drawnRows as unknown as readonly DrawnRow[];

export const artCatalogRows: readonly ArtRow[] = rows.map(
  ([id, name, category, collection, keywords, width, height]) =>
    [id, name, category, collection, keywords, width, height] as const,
);

const stickerCategory = "Plimsa stickers";

/** In the order of the library */
export const artCategories = [
  "Flowers",
  "Foliage",
  "Arrangements",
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
  "Stickers",
  "Washes",
  "Frames",
  "Dividers",
  "Patterns",
  "Backgrounds",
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
  "Art Deco",
  "Pressed botanicals",
  "Cottagecore",
  "Dark academia",
  "Y2K chrome",
  "Editorial",
  "Boho line & shape",
  "Collage",
  stickerCategory,
] as const;

/** "ghost-in-love" becomes "Ghost In Love". */
export const stickerTitle = (name: string): string =>
  name
    .split("-")
    .map((part) => part.charAt(0).toUpperCase() + part.slice(1))
    .join(" ");

const drawnAsset = ([id, name, category, collection, keywords, width, height]: ArtRow): ArtAsset => ({
  id,
  name,
  category,
  collection,
  keywords,
  kind: "image",
  src: `/vemble-art/${id}.webp`,
  thumb: `/vemble-art/${id}-t.webp`,
  width,
  height,
  license: "CC0",
});

function stickerAsset(name: string): ArtAsset {
  const src = `/plimsa-stickers/${name}.svg`;
  return {
    id: `plimsa-${name}`,
    name: stickerTitle(name),
    category: stickerCategory,
    collection: "Plimsa sticker pack",
    keywords: [...name.split("-"), "sticker", "plimsa", "emoji"],
    kind: "image",
    src,
    thumb: src,
    width: 240,
    height: 240,
    license: "Plimsa",
  };
}

export const assetCatalog: readonly ArtAsset[] = Object.freeze(
  [...artCatalogRows.map(drawnAsset), ...stickerNames.map(stickerAsset)].map((asset) => Object.freeze(asset)),
);

export const artCategoryCounts: Readonly<Record<string, number>> = Object.freeze(
  assetCatalog.reduce<Record<string, number>>((counts, { category }) => {
    counts[category] = (counts[category] ?? 0) + 1;
    return counts;
  }, {}),
);

export const artLicenceLine = "CC0 — free for any use, including commercial. No credit needed.";

/** What a search is matched against */
export const artSearchText = ({ name, category, collection, keywords }: ArtAsset): string =>
  [name, category, collection, ...keywords].join(" ").toLowerCase();

let searched: readonly string[] | undefined;

/** Put together once: each key of a search goes through all of them. */
const searchTexts = (): readonly string[] =>
  (searched ??= assetCatalog.map((art) => ` ${artSearchText(art)} `));

const letter = /[\p{L}\p{N}]/u;

/** 0: stands there as whole words, 1: begins one, 2: only inside one, 3: not there */
function nearness(text: string, wanted: string): number {
  let nearest = 3;
  for (let place = text.indexOf(wanted); place >= 0; place = text.indexOf(wanted, place + 1)) {
    if (letter.test(text[place - 1]!)) nearest = Math.min(nearest, 2);
    else if (letter.test(text[place + wanted.length]!)) nearest = 1;
    else return 0;
  }
  return nearest;
}

/**
 * The pieces whose texts hold the query: rings before springs, and else in the order of the library. Where none holds
 * it as it stands, its words may stand apart.
 */
export function searchArt(query: string): readonly ArtAsset[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return assetCatalog;
  const found: [ArtAsset[], ArtAsset[], ArtAsset[]] = [[], [], []];
  for (const [place, text] of searchTexts().entries())
    found[nearness(text, wanted)]?.push(assetCatalog[place]!);
  if (found.some(({ length }) => length)) return found.flat();
  const words = wanted.split(/\s+/);
  return assetCatalog.filter((_, place) => words.every((word) => searchTexts()[place]!.includes(word)));
}
