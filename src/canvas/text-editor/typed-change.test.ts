import { expect, test } from "vitest";
import { typedChange } from "./typed-change.ts";

test.each([
  ["a letter like its neighbours", "aab", "aaab", 3, { start: 2, end: 2, text: "a" }],
  ["a selection typed over", "one two", "one x", 5, { start: 4, end: 7, text: "x" }],
  [
    "a letter typed over words that end with it",
    "one twos",
    "one s",
    5,
    { start: 4, end: 8, text: "s" },
    [4, 8],
  ],
  ["backspace among equal letters", "aaa", "aa", 1, { start: 1, end: 2, text: "" }],
  ["a word corrected behind the caret", "teh end", "the end", 7, { start: 1, end: 3, text: "he" }],
] as const)(
  "%s is read as typed",
  (_name, before, after, caret, change, selected?: readonly [number, number]) => {
    expect(typedChange(before, after, caret, selected)).toEqual(change);
  },
);
