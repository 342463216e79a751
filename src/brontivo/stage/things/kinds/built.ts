import { structurePieces } from "../../../model/build-kit/structure-pieces.ts";
import { walkwayPieces } from "../../../model/build-kit/walkways.ts";
import { structureSurface, walkwaySurface } from "../../surface/choose.ts";
import { piecesOf } from "../pieces.ts";
import { solidThing } from "../solid.ts";
import type { Kind } from "../thing.ts";

export const structureKind: Kind<"structure"> = {
  key: (structure) => JSON.stringify(structure),
  build(structure, _object, _scene, workshop) {
    const { segmentScale, physical } = workshop.quality;
    const key = `structure ${JSON.stringify(structure)} ${segmentScale} ${physical}`;
    return solidThing(workshop, key, () =>
      piecesOf("structure", structure, segmentScale, () => structurePieces(structure, segmentScale)).map(
        ({ role, mesh }) => ({ mesh, surface: structureSurface(structure, role, physical) }),
      ),
    );
  },
};

export const walkwayKind: Kind<"walkway"> = {
  key: (walkway) => JSON.stringify(walkway),
  build(walkway, _object, _scene, workshop) {
    const { segmentScale, physical } = workshop.quality;
    const key = `walkway ${JSON.stringify(walkway)} ${segmentScale} ${physical}`;
    const make = () =>
      piecesOf("walkway", walkway, segmentScale, () => walkwayPieces(walkway, segmentScale)).map(
        ({ role, mesh }) => ({ mesh, surface: walkwaySurface(walkway, role, physical) }),
      );
    return solidThing(workshop, key, make, walkway.style === "planks");
  },
};
