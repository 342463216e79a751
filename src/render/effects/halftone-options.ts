/*
 * Keeps the defaults, the labelled choices and the presets of halftone shading, and merges them
 * into complete settings. A preset is a partial record put together from a screen part and an ink
 * part, with ramp points, reach or softness added where its look needs them. The two helpers stand
 * below the table that calls them while the module loads, which works because function
 * declarations are hoisted; as arrow constants they would fail there.
 */
import type { HalftoneShading } from "../../design/records/index.ts";

/**
 * Keys must belong to the record's own union, but a key missing from a list is not an error. The
 * range labels are a Record, so there a missing mode is one.
 */
type Options<Key> = readonly { readonly key: Key; readonly label: string }[];

/**
 * `from` and `to` are fractions of the layer's box: in a box 200 wide, 0.25 lies 50 pixels left of
 * the centre and 0.8 lies 60 right of it. `start` and `end` are percentages of ink, so halfway
 * along this ramp the coverage is 0.3.
 */
export const defaultHalftoneShading: HalftoneShading = {
  enabled: true,
  mode: "linear",
  shape: "dot",
  size: 12,
  angle: 45,
  start: 0,
  end: 60,
  from: { x: 0.25, y: 0.15 },
  to: { x: 0.8, y: 0.9 },
  reach: 60,
  soft: 0,
  color: "#1b1820",
  opacity: 0.9,
  blend: "multiply",
  paper: null,
};

/**
 * In "flat" mode the drawing code takes its coverage from `start` and ignores `end`.
 */
export const halftoneShadingModes: Options<HalftoneShading["mode"]> = [
  { key: "linear", label: "Linear" },
  { key: "radial", label: "Radial" },
  { key: "edges", label: "Edges" },
  { key: "tone", label: "Tone" },
  { key: "flat", label: "Even" },
];

/**
 * Dots are the default branch of `halftoneDotDistance`, so a key without a case of its own there
 * would draw dots.
 */
export const halftoneShapes: Options<HalftoneShading["shape"]> = [
  { key: "dot", label: "Dots" },
  { key: "line", label: "Lines" },
  { key: "square", label: "Squares" },
  { key: "diamond", label: "Diamonds" },
  { key: "cross", label: "Crosses" },
];

/** Names of the start and the end slider; without a second name there is one slider. */
export const halftoneRangeLabels: Readonly<
  Record<HalftoneShading["mode"], readonly [start: string, end: string]>
> = {
  linear: ["Start", "End"],
  radial: ["Centre", "Rim"],
  edges: ["At the edge", "Inside"],
  tone: ["Highlights", "Shadows"],
  flat: ["Coverage", ""],
};

export interface HalftoneShadingPreset {
  readonly name: string;
  readonly hint: string;
  readonly fx: Partial<HalftoneShading>;
}

/**
 * A start above the end turns the ramp round. Comic rim goes from 72 at the edge to 0 inside, so
 * halfway through its reach the coverage is 0.36.
 */
export const halftoneShadingPresets: readonly HalftoneShadingPreset[] = [
  {
    name: "Comic shadow",
    hint: "Dots that fade in across the shape, like a comic panel's shading",
    fx: {
      ...screen("linear", "dot", 11, 45, 0, 62),
      ...ink("#16131a", 0.9),
      from: { x: 0.2, y: 0.12 },
      to: { x: 0.85, y: 0.92 },
    },
  },
  {
    name: "Comic rim",
    hint: "Heavy dots around the edge, clean in the middle",
    fx: { ...screen("edges", "dot", 9, 45, 72, 0), ...ink("#16131a", 0.9), reach: 70 },
  },
  {
    name: "Newsprint",
    hint: "Turns a photo into black dots on paper",
    fx: { ...screen("tone", "dot", 7, 45, 0, 100), ...ink("#1b1b1b", 1, "normal", "#f2ede1") },
  },
  {
    name: "Pop art",
    hint: "Big punchy dots in the shadows, like a pop-art painting",
    fx: { ...screen("tone", "dot", 16, 15, 6, 92), ...ink("#e2264d", 1) },
  },
  {
    name: "Manga tone",
    hint: "An even screentone over the whole shape",
    fx: { ...screen("flat", "dot", 6, 45, 24, 24), ...ink("#111111", 0.85) },
  },
  {
    name: "Manga fade",
    hint: "Screentone that fades out from a corner",
    fx: {
      ...screen("radial", "dot", 6, 45, 55, 0),
      ...ink("#111111", 0.85),
      from: { x: 0.1, y: 0.1 },
      to: { x: 0.9, y: 0.9 },
    },
  },
  {
    name: "Retro lines",
    hint: "Horizontal lines that thin out, like a 70s poster",
    fx: {
      ...screen("linear", "line", 10, 0, 80, 0),
      ...ink("#2a1d14", 0.85),
      from: { x: 0.5, y: 1 },
      to: { x: 0.5, y: 0.1 },
    },
  },
  {
    name: "Engraving",
    hint: "Line-screen shading driven by the picture, like an old banknote",
    fx: { ...screen("tone", "line", 6, 30, 0, 95), ...ink("#1d2433", 1, "normal", "#f4efe4") },
  },
  {
    name: "Sunburst glow",
    hint: "Light dots that spread out from the middle",
    fx: {
      ...screen("radial", "dot", 14, 0, 70, 0),
      ...ink("#fff2b8", 0.9, "screen"),
      from: { x: 0.5, y: 0.5 },
      to: { x: 1, y: 1 },
    },
  },
  {
    name: "Deco diamonds",
    hint: "Gold diamonds that grow down the shape",
    fx: {
      ...screen("linear", "diamond", 14, 0, 8, 70),
      ...ink("#c9a24a", 1, "normal"),
      from: { x: 0.5, y: 0 },
      to: { x: 0.5, y: 1 },
    },
  },
  {
    name: "Cross-hatch",
    hint: "Crossed ink lines in the shadows of a picture",
    fx: { ...screen("tone", "cross", 8, 45, 0, 80), ...ink("#221c18", 0.9) },
  },
  {
    name: "Riso fade",
    hint: "Soft pink dots fading across, risograph style",
    fx: {
      ...screen("linear", "dot", 13, 75, 85, 5),
      ...ink("#ff5c8d", 0.85),
      from: { x: 0, y: 0.5 },
      to: { x: 1, y: 0.5 },
      soft: 35,
    },
  },
];

function screen(
  mode: HalftoneShading["mode"],
  shape: HalftoneShading["shape"],
  size: number,
  angle: number,
  start: number,
  end: number,
) {
  return { mode, shape, size, angle, start, end };
}

/**
 * Blend and paper are part of the result even when not asked for. Going from Newsprint to Comic
 * shadow therefore clears the paper, which would otherwise stay from the earlier settings.
 */
function ink(
  color: string,
  opacity: number,
  blend: HalftoneShading["blend"] = "multiply",
  paper: string | null = null,
) {
  return { color, opacity, blend, paper };
}

/** The defaults under the given settings, under what the preset sets. */
export function halftoneShadingPreset(name: string, settings?: Partial<HalftoneShading>): HalftoneShading {
  // An unknown name adds nothing and gives the settings over the defaults. A field that the preset
  // leaves out, such as `soft` in Comic shadow, keeps its value from `settings`. `enabled` comes
  // last so that it wins over both.
  const preset = halftoneShadingPresets.find((entry) => entry.name === name);
  return { ...defaultHalftoneShading, ...settings, ...preset?.fx, enabled: true };
}
