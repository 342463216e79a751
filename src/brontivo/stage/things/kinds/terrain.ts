/*
 * Hands a terrain record to a new Landscape, under a key that never changes.
 */
import { Landscape } from "../land/landscape.ts";
import type { Kind } from "../thing.ts";

/** Follows its record by itself. */
export const terrainKind: Kind<"terrain"> = {
  key: () => "",
  build: (terrain, _object, _scene, workshop) => new Landscape(terrain, workshop),
};
