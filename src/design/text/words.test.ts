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
  const text = "It's a boat.  ";
  const { start, end } = wordAt(text, offset);
  expect(text.slice(start, end).slice(0, 4)).toBe(word);
});

test("lines may break at spaces and before ideographs, but not at a no-break space or a closing mark", () => {
  const text = "a b\u00a0c 海、山";
  expect(wordsOf(text).map(({ start, end }) => text.slice(start, end))).toEqual([
    "a",
    " ",
    "b\u00a0c",
    " ",
    "海、",
    "山",
  ]);
});
