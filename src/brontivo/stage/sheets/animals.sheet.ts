import { petPresets } from "../../model/catalogs/animals.ts";
import { newSceneObject, type Pet, petPoseOptions } from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

const standing = (pet: Pet) => newSceneObject(pet.name, "bv.pet", "pet", { pet });

/** Each animal in all its poses, turned a little to the side */
export default petPresets.map((pet) =>
  lineUp(
    `${pet.name}, a ${pet.species}`,
    petPoseOptions.map(({ value }) => standing({ ...pet, pose: value })),
    { apart: pet.height * 1.9, tall: pet.height * 1.7, turn: 50, width: 1560, height: 220 },
  ),
);
