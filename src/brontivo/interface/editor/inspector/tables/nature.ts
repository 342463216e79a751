import type { Row } from "../../../../../pickers/rows/row.ts";
import {
  coatPatternOptions,
  gearOptions,
  type PlantKind,
  plantOptions,
  speciesHeight,
  speciesOptions,
  terrainEdgeOptions,
  terrainOptions,
  waterOptions,
  waterShapeOptions,
} from "../../../../model/records/index.ts";
import { above0, angle, choice, colour, flag, metres, only, share } from "./table.ts";

const isFurry = (read: (field: string) => unknown): boolean =>
  read("species") !== "bird" && read("species") !== "owl";

export const animalRows = (species: string): readonly Row[] => [
  metres("Height", "height", 0.05, 6, 0.01, { reset: speciesHeight(species) }),
  share("Build", "build", 0.5),
  share("Fluff", "fluff", 0.3, { when: isFurry }),
];

export const speciesRows: readonly Row[] = [choice("Species", "species", speciesOptions)];

export const coatRows: readonly Row[] = [
  colour("Coat", "coatHex"),
  colour("Markings", "secondHex"),
  colour("Eyes", "eyeHex"),
  choice("Pattern", "pattern", coatPatternOptions, { when: isFurry }),
  flag("Floppy ears", "floppyEars", only("species", "dog", "cat", "fox", "wolf")),
  choice("Wearing", "gear", gearOptions, { when: isFurry }),
  { ...colour("Gear colour", "gearHex"), when: (read) => isFurry(read) && read("gear") !== "none" },
];

export const petHeadRows: readonly Row[] = [{ ...angle("Head turn", "headTurn", -80, 80), wide: true }];

/** Left out for plants that have nothing of the kind, or grow it in one way */
const not = (...kinds: readonly PlantKind[]): Pick<Row, "when"> => ({
  when: (read) => !kinds.includes(read("kind") as PlantKind),
});
const trees = ["roundTree", "pine", "birch", "willow", "palm", "blossom", "deadTree"] as const;
const blooms = not("pine", "palm", "deadTree", "grassTuft", "fern", "reeds");

export const plantRows: readonly Row[] = [
  choice("Kind", "kind", plantOptions),
  metres("Height", "height", 0.05, 40),
  share("Trunk", "trunkThickness", undefined, only("kind", ...trees)),
  share("Fullness", "fullness", undefined, not("palm", "deadTree")),
  share("Spread", "spread", undefined, not("palm", "fern", "mushroom", "cactus")),
  share("Flowers", "flowers", undefined, {
    when: (read) => blooms.when!(read) && read("kind") !== "mushroom",
  }),
  share("Autumn", "autumn", undefined, not("deadTree")),
  angle("Lean", "lean", -30, 30),
  { ...colour("Leaves", "leafHex"), ...not("deadTree") },
  { ...colour("Leaves 2", "leafHex2"), ...not("palm", "deadTree", "flowers", "mushroom") },
  { ...colour("Trunk", "trunkHex"), ...only("kind", ...trees, "bush", "mushroom") },
  { ...colour("Flowers", "flowerHex"), ...blooms },
];

export const grassRows: readonly Row[] = [
  metres("Spread", "radius", 1, 30, 0.5),
  share("Density", "density"),
  metres("Height", "height", 0.03, 1.5, 0.01),
  share("Wildflowers", "flowers"),
  colour("Grass", "colorHex"),
  colour("Tips", "tipHex"),
  colour("Flowers", "flowerHex"),
];

export const landRows: readonly Row[] = [
  choice("Style", "style", terrainOptions),
  metres("Size", "size", 4, 400, 1),
  metres("Height", "height", 0, 120, 0.5),
  share("Detail", "detail"),
  share("Roughness", "roughness"),
  share("Sharp ridges", "sharpness"),
  share("Terraces", "terraces"),
  share("Erosion", "erosion"),
  choice("Edges", "edge", terrainEdgeOptions, { inSight: true }),
];

export const landSurfaceRows: readonly Row[] = [
  colour("Grass", "grassHex"),
  colour("Dirt", "dirtHex"),
  colour("Rock", "rockHex"),
  colour("Snow", "snowHex"),
  colour("Sand", "sandHex"),
  { label: "Snow line", field: "snowLine", min: 0.2, max: 1.05 },
  share("Rock", "rockAmount"),
  { label: "Beaches", field: "sandLine", min: 0, max: 0.4 },
  share("Grass", "grass", 0),
  metres("Grass height", "grassHeight", 0.05, 1.5, 0.01, above0("grass")),
  share("Wildflowers", "grassFlowers", undefined, above0("grass")),
];

const notLava: Pick<Row, "when"> = { when: (read) => read("style") !== "lava" };

export const waterRows: readonly Row[] = [
  choice("Kind", "style", waterOptions),
  choice("Shape", "shape", waterShapeOptions, { inSight: true }),
  metres("Width", "width", 0.5, 600, 0.5),
  metres("Length", "length", 0.5, 600, 0.5),
  colour("Shallows", "shallowHex"),
  colour("Depths", "deepHex"),
  share("Clarity", "clarity", undefined, notLava),
  metres("Waves", "waveHeight", 0, 2, 0.01),
  share("Choppiness", "choppiness"),
  { label: "Speed", field: "speed", min: 0, max: 2 },
  share("Foam", "foam", undefined, notLava),
  share("Current", "flow"),
  { ...angle("Current direction", "flowAngle", -180, 180), wide: true, ...above0("flow") },
  share("Glow", "glow", undefined, only("style", "lava")),
];

export const waterfallRows: readonly Row[] = [
  metres("Height", "height", 0.5, 80, 0.1),
  metres("Width", "width", 0.2, 40, 0.1),
  share("Sweep out", "lip"),
  share("Flow", "flow"),
  colour("Water", "colorHex"),
  flag("Plunge pool", "pool"),
];
