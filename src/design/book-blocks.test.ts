import { afterEach, expect, test } from "vitest";
import { bookBlockLayers, linkedLayers, swapBook } from "./book-blocks.ts";
import { designFromArtboards } from "./document.ts";
import { groupLayers } from "./operations/grouping.ts";
import { insertLayers, updateLayers } from "./operations/layers.ts";
import { setTextMeasurer } from "./operations/text-reflow.ts";
import { boundText } from "./text/bound-text.ts";

afterEach(() => setTextMeasurer(null));

test("another book comes into a whole block, and its longer title pushes the author down", () => {
  // Ten letters to a line
  setTextMeasurer((layer, width, design) => {
    const letters = boundText(layer, design).length;
    return { width: Math.min(width, letters * 10), height: 50 * Math.ceil(letters / 10) };
  });
  const page = designFromArtboards([{ name: "Page", width: 1000, height: 1000, background: "#2a222d" }]);
  const books = {
    a: { title: "Ashmere", author: "Teodor" },
    b: { title: "Where the Map Gives Up", author: "Ines" },
  };
  const design = { ...page, books };
  const [board] = design.artboards;
  const layers = bookBlockLayers(board, "a", "cover", design).map((layer, z) => ({ ...layer, z }));
  expect(layers.map(({ name, color }) => [name, color])).toEqual([
    ["Cover", undefined],
    ["Title", "#fffaf1"],
    ["Author", "#fffaf1"],
  ]);
  const ids = layers.map(({ id }) => id);
  const { doc, id } = groupLayers(insertLayers(design, board.id, layers), board.id, ids);
  const named = updateLayers(doc, board.id, [id!], { name: "Ashmere block" });
  const linked = linkedLayers(named.artboards[0].layers, [ids[2]]);
  expect(linked.toSorted()).toEqual(ids.toSorted());

  const swapped = swapBook(named, board.id, linked, "b");
  const found = (name: string) => swapped.artboards[0].layers.find((layer) => layer.name === name)!;
  const [title, author] = [found("Title"), found("Author")];
  expect([title.h, author.y - title.y - title.h]).toEqual([15, expect.closeTo(1)]);
  expect([found("Cover").bind?.bookID, found("Where the Map Gives Up block").id]).toEqual(["b", id]);
});
