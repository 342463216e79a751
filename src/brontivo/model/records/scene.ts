/*
 * Describes the stored scene from the top: its surroundings, the things placed in it, paths,
 * notes, storyboard, animation and its tie to a writing project. sceneRecord gathers the smaller
 * records, so making or reading a scene passes down through them. The order of fields matters
 * where one looks at an earlier one: fogEnd at fogStart, thumbnailFile at imageFile, updatedAt at
 * createdAt. Some records pass the stored data through a function before the fields are read,
 * which can repair it or refuse it with undefined.
 */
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
  optionalColour,
  optionalNumber,
  optionalOption,
  optionalText,
  type RecordOf,
  record,
  share,
  text,
  things,
  whole,
} from "./fields.ts";
import { changeDate, date, id } from "./ids.ts";
import { petPoseOptions, poseOptions } from "./kind-options.ts";
import { grassRecord, poseAdjustRecord } from "./living.ts";
import {
  atmosphereOptions,
  backdropOptions,
  easingOptions,
  frameFormatOptions,
  gradeOptions,
  groundOptions,
  importedKindOptions,
  lensOptions,
  lightingOptions,
  pathStyleOptions,
  skyOptions,
  starterSetOptions,
  trackKindOptions,
  weatherOptions,
} from "./options.ts";
import {
  cameraRecord,
  lightRecord,
  materialRecord,
  modelRecord,
  placedEffectRecord,
  sceneObjectRecord,
} from "./things.ts";
import { optionalVector, point, transformRecord } from "./transform.ts";

/** The air clears over a metre at least. */
const fogEnd: Field<number> = {
  // Fits the fresh fogStart of 6.
  fresh: () => 45,
  // The stored end is read first and then pushed out if it lies too near: with fogStart 50 a
  // stored end of 20 becomes 51, while 80 stays. Without the gap the fog could end before it
  // starts.
  read: (stored, reading, earlier) =>
    Math.max((earlier["fogStart"] as number) + 1, number(45, 0, 400).read(stored, reading, earlier)),
};

const environmentRecord = record({
  preset: option(starterSetOptions, "blank"),
  /** Hours, 0 to 24 */
  timeOfDay: number(14, 0, 24),
  lighting: option(lightingOptions, "natural"),
  fog: share(0),
  weather: option(weatherOptions, "clear"),
  weatherAmount: share(0.5),
  atmosphere: option(atmosphereOptions, "clear"),
  groundHex: colour("8C8374"),
  showGround: flag(true),
  sky: option(skyOptions, "auto"),
  /** Both for the custom sky */
  skyTopHex: colour("5E8FD0"),
  skyHorizonHex: colour("D9E6F2"),
  backdrop: option(backdropOptions, "none"),
  backdropHex: colour("6E7F8F"),
  backdropImageID: optionalText,
  backdropDistance: number(45, 10, 200),
  ground: option(groundOptions, "plain"),
  grass: inner(grassRecord),
  fogHex: optionalColour,
  fogStart: number(6, 0, 200),
  fogEnd,
  heightFog: share(0),
  /** Stops */
  exposure: number(0, -2, 2),
  skyLight: share(0.5),
  occlusion: flag(true),
  occlusionStrength: share(0.55),
  depthOfField: flag(false),
  focusDistance: number(5, 0.2, 200),
  focusBlur: share(0.4),
  vignette: share(0.2),
  grade: option(gradeOptions, "none"),
});
export interface SceneEnvironment extends RecordOf<typeof environmentRecord> {}

export const defaultEnvironment = (): SceneEnvironment => environmentRecord.make();

/** A drawn rune; points lie in 0 to 1, the centre at 0.5. */
const sigilRecord = record({
  id,
  name: text("Sigil"),
  strokes: list(record({ points: list(record({ x: number(0), y: number(0) })) })),
  /** Copies turned evenly round the centre */
  symmetry: whole(1, 1, 8),
  rings: whole(1, 0, 3),
  colorHex: colour("B89CFF"),
  projectID: optionalText,
});
/**
 * With a symmetry of 3 the copies stand 120 degrees apart; 1 is the drawing alone.
 */
export interface Sigil extends RecordOf<typeof sigilRecord> {}

/** Carries an object along points in scene space */
export const pathRecord = record({
  id,
  name: text("Movement"),
  subjectID: optionalText,
  points: list(point),
  style: option(pathStyleOptions, "walk"),
  colorHex: colour("F2A65A"),
  animates: flag(true),
  startTime: number(0, 0, 3600),
  travelDuration: number(4, 0.2, 3600),
  faceAlong: flag(true),
  hidden: flag(false),
  locked: flag(false),
});
export interface MovementPath extends RecordOf<typeof pathRecord> {}

const noteRecord = record({
  id,
  order: whole(0),
  text: text(),
  anchor: optionalVector,
  objectID: optionalText,
  pathID: optionalText,
});
/**
 * A note can hang on a spot, an object or a path. The three are independent optional fields, so
 * code that places a note must allow for none of them or several.
 */
export interface SceneNote extends RecordOf<typeof noteRecord> {}

/** Pictures of the storyboard lie in the library's folder "Frames"; older files name them without it. */
const inFrames = (file: unknown): unknown =>
  typeof file === "string" && file && !file.includes("/") ? `Frames/${file}` : file;

export const storyboardFrameRecord = record(
  {
    id,
    capturedAt: date,
    cameraID: optionalText,
    cameraName: text(),
    lens: option(lensOptions, "standard"),
    frameFormat: option(frameFormatOptions, "landscape"),
    imageFile: text(),
    thumbnailFile: {
      // A frame made without a thumbnail uses the full picture in its place.
      fresh: (earlier) => String(earlier["imageFile"]),
      // An empty text counts as missing. With the image "a.png" and no thumbnail both fields end
      // as "Frames/a.png", since imageFile has got its folder before this runs.
      read: (stored, _reading, earlier) =>
        typeof stored === "string" && stored ? stored : String(earlier["imageFile"]),
    },
    caption: text(),
    beatNoteID: optionalText,
    pixelWidth: whole(0, 0),
    pixelHeight: whole(0, 0),
  },
  (stored) => {
    // This runs on the raw data before the fields are read, so nothing here can be taken to be
    // text yet.
    const { imageFile, thumbnailFile } = stored;
    // A frame is worth nothing without its picture, so it is refused as a whole.
    if (typeof imageFile !== "string" || !imageFile) return undefined;
    // Spreads into a new object and leaves the stored one unchanged. A missing or empty thumbnail
    // passes through inFrames as it is, for the field to replace, and a name that has a folder
    // already doesn't get a second one.
    return { ...stored, imageFile: inFrames(imageFile), thumbnailFile: inFrames(thumbnailFile) };
  },
);
export interface StoryboardFrame extends RecordOf<typeof storyboardFrameRecord> {}

/** A picture copied into the library's folder "Assets" */
export const importedAssetRecord = record(
  {
    id,
    name: text("Import"),
    kind: option(importedKindOptions, "image"),
    fileName: text(),
    pixelWidth: whole(0, 0),
    pixelHeight: whole(0, 0),
    createdAt: date,
  },
  (stored) => (typeof stored["fileName"] === "string" && stored["fileName"] ? stored : undefined),
);
export interface ImportedAsset extends RecordOf<typeof importedAssetRecord> {}

/** What an item is like at a time; the easing leads to the next key. */
export const keyframeRecord = record({
  id,
  time: number(0, 0, 3600),
  easing: option(easingOptions, "smooth"),
  transform: optional(transformRecord),
  pose: optionalOption(poseOptions, "stand"),
  poseAdjust: optional(poseAdjustRecord),
  petPose: optionalOption(petPoseOptions, "stand"),
  brightness: optionalNumber(),
  lens: optionalOption(lensOptions, "standard"),
  timeOfDay: optionalNumber(),
  fog: optionalNumber(),
});
/**
 * One shape serves the keys of every kind of track, so what a key doesn't set is undefined and has
 * to be told apart from 0. The optional numbers are given no range here, unlike brightness in
 * lightRecord or timeOfDay in the environment.
 */
export interface SceneKeyframe extends RecordOf<typeof keyframeRecord> {}

/**
 * Named so that trackRecord can keep its other members and replace only read.
 */
const keys = list(keyframeRecord);

/** One at most for each kind and target */
export const trackRecord = record({
  id,
  kind: option(trackKindOptions, "object"),
  /** Absent for the environment */
  targetID: optionalText,
  /** Sorted by time */
  keys: {
    ...keys,
    // Sorts a copy, so the list that was read isn't reordered in place. The sort is stable: keys
    // at the same time keep their order in the file, and times 4, 1, 4 come out as 1, 4, 4 with
    // the first 4 still first. Code that changes keys later must keep this order itself.
    read: (stored, reading, earlier) =>
      [...keys.read(stored, reading, earlier)].sort((one, other) => one.time - other.time),
  },
});
export interface SceneTrack extends RecordOf<typeof trackRecord> {}

const animationRecord = record({
  /** Seconds */
  duration: number(10, 1, 3600),
  loop: flag(true),
  tracks: things(trackRecord),
});
export interface SceneAnimation extends RecordOf<typeof animationRecord> {}

/** Ties the scene to a writing project */
const linkRecord = record(
  {
    projectID: text(),
    chapterID: optionalText,
    sceneID: optionalText,
    projectTitle: text(),
    chapterTitle: text(),
    sceneTitle: text(),
  },
  (stored) => (typeof stored["projectID"] === "string" && stored["projectID"] ? stored : undefined),
);
/**
 * There is no link without a project: linkRecord refuses stored data whose projectID is empty or
 * isn't text.
 */
export interface SceneLink extends RecordOf<typeof linkRecord> {}

/**
 * "Unknown" is for a stored generator that names no app. Where no generator can be read at all,
 * sceneRecord puts in ownGenerator.
 */
const generatorRecord = record({ app: text("Unknown"), feature: text(), appVersion: text() });

export const ownGenerator: RecordOf<typeof generatorRecord> = {
  app: "Vemble Desktop",
  feature: "Brontivo",
  appVersion: "1.2.7",
};

const assetPackRecord = record({ id: text("unknown"), version: whole(1) });

/** Texts by name; what isn't text becomes an empty one. */
const extensions: Field<Readonly<Record<string, string>>> = {
  fresh: () => ({}),
  // The keys stay even where their value is lost: { a: "x", b: 3 } is read as { a: "x", b: "" }.
  // What isn't a record gives an empty object.
  read: (stored) =>
    isRecord(stored)
      ? Object.fromEntries(
          Object.entries(stored).map(([key, value]) => [key, typeof value === "string" ? value : ""]),
        )
      : {},
};

/**
 * sceneRecord puts this in place of whatever format a file names, so a scene once read can't tell
 * what stood there.
 */
export const sceneFormat = "brontivo.scene";

/**
 * Given to new scenes. Reading goes by the number in the file, with 1 as the default, so raising
 * this one doesn't relabel older scenes.
 */
export const schemaVersion = 1;

/** The whole scene. The order of its lists is that of the outliner and of drawing. */
export const sceneRecord = record({
  format: { fresh: () => sceneFormat, read: () => sceneFormat },
  schemaVersion: { fresh: () => schemaVersion, read: whole(1).read },
  id,
  title: text("Untitled scene"),
  createdAt: date,
  updatedAt: changeDate,
  generator: {
    fresh: () => ownGenerator,
    // The stored generator is kept where it can be read, so opening a scene doesn't by itself
    // claim it for this app.
    read: (stored, reading) => generatorRecord.read(stored, reading) ?? ownGenerator,
  },
  link: optional(linkRecord),
  units: text("meters"),
  upAxis: text("y"),
  environment: inner(environmentRecord),
  objects: things(sceneObjectRecord),
  materials: things(materialRecord),
  models: things(modelRecord),
  effects: things(placedEffectRecord),
  sigils: things(sigilRecord),
  lights: things(lightRecord),
  cameras: things(cameraRecord),
  /** The shot camera */
  activeCameraID: optionalText,
  paths: things(pathRecord),
  notes: things(noteRecord),
  storyboard: things(storyboardFrameRecord),
  importedAssets: things(importedAssetRecord),
  animation: inner(animationRecord),
  assetPacks: {
    // Only new scenes start with this pack; read goes by the stored list and doesn't look here.
    fresh: () => [{ id: "bv.starter", version: 1 }],
    read: list(assetPackRecord).read,
  } satisfies Field<readonly RecordOf<typeof assetPackRecord>[]>,
  extensions,
});
export interface SceneDocument extends RecordOf<typeof sceneRecord> {}

/**
 * Only the title is passed; id and dates come from their fields. updatedAt copies createdAt
 * instead of asking the clock again, so in a new scene the two are equal.
 */
export const newScene = (title = "Untitled scene"): SceneDocument => sceneRecord.make({ title });
