import { expect, test } from "vitest";
import { createLayer } from "../layer-factory.ts";
import { makeRepeat } from "../live/repeats.ts";
import { syncLiveObjects } from "../live/sync-live-objects.ts";
import { normalizeDesign } from "../normalize-design.ts";
import type { LayerPatch } from "../records/index.ts";
import { findTextMatches, matchBehind, replaceTextMatches } from "./find-text.ts";

const page = (text: string, fields: LayerPatch = {}) =>
  normalizeDesign({
    version: 2,
    engine: 3,
    artboards: [
      {
        id: "page",
        name: "Page",
        ...{ x: 0, y: 0, width: 400, height: 400 },
        layers: [createLayer("text", { id: "words", text, ...fields })],
      },
    ],
  });

test.each([
  ["Cat, catalogue and bobcat", "cat", "words", [0]],
  ["Cat, catalogue and bobcat", "cat", "words case", []],
  ["a.b axb", "a.b", "", [0]],
  ["aaaa", "aa", "", [0, 2]],
  ["STRASSE Éclair", "éclair", "words", [8]],
  ["кот котик", "КОТ", "words", [0]],
  ["don't", "don", "words", [0]],
  ["कला कल", "कल", "words", [4]],
  ["Don’t pay 5\u00a0€", "don't pay 5 €", "", [0]],
  ["Don’t", "Don't", "case", []],
  ["anything", "", "", []],
])("in “%s” the search for “%s” (%s) finds %o", (text, words, flags, places) => {
  const search = { text: words, matchCase: flags.includes("case"), wholeWords: flags.includes("words") };
  expect(findTextMatches(page(text), search).map(({ start }) => start)).toEqual(places);
});

test("texts of a book or under a licence stay out of it, and copies that a repeat would make anew", () => {
  const search = { text: "cat", matchCase: false, wholeWords: false };
  for (const fields of [{ licenceLocked: true }, { bind: { bookID: "b", field: "title" } as const }]) {
    expect(findTextMatches(page("cat", fields), search)).toEqual([]);
  }
  const { doc } = makeRepeat(page("cat"), "page", ["words"], { type: "grid", cols: 2, rows: 2 });
  const [found, ...others] = findTextMatches(doc, search);
  expect([found?.layer.id, others]).toEqual(["words", []]);
  const replaced = syncLiveObjects(doc, replaceTextMatches(doc, [found!], "dog"));
  expect(replaced.artboards[0]!.layers.flatMap(({ text }) => text ?? [])).toEqual(Array(4).fill("dog"));
});

test("what is replaced keeps its style, and so does the rest", () => {
  const runs = [{ text: "a " }, { text: "blue", fontWeight: 700 }, { text: " sky, blue" }];
  const doc = page("a blue sky, blue", { runs });
  const search = { text: "blue", matchCase: false, wholeWords: true };
  const replaced = (words: string) => {
    const [layer] = replaceTextMatches(doc, findTextMatches(doc, search), words).artboards[0].layers;
    return [layer!.text, layer!.runs];
  };
  expect(replaced("golden")).toEqual([
    "a golden sky, golden",
    [{ text: "a " }, { text: "golden", fontWeight: 700 }, { text: " sky, golden" }],
  ]);
  expect(replaced("")).toEqual(["a  sky, ", undefined]);
});

test("after a replacement the search goes on behind the new words, then from the start", () => {
  const search = { text: "dog", matchCase: false, wholeWords: false };
  let doc = page("dog, dog, cat, dog");
  let place = 0;
  const steps = Array.from({ length: 3 }, () => {
    const match = findTextMatches(doc, search)[place];
    doc = replaceTextMatches(doc, [match], "big dog");
    place = matchBehind(doc, findTextMatches(doc, search), "words", match.start + "big dog".length);
    return place;
  });
  expect([doc.artboards[0].layers[0]!.text, steps]).toEqual(["big dog, big dog, cat, big dog", [1, 2, 0]]);
});
