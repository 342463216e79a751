/*
 * Turns a plant record into a solid thing, with a surface for each piece by its role; the record's
 * JSON is the key, so any edit that shows there changes it.
 */
import { plantMeshes } from "../../../model/plants/plant-meshes.ts";
import { plantSurface } from "../../surface/choose.ts";
import { piecesOf } from "../pieces.ts";
import { solidThing } from "../solid.ts";
import type { Kind } from "../thing.ts";

export const plantKind: Kind<"greenery"> = {
  key: (plant) => JSON.stringify(plant),
  build: (plant, _object, _scene, workshop) =>
    solidThing(workshop, `plant ${JSON.stringify(plant)}`, (detail) =>
      piecesOf("plant", plant, detail, () => plantMeshes(plant, detail)).map(({ role, mesh }) => ({
        mesh,
        surface: plantSurface(plant, role),
      })),
    ),
};
