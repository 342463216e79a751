import { type GrassBlades, scatterGrass } from "../../../model/plants/grass.ts";
import { colourSurface } from "../../surface/surface.ts";
import type { Part } from "../shape.ts";
import { solidThing } from "../solid.ts";
import type { Kind } from "../thing.ts";

/** Blades, their tips and the flowers among them */
export const grassParts = (
  { base, tip, flowers }: GrassBlades,
  ...hexes: readonly [base: string, tip: string, flowers: string]
): Part[] =>
  [base, tip, flowers].map((mesh, index) => ({
    mesh: mesh.data(),
    surface: { ...colourSurface(hexes[index]!), roughness: 0.9 },
  }));

export const grassKind: Kind<"grassPatch"> = {
  key: (patch) => JSON.stringify(patch),
  build(patch, _object, _scene, workshop) {
    const budget = workshop.quality.grassBudget;
    const make = () => grassParts(scatterGrass(patch, budget), patch.colorHex, patch.tipHex, patch.flowerHex);
    return solidThing(workshop, `grass ${budget} ${JSON.stringify(patch)}`, make, false);
  },
};
