import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { groupLayers } from "../operations/grouping.ts";
import { insertLayers, removeLayers, updateLayers } from "../operations/layers.ts";
import { combineShapes } from "../operations/shapes.ts";
import { layersBounds, rotateLayers } from "../operations/transform.ts";
import type { Design, Layer } from "../records/index.ts";
import { artworkOf } from "./artwork.ts";
import { expandBlend, makeBlend, withBlend } from "./blends.ts";
import { placingBetween } from "./placing.ts";
import { expandRepeat, makeRepeat, withRepeat } from "./repeats.ts";
import { createSymbol, placeSymbol } from "./symbols.ts";

function threeShapes() {
  const shape = (id: string, x: number, y: number) =>
    createLayer("shape", { id, x, y, w: 5, h: 8, background: "#c94a70" });
  const layers = [shape("petal", 10, 10), shape("leaf", 30, 14), shape("stem", 20, 40)];
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers };
  const history = createDesignHistory(designFromArtboards([page]));
  const boardID = history.doc.activeArtboardID;
  const board = () => history.doc.artboards[0]!;
  const find = (fits: (layer: Layer) => unknown) => board().layers.find(fits)!;
  return { history, boardID, board, find };
}

const grid = { type: "grid", cols: 3, rows: 1 } as const;

test.each([
  ["repeat", (doc: Design, board: string) => makeRepeat(doc, board, ["petal"], grid)],
  ["blend", (doc: Design, board: string) => makeBlend(doc, board, ["petal", "leaf"])],
])("the copies of a %s that is repeated are whole, follow it, and are free once released", (_, make) => {
  const { history, boardID, board, find } = threeShapes();
  const inner = make(history.doc, boardID);
  history.commit(inner.doc);
  const outer = makeRepeat(history.doc, boardID, [inner.id!], { type: "radial", count: 4, radius: 300 });
  history.commit(outer.doc);
  const copies = () =>
    board().layers.filter(
      ({ id, parent, kind }) => parent === outer.id && kind === "group" && id !== inner.id,
    );
  const whole = (group: Layer) => {
    const art = artworkOf(board(), group, true);
    const plain = { repeatCopy: undefined, blendStep: undefined };
    return { ...art, layers: art.layers.map((layer) => ({ ...layer, ...plain }) as Layer) };
  };
  const lieAround = () => {
    const source = whole(find(({ id }) => id === inner.id));
    return copies().map((copy) => Math.round(placingBetween(source, whole(copy))!.turn));
  };
  expect(lieAround()).toEqual([90, 180, -90]);
  history.commit(updateLayers(history.doc, boardID, ["petal"], { background: "#25706a" }));
  expect(lieAround()).toEqual([90, 180, -90]);
  history.commit(expandRepeat(history.doc, boardID, outer.id!));
  const freed = copies().flatMap((copy) => artworkOf(board(), copy, true).layers);
  expect(freed.some(({ locked, repeatCopy, blendStep }) => locked || repeatCopy || blendStep)).toBe(false);
});

test("repeats and blends that are made, set, turned or released in one copy of a symbol are so in all", () => {
  const { history, boardID, board, find } = threeShapes();
  history.commit(createSymbol(history.doc, boardID, ["petal", "leaf", "stem"], "Flower").doc);
  const [{ id: symbolID }] = history.doc.symbols!;
  const placed = placeSymbol(history.doc, boardID, symbolID);
  history.commit(placed.doc);
  const turn = (id: string, angle: number) => {
    const { x, y, w, h } = layersBounds(board(), [id])!;
    history.commit(
      rotateLayers(history.doc, boardID, [id], { x: x + w / 2, y: y + h / 2 }, angle, board().layers),
    );
  };
  turn(placed.id!, 30);

  const repeat = () => find((layer) => layer.repeat);
  const steps: readonly (readonly [string, () => unknown, number])[] = [
    ["a repeat is made", () => history.commit(makeRepeat(history.doc, boardID, ["petal"], grid).doc), 30],
    [
      "gets a column",
      () => history.commit(withRepeat(history.doc, boardID, repeat().id, { ...repeat().repeat!, cols: 4 })),
      30,
    ],
    ["is turned", () => turn(repeat().id, 20), 30],
    ["is released", () => history.commit(expandRepeat(history.doc, boardID, repeat().id)), 30],
    // Steps are upright wherever they lie.
    ["the copy is turned back", () => turn(placed.id!, -30), 0],
    ["a blend is made", () => history.commit(makeBlend(history.doc, boardID, ["leaf", "stem"]).doc), 0],
    [
      "gets two steps",
      () => {
        const { id, blendSpec } = find((layer) => layer.blendSpec);
        history.commit(withBlend(history.doc, boardID, id, { ...blendSpec!, steps: 2, smooth: false }));
      },
      0,
    ],
    [
      "is released",
      () => history.commit(expandBlend(history.doc, boardID, find((layer) => layer.blendSpec).id, false)),
      0,
    ],
  ];
  for (const [what, run, angle] of steps) {
    run();
    const [one, other] = board().layers.filter((layer) => layer.symbolID === symbolID);
    const [first, second] = [artworkOf(board(), one!, true), artworkOf(board(), other!, true)];
    expect([what, second.layers.length]).toEqual([what, first.layers.length]);
    expect(placingBetween(first, second)?.turn, what).toBeCloseTo(angle);
  }
});

test("copies and steps stay when what they are made of makes way for another layer", () => {
  const { history, boardID, board, find } = threeShapes();
  history.commit(makeRepeat(history.doc, boardID, ["petal"], grid).doc);
  const copies = () => board().layers.filter(({ repeatCopy }) => repeatCopy);
  const { id } = groupLayers(history.doc, boardID, ["petal"]);
  history.commit(groupLayers(history.doc, boardID, ["petal"]).doc);
  expect(id && copies().map(({ kind }) => kind)).toEqual(["group", "group"]);
  history.commit(updateLayers(history.doc, boardID, ["petal"], { background: "#25706a" }));
  expect(board().layers.filter(({ background }) => background === "#25706a")).toHaveLength(3);
  // Outline and area lie side by side then.
  const parts = ["outline", "area"].map((name) => createLayer("shape", { id: name }));
  const source = find(({ repeat }) => repeat).repeat!.source;
  const parted = insertLayers(history.doc, boardID, parts, find(({ repeat }) => repeat).id);
  history.commit(removeLayers(parted, boardID, [source]));
  expect(board().layers.filter(({ background }) => background === "#25706a")).toHaveLength(2);
  expect(board().layers.some(({ repeat, repeatCopy }) => repeat || repeatCopy)).toBe(false);

  history.commit(makeBlend(history.doc, boardID, ["leaf", "stem"]).doc);
  const steps = () => board().layers.filter(({ name }) => name?.startsWith("Blend step")).length;
  const count = steps();
  history.commit(combineShapes(withSpeck(history.doc, boardID), boardID, ["leaf", "speck"], "unite").doc);
  expect([steps(), find(({ blendSpec }) => blendSpec).blendSpec]).toMatchObject([count, { b: "stem" }]);
  history.commit(removeLayers(history.doc, boardID, ["stem"]));
  expect(steps()).toBe(0);
});

/** A small shape on the leaf */
const withSpeck = (doc: Design, boardID: string): Design =>
  insertLayers(doc, boardID, [createLayer("shape", { id: "speck", x: 31, y: 15, w: 1, h: 1 })]);
