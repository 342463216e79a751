import { AffineFrame } from "../../mesh/frame.ts";
import { ellipsoidMesh, roundedTubeMesh } from "../../mesh/round-shapes.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Pet } from "../../records/index.ts";
import { addDragon } from "./dragon.ts";
import type { Pelt } from "./pelt.ts";
import { footJoint, petLegs } from "./skeleton.ts";

/** Width and height of a muzzle beside those of a dog's */
const muzzles: Partial<Record<Pet["species"], readonly [wide: number, high: number]>> = {
  fox: [0.72, 0.7],
  wolf: [0.92, 0.95],
  bear: [1.15, 1.1],
  horse: [1.2, 1.3],
  deer: [0.85, 0.95],
  cat: [1, 0.8],
  rabbit: [0.95, 0.85],
  dragon: [1.25, 1.05],
};

export function muzzleOf(species: Pet["species"]) {
  const [wide, high] = muzzles[species] ?? [1, 1];
  return { wide, high, long: ["horse", "deer", "dragon"].includes(species) };
}

export function addFace(pelt: Pelt): void {
  const { pet, sizes, solid } = pelt;
  const { headSize: g, snout } = sizes;
  const { species } = pet;
  const { wide, high, long } = muzzleOf(species);
  const tip = vec3(
    0,
    -0.06 * g - (long ? 0.35 * snout : 0) + 0.03 * g * high,
    0.16 * g + snout + 0.13 * g * high,
  );
  if (species !== "dragon" && species !== "horse")
    solid.add(
      "nose",
      "head",
      ellipsoidMesh(vec3(0.17 * g * wide, 0.12 * g, 0.1 * g), 12),
      AffineFrame.make(tip),
    );
  for (const side of [1, -1]) {
    const eye = long ? vec3(0.3 * g * side, 0.1 * g, 0.22 * g) : vec3(0.215 * g * side, 0.09 * g, 0.405 * g);
    const turn = vec3(-6, (long ? 62 : 24) * side, 0);
    const size = species === "rabbit" || species === "cat" || species === "deer" ? 1.2 : 1;
    solid.add(
      "eye",
      "head",
      ellipsoidMesh(vec3(0.115 * g * size, 0.14 * g * size, 0.07 * g), 12),
      AffineFrame.make(eye, turn),
    );
    const way = AffineFrame.make(eye, turn).point(vec3(0.022 * g, 0.03 * g, 0.032 * g));
    solid.add(
      "shine",
      "head",
      ellipsoidMesh(vec3(0.036 * g, 0.036 * g, 0.02 * g), 7),
      AffineFrame.make(way, turn),
    );
    if (long)
      solid.add(
        "nose",
        "head",
        ellipsoidMesh(vec3(0.04 * g, 0.05 * g, 0.05 * g), 7),
        AffineFrame.make(vec3(0.1 * g * side * wide, tip.y - 0.02 * g, tip.z - 0.04 * g)),
      );
  }
  if (species === "deer") addAntlers(pelt);
  if (species === "horse") addMane(pelt);
  if (species === "dragon") addDragon(pelt);
  if (species === "horse" || species === "deer") addHooves(pelt);
}

function addHooves({ pet, sizes, solid }: Pelt): void {
  const r = sizes.legRadius;
  const high = footJoint(sizes);
  for (const { name } of petLegs(pet))
    solid.add(
      "nose",
      `${name}Foot`,
      roundedTubeMesh(high * 0.75, [1.35 * r, 1.02 * r], 12),
      AffineFrame.make(vec3(0, 0.28 * r - high, 0.25 * r), vec3(), vec3(1, 1, 1.15)),
    );
}

function addAntlers({ sizes, solid }: Pelt): void {
  const g = sizes.headSize;
  for (const side of [1, -1]) {
    const at = (x: number, y: number, z: number): Vector => vec3(x * g * side, y * g, z * g);
    const beam = [at(0.15, 0.34, -0.1), at(0.32, 0.7, -0.3), at(0.6, 1.05, -0.34), at(0.74, 1.45, -0.1)];
    solid.add(
      "horn",
      "head",
      sweptMesh(
        beam,
        [0.055, 0.048, 0.036, 0.008].map((r) => r * g),
        7,
      ),
    );
    for (const [from, to] of [
      [beam[1]!, at(0.36, 0.98, 0.12)],
      [beam[2]!, at(0.42, 1.4, -0.3)],
      [beam[2]!, at(0.92, 1.28, -0.5)],
    ] as const)
      solid.add("horn", "head", sweptMesh([from, to], [0.034 * g, 0.006 * g], 6));
  }
}

function addMane({ sizes, solid }: Pelt): void {
  const { neckLength: N, bodyRadius: R, headSize: g, tailLength: T, tailRadius: r } = sizes;
  const locks = 11;
  for (let i = 0; i < locks; i++) {
    const t = i / (locks - 1);
    const side = i % 2 ? 1 : -1;
    const root = vec3(0, -0.05 * N + 1.02 * N * t, -(0.56 * R * (1 - t) + 0.3 * g * t));
    const line = [
      root,
      vec3(0.16 * R * side, root.y + 0.04 * N, root.z - 0.16 * R),
      vec3(0.34 * R * side, root.y - 0.12 * N, root.z - 0.02 * R),
      vec3(0.4 * R * side, root.y - 0.27 * N, root.z + 0.1 * R),
    ];
    solid.add(
      "second",
      "neck",
      sweptMesh(
        line,
        [0.16, 0.17, 0.12, 0.02].map((w) => w * R),
        7,
      ),
    );
  }
  const fringe = [
    vec3(0, 0.36 * g, -0.16 * g),
    vec3(0, 0.46 * g, 0.06 * g),
    vec3(0.03 * g, 0.28 * g, 0.3 * g),
    vec3(0.04 * g, 0.1 * g, 0.36 * g),
  ];
  solid.add(
    "second",
    "head",
    sweptMesh(
      fringe,
      [0.09, 0.12, 0.09, 0.01].map((w) => w * g),
      7,
    ),
  );
  for (let i = 0; i < 5; i++) {
    const x = (i - 2) * 0.35 * r;
    const line = [0, 0.22, 0.6, 1].map((t) =>
      vec3(
        x * (1 + 1.2 * Math.sin(3 * t)),
        t * T * (1 - 0.05 * Math.abs(i - 2)),
        0.1 * T * Math.sin(3 * t) * (i % 2 ? 1 : -0.2),
      ),
    );
    solid.add(
      "second",
      "tail",
      sweptMesh(
        line,
        [0.8, 1.05, 0.9, 0.1].map((w) => w * r),
        8,
      ),
    );
  }
}
