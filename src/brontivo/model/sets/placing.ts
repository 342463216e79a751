/*
 * Turns short calls into the records of a starter set. The helpers for models, structures and
 * plants return lists, so a set can spread them into one flat array and a model that is not found
 * adds nothing; a light comes back as a single record. Objects take their transform from
 * transformOf, where a Place without values means on the ground, unturned and at size 1.
 */
import { findStarterModel } from "../catalogs/models.ts";
import { vec3 } from "../mesh/vectors.ts";
import {
  defaultLight,
  defaultPlant,
  defaultStructure,
  isRoughStone,
  type LightKind,
  newSceneObject,
  type Plant,
  type PlantKind,
  type SceneLight,
  type SceneObject,
  type SceneTransform,
  type Structure,
  type StructureKind,
} from "../records/index.ts";

export interface Place {
  readonly name?: string;
  /** Metres above the ground */
  readonly y?: number;
  /** Degrees about the vertical */
  readonly yaw?: number;
  /** Degrees about the two other axes */
  readonly tilt?: readonly [x: number, z: number];
  /** For all three axes, or for each */
  readonly scale?: number | readonly [x: number, y: number, z: number];
}

function transformOf(
  x: number,
  z: number,
  { y = 0, yaw = 0, tilt = [0, 0], scale = 1 }: Place,
): SceneTransform {
  // One number serves all three axes; a triple such as [2, 0.8, 0.8] doubles x and shrinks y and
  // z.
  const [sx, sy, sz] = typeof scale === "number" ? [scale, scale, scale] : scale;
  return { position: vec3(x, y, z), rotation: vec3(tilt[0], yaw, tilt[1]), scale: vec3(sx, sy, sz) };
}

/** A model by its key; one that the catalogue lacks is left out. */
export function model(key: string, x: number, z: number, place: Place = {}): SceneObject[] {
  const found = findStarterModel(`bv.starter.${key}`);
  // A misspelt key raises no error: the piece is just absent from the set.
  if (!found) return [];
  const transform = transformOf(x, z, place);
  return [newSceneObject(place.name ?? found.name, found.assetID, found.category, { transform })];
}

export function built(
  name: string,
  kind: StructureKind,
  x: number,
  z: number,
  record: Partial<Structure>,
  place: Place = {},
): SceneObject[] {
  // The record is spread last, so its fields win over the defaults of the kind, even a field that
  // is present but undefined.
  const structure = { ...defaultStructure(kind), ...record };
  const category = isRoughStone(kind) ? "terrain" : "structure";
  return [
    newSceneObject(name, `bv.structure.${kind}`, category, {
      transform: transformOf(x, z, place),
      structure,
    }),
  ];
}

export function grown(
  name: string,
  kind: PlantKind,
  x: number,
  z: number,
  record: Partial<Plant> = {},
  place: Place = {},
): SceneObject[] {
  const greenery = { ...defaultPlant(kind), ...record };
  return [
    newSceneObject(name, `bv.plant.${kind}`, "greenery", { transform: transformOf(x, z, place), greenery }),
  ];
}

export interface LightWish {
  readonly reach?: number;
  readonly pitch?: number;
  readonly yaw?: number;
}

export function light(
  name: string,
  kind: LightKind,
  [x, y, z]: readonly [number, number, number],
  colorHex: string,
  brightness: number,
  { reach, pitch = 0, yaw = 0 }: LightWish = {},
): SceneLight {
  const transform = { position: vec3(x, y, z), rotation: vec3(pitch, yaw, 0), scale: vec3(1, 1, 1) };
  // Spreading undefined or 0 adds nothing, so a reach of 0 keeps what defaultLight gives instead
  // of setting 0.
  return { ...defaultLight(name, kind), colorHex, brightness, transform, ...(reach && { reach }) };
}
