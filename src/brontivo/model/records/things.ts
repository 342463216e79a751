/*
 * Describes what can stand in a scene: objects, materials, models with their parts, effects,
 * lights and cameras, as records that can be made fresh or read from stored data. An object
 * carries a kind record or is drawn from the model of its assetID, whose parts are simple shapes
 * or stored meshes. Meshes are rebuilt on reading, so that their lists of points, face sizes and
 * indices agree. A few readers depend on other fields, such as the camera's format on its lens and
 * a placed effect's name on the effect inside it.
 */
import { vec3 } from "../mesh/vectors.ts";
import { structureRecord, walkwayRecord } from "./built.ts";
import {
  colour,
  type Field,
  flag,
  inner,
  isRecord,
  list,
  number,
  option,
  optional,
  optionalNumber,
  optionalText,
  type RecordOf,
  record,
  share,
  text,
  texts,
  whole,
} from "./fields.ts";
import { changeDate, date, id } from "./ids.ts";
import { terrainRecord, waterfallRecord, waterRecord } from "./land.ts";
import { characterRecord, grassRecord, petRecord, plantRecord } from "./living.ts";
import {
  attachmentOptions,
  axisOptions,
  type Category,
  categoryOptions,
  type EffectKind,
  effectKindOptions,
  frameFormatOptions,
  type LightKind,
  lensOptions,
  lightKindOptions,
  modifierOptions,
  particleOptions,
  partShapeOptions,
  surfacePatternOptions,
} from "./options.ts";
import { readVector, transform, vector } from "./transform.ts";

/** An imported picture that stands in the scene */
export const pictureCardRecord = record(
  {
    imageID: text(),
    width: number(1.5, 0.05, 50),
    facesCamera: flag(false),
    glow: share(0),
  },
  (stored) => (typeof stored["imageID"] === "string" && stored["imageID"] ? stored : undefined),
);
/**
 * A card without an imageID is refused by its record, as there would be no picture to show.
 */
export interface PictureCard extends RecordOf<typeof pictureCardRecord> {}

/** A placed thing. It carries one kind record at most; without any it is drawn from the model of its asset. */
export const sceneObjectRecord = record({
  id,
  name: text("Object"),
  assetID: text("bv.unknown"),
  category: option(categoryOptions, "prop"),
  transform,
  /** Overrides the surfaces of a model */
  materialID: optionalText,
  hidden: flag(false),
  locked: flag(false),
  note: text(),
  character: optional(characterRecord),
  pet: optional(petRecord),
  greenery: optional(plantRecord),
  card: optional(pictureCardRecord),
  structure: optional(structureRecord),
  waterfall: optional(waterfallRecord),
  walkway: optional(walkwayRecord),
  grassPatch: optional(grassRecord),
  terrain: optional(terrainRecord),
  water: optional(waterRecord),
});
export interface SceneObject extends RecordOf<typeof sceneObjectRecord> {}

/**
 * The patch is spread last, so it brings the kind record and can also replace the name, asset or
 * category given before it.
 */
export const newSceneObject = (
  name: string,
  assetID: string,
  category: Category,
  patch: Partial<SceneObject> = {},
): SceneObject => sceneObjectRecord.make({ name, assetID, category, ...patch });

/**
 * Used for the materials of the scene and for those a model brings along, so a new field or
 * default reaches both.
 */
export const materialRecord = record({
  id,
  name: text("Material"),
  colorHex: colour("B9A58C"),
  pattern: option(surfacePatternOptions, "plain"),
  patternHex: colour("7A6450"),
  patternScale: number(1, 0.2, 4),
  smoothness: share(0.35),
  shine: share(0.15),
  metallic: share(0),
  transparency: share(0),
  glow: share(0),
  glowHex: colour("FFD27A"),
  wear: share(0),
  dirt: share(0),
  moss: share(0),
  frost: share(0),
  scorch: share(0),
  magicVeins: share(0),
  veinHex: colour("8E7CFF"),
  isCustom: flag(false),
  projectID: optionalText,
});
export interface SceneMaterial extends RecordOf<typeof materialRecord> {}

/**
 * The default colour repeats that of materialRecord; keep the two alike.
 */
export const defaultMaterial = (name: string, colorHex = "B9A58C"): SceneMaterial =>
  materialRecord.make({ name, colorHex });

/** A polygon mesh as it is stored */
export interface StoredEditMesh {
  /** Three numbers a point */
  readonly positions: readonly number[];
  /** Corners of each face */
  readonly faceSizes: readonly number[];
  /** The points of all faces, one face after the other */
  readonly faceIndices: readonly number[];
  readonly smooth: boolean;
}

const editMesh: Field<StoredEditMesh | undefined> = {
  fresh: () => undefined,
  // A record that lacks the lists still gives a mesh, with no points and no faces. Only what isn't
  // a record gives undefined and leaves the part its shape.
  read: (stored) => (isRecord(stored) ? readEditMesh(stored) : undefined),
};

/** A bad number counts as 0: left out, it would shift all that follow. */
function numbers(stored: unknown): number[] {
  // What isn't a list counts as empty, so a mesh without positions has no points and loses all its
  // faces.
  if (!Array.isArray(stored)) return [];
  // A copy, because the loop below writes into it and the stored data must stay as it was.
  const found: number[] = stored.slice();
  // [1, null, 3] becomes [1, 0, 3]. A numeral stored as text isn't finite by this test either and
  // also becomes 0.
  for (let place = 0; place < found.length; place++) if (!Number.isFinite(found[place])) found[place] = 0;
  return found;
}

const wholes = (stored: unknown): number[] => {
  const found = numbers(stored);
  // Sizes and indices must be whole to serve as counts and places, so 2.6 becomes 3. The usual
  // list is whole already and is returned without another copy.
  return found.every(Number.isInteger) ? found : found.map(Math.round);
};

/** Faces are taken in order up to the first one that can't be right; those that name missing points are left out. */
function readEditMesh(stored: Readonly<Record<string, unknown>>): StoredEditMesh {
  const positions = numbers(stored["positions"]);
  // Cuts off an unfinished point at the end: of 10 numbers 9 stay, which makes 3 points.
  positions.length -= positions.length % 3;
  const points = positions.length / 3;
  // Still the raw indices. They go into the result only face by face, after the checks below.
  const indices = wholes(stored["faceIndices"]);
  const faceSizes: number[] = [];
  const faceIndices: number[] = [];
  // Where the current face ends in the stored indices, and so where the next one starts.
  let end = 0;
  for (const size of wholes(stored["faceSizes"])) {
    const start = end;
    // Moved on before the checks, so that a face left out by continue still uses up its indices
    // and the next one starts at the right place.
    end += size;
    // A face has at least three corners and can't reach past the stored indices. After a wrong
    // size the start of every later face would be wrong too, so the reading stops here and keeps
    // the faces found so far. This check also makes the lookups below stay within the list.
    if (size < 3 || end > indices.length) break;
    let fits = true;
    // An index must lie from 0 to points - 1. With 4 points, sizes [3, 3] and indices [0, 1, 2, 0,
    // 2, 9], the first face fits and the second fails on 9.
    for (let place = start; place < end; place++) fits &&= indices[place]! >= 0 && indices[place]! < points;
    if (!fits) continue;
    // Size and indices are added together, so the sizes always sum to the length of faceIndices.
    faceSizes.push(size);
    for (let place = start; place < end; place++) faceIndices.push(indices[place]!);
  }
  // Only a stored true makes the mesh smooth; 1 or "true" doesn't.
  return { positions, faceSizes, faceIndices, smooth: stored["smooth"] === true };
}

export const partModifierRecord = record({
  id,
  kind: option(modifierOptions, "mirror"),
  enabled: flag(true),
  axis: option(axisOptions, "x"),
  amount: number(0.5),
  count: whole(3, 1, 64),
  offset: vector(1, 0, 0),
  circular: flag(false),
});
export interface PartModifier extends RecordOf<typeof partModifierRecord> {}

const modifiers = list(partModifierRecord);
/**
 * One side of a part: half a metre by default, and from 0.005 so that no part is flat to nothing.
 */
const partSide = number(0.5, 0.005, 100);

export const modelPartRecord = record({
  id,
  name: text("Part"),
  shape: option(partShapeOptions, "box"),
  size: {
    fresh: () => vec3(0.5, 0.5, 0.5),
    // The sides are read one by one through the same field, so they share its default and range
    // but don't affect each other. Where readVector finds no vector, the three are read from
    // undefined.
    read: (stored, reading, earlier) => {
      const size = readVector(stored);
      const side = (value?: number): number => partSide.read(value, reading, earlier);
      return vec3(side(size?.x), side(size?.y), side(size?.z));
    },
  },
  /** Relative to the object */
  transform,
  roundness: share(0),
  taper: share(0),
  segments: whole(24, 6, 64),
  colorHex: colour("B9A58C"),
  materialID: optionalText,
  hidden: flag(false),
  locked: flag(false),
  /** Stands in for the shape */
  editMesh,
  /** Applied in this order; what can't be read among them isn't counted as dropped. */
  modifiers: {
    ...modifiers,
    // Hands over a counter of its own, which is then thrown away, so the one in the caller's
    // reading isn't raised. The order of the list is kept.
    read: (stored, _reading, earlier) => modifiers.read(stored, { dropped: 0 }, earlier),
  },
});
export interface ModelPart extends RecordOf<typeof modelPartRecord> {}

/** A model made of parts */
export const modelRecord = record({
  id,
  assetID: {
    fresh: () => `user.${crypto.randomUUID()}`,
    // An empty or missing id gets a new random one at each reading, so two readings of the same
    // file differ until the model is stored. Objects find their model by this id.
    read: (stored) => (typeof stored === "string" && stored ? stored : `user.${crypto.randomUUID()}`),
  },
  name: text("Model"),
  category: option(categoryOptions, "prop"),
  parts: list(modelPartRecord),
  materials: list(materialRecord),
  tags: texts(),
  projectID: optionalText,
  createdAt: date,
  updatedAt: changeDate,
});
export interface SceneModel extends RecordOf<typeof modelRecord> {}

export const particlesRecord = record({
  id,
  kind: option(particleOptions, "dust"),
  amount: share(0.5),
  size: share(0.4),
});
export interface EffectParticles extends RecordOf<typeof particlesRecord> {}

/** The look of a magic effect */
const effectRecord = record({
  id,
  name: text("Effect"),
  kind: option(effectKindOptions, "orb"),
  colorHex: colour("8FD3FF"),
  secondaryHex: colour("FFFFFF"),
  glow: share(0.7),
  opacity: share(0.9),
  /** Metres */
  size: number(0.3, 0.02, 10),
  speed: number(1, 0, 5),
  pulse: share(0.3),
  swirl: share(0.2),
  orbit: share(0),
  burst: share(0),
  particles: list(particlesRecord),
  sigilID: optionalText,
  isCustom: flag(false),
  projectID: optionalText,
});
export interface SceneEffect extends RecordOf<typeof effectRecord> {}

/**
 * Glow, size, speed and the rest come from the record and are the same for every kind.
 */
export const defaultEffect = (name: string, kind: EffectKind): SceneEffect =>
  effectRecord.make({ name, kind });

/**
 * Without an object the stored data is swapped for an empty record, which also drops the point:
 * "leftHand" with an empty objectID comes out as "world".
 */
const attachmentRecord = record(
  { point: option(attachmentOptions, "world"), objectID: optionalText },
  (stored) => (typeof stored["objectID"] === "string" && stored["objectID"] ? stored : {}),
);

/** An effect in the scene, with a look of its own */
export const placedEffectRecord = record(
  {
    id,
    name: text("Effect"),
    effect: inner(effectRecord),
    /** Whom it follows; without anybody the point is "world". */
    attachment: inner(attachmentRecord),
    transform,
    hidden: flag(false),
    locked: flag(false),
  },
  (stored) => {
    const effect = stored["effect"];
    // A placed effect without a look of its own has nothing to draw and is refused.
    if (!isRecord(effect)) return undefined;
    // The placed effect takes the name of the effect inside it where it has none. An empty text
    // counts as a name here and is left to the field.
    return typeof stored["name"] === "string" ? stored : { ...stored, name: effect["name"] };
  },
);
export interface PlacedEffect extends RecordOf<typeof placedEffectRecord> {}

export const lightRecord = record({
  id,
  name: text("Light"),
  kind: option(lightKindOptions, "lamp"),
  colorHex: colour("FFE2B0"),
  brightness: share(0.6),
  /** Metres */
  reach: number(6, 0.5, 60),
  /** Kelvin */
  temperature: optionalNumber(1200, 12000),
  /** Degrees, for spotlights */
  coneAngle: number(45, 5, 120),
  softness: share(0.5),
  castsShadows: flag(true),
  targetID: optionalText,
  transform,
  hidden: flag(false),
  locked: flag(false),
});
export interface SceneLight extends RecordOf<typeof lightRecord> {}

export const defaultLight = (name: string, kind: LightKind): SceneLight => lightRecord.make({ name, kind });

/** A file without a format follows the lens. */
export const cameraRecord = record({
  id,
  name: text("Camera"),
  transform,
  lens: option(lensOptions, "standard"),
  frameFormat: {
    // A new camera is landscape whatever its lens; only reading looks at the lens.
    fresh: () => "landscape" as const,
    read: (stored, reading, earlier) => {
      // lens must stand before this field. Only a format that is absent follows the lens: with a
      // portrait lens undefined gives "portrait", while null or an unknown text is read with
      // "landscape" as the default.
      const usual = stored === undefined && earlier["lens"] === "portrait" ? "portrait" : "landscape";
      return option(frameFormatOptions, usual).read(stored, reading, earlier);
    },
  },
  hidden: flag(false),
  locked: flag(false),
});
export interface SceneCamera extends RecordOf<typeof cameraRecord> {}

/**
 * Stands 1.6 metres up and 6 along z, turned by -8 about x. transform is one field of the record,
 * so it is given whole, with a scale of 1.
 */
export const defaultCamera = (name = "Camera"): SceneCamera =>
  cameraRecord.make({
    name,
    transform: { position: vec3(0, 1.6, 6), rotation: vec3(-8, 0, 0), scale: vec3(1, 1, 1) },
  });
