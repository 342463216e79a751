import type { NumberRow, Row } from "../../../../../pickers/rows/row.ts";
import { starterModels } from "../../../../model/catalogs/models.ts";
import {
  buildOptions,
  earsOptions,
  expressionOptions,
  facialHairOptions,
  footwearOptions,
  hairOptions,
  lowerOptions,
  outfitOptions,
} from "../../../../model/records/index.ts";
import { angle, choice, colour, palette, share } from "./table.ts";

const skin = palette(
  ...["F6D7C3", "F1CBB0", "E2B89A", "D9A57E", "C68B64"],
  ...["B07A55", "8D5A3B", "6B4228", "4A2E1C", "35211A"],
);
const hair = palette(
  ...["1F1A17", "3B2A20", "5A3A24", "8C4A2F", "B7773C", "D8B26E"],
  ...["E8DCC2", "CFCBC3", "5B3A8A", "2F6B8F", "B23A48"],
);
export const outfitPalette = palette(
  ...["3F5E7A", "5B6C8F", "2E3F66", "6B2230", "7A2E55", "3B2F6B"],
  ...["3F6B3A", "5E4E3A", "D97A4A", "E8D29A", "2E2B33", "F2EEE6"],
);

export const bodyRows: readonly Row[] = [
  { label: "Height", field: "heightCm", min: 40, max: 260, step: 1, unit: " cm", reset: 170 },
  choice("Build", "build", buildOptions, { wide: false }),
  share("Shoulders", "body.shoulders", 0.5),
  share("Chest", "body.chest", 0.5),
  share("Waist", "body.waist", 0.5),
  share("Hips", "body.hips", 0.5),
  share("Head", "body.headSize", 0.5),
  share("Legs", "body.legLength", 0.5),
  share("Arms", "body.armLength", 0.5),
  share("Muscle", "body.muscle", 0.35),
];

export const faceRows: readonly Row[] = [
  colour("Skin", "skinHex", skin),
  colour("Eyes", "eyeHex"),
  choice("Expression", "expression", expressionOptions),
  choice("Ears", "ears", earsOptions, { inSight: true }),
];

export const hairRows: readonly Row[] = [
  choice("Style", "hair", hairOptions),
  colour("Colour", "hairHex", hair),
  choice("Facial hair", "facialHair", facialHairOptions),
];

export const clothesRows: readonly Row[] = [
  choice("Top", "outfit", outfitOptions),
  colour("Top colour", "outfitHex", outfitPalette),
  choice("Lower", "lower", lowerOptions),
  colour("Lower colour", "lowerHex", outfitPalette),
  choice("Footwear", "footwear", footwearOptions),
  colour("Shoes", "footwearHex"),
  colour("Trim", "accentHex"),
];

const props = starterModels
  .filter(({ category }) => category === "prop")
  .map(({ assetID, name }) => ({ value: assetID, label: name }))
  .sort((one, other) => one.label.localeCompare(other.label));

export const cloakRow = colour("Cloak", "cloakHex", outfitPalette);
export const holdingRow = choice("Holding", "heldAssetID", [{ value: "", label: "Nothing" }, ...props]);

export const stanceRows: readonly Row[] = [
  angle("Head turn", "poseAdjust.headTurn", -80, 80),
  angle("Head tilt", "poseAdjust.headTilt", -45, 50),
  angle("Torso twist", "poseAdjust.torsoTwist", -60, 60),
  angle("Lean", "poseAdjust.lean", -40, 60),
  angle("Side lean", "poseAdjust.sideLean", -30, 30),
  share("Crouch", "poseAdjust.crouch", 0),
];

const limbs = ["arm raise", "arm out", "arm across", "elbow", "leg raise", "leg out", "knee"] as const;

/** "Left arm raise" is `leftArmRaise`. */
const limbRow = (side: "left" | "right", limb: string): NumberRow => {
  const field = limb.replace(/(^| )(.)/g, (_, _gap, first: string) => first.toUpperCase());
  const label = `${side === "left" ? "Left" : "Right"} ${limb}`;
  return angle(label, `poseAdjust.${side}${field}`, -150, 150);
};

/** Left and right side by side */
export const limbRows: readonly Row[] = limbs.flatMap((limb) => [
  limbRow("left", limb),
  limbRow("right", limb),
]);
