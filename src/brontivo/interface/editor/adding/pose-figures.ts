import {
  defaultCharacter,
  defaultPet,
  newSceneObject,
  type PetPose,
  type Pose,
  petPoseOptions,
  poseOptions,
  type SceneObject,
  type Species,
  speciesOptions,
} from "../../../model/records/index.ts";
import type { LibraryItem } from "./catalogue.ts";

const wood = { light: "D9B98C", dark: "B08A5E" };

/** The wooden figure that shows poses */
function figure(pose: Pose): SceneObject {
  const character = {
    ...defaultCharacter("Figure"),
    ...{ skinHex: wood.light, outfitHex: wood.light, lowerHex: wood.light, footwearHex: wood.dark },
    ...{ accentHex: wood.dark, eyeHex: wood.dark, hairHex: wood.dark },
    hair: "none",
    outfit: "shirt",
    footwear: "bare",
    accessories: [],
    pose,
  } as const;
  return newSceneObject("Figure", "bv.character", "character", { character });
}

function animal(species: Species, pose: PetPose): SceneObject {
  const pet = {
    ...defaultPet("Figure", species),
    ...{ coatHex: wood.light, secondHex: wood.light, eyeHex: wood.dark },
    pattern: "plain",
    pose,
  } as const;
  return newSceneObject("Figure", `bv.pet.${species}`, "pet", { pet });
}

const item = (key: string, name: string, make: () => SceneObject): LibraryItem => ({
  key: `pose:${key}`,
  name,
  group: "Characters",
  whole: true,
  make,
});

/** People's poses, in the order of their options */
export const personPoses: readonly LibraryItem[] = poseOptions.map(({ value, label }) =>
  item(value, label, () => figure(value)),
);

export const animalPoses = (species: Species): readonly LibraryItem[] =>
  petPoseOptions.map(({ value, label }) => item(`${species}:${value}`, label, () => animal(species, value)));

export const allPoses = (): readonly LibraryItem[] => [
  ...personPoses,
  ...speciesOptions.flatMap(({ value }) => animalPoses(value)),
];
