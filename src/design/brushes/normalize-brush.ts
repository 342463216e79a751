/*
 * Turns untrusted brush data into a preset with each field present and in range, so that later
 * code needs no checks of its own. Bad data is repaired rather than refused: each field is judged
 * alone, and one that does not fit falls back to a default while its neighbours are kept. Only a
 * value that is no object at all gives null. The small helpers below the main function do the
 * judging, and the tables above it hold the permitted names and ranges.
 */
import { clamp } from "../../base/maths.ts";
import type { BrushGrainKind, BrushPreset, BrushTipShape, PictureRef } from "../records/index.ts";
import { brushDefaults, newBrushID } from "./brush-presets.ts";

export const brushTipShapes: readonly BrushTipShape[] = [
  "round",
  "square",
  "chalk",
  "spatter",
  "bristle",
  "star",
  "sparkle",
  "heart",
  "leaf",
  "image",
];

export const brushGrainKinds: readonly BrushGrainKind[] = [
  "none",
  "paper",
  "canvas",
  "noise",
  "pencil",
  "image",
];

/**
 * Picks the keys whose default is a number, so nested parts such as the tip and the grain drop
 * out.
 */
type Numbers = {
  [Key in keyof typeof brushDefaults as (typeof brushDefaults)[Key] extends number ? Key : never]: number;
};

/**
 * The type demands a range for each numeric default, so a numeric default added without one fails
 * to compile. The version is left out because the result always has 1.
 */
const ranges: Readonly<Record<Exclude<keyof Numbers, "version">, readonly [low: number, high: number]>> = {
  spacing: [1, 300],
  flow: [1, 100],
  opacity: [1, 100],
  sizeJitter: [0, 100],
  angleJitter: [0, 100],
  roundnessJitter: [0, 100],
  scatter: [0, 300],
  count: [1, 8],
  countJitter: [0, 100],
  opacityJitter: [0, 100],
  hueJitter: [0, 100],
  brightnessJitter: [0, 100],
  pressureSize: [0, 100],
  pressureOpacity: [0, 100],
  taperStart: [0, 100],
  taperEnd: [0, 100],
  wetEdges: [0, 100],
  smoothing: [0, 100],
};

type Loose = Readonly<Record<string, unknown>>;

/** A complete preset from whatever was stored or shared; null when it is no record at all. */
export function normalizeBrushPreset(value: unknown, id?: string): BrushPreset | null {
  // An array or an empty object gets past this and comes out as a plain brush made of defaults.
  if (typeof value !== "object" || value === null) return null;
  const given = value as Loose;
  const tip = record(given.tip);
  const grain = record(given.grain);
  const number = (key: keyof typeof ranges) => within(given[key], ranges[key], brushDefaults[key]);
  // Pictures are checked before the result is built, since the "image" shape and grain hold only
  // with a usable source. Without one they become "round" and "none", and a source beside another
  // shape is dropped.
  const tipPicture = pictureSource(tip.src);
  const grainPicture = pictureSource(grain.src);
  const shape = oneOf(brushTipShapes, tip.shape, "round");
  const kind = oneOf(brushGrainKinds, grain.kind, "none");
  // Built field by field, so unknown keys do not survive. An id passed by the caller wins over the
  // stored one, which needs 1 to 80 word characters or hyphens. The count is rounded after
  // clamping: 3.6 gives 4, and 9.7 gives 8.
  return {
    version: 1,
    id: id ?? (typeof given.id === "string" && /^[\w-]{1,80}$/.test(given.id) ? given.id : newBrushID()),
    name: brushName(given.name),
    tip: {
      shape: shape === "image" && !tipPicture ? "round" : shape,
      ...(shape === "image" && tipPicture && { src: tipPicture }),
      hardness: within(tip.hardness, [0, 100], brushDefaults.tip.hardness),
      roundness: within(tip.roundness, [5, 100], brushDefaults.tip.roundness),
      angle: within(tip.angle, [-180, 180], brushDefaults.tip.angle),
    },
    spacing: number("spacing"),
    flow: number("flow"),
    opacity: number("opacity"),
    sizeJitter: number("sizeJitter"),
    angleJitter: number("angleJitter"),
    roundnessJitter: number("roundnessJitter"),
    scatter: number("scatter"),
    count: Math.round(number("count")),
    countJitter: number("countJitter"),
    opacityJitter: number("opacityJitter"),
    hueJitter: number("hueJitter"),
    brightnessJitter: number("brightnessJitter"),
    pressureSize: number("pressureSize"),
    pressureOpacity: number("pressureOpacity"),
    taperStart: number("taperStart"),
    taperEnd: number("taperEnd"),
    followStroke: Boolean(given.followStroke),
    grain: {
      kind: kind === "image" && !grainPicture ? "none" : kind,
      ...(kind === "image" && grainPicture && { src: grainPicture }),
      scale: within(grain.scale, [10, 400], brushDefaults.grain.scale),
      depth: within(grain.depth, [0, 100], brushDefaults.grain.depth),
    },
    wetEdges: number("wetEdges"),
    smoothing: number("smoothing"),
    blend: given.blend === "multiply" ? "multiply" : "normal",
  };
}

/**
 * An empty record stands in for a missing tip or grain, so its fields read as undefined and take
 * their defaults.
 */
const record = (value: unknown): Loose =>
  typeof value === "object" && value !== null ? (value as Loose) : {};

function within(value: unknown, [low, high]: readonly [number, number], fallback: number): number {
  // Too large a number is pulled to the limit, so a spacing of 500 becomes 300, but NaN, infinity
  // and numeric strings such as "50" take the fallback.
  return typeof value === "number" && Number.isFinite(value) ? clamp(value, low, high) : fallback;
}

const oneOf = <Name extends string>(names: readonly Name[], value: unknown, fallback: Name): Name =>
  names.find((name) => name === value) ?? fallback;

function brushName(value: unknown): string {
  // Control characters go first, so they don't use up the 60 places. A name left empty becomes
  // "Brush".
  return (typeof value === "string" ? value.replace(/\p{Cc}/gu, "").slice(0, 60) : "") || "Brush";
}

/** Only pictures that travel with the brush or lie in the studio: a shared brush may call no foreign server. */
const pictureSource = (value: unknown): PictureRef | null =>
  typeof value === "string" && /^(data:image\/|picture:)/.test(value) ? value : null;
