import { describe, expect, test } from "vitest";
import type { TextRun } from "../records/index.ts";
import { withCommonStyle } from "./common-style.ts";
import {
  layerRuns,
  mergeRuns,
  packRuns,
  replaceRunRange,
  restyleRunRange,
  runStyleAt,
  runStyleKeys,
} from "./runs.ts";

const bold = { fontWeight: 700 };
const runs: TextRun[] = [{ text: "One " }, { text: "two", ...bold }, { text: " three", fontStyle: "italic" }];

test("runs that don't spell the text count as none", () => {
  expect(layerRuns({ text: "One two three", runs })).toBe(runs);
  expect(layerRuns({ text: "One two three!", runs })).toEqual([{ text: "One two three!" }]);
  expect(layerRuns({ text: "", runs: [] })).toEqual([]);
});

test("merging joins neighbours of one style across an empty run", () => {
  const split: TextRun[] = [
    { text: "a", ...bold },
    { text: "", fontStyle: "italic" },
    { text: "b", ...bold },
  ];
  expect(mergeRuns(split)).toEqual([{ text: "ab", ...bold }]);
  expect(packRuns([{ text: "a" }, { text: "b" }])).toEqual({ text: "ab" });
});

describe("restyling", () => {
  test("changes only the range and keeps the rest", () => {
    expect(restyleRunRange(runs, 2, 6, { color: "#ff0000" })).toEqual([
      { text: "On" },
      { text: "e ", color: "#ff0000" },
      { text: "tw", ...bold, color: "#ff0000" },
      { text: "o", ...bold },
      { text: " three", fontStyle: "italic" },
    ]);
    expect(restyleRunRange(runs, 3, 3, bold)).toBe(runs);
  });

  test("a key without a value takes that style away", () => {
    const clear = Object.fromEntries(runStyleKeys.map((key) => [key, undefined]));
    expect(packRuns(restyleRunRange(runs, 0, 99, clear))).toEqual({ text: "One two three" });
    expect(restyleRunRange(runs, 4, 6, { fontWeight: undefined })[1]).toEqual({ text: "o", ...bold });
  });
});

test("what all words share becomes the layer's own, and what some have stays theirs", () => {
  const shared = { fontFamily: "Lora", color: "#ff0000", underline: true, strike: true };
  const styled: TextRun[] = [
    { text: "One ", ...shared },
    { text: "two", ...shared, ...bold },
  ];
  expect(withCommonStyle({ text: "One two", runs: styled })).toEqual({
    ...{ fontFamily: "Lora", color: "#ff0000", fillGradient: undefined, textDecoration: "underline" },
    runs: [
      { text: "One ", strike: true },
      { text: "two", strike: true, ...bold },
    ],
  });
  expect(withCommonStyle({ text: "One two three", runs })).toEqual({});
});

test.each([
  ["a caret at the start reads the first letter", 0, 0, {}],
  ["a caret reads the letter before it", 7, 7, bold],
  ["a range keeps what all agree on", 4, 10, {}],
  ["a range in one run has its style", 4, 6, bold],
])("%s", (_, start, end, style) => expect(runStyleAt(runs, start, end)).toEqual(style));

test.each([
  ["typing after a bold word stays bold", 7, 7, "!", "two!"],
  ["replacing takes the style of the first letter", 5, 13, "en", "ten"],
  ["an empty text deletes", 5, 6, "", "to"],
])("%s", (_, start, end, text, word) => {
  expect(replaceRunRange(runs, start, end, text)[1]).toEqual({ text: word, ...bold });
});
