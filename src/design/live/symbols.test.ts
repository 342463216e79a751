import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import { cloneLayers, insertLayers, removeLayers, updateLayers } from "../operations/layers.ts";
import { flipLayers, layersBounds, rotateLayers, scaleLayers } from "../operations/transform.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { createSymbol, deleteSymbol, placeSymbol } from "./symbols.ts";

/** A badge with a disc, a star and a word, on three pages */
function badges() {
  const part = (kind: Layer["kind"], name: string, fields: Partial<Layer>) =>
    createLayer(kind, { name, ...fields });
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff" };
  const badge = [
    part("shape", "disc", { shape: "ellipse", x: 10, y: 10, w: 20, h: 20, z: 1, background: "#112233" }),
    part("shape", "star", { shape: "star", x: 12, y: 12, w: 4, h: 4, z: 2, borderWidth: 2 }),
    part("text", "word", { x: 12, y: 18, w: 16, h: 3, z: 3, text: "Signed", fontSize: 30 }),
  ];
  const blank = designFromArtboards([{ ...page, layers: badge }, page, page]);
  const history = createDesignHistory(blank);
  const ids = history.doc.artboards.map(({ id }) => id);
  const [first] = blank.artboards;
  history.commit(
    createSymbol(
      blank,
      ids[0]!,
      first!.layers.map(({ id }) => id),
      "Badge",
    ).doc,
  );
  const [{ id: symbolID }] = history.doc.symbols!;
  for (const id of ids.slice(1)) history.commit(placeSymbol(history.doc, id, symbolID).doc);

  const board = (place: number): Artboard => history.doc.artboards[place]!;
  const group = (place: number) => board(place).layers.find((layer) => layer.symbolID === symbolID)!;
  const layer = (place: number, name: string) => board(place).layers.find((one) => one.name === name)!;
  /** An edit of one page's badge: of all of it, or of the layer of that name */
  const edit = (
    place: number,
    change: (doc: Design, boardID: string, ids: string[]) => Design,
    name?: string,
  ) => history.commit(change(history.doc, ids[place]!, [name ? layer(place, name).id : group(place).id]));
  return { history, symbolID, ids, board, group, layer, edit };
}

test("a copy can be seen and moved when the first one is hidden, locked and in a frame", () => {
  const { history, symbolID, ids, edit } = badges();
  edit(0, set({ hidden: true, locked: true, clip: true }));
  const { doc, id } = placeSymbol(history.doc, ids[1]!, symbolID);
  const { hidden, locked, clip } = doc.artboards[1]!.layers.find((layer) => layer.id === id)!;
  expect([hidden, locked, clip].some(Boolean)).toBe(false);
});

test("no placed copy hides another one", () => {
  const { history, symbolID, ids } = badges();
  for (let count = 0; count < 3; count++) history.commit(placeSymbol(history.doc, ids[1]!, symbolID).doc);
  const places = history.doc.artboards[1]!.layers.filter((layer) => layer.symbolID).map(
    ({ x, y }) => `${Math.round(x)} ${Math.round(y)}`,
  );
  expect(new Set(places).size).toBe(4);
});

const turn =
  (angle: number) =>
  (doc: Design, boardID: string, ids: string[]): Design => {
    const board = doc.artboards.find(({ id }) => id === boardID)!;
    const { x, y, w, h } = layersBounds(board, ids)!;
    return rotateLayers(doc, boardID, ids, { x: x + w / 2, y: y + h / 2 }, angle, board.layers);
  };

const grow =
  (across: number, down = across) =>
  (doc: Design, boardID: string, ids: string[]): Design => {
    const board = doc.artboards.find(({ id }) => id === boardID)!;
    const from = layersBounds(board, ids)!;
    const to = { ...from, w: from.w * across, h: from.h * down };
    return scaleLayers(doc, boardID, ids, from, to, board.layers);
  };

const set =
  (patch: Partial<Layer>) =>
  (doc: Design, boardID: string, ids: string[]): Design =>
    updateLayers(doc, boardID, ids, patch);

test.each([
  ["turned", turn(33.33)],
  ["doubled", grow(2)],
  ["stretched", grow(1.5, 0.7)],
  ["mirrored", (doc: Design, board: string, ids: string[]) => flipLayers(doc, board, ids, "x")],
  [
    "turned, mirrored down and doubled",
    (doc: Design, board: string, ids: string[]) =>
      grow(2)(flipLayers(turn(20)(doc, board, ids), board, ids, "y"), board, ids),
  ],
  ["renamed and faded", set({ name: "Another", opacity: 0.4 })],
] as const)("a copy that is only %s leaves the others alone", (_, change) => {
  const { history, edit } = badges();
  const others = history.doc.artboards.slice(1);
  edit(0, change);
  expect(history.doc.artboards.slice(1)).toEqual(others);
  expect(history.doc.artboards[1]!.layers).toBe(others[0]!.layers);
});

test("a badge of a disc and the word in its middle can be made wider alone", () => {
  const { history, ids, layer, edit } = badges();
  history.commit(removeLayers(history.doc, ids[0]!, [layer(0, "star").id]));
  edit(0, set({ textAlign: "center", x: 12, w: 16 }), "word");
  const others = history.doc.artboards.slice(1);
  edit(0, grow(2, 1));
  expect(history.doc.artboards.slice(1)).toEqual(others);
  expect(layer(0, "disc").w).toBeCloseTo(40);
});

test("an edit of one copy reaches the others in their own size and turn, and one undo takes it back", () => {
  const { history, layer, edit } = badges();
  edit(1, grow(2));
  edit(2, turn(90));
  const before = history.doc;
  const discs = [0, 1, 2].map((place) => layer(place, "disc"));
  edit(0, set({ text: "Signed by the author", w: 18 }), "word");
  edit(0, set({ x: 22 }), "star");
  edit(1, set({ background: "#c94a70" }), "disc");

  expect([0, 1, 2].map((place) => layer(place, "word").text)).toEqual(Array(3).fill("Signed by the author"));
  expect([0, 1, 2].map((place) => layer(place, "disc").background)).toEqual(Array(3).fill("#c94a70"));
  expect(layer(1, "word").w).toBeCloseTo(36);
  expect(layer(1, "word").fontSize).toBeCloseTo(60);
  // The star went 10 % to the right: twice as far in the doubled badge, downwards in the turned one.
  const was = (place: number) => before.artboards[place]!.layers.find(({ name }) => name === "star")!;
  expect(layer(1, "star").x - was(1).x).toBeCloseTo(20);
  expect(layer(2, "star").x - was(2).x).toBeCloseTo(0);
  expect(layer(2, "star").y - was(2).y).toBeCloseTo(10);
  // Circles stay round, and layers stay the same ones.
  for (const [place, { id, w, h }] of discs.entries())
    expect(layer(place, "disc")).toMatchObject({ id, w, h });

  for (let step = 0; step < 3; step++) history.undo();
  expect(history.doc).toBe(before);
});

test("layers that are added, reordered or removed in one copy are so in all", () => {
  const { history, ids, board, group, layer, edit } = badges();
  edit(1, grow(2));
  const line = createLayer("shape", { name: "line", x: 12, y: 25, w: 10, h: 1, background: "#000000" });
  history.commit(insertLayers(history.doc, ids[0]!, [line], group(0).id));
  edit(0, set({ z: 99 }), "disc");
  history.commit(removeLayers(history.doc, ids[0]!, [layer(0, "word").id]));
  for (const place of [0, 1, 2])
    expect(layersInPaintOrder(board(place).layers).map(({ name }) => name)).toEqual([
      "Badge",
      "star",
      "line",
      "disc",
    ]);
  expect(layer(1, "line").w).toBeCloseTo(20);
});

test("typing in one copy goes on letter by letter", () => {
  const { history, ids, layer } = badges();
  for (const text of ["Signed b", "Signed by", "Signed by me"])
    history.commit(updateLayers(history.doc, ids[2]!, [layer(2, "word").id], { text }), "typing");
  expect([0, 1, 2].map((place) => layer(place, "word").text)).toEqual(Array(3).fill("Signed by me"));
  history.undo();
  expect(layer(0, "word").text).toBe("Signed");
});

test("a copy within a copy loses its link, and one from elsewhere brings its symbol and takes the newest artwork", () => {
  const { history, ids, board, group, layer, symbolID, edit } = badges();
  const clip = cloneLayers(board(0).layers, [group(0).id], board(0), board(0), 200, 200);
  history.commit(insertLayers(history.doc, ids[0]!, clip, group(0).id));
  for (let run = 0; run < 4; run++) edit(0, set({ opacity: 0.9 - run / 10 }), "star");
  for (const place of [0, 1, 2]) {
    expect(board(place).layers.filter((one) => one.symbolID === symbolID)).toHaveLength(1);
    expect(board(place).layers).toHaveLength(8);
  }

  const elsewhere = createDesignHistory(designFromArtboards([{ ...board(1), layers: [] }]));
  const [page] = elsewhere.doc.artboards;
  elsewhere.commit(insertLayers(elsewhere.doc, page!.id, clip));
  expect(elsewhere.doc.symbols).toEqual([{ id: symbolID, name: "Badge" }]);

  const pasted = cloneLayers(clip, [clip.find((one) => one.symbolID)!.id], board(0), board(1), 300, 300);
  history.commit(insertLayers(history.doc, ids[1]!, pasted));
  const stars = board(1).layers.filter(({ name }) => name === "star");
  expect(new Set(stars.map(({ opacity }) => opacity))).toEqual(new Set([1, layer(0, "star").opacity]));

  history.commit(deleteSymbol(history.doc, symbolID));
  expect(history.doc.symbols).toEqual([]);
  expect(history.doc.artboards.flatMap(({ layers }) => layers.flatMap((one) => one.symbolID ?? []))).toEqual(
    [],
  );
});
