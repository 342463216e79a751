import { degrees } from "../../../base/maths.ts";
import { isCoarse } from "../mesh/detail.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { latheMesh, profilePoints } from "../mesh/lathe.ts";
import { capsuleMesh, ellipsoidMesh } from "../mesh/round-shapes.ts";
import { bentLine, sweptMesh } from "../mesh/sweep.ts";
import { add, mul, normalized, type Vector, vec3 } from "../mesh/vectors.ts";
import { addBlade, addFaceted, addLeaves, around, type Growth, tipped } from "./growth.ts";

const full = 2 * Math.PI;

export function growBush(growth: Growth): void {
  const { plant, random, fine, parts, a, wide, detail } = growth;
  const clumps = 5 + Math.trunc(8 * plant.fullness);
  for (let j = 0; j < clumps; j++) {
    const angle = random.range(0, full);
    const away = random.range(0, 0.45 * a * wide);
    const at =
      plant.kind === "hedge"
        ? vec3(random.range(-a * wide, a * wide), 0, random.range(-0.2 * a, 0.2 * a))
        : around(angle, away);
    const height = a * random.range(0.3, 0.6);
    const radius = a * random.range(0.25, 0.42);
    addLeaves(growth, j % 3 ? "leaf" : "leaf2", vec3(at.x, height, at.z), radius);
  }
  const flowers = plant.flowers > 0.01 ? Math.trunc(30 * plant.flowers) : 0;
  for (let j = 0; j < flowers; j++) {
    const angle = random.range(0, full);
    const at = around(angle, 0.45 * a * wide, a * random.range(0.4, 0.85));
    parts.flower.append(
      ellipsoidMesh(vec3(0.08 * a, 0.06 * a, 0.08 * a), isCoarse(detail) ? 5 : 7),
      AffineFrame.make(at),
    );
  }
  // Leaves down to the ground
  for (let j = 0; j < 5; j++) {
    const at =
      plant.kind === "hedge"
        ? vec3((j - 2) * 0.42 * a * wide, 0.2 * a, 0)
        : around(j * 1.26, 0.24 * a * wide, 0.22 * a);
    addLeaves(growth, j % 2 ? "leaf" : "leaf2", at, 0.3 * a, fine);
  }
  // Twigs below the leaves, so that it stands on the ground.
  for (let j = 0; j < 6; j++) {
    const foot = around(j * 1.1 + fine.unit(), 0.1 * a, -0.02 * a);
    const way = tipped(fine.range(10, 40), j * 62);
    const twig = [foot, add(foot, mul(way, 0.4 * a))];
    if (plant.kind !== "hedge") addFaceted(parts.trunk, sweptMesh(twig, [0.025 * a, 0.012 * a], 5), fine);
  }
}

export function growStems(growth: Growth): void {
  const { plant, random, fine, parts, a, wide } = growth;
  const { kind, fullness } = plant;
  const tuft = kind === "grassTuft";
  const count = tuft
    ? 18 + Math.trunc(30 * fullness)
    : 12 + Math.trunc((kind === "flowers" ? 18 : 14) * fullness);
  for (let j = 0; j < count; j++) {
    const angle = random.range(0, full);
    const away = random.range(0, a * (kind === "flowers" ? 1.4 : 0.5) * wide);
    const height = a * random.range(0.6, 1);
    const tilt = random.range(-18, 18);
    const foot = around(angle, away, -0.01 * a);
    if (tuft) {
      const role = random.unit() > 0.4 ? "leaf" : "leaf2";
      const turn = random.range(0, 360);
      addGrassLeaf(growth, role, foot, turn, Math.abs(tilt) + 6 + 14 * (away / a), height);
      continue;
    }
    const lean = tipped(0.4 * tilt, degrees(angle));
    const stem = bentLine(foot, lean, add(lean, vec3(0.1 * lean.x, 0.3, 0)), height, 3);
    const top = stem.at(-1)!;
    parts.stem.append(sweptMesh(stem, [0.009 * a, 0.008 * a, 0.007 * a, 0.006 * a], 5));
    if (kind === "reeds") {
      if (j % 3 !== 2)
        parts.flowerCenter.append(
          capsuleMesh(vec3(0.035 * a, 0.16 * a, 0.035 * a), 0, 7),
          AffineFrame.make(add(top, vec3(0, -0.08 * a, 0))),
        );
      for (let leaf = 0; leaf < 2; leaf++)
        addGrassLeaf(
          growth,
          leaf ? "leaf" : "leaf2",
          foot,
          fine.range(0, 360),
          fine.range(6, 22),
          height * fine.range(0.75, 1.05),
          0.035,
        );
      continue;
    }
    if (random.unit() < Math.max(0.35, plant.flowers))
      addFlower(growth, top, a * random.range(0.14, 0.22), angle);
    else addLowLeaf(growth, add(foot, vec3(0, 0.5 * height, 0)), random.range(0, 360));
    addLowLeaf(growth, add(foot, vec3(0, 0.2 * height, 0)), fine.range(0, 360));
  }
}

function addGrassLeaf(
  { parts, a }: Growth,
  role: "leaf" | "leaf2",
  foot: Vector,
  turn: number,
  tilt: number,
  height: number,
  width = 0.05,
): void {
  const way = tipped(tilt, turn);
  const line = bentLine(foot, way, add(way, vec3(way.x * 1.2, -0.35, way.z * 1.2)), height, 4);
  const side = tipped(90, turn + 90);
  const mesh = parts[role];
  const first = mesh.vertexCount;
  const up = vec3(-way.x * 0.4, 0.7, -way.z * 0.4);
  for (const [i, point] of line.entries()) {
    const half = (width * a * (1 - (i / (line.length - 1)) ** 1.6)) / 2;
    mesh.addVertex(add(point, mul(side, -half)), add(up, mul(side, -0.5)));
    mesh.addVertex(add(point, mul(side, half)), add(up, mul(side, 0.5)));
    if (i) mesh.quad(first + i * 2 - 2, first + i * 2 - 1, first + i * 2 + 1, first + i * 2);
  }
}

function addFlower({ parts, detail }: Growth, top: Vector, size: number, angle: number): void {
  const petals = 5;
  const face = tipped(44, degrees(angle));
  for (let i = 0; i < petals; i++) {
    const turn = (i * 360) / petals + degrees(angle) + 90;
    const way = tipped(64, turn);
    addBlade(parts.flower, top, normalized(add(way, mul(face, 0.55))), {
      length: 0.9 * size,
      width: 0.66 * size,
      droop: 0.18,
      steps: isCoarse(detail) ? 2 : 3,
    });
  }
  parts.flowerCenter.append(
    ellipsoidMesh(vec3(0.42 * size, 0.26 * size, 0.42 * size), 7),
    AffineFrame.make(add(top, vec3(0, 0.05 * size, 0))),
  );
}

function addLowLeaf({ parts, a }: Growth, at: Vector, turn: number): void {
  addBlade(parts.leaf, at, tipped(58, turn), { length: 0.22 * a, width: 0.09 * a, droop: 0.35 });
}

export function growFern(growth: Growth): void {
  const { plant, random, parts, a, detail } = growth;
  const fronds = 6 + Math.trunc(6 * plant.fullness);
  for (let j = 0; j < fronds; j++) {
    const turn = (360 * j) / fronds + random.range(-10, 10);
    const out = tipped(38 + (j % 3) * 9, turn);
    const rib = bentLine(vec3(), out, add(mul(out, 0.9), vec3(0, -1.1, 0)), 1.15 * a, 8);
    const mesh = parts[j % 2 ? "leaf2" : "leaf"];
    mesh.append(
      sweptMesh(
        rib,
        rib.map((_, i) => 0.011 * a * (1 - i / 9)),
        4,
      ),
    );
    const pairs = isCoarse(detail) ? 7 : 14;
    for (let i = 1; i <= pairs; i++) {
      const t = (i / (pairs + 1)) * (rib.length - 1);
      const [low, high] = [rib[Math.floor(t)]!, rib[Math.min(rib.length - 1, Math.floor(t) + 1)]!];
      const on = add(mul(low, 1 - (t % 1)), mul(high, t % 1));
      const size = 0.27 * a * Math.sin(Math.PI * (0.2 + (0.76 * i) / pairs)) ** 0.9;
      for (const side of [-1, 1]) {
        const way = tipped(84, turn + side * (78 - (26 * i) / pairs));
        addBlade(mesh, on, way, { length: size, width: 0.062 * a, droop: 0.22, steps: 2 });
      }
    }
  }
}

export function growMushrooms(growth: Growth): void {
  const { plant, random, fine, parts, a, detail } = growth;
  const count = 2 + Math.trunc(4 * plant.fullness);
  for (let j = 0; j < count; j++) {
    const angle = random.range(0, full);
    const away = j ? random.range(0.3 * a, 0.8 * a) : 0;
    const size = j ? a * random.range(0.45, 0.8) : a;
    const foot = around(angle, away);
    const stem = latheMesh(
      profilePoints(
        [
          [0, -0.02],
          [0.16, 0],
          [0.17, 0.1],
          [0.12, 0.3],
          [0.105, 0.55],
          [0.11, 0.7],
          [0, 0.72],
        ].map(([r, y]) => [r! * size, y! * size] as const),
      ),
      10,
    );
    parts.trunk.append(stem, AffineFrame.make(foot));
    const tilt = vec3(random.range(-8, 8), 0, random.range(-8, 8));
    const cap = AffineFrame.make(add(foot, vec3(0, 0.62 * size, 0)), tilt);
    const round = isCoarse(detail) ? 10 : 18;
    const outline = [
      [0.1, 0.03],
      [0.34, -0.01],
      [0.5, -0.035],
      [0.525, 0.0],
      [0.5, 0.1],
      [0.42, 0.23],
      [0.27, 0.34],
      [0.12, 0.385],
      [0, 0.395],
    ];
    parts.leaf.append(
      latheMesh(profilePoints(outline.map(([r, y]) => [r! * size, y! * size] as const)), round),
      cap,
    );
    const gills = latheMesh(
      profilePoints(
        [
          [0.1, 0.028],
          [0.33, -0.013],
          [0.47, -0.036],
        ]
          .map(([r, y]) => [r! * size, (y! - 0.004) * size] as const)
          .reverse(),
      ),
      round,
    );
    parts.trunk.append(gills, cap);
    for (let spot = 0; spot < 5; spot++) {
      const turn = random.range(0, full);
      const up = random.range(0.4, 1.3);
      const [r, y] = [0.515 * Math.cos(up) * size, 0.395 * Math.sin(up) ** 1.1 * size];
      const wide = size * 0.1 * fine.range(0.8, 1.5);
      const lie = vec3(90 - degrees(up) - 12, degrees(turn), 0);
      parts.flower.append(
        ellipsoidMesh(vec3(wide, 0.035 * size, wide), 7),
        cap.concat(AffineFrame.make(around(turn, r * 0.97, y), lie)),
      );
    }
  }
}

export function growCactus(growth: Growth): void {
  const { plant, random, parts, a, detail } = growth;
  const ribs = isCoarse(detail) ? 7 : 10;
  const grow = (role: "leaf" | "leaf2", line: readonly Vector[], radius: number) => {
    const radii = line.map(
      (_, i) => radius * (i === line.length - 1 ? 0.25 : i === line.length - 2 ? 0.78 : i ? 1 : 0.85),
    );
    const rod = sweptMesh(line, radii, ribs * 2);
    // Every other edge lies deeper: the ribs.
    for (let i = 0; i < line.length * (ribs * 2 + 1); i++) {
      if ((i % (ribs * 2 + 1)) % 2 === 0) continue;
      const at = line[Math.floor(i / (ribs * 2 + 1))]!;
      const { array } = rod.positions;
      for (const [axis, value] of [at.x, at.y, at.z].entries())
        array[i * 3 + axis]! += (value - array[i * 3 + axis]!) * 0.2;
      rod.shades.array[i] = 0.72;
    }
    parts[role].append(rod);
  };
  const up = [-0.02, 0.04, 0.3, 0.6, 0.86, 0.95, 1].map((t) => vec3(0, t * a, 0));
  grow("leaf", up, 0.11 * a);
  for (const side of plant.fullness > 0.2 ? [1, -1] : [1]) {
    const height = a * random.range(0.35, 0.55);
    const arm = [
      [0.04, 0],
      [0.17, 0.005],
      [0.245, 0.035],
      [0.28, 0.11],
      [0.28, 0.22],
      [0.28, 0.28],
      [0.28, 0.32],
    ].map(([x, y]) => vec3(x! * a * side, height + y! * a, 0));
    grow("leaf2", arm, 0.07 * a);
  }
  if (plant.flowers > 0.01)
    for (let i = 0; i < 6; i++)
      addBlade(parts.flower, vec3(0, 0.99 * a, 0), tipped(48, i * 60), {
        length: 0.09 * a,
        width: 0.055 * a,
        droop: 0.1,
      });
}
