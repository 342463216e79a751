import { degrees, radians } from "../../../base/maths.ts";
import { isCoarse } from "../mesh/detail.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { ellipsoidMesh } from "../mesh/round-shapes.ts";
import { bentLine, sweptMesh } from "../mesh/sweep.ts";
import { add, mul, type Vector, vec3 } from "../mesh/vectors.ts";
import { addBlade, addFaceted, addLeaves, around, type Growth, tipped } from "./growth.ts";

const full = 2 * Math.PI;

/** A trunk that widens into the ground, with roots, and goes on up into the crown */
function addTrunk(
  { parts, fine, detail, o }: Growth,
  height: number,
  bend: number,
  pointed: boolean,
): Vector[] {
  const steps = 7;
  const [x, z] = [fine.range(-1, 1) * o * bend, fine.range(-1, 1) * o * bend];
  const line = Array.from({ length: steps + 1 }, (_, i) => {
    const t = i / steps;
    return vec3(x * Math.sin(t * 5), height * t ** 1.25 - (i ? 0 : 0.1 * o), z * Math.sin(t * 4));
  });
  const radii = line.map((_, i) => {
    const t = i / steps;
    return o * (1 - 0.62 * t) * (1 + 0.5 * Math.exp(-i * 1.6)) * (pointed ? 1 - 0.94 * t ** 2.5 : 1);
  });
  const trunk = sweptMesh(line, radii, isCoarse(detail) ? 6 : 9);
  addFaceted(parts.trunk, trunk, fine, 0.16);
  for (let i = 0; i < 5; i++) {
    const angle = i * 1.31 + fine.range(0, 0.5);
    const root = [
      around(angle, o * 0.8, o * 0.8),
      around(angle, o * 1.5, o * 0.2),
      around(angle, o * 2.2, -o * 0.2),
    ];
    addFaceted(parts.trunk, sweptMesh(root, [0.5 * o, 0.34 * o, 0.1 * o], 5), fine, 0.16);
  }
  return line;
}

/** Where a trunk stands at a height */
function onLine(line: readonly Vector[], y: number): Vector {
  const next = line.findIndex((point) => point.y >= y);
  if (next <= 0) return line.at(next ? -1 : 0)!;
  const [low, high] = [line[next - 1]!, line[next]!];
  const t = (y - low.y) / (high.y - low.y);
  return vec3(low.x + (high.x - low.x) * t, y, low.z + (high.z - low.z) * t);
}

export function growTree(growth: Growth): void {
  const { plant, random, fine, parts, a, o, wide, detail } = growth;
  const { kind, fullness } = plant;
  const bare = kind === "deadTree";
  const y = a * (kind === "willow" ? 0.5 : 0.55);
  const line = addTrunk(
    growth,
    bare ? 0.97 * a : y + 0.16 * a,
    kind === "birch" ? 1.4 : bare ? 2.6 : 1.1,
    bare,
  );

  const branches = bare ? 7 : 4;
  for (let j = 0; j < branches; j++) {
    const angle = (full * j) / branches + random.range(-0.3, 0.3);
    const height = y * random.range(0.6, 1);
    const length = a * random.range(0.18, 0.3) * wide;
    const turn = degrees(angle);
    const way = tipped(random.range(35, 60), turn);
    const start = onLine(line, bare ? height * 1.3 : height);
    const branch = bentLine(start, way, add(way, vec3(0, 0.5, 0)), length * (bare ? 1.25 : 1), 4);
    const thin = (thick: number) => branch.map((_, i) => thick * o * (1 - 0.2 * i) ** 1.2);
    addFaceted(parts.trunk, sweptMesh(branch, thin(0.5), 6), fine);
    if (!bare) continue;
    const twigWay = tipped(random.range(10, 40), turn + 40);
    const twigs = [
      twigWay,
      tipped(fine.range(20, 60), turn - 45),
      tipped(fine.range(5, 70), turn + fine.range(-80, 80)),
    ];
    for (const [i, each] of twigs.entries()) {
      const twig = bentLine(
        branch[2 + (i % 3)]!,
        each,
        add(each, vec3(0, 0.3, 0)),
        length * (0.62 - 0.1 * i),
        3,
      );
      addFaceted(parts.trunk, sweptMesh(twig, [0.19 * o, 0.14 * o, 0.09 * o, 0.02 * o], 5), fine);
    }
  }

  if (kind === "birch")
    for (let j = 0; j < 10; j++) {
      const height = random.range(0.1, 0.95 * y);
      const angle = random.range(0, full);
      addBarkMark(growth, line, height, angle);
    }

  if (bare) return;
  const middle = y + 0.18 * a;
  const size = 0.24 * a * wide;
  addLeaves(growth, "leaf", vec3(0, middle, 0), size * (0.9 + 0.25 * fullness));
  const clumps = 5 + Math.trunc(10 * fullness);
  for (let j = 0; j < clumps; j++) {
    const place = around(random.range(0, full), size * random.range(0.4, 0.95));
    const height = middle + random.range(-0.4 * size, 0.6 * size);
    const radius = size * random.range(0.38, 0.6) * (kind === "birch" ? 0.8 : 1);
    addLeaves(growth, j % 3 ? "leaf" : "leaf2", vec3(place.x, height, place.z), 1.3 * radius);
  }
  // Lower rims, so that the branches end among leaves and the crown is wider than high
  const rim = 5 + Math.round(4 * fullness);
  for (let j = 0; j < 2 * rim; j++) {
    const low = j % 2;
    const angle = (full * j) / (2 * rim) + fine.range(-0.2, 0.2);
    const away = size * fine.range(0.85, 1.2) * (low ? 0.8 : 1);
    const at = around(angle, away, middle - size * (low ? fine.range(0.5, 0.75) : fine.range(0, 0.35)));
    addLeaves(growth, j % 3 ? "leaf" : "leaf2", at, size * fine.range(0.42, 0.6), fine);
  }

  if (kind === "willow") addCurtain(growth, middle, size);

  const flowers = kind === "blossom" ? Math.max(0.7, plant.flowers) : plant.flowers;
  if (flowers > 0.01)
    for (let j = 0; j < Math.trunc(flowers * 40); j++) {
      const angle = random.range(0, full);
      const up = random.range(-0.3, 1.2);
      const at = around(angle, 1.2 * size * Math.cos(up), middle + size * Math.sin(up));
      parts.flower.append(
        ellipsoidMesh(vec3(0.032 * a, 0.026 * a, 0.032 * a), isCoarse(detail) ? 5 : 7),
        AffineFrame.make(at),
      );
    }
}

/** Dark slits in pale bark, laid round the trunk */
function addBarkMark(
  { parts, o, fine }: Growth,
  line: readonly Vector[],
  height: number,
  angle: number,
): void {
  const share = (height / line.at(-1)!.y) ** 0.8;
  const radius = o * (1 - 0.62 * share) * (1 + 0.5 * Math.exp(-share * 10)) * 1.02;
  const middle = onLine(line, height);
  const half = fine.range(0.35, 0.75);
  const thick = 0.1 * o * fine.range(0.7, 1.4);
  const mesh = parts.bark;
  const first = mesh.vertexCount;
  const steps = 4;
  for (let i = 0; i <= steps; i++) {
    const turn = angle + half * ((2 * i) / steps - 1);
    const tall = thick * Math.sin((Math.PI * (i + 0.25)) / (steps + 0.5));
    for (const side of [-1, 1])
      mesh.addVertex(add(middle, around(turn, radius, side * tall)), around(turn, 1));
    if (i) mesh.quad(first + i * 2 - 2, first + i * 2, first + i * 2 + 1, first + i * 2 - 1);
  }
}

/** Thin twigs full of leaves that hang down to just above the ground */
function addCurtain({ parts, fine, a, detail }: Growth, middle: number, size: number): void {
  const count = isCoarse(detail) ? 30 : 64;
  for (let j = 0; j < count; j++) {
    const angle = (full * j) / count + fine.range(-0.08, 0.08);
    const away = size * (j % 2 ? fine.range(0.95, 1.2) : fine.range(0.5, 0.95));
    const top = middle + size * (j % 2 ? fine.range(-0.1, 0.25) : fine.range(0.1, 0.5));
    const length = Math.min(top - 0.03 * a, a * fine.range(0.3, 0.58));
    const line = [0, 0.16, 0.4, 0.7, 1].map((t) =>
      around(angle, away * (1 + 0.22 * Math.sqrt(t)), top + 0.05 * size * Math.sin(t * 9) - length * t),
    );
    const leafy = sweptMesh(line, [0.008, 0.024, 0.031, 0.027, 0.009], 4, a);
    addFaceted(parts[j % 3 ? "leaf2" : "leaf"], leafy, fine, 0.25);
  }
}

export function growPine(growth: Growth): void {
  const { plant, random, fine, parts, a, o, wide, detail } = growth;
  const line = [vec3(0, -0.02 * a, 0), vec3(0, 0.03 * a, 0), vec3(0, 0.45 * a, 0), vec3(0, 0.95 * a, 0)];
  addFaceted(parts.trunk, sweptMesh(line, [1.5 * o, o, 0.7 * o, 0.15 * o], 7), fine);
  const tiers = 3 + Math.trunc(3 * plant.fullness);
  for (let j = 0; j < tiers; j++) {
    const f = j / tiers;
    const turn = random.range(0, 60);
    const place = (share: number) => {
      const g = f + share / tiers;
      const radius = 0.42 * a * wide * (1 - 0.72 * g);
      const tall = 0.3 * a * (1 - 0.25 * g);
      const role = (j % 2 === 0) === (share === 0) ? "leaf" : "leaf2";
      addFaceted(
        parts[role],
        boughs(growth, 0.34 * a + 0.66 * a * g, radius, tall, turn + share * 77),
        fine,
        0.16,
      );
    };
    place(0);
    // A thinner layer between two tiers closes the crown.
    if (!isCoarse(detail)) place(0.5);
  }
}

/** Needles that hang in points all round, as a low cone that is open below */
function boughs({ fine }: Growth, middle: number, radius: number, tall: number, turn: number): MeshBuilder {
  const mesh = new MeshBuilder();
  const points = 9;
  const top = mesh.addVertex(vec3(0, middle + tall / 2, 0), vec3(0, 1, 0));
  const under = mesh.addVertex(vec3(0, middle - 0.12 * tall, 0), vec3(0, -1, 0));
  const rims = [0.55, 1].map((share) =>
    Array.from({ length: points * 2 }, (_, i) => {
      const tip = i % 2 === 0;
      const r = radius * share * (tip ? 1.06 : 0.84) * fine.range(0.92, 1.08);
      const drop = share * share * (tip ? 1 : 0.86) + 0.06 * fine.unit();
      const at = around(radians(turn) + (i / points) * Math.PI, r, middle + tall * (0.5 - drop));
      return mesh.addVertex(at, vec3(0, 1, 0));
    }),
  ) as [number[], number[]];
  for (let i = 0; i < points * 2; i++) {
    const next = (i + 1) % (points * 2);
    mesh.tri(top, rims[0][i]!, rims[0][next]!);
    mesh.quad(rims[0][i]!, rims[1][i]!, rims[1][next]!, rims[0][next]!);
    mesh.tri(under, rims[1][next]!, rims[1][i]!);
  }
  return mesh;
}

export function growPalm(growth: Growth): void {
  const { plant, random, fine, parts, a, o, detail } = growth;
  const point = (f: number): Vector =>
    vec3(Math.sin(1.2 * f) * 0.12 * a * (1 + plant.lean / 30), 0.9 * a * f, 0);
  const rings = isCoarse(detail) ? 8 : 16;
  const line = Array.from({ length: rings * 2 + 1 }, (_, i) => point(i / (rings * 2)));
  const radii = line.map((_, i) => {
    const t = i / (rings * 2);
    return o * (0.95 - 0.38 * t + 0.5 * Math.exp(-t * 14)) * (i % 2 ? 1.1 : 0.94);
  });
  addFaceted(parts.trunk, sweptMesh([vec3(0, -0.02 * a, 0), ...line], [radii[0]!, ...radii], 9), fine, 0.1);
  const top = point(1);
  for (let i = 0; i < 9; i++) {
    const droop = random.range(15, 40);
    addFrond(growth, top, i * 40, 62 - droop, 0.44 * a, i % 2 ? 0.75 : 1);
    addFrond(growth, top, i * 40 + 20, 30 - droop * 0.6, 0.36 * a, 0.9);
  }
  for (let j = 0; j < 3; j++)
    parts.flowerCenter.append(
      ellipsoidMesh(vec3(0.05 * a, 0.055 * a, 0.05 * a), 9),
      AffineFrame.make(add(top, around(2.1 * j, 0.04 * a, -0.045 * a))),
    );
}

/** A rib that rises and falls, with narrow leaves on both sides */
function addFrond(
  { parts, detail }: Growth,
  foot: Vector,
  turn: number,
  rise: number,
  length: number,
  sag: number,
): void {
  const out = tipped(90 - rise, turn);
  const rib = bentLine(foot, out, add(mul(out, 0.5), vec3(0, -1.3 * sag, 0)), length, 7);
  parts.leaf.append(
    sweptMesh(
      rib,
      rib.map((_, i) => length * 0.014 * (1 - i / 9)),
      4,
    ),
  );
  const pairs = isCoarse(detail) ? 6 : 13;
  for (let i = 1; i <= pairs; i++) {
    const t = (i / (pairs + 0.5)) * (rib.length - 1);
    const at = rib[Math.floor(t)]!;
    const next = rib[Math.min(rib.length - 1, Math.floor(t) + 1)]!;
    const share = t % 1;
    const on = add(mul(at, 1 - share), mul(next, share));
    const size = length * 0.34 * Math.sin(Math.PI * (0.18 + (0.74 * i) / pairs));
    for (const side of [-1, 1]) {
      const way = tipped(90, turn + side * (68 - (34 * i) / pairs));
      addBlade(parts.leaf, on, vec3(way.x, -0.25, way.z), {
        length: size,
        width: length * 0.055,
        droop: 0.35,
        steps: 2,
      });
    }
  }
}
