/*
 * Sets characters side by side in rows, so that presets, poses, hair, moods, beards and clothes
 * can be compared. Each row turns character records into scene objects with standing and leaves
 * placing, camera and light to lineUp. Most rows spread one changed option over a common
 * character, so a difference between neighbours comes from that option alone.
 */
import { characterPresets } from "../../model/catalogs/characters.ts";
import {
  type Character,
  expressionOptions,
  facialHairOptions,
  hairOptions,
  lowerOptions,
  newSceneObject,
  outfitOptions,
  poseOptions,
} from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

const standing = (character: Character) =>
  newSceneObject(character.name, "bv.character", "character", { character });

/**
 * The first preset without its held thing, which would otherwise show up in every row that is
 * built on it.
 */
const { heldAssetID: _, ...hero } = characterPresets[0]!;
/**
 * Found by name: if no preset is called that, reading its name in posing throws while the module
 * loads.
 */
const noble = characterPresets.find(({ name }) => name === "Noble")!;
/**
 * Common base for hair, moods, beards and clothes, with nothing worn on top and no expression that
 * would distract.
 */
const plain: Character = { ...hero, accessories: [], expression: "neutral" };
/**
 * Eight in the first row and all the rest in the second, so a longer list only lengthens the
 * second.
 */
const halves = [characterPresets.slice(0, 8), characterPresets.slice(8)];

/**
 * The pose set here replaces the one of the preset, and the turn goes to lineUp, which adds it to
 * the rotation of each object.
 */
const posing = (who: Character, turn: number) =>
  lineUp(
    `poses of ${who.name}, turned by ${turn}°`,
    poseOptions.map(({ value }) => standing({ ...who, pose: value })),
    { apart: 1.05, tall: 1.95, turn },
  );

/** Faces as large as in a portrait */
const heads = (name: string, people: readonly Character[], turn = 0) =>
  lineUp(
    name,
    people.map((one) => standing({ ...one, heightCm: 170, body: hero.body, pose: "stand" })),
    { apart: 0.46, tall: 1.84, from: 1.32, turn, height: 250 },
  );

/**
 * The rows of heads bring everybody to 170 cm and to one body, because their frame begins at 1.32
 * metres and ends at about 1.95: faces at other heights would slip out of it.
 */
export default [
  ...halves.flatMap((people, half) => [
    lineUp(`people ${half + 1}`, people.map(standing), { apart: 1, tall: 1.95, height: 420 }),
    lineUp(
      `people ${half + 1} from behind`,
      people.map((one) => standing({ ...one, pose: "stand" })),
      { apart: 1, tall: 1.95, height: 420, turn: 180 },
    ),
    ...[0, 60].map((turn) => heads(`heads ${half + 1}, turned by ${turn}°`, people, turn)),
  ]),
  ...[0, 60, 180].map((turn) => posing(hero, turn)),
  ...[0, 90].map((turn) => posing(noble, turn)),
  ...[0, 60, 180].map((turn) =>
    heads(
      `hair, turned by ${turn}°`,
      hairOptions.map(({ value }) => ({ ...plain, hair: value })),
      turn,
    ),
  ),
  heads("moods and beards", [
    ...expressionOptions.map(({ value }) => ({ ...plain, expression: value })),
    ...facialHairOptions.slice(1).map(({ value }) => ({ ...plain, facialHair: value })),
  ]),
  lineUp(
    "clothes",
    [
      ...outfitOptions.map(({ value }) => standing({ ...plain, outfit: value })),
      ...lowerOptions
        .slice(1)
        .map(({ value }) =>
          standing({ ...plain, outfit: "casual" as const, lower: value, footwear: "shoes" as const }),
        ),
    ],
    { apart: 0.85, tall: 1.95, height: 320 },
  ),
];
