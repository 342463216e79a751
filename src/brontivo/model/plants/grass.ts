import { clamp } from "../../../base/maths.ts";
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

/** What stands where a blade was drawn */
interface Tuft {
  /** Times the usual width */
  readonly wide: number;
  readonly leaves: number;
}

const oneBlade: Tuft = { wide: 1, leaves: 1 };

export function grassBlade(
  { base, tip, flowers: heads }: GrassBlades,
  at: Vector,
  bladeHeight: number,
  flowers: number,
  random: SplitMix64,
  { wide, leaves }: Tuft = oneBlade,
): void {
  const height = bladeHeight * random.range(0.55, 1.15);
  const half = (bladeHeight * wide * random.range(0.05, 0.09)) / 2;
  const facing = random.range(0, 2 * Math.PI);
  const bend = random.range(-0.25, 0.25) * height;
  for (let leaf = 0; leaf < leaves; leaf++) {
    const angle = facing + 2.2 * leaf;
    const [sin, cos] = [Math.sin(angle), Math.cos(angle)];
    const tall = height * (1 - 0.18 * leaf);
    // The others stand about the first and lean away from it.
    const away = leaf && 0.55 * bladeHeight;
    const lean = leaf ? Math.abs(bend) + 0.15 * height : bend;
    // Blades are lit like the ground that they stand on, and are seen from both sides.
    const [nx, ny, nz] = [0.06 * sin, 0.996, 0.06 * cos];
    const point = (mesh: MeshBuilder, side: number, up: number, over: number, shade: number): number => {
      mesh.shade = shade;
      const x = at.x + side * half * cos + (away + over * lean) * sin;
      const z = at.z - side * half * sin + (away + over * lean) * cos;
      return mesh.addRaw(x, at.y + up * tall, z, nx, ny, nz, (side + 1) / 2, up);
    };
    base.quad(
      point(base, -1, 0, 0, 0.62),
      point(base, 1, 0, 0, 0.62),
      point(base, 0.7, 0.55, 0.3, 1.05),
      point(base, -0.7, 0.55, 0.3, 1.05),
    );
    tip.tri(point(tip, -0.7, 0.55, 0.3, 0.86), point(tip, 0.7, 0.55, 0.3, 0.86), point(tip, 0, 1, 1, 1.1));
  }
  if (flowers <= 0 || random.unit() >= 0.08 * flowers) return;
  const head = vec3(
    at.x + bend * Math.sin(facing),
    at.y + height + 0.04 * bladeHeight,
    at.z + bend * Math.cos(facing),
  );
  heads.append(
    ellipsoidMesh(vec3(0.2 * bladeHeight, 0.13 * bladeHeight, 0.2 * bladeHeight), 6),
    AffineFrame.make(head),
  );
}

/** Blades on a square metre of the thickest grass */
const thickest = 60;

/** As many leaves as even slow machines draw */
const fewLeaves = 9000;

/** Where only some of the blades can be drawn, each stands for a tuft and covers more ground. */
function tuftOf(wanted: number, drawn: number): Tuft {
  const share = wanted / Math.max(1, drawn);
  const leaves = clamp(Math.floor(Math.min(share, fewLeaves / Math.max(1, drawn))), 1, 3);
  return { leaves, wide: clamp(Math.sqrt(share / leaves), 1, 2.4) };
}

/** A round patch about the origin, with no more blades than the budget */
export function scatterGrass(
  { seed, radius, density, height, flowers }: GrassSettings,
  budget: number,
): GrassBlades {
  const random = new SplitMix64(seed);
  const blades = noBlades();
  const total = Math.trunc(Math.PI * radius ** 2 * density * thickest);
  const count = Math.min(Math.max(0, budget), total);
  const tuft = tuftOf(total, count);
  for (let i = 0; i < count; i++) {
    const away = radius * Math.sqrt(random.unit());
    const angle = random.range(0, 2 * Math.PI);
    grassBlade(
      blades,
      vec3(Math.sin(angle) * away, 0, Math.cos(angle) * away),
      height,
      flowers,
      random,
      tuft,
    );
  }
  return blades;
}

/** `place` draws a spot and gives it, or nothing where no grass grows; `area` is that of all of it, in square metres. */
export function scatterGrassOnTerrain(
  count: number,
  bladeHeight: number,
  flowers: number,
  seed: number,
  place: (random: SplitMix64) => Vector | undefined,
  area = 0,
): GrassBlades {
  const random = new SplitMix64(seed);
  const blades = noBlades();
  const tuft = tuftOf(area * thickest, count);
  for (let tries = 0, placed = 0; placed < count && tries < 3 * count; tries++) {
    const at = place(random);
    if (!at) continue;
    grassBlade(blades, at, bladeHeight, flowers, random, tuft);
    placed++;
  }
  return blades;
}
