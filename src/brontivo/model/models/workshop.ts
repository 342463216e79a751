import { type Vector, vec3 } from "../mesh/vectors.ts";
import { type Category, type ModelPart, modelRecord, nameToUuid, type SceneModel } from "../records/index.ts";

import type { EditMesh } from "./edit-mesh.ts";

/** Colours that the models share, so that they belong together */
export const lightWood = "8A5A3B";
export const darkWood = "5B3A26";
export const stone = "8E8A84";
export const plaster = "D9CFC0";
export const iron = "5E6268";
export const gold = "C9A24C";
export const plum = "7B4B6A";
export const leafGreen = "4E7A43";
export const bark = "5C4330";
export const paleGlass = "BFD8E6";

export type Triple = readonly [x: number, y: number, z: number];

export interface PartOptions {
  readonly hex?: string;
  readonly round?: number;
  readonly taper?: number;
  /** Degrees */
  readonly rot?: Triple;
  readonly segments?: number;
  /** A shape of its own, in metres, that stands in for the named one */
  readonly mesh?: EditMesh;
}

const isTriple = (option: unknown): option is Triple => Array.isArray(option);

/** Ids are made of these texts and stored scenes may hold them: whole numbers end in ".0". */
const numberText = (value: number): string =>
  Number.isInteger(value) ? `${value === 0 ? 0 : value}.0` : `${value}`;

const vectorOf = ([x, y, z]: Triple): Vector => vec3(x, y, z);

/** To a tenth of a millimetre: what a sine leaves behind it may differ between machines. */
const rounded = (triple: Triple): Triple => {
  const [x, y, z] = triple.map((value) => Math.round(value * 1e4) / 1e4) as [number, number, number];
  return [x, y, z];
};

/** A text among the options is a colour, three numbers are a rotation; later ones win. */
export function starterPart(
  name: string,
  shape: ModelPart["shape"],
  givenSize: Triple,
  givenPosition: Triple,
  ...options: readonly (string | Triple | PartOptions)[]
): ModelPart {
  const [size, position] = [rounded(givenSize), rounded(givenPosition)];
  const chosen: PartOptions = Object.assign(
    {},
    ...options.map((option) =>
      typeof option === "string" ? { hex: option } : isTriple(option) ? { rot: option } : option,
    ),
  );
  const seed = [name, shape, position.map(numberText).join(), size.map(numberText).join()].join("|");
  return {
    id: nameToUuid(seed),
    name,
    shape,
    size: vectorOf(size),
    transform: {
      position: vectorOf(position),
      rotation: vectorOf(chosen.rot ?? [0, 0, 0]),
      scale: vec3(1, 1, 1),
    },
    roundness: chosen.round ?? 0,
    taper: chosen.taper ?? 0,
    segments: chosen.segments ?? 24,
    colorHex: chosen.hex ?? "B9A58C",
    hidden: false,
    locked: false,
    ...(chosen.mesh && { editMesh: chosen.mesh }),
    modifiers: [],
  };
}

const madeAt = "2026-08-29T10:40:00Z";

export function starterModel(
  key: string,
  name: string,
  category: Category,
  ...rest:
    | readonly [parts: readonly ModelPart[]]
    | readonly [tags: readonly string[], parts: readonly ModelPart[]]
): SceneModel {
  const [tags, parts] = rest.length === 2 ? rest : [[], rest[0]];
  return modelRecord.make({
    id: nameToUuid(`model|${key}`),
    assetID: `bv.starter.${key}`,
    name,
    category,
    parts,
    materials: [],
    tags,
    createdAt: madeAt,
    updatedAt: madeAt,
  });
}

/** The same for the left and the right side */
export const both = <Part>(make: (side: -1 | 1, letter: "L" | "R") => Part): [Part, Part] => [
  make(-1, "L"),
  make(1, "R"),
];

export const times = <Part>(count: number, make: (index: number) => Part): Part[] =>
  Array.from({ length: count }, (_, index) => make(index));
