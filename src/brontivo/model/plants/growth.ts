import { lumpMesh } from "../mesh/ball.ts";
import { isCoarse } from "../mesh/detail.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { cross, mul, normalized, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import { GradientNoise } from "../random/gradient-noise.ts";
import { SplitMix64 } from "../random/split-mix.ts";
import type { Plant } from "../records/index.ts";

export const plantRoles = ["trunk", "leaf", "leaf2", "flower", "flowerCenter", "stem", "bark"] as const;
export type PlantRole = (typeof plantRoles)[number];

/** What every kind of plant grows with */
export interface Growth {
  readonly plant: Plant;
  /** Stored plants hang on the order in which it is asked. */
  readonly random: SplitMix64;
  /** For details that no stored plant hangs on */
  readonly fine: SplitMix64;
  readonly noise: GradientNoise;
  readonly detail: number;
  readonly parts: Readonly<Record<PlantRole, MeshBuilder>>;
  /** Height, and radius of the trunk */
  readonly a: number;
  readonly o: number;
  /** How far it spreads, 0.4 to 1.2 */
  readonly wide: number;
}

export function startGrowth(plant: Plant, detail: number): Growth {
  const seed = (Math.imul(plant.seed, 7919) + plant.kind.length) | 0;
  return {
    plant,
    random: new SplitMix64(seed),
    fine: new SplitMix64(seed + 1),
    noise: new GradientNoise(plant.seed),
    detail,
    parts: Object.fromEntries(plantRoles.map((role) => [role, new MeshBuilder()])) as Growth["parts"],
    a: plant.height,
    o: plant.height * (0.025 + 0.035 * plant.trunkThickness) * (plant.kind === "birch" ? 0.46 : 0.78),
    wide: 0.4 + 0.8 * plant.spread,
  };
}

/** A direction from the vertical: tipped over, then turned about it. Degrees */
export const tipped = (over: number, turn: number): Vector =>
  AffineFrame.make(vec3(), vec3(over, turn, 0)).vector(vec3(0, 1, 0));

export const around = (angle: number, away: number, y = 0): Vector =>
  vec3(Math.sin(angle) * away, y, Math.cos(angle) * away);

/** Adds triangles that each show their own face, a breath lighter or darker than the next. */
export function addFaceted(to: MeshBuilder, shape: MeshBuilder, fine: SplitMix64, vary = 0.14): void {
  const { shade } = to;
  const corners = shape.indices.view();
  for (let i = 0; i < corners.length; i += 3) {
    const [a, b, c] = [corners[i]!, corners[i + 1]!, corners[i + 2]!].map((index) =>
      shape.position(index),
    ) as [Vector, Vector, Vector];
    const normal = normalized(cross(sub(b, a), sub(c, a)));
    to.shade = shade * (1 + vary * (fine.unit() - 0.5));
    const first = to.vertexCount;
    for (const point of [a, b, c]) to.addVertex(point, normal);
    to.tri(first, first + 1, first + 2);
  }
  to.shade = shade;
}

/** A heap of leaves, uneven like a cloud; dark below and light above */
export function addLeaves(
  growth: Growth,
  role: PlantRole,
  at: Vector,
  radius: number,
  random = growth.random,
): void {
  const { fine, noise, detail, parts } = growth;
  const flat = random.range(0.7, 0.95);
  const frame = AffineFrame.make(at, vec3(random.range(-20, 20), random.range(0, 360), 0));
  const own = fine.range(0, 60);
  const shape = lumpMesh(isCoarse(detail) ? 1 : 2, (n) => {
    const broad = noise.noise(1.7 * n.x + own, 1.7 * n.y + 0.9 * n.z);
    const small = noise.noise(3.4 * n.z + own, 3.4 * n.x - 2.1 * n.y);
    const r = radius * (1 + 0.26 * broad + 0.2 * small);
    return vec3(n.x * r, n.y * r * flat, n.z * r);
  }).transformed(frame);
  addFaceted(parts[role], shape, fine, 0.2);
}

/** A leaf or petal: a blade from its foot along `way`, bent down at the tip, seen from both sides */
export function addBlade(
  to: MeshBuilder,
  foot: Vector,
  way: Vector,
  {
    length,
    width,
    droop = 0.2,
    steps = 3,
  }: { length: number; width: number; droop?: number; steps?: number },
): void {
  const flat = normalized(cross(way, vec3(0, 1, 0)));
  const side = flat.x || flat.z ? flat : vec3(1, 0, 0);
  const up = normalized(cross(side, way));
  const first = to.vertexCount;
  for (let step = 0; step <= steps; step++) {
    const t = step / steps;
    const half = (width / 2) * Math.sin(Math.PI * Math.min(0.97, 0.16 + 0.84 * t)) ** 0.8;
    const down = droop * length * t * t;
    const middle = vec3(
      foot.x + way.x * length * t,
      foot.y + way.y * length * t - down,
      foot.z + way.z * length * t,
    );
    const off = mul(side, half);
    const fold = -0.3 * half;
    to.addVertex(vec3(middle.x - off.x, middle.y + fold, middle.z - off.z), sub(up, mul(side, 0.4)));
    to.addVertex(middle, up);
    to.addVertex(
      vec3(middle.x + off.x, middle.y + fold, middle.z + off.z),
      vec3(up.x + side.x * 0.4, up.y, up.z + side.z * 0.4),
    );
    if (!step) continue;
    const row = first + step * 3;
    to.quad(row - 3, row - 2, row + 1, row);
    to.quad(row - 2, row - 1, row + 2, row + 1);
  }
}

/** Plants are dark at the foot and light at the tips, within the heights that they take up. */
export function lightenTips(mesh: MeshBuilder, low: number, high: number, dark = 0.7, light = 1.18): void {
  for (let i = 0; i < mesh.vertexCount; i++) {
    const t = Math.min(1, Math.max(0, (mesh.positions.array[i * 3 + 1]! - low) / (high - low || 1)));
    mesh.shades.array[i]! *= dark + (light - dark) * t;
  }
}
