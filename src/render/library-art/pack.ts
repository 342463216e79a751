import type { Art } from "./art.ts";

/** One picture of the library */
export interface Piece {
  readonly id: string;
  readonly name: string;
  readonly keywords: readonly string[];
  readonly art: Art;
}

export interface Pack {
  readonly category: string;
  readonly pieces: readonly (Piece & { readonly collection: string })[];
}

/** A piece as it is written down: its name, what else people would search for, and the art */
export type Row = readonly [name: string, words: string, art: Art];

const mostWords = 7;

/** A piece's address comes from its name: a piece that people have used keeps both. */
export const pack = (
  category: string,
  collection: string,
  rows: readonly Row[],
  prefix = category,
): Pack => ({
  category,
  pieces: rows.map(([name, words, art]) => ({
    id: slug(`${prefix} ${name}`),
    name,
    collection,
    keywords: [...new Set([...words.split(", "), ...art.words].filter(Boolean))].slice(0, mostWords),
    art,
  })),
});

const slug = (text: string): string =>
  text
    .toLowerCase()
    .replace(/['’]/g, "")
    .replace(/[^a-z0-9]+/g, "-");

/** Pixels a unit, for a piece this many units long. Motifs are some 800 pixels long, what fills a cover 1,800. */
export const scaleOf = (art: Art, long: number): number => (art.fills ? 1800 : 800) / long;
