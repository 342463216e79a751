import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { ellipsoidMesh } from "../mesh/round-shapes.ts";
import { type Vector, vec3 } from "../mesh/vectors.ts";
import { SplitMix64 } from "../random/split-mix.ts";
import type { GrassSettings } from "../records/index.ts";

/** The lower and the upper part of all blades, and the heads of the flowers among them */
export interface GrassBlades {
  readonly base: MeshBuilder;
  readonly tip: MeshBuilder;
  readonly flowers: MeshBuilder;
}

const noBlades = (): GrassBlades => ({
  base: new MeshBuilder(),
  tip: new MeshBuilder(),
  flowers: new MeshBuilder(),
});

export function grassBlade(
  { base, tip, flowers: heads }: GrassBlades,
  at: Vector,
  bladeHeight: number,
  flowers: number,
  random: SplitMix64,
): void {
  const height = bladeHeight * random.range(0.55, 1.15);
  const half = (bladeHeight * random.range(0.05, 0.09)) / 2;
  const facing = random.range(0, 2 * Math.PI);
  const bend = random.range(-0.25, 0.25) * height;
  const [sin, cos] = [Math.sin(facing), Math.cos(facing)];
  // Blades are lit like the ground that they stand on, and are seen from both sides.
  const [nx, ny, nz] = [0.06 * sin, 0.996, 0.06 * cos];
  const point = (mesh: MeshBuilder, side: number, up: number, over: number, shade: number): number => {
    mesh.shade = shade;
    const x = at.x + side * half * cos + over * bend * sin;
    const z = at.z - side * half * sin + over * bend * cos;
    return mesh.addRaw(x, at.y + up * height, z, nx, ny, nz, (side + 1) / 2, up);
  };
  base.quad(
    point(base, -1, 0, 0, 0.62),
    point(base, 1, 0, 0, 0.62),
    point(base, 0.7, 0.55, 0.3, 1.05),
    point(base, -0.7, 0.55, 0.3, 1.05),
  );
  tip.tri(point(tip, -0.7, 0.55, 0.3, 0.86), point(tip, 0.7, 0.55, 0.3, 0.86), point(tip, 0, 1, 1, 1.1));
  if (flowers <= 0 || random.unit() >= 0.08 * flowers) return;
  const head = vec3(at.x + bend * sin, at.y + height + 0.04 * bladeHeight, at.z + bend * cos);
  heads.append(
    ellipsoidMesh(vec3(0.2 * bladeHeight, 0.13 * bladeHeight, 0.2 * bladeHeight), 6),
    AffineFrame.make(head),
  );
}

/** A round patch about the origin, with no more blades than the budget */
export function scatterGrass(
  { seed, radius, density, height, flowers }: GrassSettings,
  budget: number,
): GrassBlades {
  const random = new SplitMix64(seed);
  const blades = noBlades();
  const total = Math.trunc(Math.PI * radius ** 2 * density * 60);
  const count = Math.min(Math.max(0, budget), total);
  for (let i = 0; i < count; i++) {
    const away = radius * Math.sqrt(random.unit());
    const angle = random.range(0, 2 * Math.PI);
    grassBlade(blades, vec3(Math.sin(angle) * away, 0, Math.cos(angle) * away), height, flowers, random);
  }
  return blades;
}

/** `place` draws a spot and gives it, or nothing where no grass grows. */
export function scatterGrassOnTerrain(
  count: number,
  bladeHeight: number,
  flowers: number,
  seed: number,
  place: (random: SplitMix64) => Vector | undefined,
): GrassBlades {
  const random = new SplitMix64(seed);
  const blades = noBlades();
  for (let tries = 0, placed = 0; placed < count && tries < 3 * count; tries++) {
    const at = place(random);
    if (!at) continue;
    grassBlade(blades, at, bladeHeight, flowers, random);
    placed++;
  }
  return blades;
}
