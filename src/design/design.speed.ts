/*
 * Exports measurements, each with a name, a limit and a function that resolves to the time of a
 * single run. One run is too quick to time well alone, so `timeOfOne` has a batch of them timed
 * and divides. The design is built once at load and shared, while each `measure` prepares its own
 * state before the clock starts.
 */
import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { designFromArtboards } from "./document.ts";
import { createLayer } from "./layer-factory.ts";
import { layersInPaintOrder } from "./layer-tree.ts";
import { moveLayersBy } from "./operations/layers.ts";
import { collectSnapLines, snapRect } from "./snapping.ts";

/** 10 artboards of 1,000 layers each, ten to a group */
const design = designFromArtboards(
  Array.from({ length: 10 }, (_, board) => ({
    name: `${board}`,
    width: 1080,
    height: 1350,
    background: "#ffffff",
    layers: Array.from({ length: 1000 }, (_, place) => {
      const group = `${board}-${place - (place % 10)}`;
      if (place % 10 === 0) return createLayer("group", { id: group, z: place });
      return createLayer("shape", { id: `${board}-${place}`, parent: group, z: place, x: place % 90, w: 9 });
    }),
  })),
);
const page = design.activeArtboardID;

/** The time of one of many quick runs */
const timeOfOne = async (work: (run: number) => unknown, runs = 100): Promise<number> =>
  (await medianTime(() => {
    // The run number goes from 0 to 99 and starts again with each batch, so work can use it to
    // vary its input.
    for (let run = 0; run < runs; run++) work(run);
  })) / runs;

export default [
  {
    name: "Design: move one of 10,000 layers and walk the tree",
    limit: 1,
    measure: () => {
      let live = design;
      return timeOfOne((run) => {
        // `live` carries over from run to run and from batch to batch, while the last argument
        // stays the list from before the first move.
        live = moveLayersBy(live, page, ["0-55"], run, 5, design.layers);
        layersInPaintOrder(live.layers);
      });
    },
  },
  {
    name: "Design: snap against 500 layers",
    limit: 1,
    measure: () => {
      const boxes = Array.from({ length: 500 }, (_, place) => ({ x: place * 7, y: place * 3, w: 90, h: 40 }));
      // Collected once before timing, so the figure holds the snapping alone.
      const lines = collectSnapLines(boxes);
      return timeOfOne((run) => snapRect({ x: 1200 + run, y: 703, w: 33, h: 33 }, lines, 4));
    },
  },
] satisfies readonly Figure[];
