/*
 * Measures editing operations on one large design that is built while the module loads, outside
 * the timings. The two drags feed each result into the next run through a shared `live` design and
 * a shared counter. Grouping and duplicating start from the untouched design every time, so their
 * input does not grow.
 */
import { bench, describe } from "vitest";
import { designFromArtboards } from "./document.ts";
import { createLayer } from "./layer-factory.ts";
import { layersInPaintOrder } from "./layer-tree.ts";
import { groupLayers } from "./operations/grouping.ts";
import { duplicateLayers, moveLayersBy } from "./operations/layers.ts";
import { collectSnapLines, snapRect } from "./snapping.ts";

/** 10 artboards of 1,000 layers each, ten to a group */
const design = designFromArtboards(
  Array.from({ length: 10 }, (_, board) => ({
    name: `${board}`,
    width: 1080,
    height: 1350,
    background: "#ffffff",
    layers: Array.from({ length: 1000 }, (_, place) => {
      // Rounds down to the ten: place 55 gets parent "0-50", which is the id that place 50 takes
      // as a group.
      const group = `${board}-${place - (place % 10)}`;
      if (place % 10 === 0) return createLayer("group", { id: group, z: place });
      return createLayer("shape", { id: `${board}-${place}`, parent: group, z: place, x: place % 90, w: 9 });
    }),
  })),
);
const page = design.activeArtboardID;
const { layers } = design;
/**
 * `design.layers` mirrors the active artboard alone, so this holds 1,000 ids.
 */
const everything = layers.map((layer) => layer.id);

describe("10,000 layers", () => {
  let live = design;
  let distance = 0;
  bench("drag one layer and walk the tree", () => {
    // The counter rises before the call, so no run asks for the same offset as the one before.
    live = moveLayersBy(live, page, ["0-55"], ++distance % 300, 5, layers);
    layersInPaintOrder(live.layers);
  });
  bench("drag all layers of an artboard", () => {
    live = moveLayersBy(live, page, everything, ++distance % 300, 5, layers);
  });
  bench("group two layers", () => void groupLayers(design, page, ["0-55", "0-66"]));
  bench("duplicate a group", () => void duplicateLayers(design, page, ["0-50"]));
  // The copy is a new array, so a result remembered for the old one cannot be reused.
  bench("index a new list", () => void layersInPaintOrder([...layers]));
});

describe("snapping", () => {
  const boxes = Array.from({ length: 500 }, (_, place) => ({ x: place * 7, y: place * 3, w: 90, h: 40 }));
  const lines = collectSnapLines(boxes);
  bench("a move against 500 layers", () => void snapRect({ x: 1201, y: 703, w: 33, h: 33 }, lines, 4));
});
