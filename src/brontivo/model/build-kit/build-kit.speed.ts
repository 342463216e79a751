import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { defaultStructure, type Structure, structureOptions } from "../records/index.ts";
import { structurePieces } from "./structure-pieces.ts";

/** Sliders are dragged live: a piece is built anew for each frame. */
const frame = 16;

const figure = (name: string, structure: Structure): Figure => {
  let seed = 0;
  return {
    name: `Build kit: ${name}`,
    limit: frame,
    measure: () => medianTime(() => structurePieces({ ...structure, seed: seed++ }), 15),
  };
};

export default [
  ...structureOptions.map(({ value, label }) => figure(label, defaultStructure(value))),
  figure("160 pebbles", { ...defaultStructure("pebbles"), count: 160 }),
  figure("a wall of 30 × 6 m", { ...defaultStructure("wall"), width: 30, height: 6 }),
  figure("a colonnade of 40 arches", {
    ...defaultStructure("colonnade"),
    count: 40,
    width: 60,
    archShape: "round",
  }),
  figure("a cliff of 40 slabs", { ...defaultStructure("cliff"), count: 40 }),
] satisfies Figure[];
