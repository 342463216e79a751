import { vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";
import type { Structure, StructureKind } from "../records/index.ts";
import { buildBridge } from "./bridges.ts";
import { addColumn } from "./columns.ts";
import { buildArch, buildColonnade } from "./openings.ts";
import { buildBoulder, buildCliff, buildPebbles, buildRock } from "./rocks.ts";
import { type BuiltRole, Site } from "./site.ts";
import { buildSpiralStairs, buildStairs } from "./stairs.ts";
import { buildTower } from "./towers.ts";
import { buildWall } from "./walls.ts";

const builders: Readonly<Record<StructureKind, (site: Site, structure: Structure) => void>> = {
  column: (site, { height, radius, columnStyle, ruin }) =>
    addColumn(site, { at: vec3(), height, radius, style: columnStyle, ruin }),
  arch: buildArch,
  colonnade: buildColonnade,
  stairs: buildStairs,
  spiralStairs: buildSpiralStairs,
  wall: buildWall,
  tower: buildTower,
  bridge: buildBridge,
  rock: buildRock,
  boulder: buildBoulder,
  pebbles: buildPebbles,
  cliff: buildCliff,
};

/**
 * A piece of the build kit, standing on the ground: equal records give equal meshes. Below 1, `detail` leaves out
 * rounded edges, and below a half single stones as well.
 */
export function structurePieces(structure: Structure, detail = 1): MeshPiece<BuiltRole>[] {
  const site = new Site((Math.imul(structure.seed, 31) + 7) | 0, detail);
  builders[structure.kind](site, structure);
  return site.pieces(1.2, 0.8);
}
