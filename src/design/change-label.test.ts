/*
 * Checks the wording of history steps by making one edit to a shared starting design and comparing
 * before with after. The edits go through the real document operations, so the cases also rely on
 * these keeping untouched records as the same objects. The starting design is never altered; each
 * edit yields a new one.
 */
import { expect, test } from "vitest";
import { documentChangeLabel } from "./change-label.ts";
import { designFromArtboards, updateArtboard, updateArtboardLayers } from "./document.ts";
import { createLayer } from "./layer-factory.ts";
import { addArtboard } from "./operations/artboards.ts";
import { groupLayers } from "./operations/grouping.ts";
import { removeLayers, updateLayers } from "./operations/layers.ts";
import type { Design } from "./records/index.ts";
import { setRulerGuide } from "./ruler-guides.ts";

/**
 * The name doubles as the id, so the cases can address layers by the word that the label shows.
 */
const layer = (name: string, kind: "text" | "shape", z: number) =>
  createLayer(kind, { id: name, name, z, text: "Old", fontSize: 20 });
const page = { width: 800, height: 600, background: "#fff" };
const start = designFromArtboards([
  {
    ...page,
    name: "Cover",
    layers: [layer("Title", "text", 1), layer("Motto", "text", 2), layer("Moon", "shape", 3)],
  },
  { ...page, name: "Back" },
]);
/**
 * Ids are read back from the finished design, as the artboards are given none here.
 */
const [cover, back] = start.artboards.map((board) => board.id) as [string, string];
const change = (ids: string[], patch: object) => updateLayers(start, cover, ids, patch);

// Several rows settle which change wins when two happen at once: colour beats position for Moon,
// and guides beat a moved layer. In "Add Stars" two layers arrive, but the group lends its name
// because its child has a parent.
test.each<[string, Design]>([
  ["Move Moon", change(["Moon"], { x: 3 })],
  ["Move 3 layers", change(["Moon", "Title", "Motto"], { x: 3 })],
  ["Colour Moon", change(["Moon"], { x: 3, background: "#123456" })],
  ["Type in Title", change(["Title"], { text: "New" })],
  ["Edit text in 2 layers", change(["Title", "Motto"], { text: "New" })],
  ["Delete Moon", removeLayers(start, cover, ["Moon"])],
  ["Delete 2 layers", removeLayers(start, cover, ["Moon", "Title"])],
  ["Add Group", groupLayers(start, cover, ["Title", "Motto"]).doc],
  [
    "Add Stars",
    updateArtboardLayers(start, cover, (layers) => [
      ...layers,
      createLayer("group", { id: "g", name: "Stars" }),
      createLayer("shape", { parent: "g" }),
    ]),
  ],
  ["Add artboard", addArtboard(start, null, page).doc],
  ["Cover background", updateArtboard(start, cover, (board) => ({ ...board, background: "#000" }))],
  ["Arrange artboards", { ...start, artboards: start.artboards.toReversed() }],
  [
    "Arrange artboards",
    [cover, back].reduce((doc, id) => updateArtboard(doc, id, (board) => ({ ...board, x: 9 })), start),
  ],
  ["Guides", setRulerGuide(change(["Moon"], { x: 3 }), "x", -1, 40)],
])("a step reads “%s”", (label, after) => {
  expect(documentChangeLabel(start, after).label).toBe(label);
});
