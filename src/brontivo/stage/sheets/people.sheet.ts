import { characterPresets } from "../../model/catalogs/characters.ts";
import { type Character, newSceneObject, poseOptions } from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

const standing = (character: Character) =>
  newSceneObject(character.name, "bv.character", "character", { character });

const { heldAssetID: _, ...hero } = characterPresets[0]!;
const halves = [characterPresets.slice(0, 8), characterPresets.slice(8)];

export default [
  ...halves.flatMap((people, half) => [
    lineUp(`people ${half + 1}`, people.map(standing), { apart: 1, tall: 1.95, height: 420 }),
    lineUp(
      `people ${half + 1} from behind`,
      people.map((one) => standing({ ...one, pose: "stand" })),
      {
        apart: 1,
        tall: 1.95,
        height: 420,
        turn: 180,
      },
    ),
  ]),
  ...[0, 60, 180].map((turn) =>
    lineUp(
      `poses, turned by ${turn}°`,
      poseOptions.map(({ value }) => standing({ ...hero, pose: value })),
      { apart: 1.05, tall: 1.95, turn },
    ),
  ),
];
