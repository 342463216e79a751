/*
 * Turns structure and walkway records into things by pairing each mesh piece with a surface chosen
 * for its role. The record's JSON is both the kind's key and part of the name given to solidThing,
 * so a change in any field that JSON keeps gives a new key. Pieces are made in a callback that
 * takes the level of detail.
 */
import { structurePieces } from "../../../model/build-kit/structure-pieces.ts";
import { walkwayPieces } from "../../../model/build-kit/walkways.ts";
import { structureSurface, walkwaySurface } from "../../surface/choose.ts";
import { piecesOf } from "../pieces.ts";
import { solidThing } from "../solid.ts";
import type { Kind } from "../thing.ts";

export const structureKind: Kind<"structure"> = {
  key: (structure) => JSON.stringify(structure),
  build(structure, _object, _scene, workshop) {
    const { physical } = workshop.quality;
    return solidThing(workshop, `structure ${JSON.stringify(structure)}`, (detail) =>
      piecesOf("structure", structure, detail, () => structurePieces(structure, detail)).map(
        ({ role, mesh }) => ({ mesh, surface: structureSurface(structure, role, physical) }),
      ),
    );
  },
};

export const walkwayKind: Kind<"walkway"> = {
  key: (walkway) => JSON.stringify(walkway),
  build(walkway, _object, _scene, workshop) {
    const { physical } = workshop.quality;
    const make = (detail: number) =>
      piecesOf("walkway", walkway, detail, () => walkwayPieces(walkway, detail)).map(({ role, mesh }) => ({
        mesh,
        surface: walkwaySurface(walkway, role, physical),
      }));
    // Only walkways in the planks style pass true here.
    return solidThing(workshop, `walkway ${JSON.stringify(walkway)}`, make, walkway.style === "planks");
  },
};
