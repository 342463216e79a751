import {
  type Character,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  defaultWalkway,
  defaultWater,
  groundColours,
  type Pet,
  speciesHeight,
  surfaceColours,
} from "../records/index.ts";
import type { PartName, Parts } from "./parts.ts";

type Rules = {
  readonly [Name in PartName]?: {
    readonly [Field in keyof Parts[Name]]?: (
      part: Parts[Name],
      value: NonNullable<Parts[Name][Field]>,
    ) => Parts[Name];
  };
};

/** Fields that take others along. A new kind begins as that kind usually is and keeps only what is named here. */
const rules: Rules = {
  character: {
    heldAssetID: (person, held) => ({
      ...person,
      heldAssetID: held || undefined,
      pose: held && person.pose === "stand" ? "holdObject" : person.pose,
    }),
  },
  pet: { species: (pet, species) => ({ ...pet, species, height: speciesHeight(species) }) },
  greenery: { kind: ({ seed }, kind) => ({ ...defaultPlant(kind), seed }) },
  structure: {
    kind: (_, kind) => defaultStructure(kind),
    surface: (built, surface) => ({ ...built, surface, mainHex: surfaceColours[surface] }),
    trimSurface: (built, trimSurface) => ({
      ...built,
      trimSurface,
      trimHex: surfaceColours[trimSurface],
    }),
  },
  terrain: {
    style: ({ seed, size, sculpt }, style) => ({ ...defaultTerrain(style), seed, size, sculpt }),
  },
  // A drawn course is the user's own work.
  water: { style: ({ width, length, path }, style) => ({ ...defaultWater(style), width, length, path }) },
  walkway: { style: ({ path }, style) => ({ ...defaultWalkway(style), path }) },
  path: { subjectID: (path, subjectID) => ({ ...path, subjectID: subjectID || undefined }) },
  light: { targetID: (light, targetID) => ({ ...light, targetID: targetID || undefined }) },
  environment: {
    ground: (around, ground) => ({ ...around, ground, groundHex: groundColours[ground] }),
    // The air clears over a metre at least.
    fogStart: (around, fogStart) => ({ ...around, fogStart, fogEnd: Math.max(around.fogEnd, fogStart + 1) }),
    fogEnd: (around, fogEnd) => ({ ...around, fogEnd, fogStart: Math.min(around.fogStart, fogEnd - 1) }),
  },
};

/** The part with one field set. "body.chest" is a field of a record inside it. */
export function withField<Name extends PartName>(
  name: Name,
  part: Parts[Name],
  field: string,
  value: unknown,
): Parts[Name] {
  const rule = (rules[name] as Readonly<Record<string, unknown>> | undefined)?.[field] as
    | ((part: Parts[Name], value: unknown) => Parts[Name])
    | undefined;
  if (rule) return rule(part, value);
  const [outer, inner] = field.split(".") as [string, string?];
  if (!inner) return { ...part, [outer]: value };
  const record = (part as unknown as Readonly<Record<string, object>>)[outer];
  return { ...part, [outer]: { ...record, [inner]: value } };
}

export function fieldOf(part: object, field: string): unknown {
  const [outer, inner] = field.split(".") as [string, string?];
  const value = (part as Readonly<Record<string, unknown>>)[outer];
  return inner ? (value as Readonly<Record<string, unknown>> | undefined)?.[inner] : value;
}

/** Another look on the same person, who keeps name, pose and the link to the writing project */
export function withCharacterLook(person: Character, look: Character): Character {
  const { name, pose, poseAdjust, codexEntryID } = person;
  return { ...look, name, pose, poseAdjust, codexEntryID };
}

export const withPetLook = ({ name, pose }: Pet, look: Pet): Pet => ({ ...look, name, pose });
