/*
 * Draws rows of eight figures that differ only in the phase of their gait, first walking and then
 * running, for two people and four animals. All are turned by 90 degrees to be seen from the side.
 * Spacing and frame of the animals follow their height, so small and large ones fill the picture
 * alike.
 */
import { petPresets } from "../../model/catalogs/animals.ts";
import { characterPresets } from "../../model/catalogs/characters.ts";
import { newSceneObject } from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

/**
 * The phases 0, 0.125 and so on up to 0.875; 1 itself is not among them.
 */
const moments = Array.from({ length: 8 }, (_, i) => i / 8);
/**
 * People and animals are looked up by name, so renaming a preset makes the rows below throw while
 * the module loads.
 */
const walkers = ["Hero", "Noble"].map((name) => characterPresets.find((one) => one.name === name)!);
const animals = ["Biscuit", "Starlight", "Robin", "Clover"].map(
  (name) => petPresets.find((one) => one.name === name)!,
);

/** Eight moments of walking and running, from the side */
export default (["walk", "run"] as const).flatMap((pose) => [
  ...walkers.map((character) =>
    lineUp(
      `${character.name}, ${pose}`,
      moments.map((gaitPhase) =>
        newSceneObject("", "bv.character", "character", { character: { ...character, pose, gaitPhase } }),
      ),
      { apart: 1.35, tall: 1.95, turn: 90, height: 300 },
    ),
  ),
  ...animals.map((pet) =>
    lineUp(
      `${pet.name}, ${pose}`,
      moments.map((gaitPhase) => newSceneObject("", "bv.pet", "pet", { pet: { ...pet, pose, gaitPhase } })),
      { apart: pet.height * 1.9, tall: pet.height * 1.4, turn: 90, height: 200 },
    ),
  ),
]);
