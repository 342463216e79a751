/*
 * Describes people, animals, plants and grass as stored records, with defaults and ranges for
 * their fields. One description serves both ways: make builds a fresh value with the given fields
 * laid over the defaults, and read turns stored data into the same shape. A field can look at
 * those written before it, which is how the height of an animal or plant follows its species or
 * kind. The types are derived from the records, so a field is added in one place.
 */
import {
  colour,
  flag,
  inner,
  number,
  option,
  optionalNumber,
  optionalText,
  optionSet,
  type RecordOf,
  record,
  share,
  text,
  whole,
} from "./fields.ts";
import {
  accessoryOptions,
  buildOptions,
  coatPatternOptions,
  earsOptions,
  expressionOptions,
  extraOptions,
  facialHairOptions,
  footwearOptions,
  gearOptions,
  hairOptions,
  lowerOptions,
  outfitOptions,
  type PlantKind,
  petPoseOptions,
  plantHeights,
  plantOptions,
  poseOptions,
  type Species,
  speciesHeight,
  speciesOptions,
} from "./kind-options.ts";

/**
 * Shared by the angles of the pose: 0 by default, from -180 to 180 degrees. A new range here
 * reaches every one of them.
 */
const turn = number(0, -180, 180);

/** What the hand adds to a pose, in degrees; crouch from 0 to 1 */
export const poseAdjustRecord = record({
  headTurn: turn,
  headTilt: turn,
  torsoTwist: turn,
  lean: turn,
  sideLean: turn,
  crouch: share(0),
  leftArmRaise: turn,
  leftArmOut: turn,
  leftArmAcross: turn,
  leftElbow: turn,
  rightArmRaise: turn,
  rightArmOut: turn,
  rightArmAcross: turn,
  rightElbow: turn,
  leftLegRaise: turn,
  leftLegOut: turn,
  leftKnee: turn,
  rightLegRaise: turn,
  rightLegOut: turn,
  rightKnee: turn,
});
/**
 * Takes its members from the record, so it can't drift from what is read. Keyframes in scene.ts
 * use the same record, there as an optional field.
 */
export interface PoseAdjust extends RecordOf<typeof poseAdjustRecord> {}

/**
 * Zero for the angles and the crouch, which leaves a pose as it is.
 */
export const defaultPoseAdjust = (): PoseAdjust => poseAdjustRecord.make();

/** Proportions as sliders from 0 to 1; 0.5 is the usual body. */
export const bodyRecord = record({
  shoulders: share(0.5),
  chest: share(0.5),
  waist: share(0.5),
  hips: share(0.5),
  headSize: share(0.5),
  legLength: share(0.5),
  armLength: share(0.5),
  muscle: share(0.35),
});
export interface BodyShape extends RecordOf<typeof bodyRecord> {}

/**
 * body and poseAdjust are inner records rather than optional ones, so a person carries both even
 * if nobody has touched a slider.
 */
export const characterRecord = record({
  name: text("Character"),
  heightCm: number(170, 40, 260),
  build: option(buildOptions, "average"),
  body: inner(bodyRecord),
  skinHex: colour("C68B64"),
  eyeHex: colour("4B3621"),
  expression: option(expressionOptions, "neutral"),
  hair: option(hairOptions, "short"),
  hairHex: colour("3B2A20"),
  facialHair: option(facialHairOptions, "none"),
  outfit: option(outfitOptions, "casual"),
  outfitHex: colour("5B6C8F"),
  lower: option(lowerOptions, "trousers"),
  lowerHex: colour("3F3A48"),
  footwear: option(footwearOptions, "shoes"),
  footwearHex: colour("4A3426"),
  accentHex: colour("D9B26A"),
  accessories: optionSet(accessoryOptions, "belt"),
  cloakHex: colour("5E2A3A"),
  pose: option(poseOptions, "stand"),
  poseAdjust: inner(poseAdjustRecord),
  /** What the right hand holds */
  heldAssetID: optionalText,
  /** An entry of the linked writing project */
  codexEntryID: optionalText,
  ears: option(earsOptions, "round"),
  extras: optionSet(extraOptions, "horns"),
  extrasHex: colour("3A2E2A"),
  /** Place in the cycle of steps, from 0 to 1; set while a movement path carries the person */
  gaitPhase: optionalNumber(),
  /** How much the ground rises ahead of who walks, in metres a metre; only while a path moves him */
  gaitRise: optionalNumber(),
});
export interface Character extends RecordOf<typeof characterRecord> {}

export const defaultCharacter = (name = "Character"): Character => characterRecord.make({ name });

/** An animal; its height is that of the species where none is given. */
export const petRecord = record({
  name: text("Pet"),
  species: option(speciesOptions, "dog"),
  height: {
    // species must stand before height, or the lookup would find nothing and answer 0.55 for every
    // animal. A new horse gets 1.6.
    fresh: (earlier) => speciesHeight(String(earlier["species"])),
    // The number field is built anew at each reading because its default hangs on the species just
    // read: 0.28 for a cat, 0.35 for an owl. The range stays 0.05 to 6 whatever the species.
    read: (stored, reading, earlier) =>
      number(speciesHeight(String(earlier["species"])), 0.05, 6).read(stored, reading, earlier),
  },
  build: share(0.5),
  coatHex: colour("B07A48"),
  secondHex: colour("F2E6D2"),
  eyeHex: colour("3A2A1A"),
  pattern: {
    fresh: () => "belly" as const,
    // The default depends on what was stored. A text, even one the table doesn't know, is read
    // with "plain" as the default; a missing value or one that isn't text is read with "belly", as
    // for a new pet.
    read: (stored, reading, earlier) =>
      option(coatPatternOptions, typeof stored === "string" ? "plain" : "belly").read(
        stored,
        reading,
        earlier,
      ),
  },
  fluff: share(0.3),
  floppyEars: flag(false),
  pose: option(petPoseOptions, "stand"),
  gear: option(gearOptions, "none"),
  gearHex: colour("C0392B"),
  headTurn: number(0, -80, 80),
  gaitPhase: optionalNumber(),
  /** As with people */
  gaitRise: optionalNumber(),
});
export interface Pet extends RecordOf<typeof petRecord> {}

/**
 * No height is passed, so it follows the species: a wolf made here is 0.8 high.
 */
export const defaultPet = (name: string, species: Species): Pet => petRecord.make({ name, species });

/** A file that lacks a field gets the general default, not the kind's; only the height follows the kind. */
export const plantRecord = record({
  kind: option(plantOptions, "roundTree"),
  height: {
    // The cast only quiets the compiler. A kind without an entry gets the 6 metres of the leafy
    // tree.
    fresh: (earlier) => plantHeights[earlier["kind"] as PlantKind] ?? plantHeights.roundTree,
    // Needs no such fallback, as kind has by now been read through its option field. A stored pine
    // without a height is read with 8 as the default.
    read: (stored, reading, earlier) =>
      number(plantHeights[earlier["kind"] as PlantKind], 0.05, 40).read(stored, reading, earlier),
  },
  trunkThickness: share(0.5),
  trunkHex: colour("5C4330"),
  leafHex: colour("4E7A43"),
  leafHex2: colour("6E9A52"),
  fullness: share(0.6),
  spread: share(0.5),
  flowers: share(0),
  flowerHex: colour("F2A7C3"),
  autumn: share(0),
  lean: number(0, -30, 30),
  seed: whole(1),
});
export interface Plant extends RecordOf<typeof plantRecord> {}

/**
 * Only what differs from the defaults of plantRecord; kinds such as fern and bush have no entry at
 * all. In the entry for "flowers" the inner flowers is a share from 0 to 1, not the kind.
 */
const plantKinds: Partial<Record<PlantKind, Partial<Plant>>> = {
  pine: { leafHex: "35593A", leafHex2: "47764C", spread: 0.35 },
  birch: { trunkHex: "E8E4DA", leafHex: "7FA650", leafHex2: "A5C46E" },
  willow: { leafHex: "7C9A4E", leafHex2: "9DB86A", spread: 0.7 },
  palm: { trunkHex: "8C6E4E", leafHex: "4F8A3E" },
  blossom: { leafHex: "E9A7C0", leafHex2: "F6D2E0", trunkHex: "4E3A30" },
  deadTree: { trunkHex: "6B5A4E", fullness: 0 },
  flowers: { flowers: 0.9, leafHex: "4E7A43" },
  mushroom: { leafHex: "C0392B", flowerHex: "F2EEE6", trunkHex: "EDE3D0" },
  cactus: { leafHex: "4E8A5A", leafHex2: "6FA877", flowerHex: "F28AB0" },
  reeds: { leafHex: "8A9A4E", leafHex2: "B5A86A" },
};

/**
 * Spreading a missing entry adds nothing, so kinds without one work too. A pine gets its own two
 * leaf colours and a spread of 0.35, keeps the general fullness of 0.6 and takes its height of 8
 * from the kind.
 */
export const defaultPlant = (kind: PlantKind): Plant => plantRecord.make({ kind, ...plantKinds[kind] });

/**
 * Serves both the ground of the whole scene and a grass patch placed as an object, so a changed
 * default shows in both.
 */
export const grassRecord = record({
  enabled: flag(false),
  density: share(0.5),
  /** Of a blade, in metres */
  height: number(0.3, 0.03, 1.5),
  colorHex: colour("5E8A3C"),
  tipHex: colour("A9C46A"),
  flowers: share(0),
  flowerHex: colour("F2D36B"),
  radius: number(8, 1, 30),
  seed: whole(7),
});
export interface GrassSettings extends RecordOf<typeof grassRecord> {}

export const defaultGrass = (): GrassSettings => grassRecord.make();
