/*
 * Turns a terrain's grass settings and its height field into one thing of grass, or null where
 * there is next to none. Seeded random spots are tried on the field and turned down by height and
 * slope, and what is left becomes parts that throw no shadow.
 */
import type { HeightField } from "../../../model/land/height-field.ts";
import { type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { scatterGrassOnTerrain } from "../../../model/plants/grass.ts";
import type { SplitMix64 } from "../../../model/random/split-mix.ts";
import type { Terrain } from "../../../model/records/index.ts";
import { shadeHex } from "../../surface/colours.ts";
import { grassParts } from "../kinds/grass.ts";
import { solidThing } from "../solid.ts";
import type { Thing, Workshop } from "../thing.ts";

let meadows = 0;

/** Grass where the land is neither steep nor sandy nor under snow */
export function growLandGrass(field: HeightField, terrain: Terrain, workshop: Workshop): Thing | null {
  const { grass, grassHeight, grassFlowers, grassHex, seed, size, height, snowLine, sandLine } = terrain;
  if (grass <= 0.01) return null;
  const count = Math.round(workshop.quality.grassBudget * grass);
  // Both bounds are shares of the land's height: with a snow line of 0.8 grass ends at 0.76.
  const [lowest, highest] = [sandLine + 0.02, Math.min(0.98, snowLine - 0.04)];
  const place = (random: SplitMix64): Vector | undefined => {
    const [u, v] = [random.unit(), random.unit()];
    const y = field.sample(u, v);
    // The floor of 0.5 keeps flat land from a division by zero: at height 0.2, a y of 0.1 is a
    // share of 0.2.
    const share = y / Math.max(0.5, height);
    // For a normal of length 1, a y of 0.82 is a slope of about 35 degrees.
    if (share < lowest || share > highest || field.normalUV(u, v).y < 0.82) return undefined;
    return vec3((u - 0.5) * size, y, (v - 0.5) * size);
  };
  const grow = () =>
    scatterGrassOnTerrain(count, grassHeight, grassFlowers, seed + 9, place, size * size * grass);
  const hexes = [grassHex, shadeHex(grassHex, 1.35), "F2D36B"] as const;
  // Each field is another one: nothing can be shared.
  return solidThing(workshop, `meadow ${meadows++}`, () => grassParts(grow(), ...hexes), false);
}
