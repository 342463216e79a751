import { joinedLetter, lettersInParts } from "./joined-letters.ts";

/** Marks of lists that writing programs name by their place in a font of signs */
const listMarks: Readonly<Record<string, string>> = {
  "\uf0b7": "•",
  "\uf0a7": "▪",
  "\uf076": "❖",
  "\uf0d8": "➢",
  "\uf0fc": "✓",
};

/**
 * Text of other programs as it is written here. They have many signs for the end of a line, and hyphens for line ends
 * only, at which no line breaks here: unseen they would stand in the way of the caret and of whoever searches.
 */
export const foreignText = (text: string): string =>
  text
    .replace(/\r\n?|[\v\f\x85\u2028\u2029]/g, "\n")
    .replace(/[\u00ad\ufeff]/g, "")
    .replace(/(?<=^[\t ]*)[\uf076\uf0a7\uf0b7\uf0d8\uf0fc](?=[\t ])/gm, (mark) => listMarks[mark]!)
    .replace(lettersInParts, joinedLetter);
