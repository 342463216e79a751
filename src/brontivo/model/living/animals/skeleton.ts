import { clamp, degrees, radians } from "../../../../base/maths.ts";
import { type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Pet, PetPose, Species } from "../../records/index.ts";
import { petStride } from "../strides.ts";
import { footAt, type Gait, reachWithTwo, slopeOf, uphill } from "../two-bones.ts";

/** Lengths and radii of an animal in metres */
export interface PetDimensions {
  readonly bodyLength: number;
  readonly bodyRadius: number;
  readonly legLength: number;
  readonly legRadius: number;
  readonly neckLength: number;
  readonly headSize: number;
  readonly snout: number;
  readonly tailLength: number;
  readonly tailRadius: number;
}

/** As parts of the height; the build changes the radii of body and legs, but not of a bird's legs. */
const shares: Readonly<Record<Species, readonly number[]>> = {
  dog: [1.05, 0.23, 0.58, 0.06, 0.28, 0.34, 0.2, 0.5, 0.045],
  cat: [1.3, 0.24, 0.62, 0.055, 0.22, 0.4, 0.08, 1.05, 0.04],
  horse: [1.05, 0.22, 0.6, 0.045, 0.46, 0.26, 0.26, 0.55, 0.05],
  fox: [1.25, 0.22, 0.6, 0.05, 0.24, 0.36, 0.22, 0.9, 0.12],
  wolf: [1.15, 0.24, 0.6, 0.06, 0.28, 0.33, 0.24, 0.6, 0.08],
  rabbit: [1.2, 0.38, 0.4, 0.08, 0.1, 0.55, 0.08, 0.14, 0.12],
  bear: [1.2, 0.34, 0.48, 0.11, 0.2, 0.36, 0.14, 0.1, 0.06],
  deer: [0.95, 0.2, 0.66, 0.035, 0.36, 0.26, 0.16, 0.12, 0.05],
  bird: [1.1, 0.4, 0.3, 0.025, 0.08, 0.42, 0.16, 0.6, 0.12],
  owl: [0.7, 0.42, 0.12, 0.03, 0.02, 0.55, 0.08, 0.25, 0.1],
  dragon: [1.4, 0.24, 0.5, 0.08, 0.55, 0.28, 0.26, 1.6, 0.1],
};

export const isBirdSpecies = (species: string): boolean => species === "bird" || species === "owl";

export function petDimensions({ species, height, build }: Pet): PetDimensions {
  const of = shares[species].map((share) => share * height) as [number, ...number[]];
  const wide = 0.8 + 0.4 * build;
  return {
    bodyLength: of[0],
    bodyRadius: of[1]! * wide,
    legLength: of[2]!,
    legRadius: of[3]! * (isBirdSpecies(species) ? 1 : wide),
    neckLength: of[4]!,
    headSize: of[5]!,
    snout: of[6]!,
    tailLength: of[7]!,
    tailRadius: of[8]!,
  };
}

export interface PetLeg {
  readonly name: string;
  /** 1 at the left, -1 at the right */
  readonly side: 1 | -1;
  /** In front of the middle of the body, in metres */
  readonly along: number;
}

export function petLegs(pet: Pet): readonly PetLeg[] {
  if (isBirdSpecies(pet.species))
    return [
      { name: "legL", side: 1, along: 0 },
      { name: "legR", side: -1, along: 0 },
    ];
  const along = (0.62 * petDimensions(pet).bodyLength) / 2;
  return [
    { name: "frontL", side: 1, along },
    { name: "frontR", side: -1, along },
    { name: "backL", side: 1, along: -along },
    { name: "backR", side: -1, along: -along },
  ];
}

export interface PetJoint {
  readonly name: string;
  readonly parent?: string;
  readonly offset: Vector;
  /** Degrees: about z first, then x, then y */
  readonly rotation: Vector;
}

/** Metres from the last joint of a leg down to the ground that it stands on */
export const soleDepth = ({ bodyRadius, legLength }: PetDimensions): number =>
  0.5 * legLength + 0.2 * bodyRadius;

interface Stance {
  /** Height and pitch of the body */
  y: number;
  pitch: number;
  neck: number;
  tail: number;
  wings: 0 | 1;
  /** Turns of each leg: of its root, of its knee, and of its foot in the scene */
  legs: readonly { readonly root: number; readonly knee: number; readonly foot: number }[];
}

/** The joints of an animal in its pose; parents come before their children. It faces +z, its left is +x. */
export function petSkeleton(pet: Pet): { readonly joints: readonly PetJoint[]; readonly wingSpread: 0 | 1 } {
  const sizes = petDimensions(pet);
  const { bodyLength, bodyRadius: R, legLength: L, neckLength } = sizes;
  const half = bodyLength / 2;
  const owl = pet.species === "owl";
  const bird = isBirdSpecies(pet.species);
  const { y, pitch, neck, tail, wings, legs } = stanceOf(pet, sizes);
  const joints: PetJoint[] = [
    { name: "root", offset: vec3(), rotation: vec3() },
    { name: "body", parent: "root", offset: vec3(0, y), rotation: vec3(pitch) },
    {
      name: "neck",
      parent: "body",
      offset: owl ? vec3(0, 0.9 * R, 0.05 * R) : vec3(0, 0.35 * R, 0.82 * half),
      rotation: vec3(neck),
    },
    {
      name: "head",
      parent: "neck",
      offset: vec3(0, neckLength),
      rotation: vec3(-(neck + pitch) + (bird ? 0 : 6), pet.headTurn),
    },
    {
      name: "tail",
      parent: "body",
      offset: vec3(0, 0.3 * R, -0.92 * half),
      rotation: vec3(offTheGround(tail, pitch, y, { sizes, species: pet.species })),
    },
  ];
  for (const [index, { name, side, along }] of petLegs(pet).entries()) {
    const { root, knee, foot } = legs[index]!;
    joints.push(
      { name, parent: "body", offset: vec3(side * 0.55 * R, -0.35 * R, along), rotation: vec3(root) },
      { name: `${name}Knee`, parent: name, offset: vec3(0, -0.5 * L), rotation: vec3(knee) },
      {
        name: `${name}Foot`,
        parent: `${name}Knee`,
        offset: vec3(0, footJoint(sizes) - soleDepth(sizes)),
        rotation: vec3(foot - root - knee - pitch),
      },
    );
  }
  return { joints, wingSpread: wings };
}

/** Height of the last joint of a leg above the sole */
export const footJoint = ({ legRadius }: PetDimensions): number => 1.2 * legRadius;

function stanceOf(pet: Pet, sizes: PetDimensions): Stance {
  const { bodyLength, bodyRadius: R, legLength: L, legRadius } = sizes;
  const half = bodyLength / 2;
  const { species, pose } = pet;
  const bird = isBirdSpecies(species);
  const longNecked = ["horse", "deer", "dragon"].includes(species);
  const allowance = 0.8 * legRadius;
  /** How far the root of a leg lies above the middle of the body */
  const drop = (front: boolean, pitch: number): number =>
    -0.35 * R * Math.cos(radians(pitch)) - (front ? 1 : -1) * 0.62 * half * Math.sin(radians(pitch));
  const legs = (front: readonly [number, number, number], back = front) =>
    [front, front, back, back].map(([root, knee, foot]) => ({ root, knee, foot }));
  const stand: Stance = {
    y: L + 0.55 * R,
    pitch: 0,
    neck: longNecked ? 32 : 14,
    tail: -135,
    wings: 0,
    legs: legs([0, 0, 0]),
  };

  if (bird) {
    const owl = species === "owl";
    const flies = pose === "fly";
    const y = flies ? 2.5 * L + R : stand.y;
    const calm = { ...stand, y, neck: flies ? 8 : 0, tail: flies ? -96 : owl ? -165 : -112 };
    if (flies) return { ...calm, wings: 1, legs: legs([55, 40, 60]) };
    const pitch = birdPitch[pose]?.[owl ? 1 : 0] ?? 0;
    if (pose === "walk" || pose === "run")
      return walking(pet, sizes, { ...calm, pitch, tail: calm.tail - 0.5 * pitch });
    return pose in birdPitch ? perched(sizes, { ...calm, pitch }, birdHeight[pose]?.[owl ? 1 : 0]) : calm;
  }
  switch (pose) {
    case "sit": {
      const pitch = -32;
      const y = L + allowance - drop(true, pitch);
      const height = y + drop(false, pitch);
      const share = clamp((height - allowance) / Math.max(0.001, 0.5 * L), 0.05, 0.98);
      const open = degrees(Math.acos(share));
      return {
        ...stand,
        y,
        pitch,
        neck: (longNecked ? 30 : 16) - pitch,
        tail: -75,
        legs: legs([-pitch, 0, 0], [-(open + pitch), 95 + open, 0]),
      };
    }
    case "lie":
      return { ...stand, y: 0.95 * R, neck: 22, tail: -170, legs: legs([-88, -10, -90], [80, 10, 90]) };
    case "rear": {
      const pitch = -48;
      const y = L * Math.cos(radians(10)) + allowance - drop(false, pitch);
      return { ...stand, y, pitch, neck: 10 - pitch, legs: legs([-70, 98, 40], [38, 0, 0]) };
    }
    case "walk":
    case "run": {
      const runs = pose === "run";
      const neck = runs ? (longNecked ? 45 : 30) : longNecked ? 34 : 18;
      return walking(pet, sizes, { ...stand, neck, tail: runs ? -110 : -125 });
    }
    case "fly":
      return {
        ...stand,
        y: L * (species === "dragon" ? 2.5 : 1.2) + R,
        neck: 55,
        tail: -96,
        wings: 1,
        legs: legs([40, 20, 80], [60, 0, 90]),
      };
    default:
      return stand;
  }
}

/** Degrees by which birds and owls lean forwards */
const birdPitch: Partial<Record<PetPose, readonly [bird: number, owl: number]>> = {
  sit: [-14, 6],
  lie: [6, 62],
  walk: [4, 12],
  run: [16, 34],
  rear: [-26, -24],
};
/** From the ground to the middle of the body, as parts of its radius; else they stand on straight legs. */
const birdHeight: Partial<Record<PetPose, readonly [bird: number, owl: number]>> = {
  sit: [0.86, 0.72],
  lie: [0.74, 0.74],
};

/** A bird on its feet, however low it sits: the legs fold under it. */
function perched(sizes: PetDimensions, stance: Stance, height?: number): Stance {
  const { legLength: L, bodyRadius: R } = sizes;
  const ankle = footJoint(sizes);
  const down = 0.35 * R * Math.cos(radians(stance.pitch));
  const y = height === undefined ? soleDepth(sizes) + 0.5 * L + down : height * R;
  const to = { y: ankle - Math.max(ankle, y - down), z: 0 };
  const { root, bend } = reachWithTwo(0.5 * L, soleDepth(sizes) - ankle, to, false);
  const leg = { root: root - stance.pitch, knee: bend, foot: 0 };
  return { ...stance, y, legs: [leg, leg] };
}

/**
 * Diagonal legs step together; each foot stays where it stepped until it is lifted. On a slope four legs carry the body
 * along with it, and birds stay upright.
 */
function walking(pet: Pet, sizes: PetDimensions, stand: Stance): Stance {
  const { legLength: L, bodyRadius: R, legRadius } = sizes;
  const bird = isBirdSpecies(pet.species);
  const runs = pet.pose === "run";
  const phase = pet.gaitPhase ?? 0.25;
  const [upper, lower] = [0.5 * L, soleDepth(sizes) - footJoint(sizes)];
  // Small animals take several steps where the record counts one.
  const stride = petStride(pet.height, runs);
  const steps = Math.max(1, Math.round(stride / ((runs ? 2 : 1.35) * L)));
  const gait: Gait = {
    stride: stride / steps,
    duty: runs ? 0.38 : 0.58,
    lift: (runs ? 0.26 : 0.16) * L,
    ankle: footJoint(sizes),
    ball: legRadius,
  };
  const slope = slopeOf(pet);
  const lean = bird ? 0 : -slope;
  /** Each foot as seen from the root of its leg, were the middle of the body on the ground */
  const feet = petLegs(pet).map(({ along }, index) => {
    const other = index % 2 === (index > 1 ? 1 : 0) ? 0 : 0.5;
    const step = footAt(phase * steps + other - 0.25, gait);
    const foot = uphill({ ...step, z: along + step.z }, slope);
    return {
      ...{ along, carries: step.carries, pitch: foot.pitch },
      y: foot.y + 0.35 * R * Math.cos(lean) + along * Math.sin(lean),
      z: foot.z + 0.35 * R * Math.sin(lean) - along * Math.cos(lean),
    };
  });
  const reach = upper + lower - 0.001;
  let height = stand.y - (runs ? 0.03 : 0.02) * L;
  for (const { carries, y, z } of feet)
    if (carries) height = Math.min(height, y + Math.sqrt(Math.max(0.01, reach ** 2 - z ** 2)));
  const pitch = stand.pitch + degrees(lean);
  const legs = feet.map(({ along, y, z, pitch: foot }) => {
    // Wrists and the heels of birds bend backwards, knees forwards.
    const { root, bend } = reachWithTwo(upper, lower, { y: y - height, z }, !bird && along < 0);
    return { root: root - pitch, knee: bend, foot };
  });
  return { ...stand, y: height, pitch, legs };
}

/** Where a tail ends, measured from its joint: dogs carry theirs up, wolves and horses let them hang. */
export function tailEnd(species: Species, length: number): Vector {
  const aside = { dog: 0.62, cat: 0.16, wolf: -0.22, horse: -0.3 }[species as "dog"] ?? 0.05;
  return vec3(0, (species === "dog" ? 0.72 : 0.96) * length, aside * length);
}

/** A tail hangs down to the ground, not through it. */
function offTheGround(tail: number, pitch: number, y: number, { sizes, species }: TailWish): number {
  const end = tailEnd(species, 1);
  // A tail that hangs more than its joint touches the ground earlier.
  const sag = Math.max(0, -degrees(Math.atan2(end.z, end.y)));
  return straightOffTheGround(tail - sag, pitch, y, sizes) + sag;
}

interface TailWish {
  readonly sizes: PetDimensions;
  readonly species: Species;
}

function straightOffTheGround(tail: number, pitch: number, y: number, sizes: PetDimensions): number {
  const { bodyLength, bodyRadius: R, tailLength, tailRadius } = sizes;
  const [sin, cos] = [Math.sin(radians(pitch)), Math.cos(radians(pitch))];
  const foot = y + 0.3 * R * cos + 0.46 * bodyLength * sin;
  const lowest = -Math.max(0, foot - 1.3 * tailRadius) / tailLength;
  if (Math.cos(radians(tail + pitch)) >= lowest) return tail;
  return -degrees(Math.acos(clamp(lowest, -1, 1))) - pitch;
}
