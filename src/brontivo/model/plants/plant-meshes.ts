import { AffineFrame } from "../mesh/frame.ts";
import { vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";
import { defaultPlant, type Plant, type PlantKind, plantOptions } from "../records/index.ts";
import { type Growth, lightenTips, type PlantRole, plantRoles, startGrowth } from "./growth.ts";
import { growBush, growCactus, growFern, growMushrooms, growStems } from "./low-plants.ts";
import { growPalm, growPine, growTree } from "./trees.ts";

const kinds: Readonly<Record<PlantKind, (growth: Growth) => void>> = {
  roundTree: growTree,
  pine: growPine,
  birch: growTree,
  willow: growTree,
  palm: growPalm,
  blossom: growTree,
  deadTree: growTree,
  bush: growBush,
  hedge: growBush,
  flowers: growStems,
  grassTuft: growStems,
  fern: growFern,
  reeds: growStems,
  mushroom: growMushrooms,
  cactus: growCactus,
};

/** Where the leaves of a kind begin, as a share of its height */
const leafFoot: Partial<Record<PlantKind, number>> = {
  roundTree: 0.42,
  birch: 0.45,
  blossom: 0.42,
  pine: 0.15,
};

/** The same record and seed always give the same plant. */
export function plantMeshes(plant: Plant, detail = 1): readonly MeshPiece<PlantRole>[] {
  const growth = startGrowth(plant, detail);
  kinds[plant.kind](growth);
  const { parts, a } = growth;
  if (plant.kind !== "mushroom" && plant.kind !== "cactus")
    for (const role of ["leaf", "leaf2", "stem"] as const)
      lightenTips(parts[role], (leafFoot[plant.kind] ?? 0) * a, a);
  const leans = Math.abs(plant.lean) > 0.5 && plant.kind !== "palm";
  const frame = AffineFrame.make(vec3(), vec3(0, 0, plant.lean));
  return plantRoles
    .filter((role) => !parts[role].isEmpty)
    .map((role) => ({ role, mesh: (leans ? parts[role].transformed(frame) : parts[role]).data() }));
}

/** One of each kind */
export const plantPresets: readonly Plant[] = plantOptions.map(({ value }) => defaultPlant(value));
