import type { MeshPiece } from "../../mesh-piece.ts";
import { type Character, defaultPoseAdjust } from "../../records/index.ts";
import { Gathering } from "../made-of.ts";
import { bodyProportions } from "../proportions.ts";
import { characterJointTransforms, characterSkeleton } from "../skeleton.ts";
import { cloakJoints } from "./drape.ts";
import { addChest, addFeet, addHands, addLegs } from "./dress.ts";
import { addHead } from "./head.ts";
import type { PersonRole, Tailor } from "./tailor.ts";
import { addWear } from "./wear.ts";

/** Arms and legs a little apart, so that cloth flows out of the trunk and limbs don't grow together */
export const builtPose = (character: Character): Character => {
  const { gaitPhase: _, ...still } = character;
  const poseAdjust = {
    ...defaultPoseAdjust(),
    leftArmOut: 11,
    rightArmOut: 11,
    leftLegOut: 3,
    rightLegOut: 3,
  };
  return { ...still, pose: "stand", poseAdjust };
};

/** The joints that the pieces hang on: those of the body, and those of the cloak */
export function dressedSkeleton(character: Character) {
  const joints = characterSkeleton(character);
  const hasCloak = character.accessories.includes("cloak");
  return hasCloak ? [...joints, ...cloakJoints(joints, character.heightCm / 100)] : joints;
}

/** All that can be seen of a person; it doesn't hang on the pose. */
export function characterPieces(character: Character, detail = 1): readonly MeshPiece<PersonRole>[] {
  const worn = new Set<string>([...character.accessories, ...character.extras]);
  const tailor: Tailor = {
    character,
    body: bodyProportions(character),
    frames: characterJointTransforms(builtPose(character)),
    detail,
    solid: new Gathering(),
    pieces: [],
    has: (thing) => worn.has(thing),
  };
  const chest = addChest(tailor);
  addLegs(tailor);
  addHands(tailor);
  addFeet(tailor);
  addHead(tailor);
  addWear({ ...tailor, chest });
  return [...tailor.pieces, ...tailor.solid.pieces()];
}
