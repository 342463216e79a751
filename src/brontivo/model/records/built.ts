/*
 * Describes structures and walkways as field tables, from which their types, makers and readers
 * follow. New objects take a second path: the values for their kind or style are laid over the
 * general defaults by `make`. Reading never consults those values, so a stored tower without a
 * height reads as 4, while a new one gets 12.
 */
import { colour, flag, list, number, option, type RecordOf, record, share, whole } from "./fields.ts";
import {
  archShapeOptions,
  columnStyleOptions,
  isRoughStone,
  type StructureKind,
  structureOptions,
  surfaceColours,
  surfaceOptions,
  type WalkwayStyle,
  walkwayOptions,
  wallStyleOptions,
} from "./kind-options.ts";
import { point } from "./transform.ts";

/** A piece of the build kit. A file that lacks a field gets the general default, not the kind's. */
export const structureRecord = record({
  kind: option(structureOptions, "column"),
  surface: option(surfaceOptions, "oldStone"),
  trimSurface: option(surfaceOptions, "marble"),
  mainHex: colour("8E8A84"),
  trimHex: colour("D8D2C6"),
  width: number(3, 0.1, 200),
  height: number(4, 0.1, 200),
  depth: number(0.6, 0.05, 100),
  /** Floors, columns or stones */
  count: whole(5, 1, 40),
  columnStyle: option(columnStyleOptions, "fluted"),
  archShape: option(archShapeOptions, "round"),
  wallStyle: option(wallStyleOptions, "blocks"),
  radius: number(0.3, 0.03, 50),
  ruin: share(0),
  roughness: share(0.5),
  turns: number(1, 0.25, 6),
  railings: flag(true),
  roof: flag(true),
  seed: whole(3),
});
export interface Structure extends RecordOf<typeof structureRecord> {}

/**
 * Laid over the record's defaults as they stand: `make` doesn't clamp, so each number must keep
 * within its field's range here, such as 1 to 40 for `count`. What a kind leaves out comes from
 * the record, so spiral stairs get a `count` of 5.
 */
const structureKinds: Readonly<Record<StructureKind, Partial<Structure>>> = {
  column: { width: 0.8, height: 4, radius: 0.3, depth: 0.8 },
  arch: { width: 2.4, height: 3.6, depth: 0.7, archShape: "round" },
  colonnade: { width: 10, height: 4, count: 5, radius: 0.3, depth: 0.9, archShape: "flat" },
  stairs: { width: 2, height: 2, depth: 3.2, surface: "oldStone" },
  spiralStairs: { width: 2.8, height: 5, radius: 1.4, turns: 1.25 },
  wall: { width: 6, height: 3, depth: 0.5, wallStyle: "blocks" },
  tower: { width: 4, height: 12, radius: 2.2, count: 3, roof: true },
  bridge: { width: 12, height: 3.5, depth: 3, archShape: "round" },
  rock: { width: 1.6, height: 1.1, depth: 1.3, roughness: 0.5, surface: "darkStone", mainHex: "6F6B66" },
  boulder: {
    width: 3.2,
    height: 2.4,
    depth: 2.8,
    roughness: 0.65,
    count: 3,
    surface: "darkStone",
    mainHex: "7A756F",
  },
  pebbles: {
    width: 2.5,
    height: 0.25,
    depth: 2.5,
    roughness: 0.5,
    count: 24,
    surface: "oldStone",
    mainHex: "8E8A84",
  },
  cliff: {
    width: 10,
    height: 7,
    depth: 3,
    count: 6,
    roughness: 0.6,
    surface: "darkStone",
    mainHex: "6F6B66",
  },
};

export function defaultStructure(kind: StructureKind): Structure {
  const made = structureRecord.make({ kind, ...structureKinds[kind] });
  // Other kinds take the colour of their surface, so a `mainHex` set for them in the table above
  // would be lost. A column names no surface, gets "oldStone" from the record and then that
  // surface's colour.
  return isRoughStone(kind) ? made : { ...made, mainHex: surfaceColours[made.surface] };
}

/** Points of walkways and water courses that are kept */
const mostPoints = 400;

/**
 * Points past the 400th are cut off without being counted in `dropped`, which counts only entries
 * that can't be read.
 */
export const walkwayRecord = record({
  style: option(walkwayOptions, "flagstones"),
  /** Relative to the object */
  path: list(point, mostPoints),
  width: number(1.4, 0.3, 20),
  mainHex: colour("9A948A"),
  edgeHex: colour("6E6A64"),
  edging: flag(false),
  raise: number(0.12, 0, 10),
  railings: flag(false),
  seed: whole(5),
});
export interface Walkway extends RecordOf<typeof walkwayRecord> {}

/**
 * Only departures from the record's defaults need to stand here: planks are raised by 0.2, the
 * other styles by the general 0.12.
 */
const walkwayStyles: Readonly<Record<WalkwayStyle, Partial<Walkway>>> = {
  pavement: { mainHex: "B7B2A8", edgeHex: "8A857C", width: 1.8, edging: true },
  cobbles: { mainHex: "7E7870", edgeHex: "5E5A55", width: 2.2, edging: true },
  flagstones: { mainHex: "9A948A", width: 1.2 },
  gravel: { mainHex: "B9AA90", edgeHex: "7A6F60", width: 1.6 },
  dirt: { mainHex: "7A5F45", width: 1.4 },
  planks: { mainHex: "8A6545", edgeHex: "5B3F2A", width: 1.4, raise: 0.2 },
};

/**
 * The path starts out empty, so the caller has to supply the points.
 */
export const defaultWalkway = (style: WalkwayStyle): Walkway =>
  walkwayRecord.make({ style, ...walkwayStyles[style] });
