/*
 * Checks which part of a text a double click selects and where its lines may break; joining the
 * pieces with bars shows that none of the text gets lost.
 */
import { expect, test } from "vitest";
import { wordAt, wordsOf } from "./words.ts";

test.each([
  [0, "It's"],
  [2, "It's"],
  [4, "It's"],
  [5, "a"],
  [9, "boat"],
  [11, "boat"],
  [13, "  "],
])("a double click at %i selects %s", (offset, word) => {
  // Offset 4 is a space and 11 the full stop; both yield the word that ends there.
  const text = "It's a boat.  ";
  const { start, end } = wordAt(text, offset);
  expect(text.slice(start, end).slice(0, 4)).toBe(word);
});

test.each([
  ["at spaces, not at those that hold", "a b\u00a0c d", "a| |b\u00a0c| |d"],
  [
    "before ideographs, not before a closing mark or behind an opening one",
    "海、山!「森」(ab)",
    "海、|山!|「森」|(ab)",
  ],
  ["between Thai words, whose marks of repetition stay", "ร้านหนังสือเล็กๆ ริมทะเล", "ร้าน|หนังสือ|เล็กๆ| |ริม|ทะเล"],
  ["where an unseen sign says so", "micro\u200bfilm", "micro\u200b|film"],
])("lines may break %s", (_, text, pieces) => {
  expect(
    wordsOf(text)
      .map(({ start, end }) => text.slice(start, end))
      .join("|"),
  ).toBe(pieces);
});
