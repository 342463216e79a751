/*
 * Picks colour and finish for the parts of people, pets, plants, structures and walkways. For
 * living things a role is looked up in a table whose entry reads the record and returns a pair,
 * which is spread into colourSurface; an unknown role takes a fallback colour instead of failing.
 * Structures and walkways can also build a scene material with a pattern, which goes to
 * materialSurface together with the physical flag. Nothing is kept between calls.
 */
import { lerp } from "../../../base/maths.ts";
import type {
  Character,
  Pet,
  Plant,
  Structure,
  SurfacePattern,
  Walkway,
  WalkwayStyle,
} from "../../model/records/index.ts";
import { blushHex, hexDisplayValues, hexFromDisplayValues, lipHex, shadeHex } from "./colours.ts";
import {
  colourSurface,
  type Finish,
  materialSurface,
  type PlainSurface,
  plainSceneMaterial,
  type Surface,
} from "./surface.ts";

const metalColours = new Set(["5E6268", "C9A24C", "C9CED6", "4E5258"]);
const clothColours = new Set(["7B4B6A", "6B2230", "8E3B46", "E8E1D4", "F4EFE6"]);
const glassColour = "BFD8E6";

/** What a part of a model is made of, told by its name and colour */
export function partFinish(name: string, colorHex: string): Finish {
  const part = name.toLowerCase();
  // The colour sets hold capitals without a number sign, so "c9a24c" is found in them and
  // "#c9a24c" is not.
  const colour = colorHex.toUpperCase();
  // The first match wins, so a "glass orb" glows, while a "crystal frame" goes on to the later
  // tests. Parts of words count too: "spring" contains "ring".
  if (/flame|gem|crystal|orb|glow/.test(part) && !part.includes("frame")) return "glow";
  if (/glass|window pane/.test(part) || colour === glassColour) return "glass";
  // Metal and cloth need a fitting name and a listed colour: a handle in C9A24C is metal, one in
  // 5A3E2A ends as default.
  if (/hoop|ring|chain|blade|guard|pommel|handle|lock|knob|crest|boss|rim|cap/.test(part))
    if (metalColours.has(colour)) return "metal";
  if (/blanket|cushion|cloth|banner|rug|pillow|mattress|sofa|back|arm/.test(part))
    if (clothColours.has(colour)) return "cloth";
  return "default";
}

type Choice<Of> = (of: Of) => readonly [colour: string, finish?: Finish];

const personRoles: Readonly<Record<string, Choice<Character>>> = {
  skin: ({ skinHex }) => [skinHex, "skin"],
  lips: ({ skinHex }) => [lipHex(skinHex), "skin"],
  blush: ({ skinHex }) => [blushHex(skinHex), "skin"],
  // The factor 0.3 darkens the blush tone: skin F6D7C3 gives F28776 as blush and 492823 here.
  mouth: ({ skinHex }) => [blushHex(skinHex, 0.3), "skin"],
  hair: ({ hairHex }) => [hairHex, "hair"],
  eyeWhite: () => ["F6F2EA", "eye"],
  iris: ({ eyeHex }) => [eyeHex, "eye"],
  pupil: () => ["1E1714", "eye"],
  top: ({ outfitHex, outfit }) => [outfitHex, outfit === "armor" ? "metal" : "cloth"],
  topTrim: ({ accentHex }) => [accentHex, "cloth"],
  lower: ({ lowerHex }) => [lowerHex, "cloth"],
  footwear: ({ footwearHex }) => [footwearHex],
  accent: ({ accentHex }) => [accentHex, "cloth"],
  cloak: ({ cloakHex }) => [cloakHex, "cloth"],
  // Armor lends its own colour to the metal parts, so they match the top; with other outfits they
  // keep one fixed colour.
  metal: ({ outfitHex, outfit }) => [outfit === "armor" ? outfitHex : "C9A24C", "metal"],
  leather: () => ["5A3E2A"],
  glass: () => [glassColour, "glass"],
  extra: ({ extrasHex }) => [extrasHex],
  glow: () => ["FFE7A0", "glow"],
};

export const personSurface = (character: Character, role: string): PlainSurface =>
  colourSurface(...(personRoles[role] ?? personRoles["skin"]!)(character));

const petRoles: Readonly<Record<string, Choice<Pet>>> = {
  coat: ({ coatHex }) => [coatHex, "cloth"],
  second: ({ secondHex }) => [secondHex, "cloth"],
  eye: ({ eyeHex }) => [eyeHex, "eye"],
  shine: () => ["FFFFFF", "eye"],
  pupil: () => ["1A1512", "eye"],
  nose: () => ["2A1D16"],
  gear: ({ gearHex }) => [gearHex],
  horn: () => ["E8DCC2"],
  membrane: ({ coatHex }) => [shadeHex(coatHex, 0.8)],
};

/**
 * An unknown role takes the coat colour but names no finish, unlike the coat role itself, which is
 * cloth.
 */
export const petSurface = (pet: Pet, role: string): PlainSurface =>
  colourSurface(...(petRoles[role] ?? ((of: Pet) => [of.coatHex] as const))(pet));

/** Leaves turn towards orange; green ones stay exactly as they are. */
function autumnHex(hex: string, autumn: number): string {
  // Returning early matters, since shadeHex below encodes once more even with factor 1: at autumn
  // 0 a leaf of 808080 would otherwise become BCBCBC.
  if (autumn <= 0.01) return hex;
  const orange = [0.86, 0.46, 0.16];
  const turned = hexDisplayValues(hex).map((value, index) => lerp(value, orange[index]!, autumn));
  return shadeHex(hexFromDisplayValues(turned), 1);
}

const plantRoles: Readonly<Record<string, Choice<Plant>>> = {
  trunk: ({ trunkHex }) => [trunkHex],
  leaf: ({ leafHex, autumn }) => [autumnHex(leafHex, autumn), "cloth"],
  leaf2: ({ leafHex2, autumn }) => [autumnHex(leafHex2, autumn), "cloth"],
  flower: ({ flowerHex }) => [flowerHex, "cloth"],
  flowerCenter: () => ["F2D36B"],
  // Reads the leaf colour without autumn, so stems keep their tone while the leaves turn.
  stem: ({ leafHex }) => [shadeHex(leafHex, 0.8)],
  bark: () => ["3A342F"],
};

export const plantSurface = (plant: Plant, role: string): PlainSurface =>
  colourSurface(...(plantRoles[role] ?? ((of: Plant) => [of.leafHex] as const))(plant));

const surfacePatterns: Partial<Record<Structure["surface"], SurfacePattern>> = {
  oldStone: "stone",
  mossyStone: "stone",
  sandstone: "grain",
  marble: "marble",
  brick: "brick",
  darkStone: "stone",
  wood: "wood",
};

/**
 * The plain material is spread first, so the fields after it win. A surface without an entry in
 * surfacePatterns, such as gold, is plain.
 */
function buildKitMaterial(surface: Structure["surface"], hex: string) {
  const polished = surface === "gold" || surface === "iron";
  return {
    ...plainSceneMaterial(`surface ${surface}`, hex),
    pattern: surfacePatterns[surface] ?? "plain",
    patternHex: shadeHex(hex, surface === "marble" ? 0.78 : 0.72),
    smoothness: surface === "marble" ? 0.85 : polished ? 0.7 : 0.2,
    metallic: polished ? 1 : 0,
    moss: surface === "mossyStone" ? 0.5 : 0,
  };
}

export function structureSurface(structure: Structure, role: string, physical: boolean): Surface {
  if (role === "accent") return colourSurface("2A2522");
  // Every role besides accent and main takes the trim, which ruin leaves untouched.
  if (role !== "main")
    return materialSurface(buildKitMaterial(structure.trimSurface, structure.trimHex), physical);
  const material = buildKitMaterial(structure.surface, structure.mainHex);
  // Ruin of 0.5 gives wear 0.3 and dirt 0.2; up to 0.2 the material stays the same whatever the
  // ruin.
  const { ruin } = structure;
  return materialSurface(
    ruin > 0.2 ? { ...material, wear: 0.6 * ruin, dirt: 0.4 * ruin } : material,
    physical,
  );
}

const walkwayPatterns: Readonly<Record<WalkwayStyle, SurfacePattern>> = {
  pavement: "tiles",
  cobbles: "stone",
  flagstones: "stone",
  gravel: "grain",
  dirt: "grain",
  planks: "wood",
};

export function walkwaySurface(walkway: Walkway, role: string, physical: boolean): Surface {
  if (role !== "main") return colourSurface(walkway.edgeHex);
  const { style, mainHex } = walkway;
  const material = {
    ...plainSceneMaterial(`walk ${style}`, mainHex),
    pattern: walkwayPatterns[style],
    patternHex: shadeHex(mainHex, 0.75),
    smoothness: 0.15,
  };
  return materialSurface(material, physical);
}
