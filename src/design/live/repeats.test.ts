import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { ungroupLayers } from "../operations/grouping.ts";
import { cloneLayers, insertLayers, removeLayers, updateLayers } from "../operations/layers.ts";
import { layersBounds, rotateLayers, scaleLayers } from "../operations/transform.ts";
import type { Layer, RepeatSpec } from "../records/index.ts";
import { expandRepeat, makeRepeat, withRepeat } from "./repeats.ts";

/** A petal of 100 × 200 pixels on a page of 1000 × 1000, repeated */
function flower(spec: Omit<RepeatSpec, "source">) {
  const petal = createLayer("shape", { name: "petal", shape: "ellipse", x: 45, y: 10, w: 10, h: 20 });
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [petal] };
  const history = createDesignHistory(designFromArtboards([page]));
  const [{ id: boardID }] = history.doc.artboards;
  const { doc, id } = makeRepeat(history.doc, boardID, [petal.id], spec);
  history.commit(doc);
  const layers = () => history.doc.artboards[0]!.layers;
  const copies = () => layers().filter(({ repeatCopy }) => repeatCopy);
  const group = () => layers().find((layer) => layer.id === id)!;
  return { history, boardID, petal, id: id!, layers, copies, group };
}

const centre = ({ x, y, w, h }: Layer) =>
  [x + w / 2, y + h / 2].map((length) => Math.round(10 * length) / 10);

test.each([
  [
    { type: "radial", count: 4, radius: 200 },
    [
      [70, 40],
      [50, 60],
      [30, 40],
    ],
  ],
  [
    { type: "grid", cols: 2, rows: 2, gapX: 0, gapY: 100, alternate: true },
    [
      [60, 20],
      [55, 50],
      [65, 50],
    ],
  ],
  [{ type: "mirror", gap: 100 }, [[70, 20]]],
  [{ type: "mirror", axis: "horizontal" }, [[50, 40]]],
] as const)("%o lays its copies out", (spec, places) => {
  const { copies, layers, petal } = flower(spec);
  const source = layers().find(({ id }) => id === petal.id)!;
  expect(copies().map(centre)).toEqual(places);
  expect(copies().every(({ locked, z }) => locked && z < source.z)).toBe(true);
});

test("a flower that was turned and stretched stays as it is, and new petals lie as the others", () => {
  const { history, boardID, id, layers, copies, group } = flower({ type: "radial", count: 4, radius: 200 });
  const board = () => history.doc.artboards[0]!;
  const turned = rotateLayers(history.doc, boardID, [id], { x: 500, y: 400 }, 45, layers());
  history.commit(turned);
  const from = layersBounds(board(), [id])!;
  history.commit(
    scaleLayers(history.doc, boardID, [id], from, { ...from, w: 2 * from.w, h: 2 * from.h }, layers()),
  );
  const places = copies().map(centre);
  // The same again, from the record alone
  history.commit(withRepeat(history.doc, boardID, id, { ...group().repeat!, radius: 200.001 }));
  expect(copies().map(centre)).toEqual(places);
  history.commit(withRepeat(history.doc, boardID, id, { ...group().repeat!, count: 8 }));
  const all = copies().map(centre);
  for (const [place, petal] of places.entries()) expect(all[2 * place + 1]).toEqual(petal);
  expect(copies()).toHaveLength(7);
});

test("copies follow their petal, come back when deleted, and let go when the repeat is released", () => {
  const { history, boardID, petal, id, layers, copies, group } = flower({ type: "radial", count: 5 });
  const ids = copies().map((copy) => copy.id);
  history.commit(updateLayers(history.doc, boardID, [petal.id], { background: "#c94a70" }));
  expect(copies().map(({ background }) => background)).toEqual(Array(4).fill("#c94a70"));
  expect(copies().map((copy) => copy.id)).toEqual(ids);
  history.commit(updateLayers(history.doc, boardID, [petal.id], { radius: 5 }));
  history.commit(updateLayers(history.doc, boardID, [petal.id], { radius: undefined }));
  expect(copies().some((copy) => "radius" in copy)).toBe(false);
  history.commit(removeLayers(history.doc, boardID, [ids[1]!]));
  expect(copies()).toHaveLength(4);

  const second = cloneLayers(layers(), [id], history.doc.artboards[0]!, history.doc.artboards[0]!, 300, 0);
  history.commit(insertLayers(history.doc, boardID, second));
  history.commit(updateLayers(history.doc, boardID, [petal.id], { background: "#2f6f73" }));
  expect(copies().filter(({ background }) => background === "#2f6f73")).toHaveLength(4);
  expect(copies()).toHaveLength(8);

  history.commit(expandRepeat(history.doc, boardID, id));
  expect(group()).toMatchObject({ name: "Group" });
  expect(copies()).toHaveLength(4);
  expect(layers().filter(({ parent, locked }) => parent === id && !locked)).toHaveLength(5);
});

test("without its source a repeat becomes a plain group", () => {
  const { history, boardID, petal, copies, group } = flower({ type: "grid" });
  expect(copies()).toHaveLength(8);
  history.commit(removeLayers(history.doc, boardID, [petal.id]));
  expect(copies()).toEqual([]);
  expect(group().repeat).toBeUndefined();
});

test("a frame is repeated with its photo, and what a repeat made is free once it is ungrouped", () => {
  const frame = createLayer("shape", { name: "frame", x: 10, y: 10, w: 10, h: 10, z: 1 });
  const photo = createLayer("image", { name: "photo", x: 5, y: 5, w: 20, h: 20, z: 2, clip: true });
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [frame, photo] };
  const history = createDesignHistory(designFromArtboards([page]));
  const [{ id: boardID }] = history.doc.artboards;
  const spec = { type: "grid", cols: 2, rows: 1, gapX: 50 } as const;
  const { doc, id } = makeRepeat(history.doc, boardID, [frame.id], spec);
  history.commit(doc);
  history.commit(ungroupLayers(history.doc, boardID, [id!]).doc);
  const { layers } = history.doc.artboards[0]!;
  const placesOf = (name: string) =>
    layers.filter((layer) => layer.name === name).map(({ x }) => Math.round(x));
  expect([placesOf("frame"), placesOf("photo")]).toEqual([
    [10, 25],
    [5, 20],
  ]);
  expect(layers.some(({ locked, repeatCopy }) => locked || repeatCopy)).toBe(false);
});
