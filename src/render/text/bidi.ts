import createBidi from "bidi-js";

const rightToLeft = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{10fff}\u{1e800}-\u{1efff}]/u;

let bidi: ReturnType<typeof createBidi> | null = null;

/**
 * One level for each unit of a paragraph, odd where letters run from right to left; null where all run from
 * left to right. The paragraph's own direction follows its first letter.
 */
export function directionLevels(paragraph: string): { levels: Uint8Array; base: number } | null {
  if (!rightToLeft.test(paragraph)) return null;
  bidi ??= createBidi();
  const { levels, paragraphs } = bidi.getEmbeddingLevels(paragraph);
  return { levels, base: paragraphs[0]?.level ?? 0 };
}

/** Brackets open the other way where letters run from right to left. */
export function mirrored(text: string): string {
  bidi ??= createBidi();
  const { getMirroredCharacter } = bidi;
  return Array.from(text, (letter) => getMirroredCharacter(letter) ?? letter).join("");
}

/** Puts pieces that stand in reading order into the order from left to right. */
export function visualOrder<Piece extends { readonly level: number }>(pieces: readonly Piece[]): Piece[] {
  const ordered = [...pieces];
  const highest = Math.max(0, ...ordered.map((piece) => piece.level));
  for (let level = highest; level > 0; level -= 1) {
    for (let start = 0; start < ordered.length; start += 1) {
      let end = start;
      while (end < ordered.length && ordered[end].level >= level) end += 1;
      if (end - start > 1) ordered.splice(start, end - start, ...ordered.slice(start, end).reverse());
      start = Math.max(start, end);
    }
  }
  return ordered;
}
