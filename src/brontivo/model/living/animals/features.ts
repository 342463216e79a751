/*
 * Sets eyes, nose and mouth on the finished shape of the coat and adds what single species have
 * besides: antlers, hooves, a mane or the parts of a dragon. The clay of the coat and the joint
 * frames must exist first, because face parts are placed where the clay's surface is found. Face
 * positions are in the head's coordinates and mostly in parts of head size, so they scale with the
 * animal. Hard parts go to `solid`, while mane and tail hair become clay of their own in `pieces`.
 */
import { AffineFrame } from "../../mesh/frame.ts";
import { ellipsoidMesh, roundedTubeMesh } from "../../mesh/round-shapes.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { add, mul, normalized, type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Pet } from "../../records/index.ts";
import { Clay, type Lump } from "../clay.ts";
import { addDragon } from "./dragon.ts";
import type { Pelt, PetRole } from "./pelt.ts";
import { footJoint, type PetDimensions, petLegs, tailEnd } from "./skeleton.ts";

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

/**
 * Species without an entry, such as the dog, get 1 by 1. `long` also decides in `addFace` where
 * the eyes sit and whether there is a smile.
 */
export function muzzleOf(species: Pet["species"]) {
  const [wide, high] = muzzles[species] ?? [1, 1];
  return { wide, high, long: ["horse", "deer", "dragon"].includes(species) };
}

/** How far the muzzle's last ball lies before the middle of the head: short ones still come out of it. */
export const muzzleReach = ({ headSize: g, snout }: PetDimensions): number =>
  Math.max(0.16 * g + snout, 0.38 * g);

export function addFace(pelt: Pelt, coat: Clay): void {
  const { pet, sizes, solid, frames } = pelt;
  const { headSize: g, snout } = sizes;
  const { species } = pet;
  const { wide, long } = muzzleOf(species);
  const head = frames.get("head")!;
  const back = head.inverse()!;
  /** Where the coat is, looking at the head along a direction of its own */
  const on = (inside: Vector, way: Vector, lift = 0): Vector => {
    // The clay is asked in the space that the joint frames lead to, and the answer is brought back
    // into the head's space. `way` points into the head, so a positive `lift` raises the point off
    // the coat and a negative one sinks it. That holds in true lengths because callers pass unit
    // directions.
    const point = coat.pointTowards(head.point(inside), head.vector(way), 1.6 * g + snout);
    return add(back.point(point), mul(way, -lift));
  };
  const front = vec3(0, 0, -1);
  const low = long ? 0.35 * snout : 0;
  // Nostrils and smile take their height from this point, so they move along when the nose does.
  const tip = on(vec3(0, -0.045 * g - low, 0), front);
  if (!long || species === "deer")
    solid.add(
      "nose",
      "head",
      ellipsoidMesh(vec3(0.18 * g * wide, 0.125 * g, 0.1 * g), 12),
      AffineFrame.make(tip),
    );
  for (const side of [1, -1]) {
    const large = ["rabbit", "cat", "deer", "horse"].includes(species) ? 1.2 : 1;
    // Long heads and rabbits carry their eyes at the sides, so the coat is looked at from there;
    // for the others it is looked at from the front.
    const way = long || species === "rabbit" ? normalized(vec3(-side, 0, -0.45)) : front;
    const inside = long
      ? vec3(0, 0.09 * g, 0.14 * g)
      : species === "rabbit"
        ? vec3(0, 0.06 * g, 0.2 * g)
        : vec3(0.2 * g * side, 0.085 * g, 0);
    const at = on(inside, way);
    const turn = vec3(-4, long || species === "rabbit" ? 64 * side : 22 * side, 0);
    const frame = AffineFrame.make(at, turn);
    // `off` is in head sizes along the axes of the turned eye, so pupil and shine keep their place
    // on it at any turn. `large` widens and heightens the parts but leaves their depth alone.
    const orb = (
      role: PetRole,
      off: Vector,
      [w, h, d]: readonly [number, number, number],
      segments: number,
    ) =>
      solid.add(
        role,
        "head",
        ellipsoidMesh(vec3(w * g * large, h * g * large, d * g), segments),
        AffineFrame.make(frame.point(mul(off, g)), turn),
      );
    orb("eye", vec3(), [0.125, 0.15, 0.07], 12);
    if (species === "cat" || species === "dragon") orb("pupil", vec3(0, 0, 0.016), [0.045, 0.125, 0.05], 10);
    orb("shine", vec3(0.022 * side, 0.034, 0.03), [0.038, 0.038, 0.022], 7);
    if (species === "horse" || species === "dragon") {
      const aslant = normalized(vec3(-side, 0, -1.1));
      // The search starts well forward in the muzzle, and the negative lift sets the nostril
      // slightly into the coat.
      const hole = on(vec3(0, tip.y + 0.05 * g, 0.4 * g + 0.4 * snout), aslant, -0.008 * g);
      solid.add(
        "nose",
        "head",
        ellipsoidMesh(vec3(0.065 * g, 0.09 * g, 0.03 * g), 8),
        AffineFrame.make(hole, vec3(0, 42 * side, 0)),
      );
    }
    // Both halves begin at x = 0, so they join in the middle. In head sizes below the nose tip,
    // the line goes from 0.1 down to about 0.13 at t = 0.7 and rises to about 0.107 at the corner
    // of the mouth.
    if (!long) {
      // Half a smile under the nose
      const line = [0, 0.35, 0.7, 1].map((t) =>
        on(
          vec3(
            0.13 * g * wide * t * side,
            tip.y - (0.1 + 0.045 * Math.sin(Math.PI * t * 0.8) - 0.02 * t) * g,
            0,
          ),
          front,
          0.002 * g,
        ),
      );
      solid.add("nose", "head", sweptMesh(line, [0.013, 0.013, 0.011, 0.004], 5, g));
    }
  }
  // These stand outside the loop over the sides because each of them lays out its own left and
  // right.
  if (species === "deer") addAntlers(pelt);
  if (species === "horse") addMane(pelt);
  if (species === "dragon") addDragon(pelt);
  if (species === "horse" || species === "deer") addHooves(pelt);
}

function addHooves({ pet, sizes, solid }: Pelt): void {
  const r = sizes.legRadius;
  // The foot joint lies this far above the sole, 1.2 leg radii. The hoof's origin is therefore
  // 0.92 radii below the joint, or 0.28 above the sole.
  const high = footJoint(sizes);
  const { species } = pet;
  for (const { name } of petLegs(pet))
    solid.add(
      "nose",
      `${name}Foot`,
      roundedTubeMesh(high * 0.8, [(species === "horse" ? 1.2 : 1.35) * r, 0.96 * r], 14),
      AffineFrame.make(vec3(0, 0.28 * r - high, 0.25 * r), vec3(), vec3(1, 1, 1.15)),
    );
}

function addAntlers({ sizes, solid }: Pelt): void {
  const g = sizes.headSize;
  for (const side of [1, -1]) {
    const at = (x: number, y: number, z: number): Vector => vec3(x * g * side, y * g, z * g);
    const beam = [at(0.15, 0.34, -0.1), at(0.32, 0.7, -0.3), at(0.6, 1.05, -0.34), at(0.74, 1.45, -0.1)];
    solid.add("horn", "head", sweptMesh(beam, [0.055, 0.048, 0.036, 0.008], 7, g));
    // Each branch starts exactly at a point of the beam, with a smaller radius than the beam has
    // there, so its blunt end stays hidden inside.
    for (const [from, to] of [
      [beam[1]!, at(0.36, 0.98, 0.12)],
      [beam[2]!, at(0.42, 1.4, -0.3)],
      [beam[2]!, at(0.92, 1.28, -0.5)],
    ] as const)
      solid.add("horn", "head", sweptMesh([from, to], [0.034 * g, 0.006 * g], 6));
  }
}

/** Locks that flow into one another, as rows of places on their way */
function hair(joint: string, locks: readonly Lock[]): Lump[] {
  // Four places give three lumps. Each lump starts where the one before ended and with the same
  // radius, which keeps a lock unbroken.
  return locks.flatMap(({ places, radii }) =>
    places.slice(1).map((to, j) => ({ joint, from: places[j]!, to, radii: [radii[j]!, radii[j + 1]!] })),
  );
}

/**
 * `radii` needs one entry for each place, since `hair` reads both by the same index.
 */
interface Lock {
  readonly places: readonly Vector[];
  readonly radii: readonly number[];
}

function addMane({ sizes, solid, frames, detail, pieces }: Pelt): void {
  const { neckLength: N, bodyRadius: R, headSize: g, tailLength: T, tailRadius: r } = sizes;
  // Thirteen locks climb from the foot of the neck at t = 0 to just past the head joint at t = 1.
  // Numbers 1, 4, 7 and 10 fall to the left, the other nine to the right.
  const mane = Array.from({ length: 13 }, (_, i): Lock => {
    const t = i / 12;
    const y = 1.04 * N * t;
    // The line of roots follows the narrowing neck: 0.8 body radii behind the joint's axis at the
    // bottom, 0.46 head sizes at the top.
    const back = -(0.8 * R * (1 - t) + 0.46 * g * t);
    // It parts, and most of it falls to the right.
    const side = i % 3 === 1 ? 0.94 : -1;
    // Alternate locks are a fifth shorter, and all shorten towards the head, which leaves the
    // lower edge ragged. The last one has 0.8 * 0.7 = 0.56 of the full length.
    const long = (i % 2 ? 1 : 0.8) * (1 - 0.3 * t);
    return {
      places: [
        vec3(-0.06 * R * side, y, back + 0.02 * R),
        vec3(0.3 * R * side, y + 0.02 * N, back),
        vec3(0.58 * R * (1 - 0.3 * t) * side, y - 0.2 * N * long, back + 0.2 * R),
        vec3(0.66 * R * (1 - 0.34 * t) * side, y - 0.46 * N * long, back + 0.3 * R),
      ],
      radii: [0.18 * R, 0.19 * R, 0.16 * R, 0.04 * R],
    };
  });
  const tail = Array.from({ length: 5 }, (_, i): Lock => {
    const end = tailEnd("horse", T);
    const aside = (i - 2) * 0.55 * r;
    // The middle lock reaches 1.12 times as far as the tail's end and the outermost 0.98, so the
    // hair ends in a rounded tuft.
    const long = 1.12 - 0.07 * Math.abs(i - 2);
    return {
      // Up from the croup, and down in a bow
      places: [
        vec3(0, -0.06 * T, 0.02 * T),
        vec3(0.4 * aside, 0.22 * T, 0.1 * T),
        vec3(aside, 0.56 * T, 0.04 * T + 0.1 * Math.abs(aside)),
        vec3(1.2 * aside, long * end.y, long * end.z),
      ],
      radii: [0.7 * r, 1.15 * r, 1.3 * r, 0.2 * r],
    };
  });
  // Hair is modelled apart from the coat, so it keeps its own role and does not melt into the
  // neck. Dividing by `detail` asks for finer steps as the detail grows.
  pieces.push(
    new Clay(hair("neck", mane), frames, 0.09 * R).piece<PetRole>("second", (0.07 * R) / detail),
    new Clay(hair("tail", tail), frames, 0.4 * r).piece<PetRole>("second", (0.32 * r) / detail),
  );
  // The forelock starts behind the top of the head and falls forward over the brow.
  const fringe = [
    vec3(0, 0.36 * g, -0.16 * g),
    vec3(0, 0.46 * g, 0.06 * g),
    vec3(0.03 * g, 0.28 * g, 0.3 * g),
    vec3(0.04 * g, 0.08 * g, 0.38 * g),
  ];
  solid.add("second", "head", sweptMesh(fringe, [0.11, 0.15, 0.11, 0.01], 8, g));
}
