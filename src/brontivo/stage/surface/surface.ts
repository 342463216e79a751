import type { SceneMaterial, SurfacePattern } from "../../model/records/index.ts";
import { materialRecord } from "../../model/records/index.ts";

/** How something looks that one colour and four numbers describe; most things do with it, and share one material. */
export interface PlainSurface {
  readonly colour: string;
  /** 0 mirrors, 1 is chalk */
  readonly roughness: number;
  readonly metal: number;
  /** Light of its own, in its colour */
  readonly glow: number;
  /** Light that cloth, hair and skin catch at their edges */
  readonly velvet: number;
  readonly opacity: number;
}

/** A surface with a pattern, weather or light of another colour */
export interface RichSurface extends PlainSurface {
  readonly pattern: SurfacePattern | "cobbles";
  readonly secondColour: string;
  readonly patternScale: number;
  readonly glowColour: string;
  readonly coat: number;
  readonly wear: number;
  readonly dirt: number;
  readonly moss: number;
  readonly frost: number;
  readonly scorch: number;
  readonly veins: number;
  readonly veinColour: string;
}

export type Surface = PlainSurface | RichSurface;

/** As new: no weather and no magic has been at it. */
export const unworn = { wear: 0, dirt: 0, moss: 0, frost: 0, scorch: 0, veins: 0 } as const;

export const isRich = (surface: Surface): surface is RichSurface => "pattern" in surface;

export type Finish = "default" | "glow" | "glass" | "metal" | "eye" | "skin" | "cloth" | "hair";

const finishes: Readonly<Record<Finish, Omit<PlainSurface, "colour">>> = {
  default: { roughness: 0.62, metal: 0, glow: 0, velvet: 0, opacity: 1 },
  glow: { roughness: 0.4, metal: 0, glow: 0.9, velvet: 0, opacity: 1 },
  glass: { roughness: 0.05, metal: 0, glow: 0, velvet: 0, opacity: 0.4 },
  metal: { roughness: 0.32, metal: 0.9, glow: 0, velvet: 0, opacity: 1 },
  eye: { roughness: 0.12, metal: 0, glow: 0, velvet: 0, opacity: 1 },
  skin: { roughness: 0.55, metal: 0, glow: 0, velvet: 0.35, opacity: 1 },
  cloth: { roughness: 0.85, metal: 0, glow: 0, velvet: 0.6, opacity: 1 },
  hair: { roughness: 0.45, metal: 0, glow: 0, velvet: 0.8, opacity: 1 },
};

export const colourSurface = (colour: string, finish: Finish = "default"): PlainSurface => ({
  colour,
  ...finishes[finish],
});

/** A material by its name and colour alone */
export const plainSceneMaterial = (name: string, colorHex: string): SceneMaterial =>
  materialRecord.make({ id: name, name, colorHex });

export function materialSurface(material: SceneMaterial, physical: boolean): Surface {
  const { pattern, glow, shine, wear, dirt, moss, frost, scorch, magicVeins, transparency } = material;
  const plain: PlainSurface = {
    colour: material.colorHex,
    roughness: 1 - 0.92 * material.smoothness,
    metal: material.metallic,
    glow: 0,
    velvet: 0,
    opacity: transparency > 0.01 ? 1 - 0.9 * transparency : 1,
  };
  const weathered = wear + dirt + moss + frost + scorch + magicVeins > 0.01;
  const coat = physical && shine > 0.4 ? shine : 0;
  if (pattern === "plain" && glow <= 0 && !weathered && !coat) return plain;
  const rich: RichSurface = {
    ...plain,
    pattern,
    secondColour: material.patternHex,
    patternScale: material.patternScale,
    glow: 2.5 * glow,
    glowColour: material.glowHex,
    coat,
    ...unworn,
    veinColour: material.veinHex,
  };
  return weathered ? { ...rich, wear, dirt, moss, frost, scorch, veins: magicVeins } : rich;
}
