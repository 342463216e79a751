/*
 * Lines up the animal presets on contact sheets for comparison by eye. The first sheets show them
 * together, scaled to one height and seen at two angles; after these, each animal gets a sheet of
 * its own with one figure for every pose option.
 */
import { petPresets } from "../../model/catalogs/animals.ts";
import { newSceneObject, type Pet, petPoseOptions } from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

const standing = (pet: Pet) => newSceneObject(pet.name, "bv.pet", "pet", { pet });

/** All of them as if they were equally large */
const family = (name: string, pets: readonly Pet[], turn: number) =>
  lineUp(
    name,
    pets.map((pet) => {
      const object = standing(pet);
      // An animal 0.25 high is scaled by 4, so each comes out 1 high and one spacing suits them
      // all.
      const size = 1 / pet.height;
      return { ...object, transform: { ...object.transform, scale: { x: size, y: size, z: size } } };
    }),
    { apart: 1.5, tall: 1.75, turn, height: 330 },
  );

/** Each animal in all its poses, turned a little to the side */
export default [
  ...[30, 90].flatMap((turn) => [
    family(`together 1, turned by ${turn}°`, petPresets.slice(0, 7), turn),
    family(`together 2, turned by ${turn}°`, petPresets.slice(7), turn),
  ]),
  ...petPresets.map((pet) =>
    lineUp(
      `${pet.name}, a ${pet.species}`,
      petPoseOptions.map(({ value }) => standing({ ...pet, pose: value })),
      { apart: pet.height * 1.9, tall: pet.height * 1.7, turn: 50, width: 1560, height: 220 },
    ),
  ),
];
