import { AffineFrame } from "../../mesh/frame.ts";
import { type Vector, vec3 } from "../../mesh/vectors.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import type { Pet } from "../../records/index.ts";
import { Clay, type Lump } from "../clay.ts";
import { Gathering } from "../made-of.ts";
import { addBird } from "./birds.ts";
import { addFace, muzzleOf } from "./features.ts";
import { addGear } from "./gear.ts";
import { markings } from "./markings.ts";
import type { Pelt, PetRole } from "./pelt.ts";
import { footJoint, isBirdSpecies, petDimensions, petLegs, petSkeleton, soleDepth } from "./skeleton.ts";

/** Only flying has shapes of its own. */
export const builtPetPose = (pet: Pet): Pet => {
  const { gaitPhase: _, ...still } = pet;
  return { ...still, headTurn: 0, pose: pet.pose === "fly" ? "fly" : "stand" };
};

export function petPieces(pet: Pet, detail = 1): readonly MeshPiece<PetRole>[] {
  const frames = new Map<string, AffineFrame>();
  for (const { name, parent, offset, rotation } of petSkeleton(builtPetPose(pet)).joints) {
    const own = AffineFrame.make(offset, rotation);
    frames.set(name, parent ? frames.get(parent)!.concat(own) : own);
  }
  const pelt: Pelt = { pet, sizes: petDimensions(pet), frames, detail, solid: new Gathering(), pieces: [] };
  if (isBirdSpecies(pet.species)) addBird(pelt);
  else fourLegged(pelt);
  return [...pelt.pieces, ...pelt.solid.pieces()];
}

function fourLegged(pelt: Pelt): void {
  const { pet, sizes, frames, detail, pieces } = pelt;
  const { bodyLength } = sizes;
  const lumps = [
    ...trunk(pelt),
    ...petLegs(pet).flatMap((leg) => limb(pelt, leg)),
    ...headLumps(pelt),
    ...tail(pelt),
  ];
  const coat = new Clay(lumps, frames, 0.045 * bodyLength).piece<PetRole>(
    "coat",
    (0.021 * bodyLength) / detail,
  );
  pieces.push({ ...coat, over: { role: "second", shares: markings(pelt, coat.mesh.positions) } });
  addFace(pelt);
  addGear(pelt);
}

function trunk({ pet, sizes }: Pelt): Lump[] {
  const { bodyRadius: R, bodyLength, neckLength, headSize: g } = sizes;
  const half = bodyLength / 2;
  const fluff = 1 + 0.18 * pet.fluff;
  const slim = ["dog", "wolf", "fox", "cat", "deer", "horse"].includes(pet.species) ? 0.84 : 1;
  return [
    {
      joint: "body",
      from: vec3(0, -0.05 * R, 0.56 * half),
      to: vec3(0, 0.05 * R, -0.6 * half),
      radii: [0.9, 1.02 * fluff, 0.98 * fluff, slim, 0.92 * fluff, 0.8].map((r) => r * R),
      wide: 0.92,
    },
    {
      joint: "neck",
      from: vec3(0, -0.3 * R, -0.15 * R),
      to: vec3(0, neckLength),
      radii: [0.74 * R * fluff, 0.58 * R * fluff, 0.34 * g],
    },
  ];
}

function limb({ pet, sizes }: Pelt, { name, side, along }: ReturnType<typeof petLegs>[number]): Lump[] {
  const { bodyRadius: R, legLength: L, legRadius: r } = sizes;
  const foot = soleDepth(sizes) - footJoint(sizes);
  const hoofed = pet.species === "horse" || pet.species === "deer";
  const u = 1 + 0.12 * pet.fluff;
  const paw: Lump[] = hoofed
    ? []
    : [
        {
          joint: `${name}Foot`,
          from: vec3(0, -0.25 * r, -0.1 * r),
          to: vec3(0, -0.32 * r, 1.25 * r),
          radii: [1.05 * r, 1.2 * r, 0.88 * r],
          wide: 1.08,
        },
      ];
  if (along > 0)
    return [
      {
        joint: name,
        from: vec3(-0.16 * R * side, 0.2 * R, -0.1 * R),
        to: vec3(0, -0.5 * L),
        radii: [0.46 * R * u, 1.75 * r * u, 1.3 * r],
      },
      { joint: `${name}Knee`, from: vec3(), to: vec3(0, -foot), radii: [1.3 * r, 1.0 * r, 1.02 * r] },
      ...paw,
    ];
  // Thighs reach forwards, heels backwards.
  return [
    {
      joint: name,
      from: vec3(-0.12 * R * side, 0.22 * R, 0.12 * R),
      to: vec3(0, -0.46 * L, 0.08 * L),
      radii: [0.6 * R * u, 0.5 * R * u, 1.5 * r * u],
    },
    {
      joint: `${name}Knee`,
      from: vec3(0, 0.03 * L, 0.08 * L),
      to: vec3(0, -0.2 * L, -0.075 * L),
      radii: [1.5 * r, 1.05 * r],
    },
    {
      joint: `${name}Knee`,
      from: vec3(0, -0.2 * L, -0.075 * L),
      to: vec3(0, -foot, -0.01 * L),
      radii: [1.05 * r, 0.95 * r, r],
    },
    ...paw,
  ];
}

function headLumps({ pet, sizes }: Pelt): Lump[] {
  const { headSize: g, snout } = sizes;
  const { species } = pet;
  const { wide, high, long } = muzzleOf(species);
  const lumps: Lump[] = [
    {
      joint: "head",
      from: vec3(0, 0.03 * g, -0.08 * g),
      to: vec3(0, 0.0, 0.1 * g),
      radii: [0.38 * g, 0.4 * g],
      wide: long ? 0.82 : 1.05,
    },
    {
      joint: "head",
      from: vec3(0, -0.08 * g, 0.15 * g),
      to: vec3(0, -0.13 * g - (long ? 0.35 * snout : 0), 0.16 * g + snout),
      radii: [0.27 * g * high, 0.2 * g * high, 0.17 * g * high],
      wide,
    },
  ];
  // Cheeks
  if (!long)
    for (const side of [1, -1])
      lumps.push({
        joint: "head",
        from: vec3(0.2 * g * side, -0.12 * g, 0.08 * g),
        to: vec3(0.22 * g * side, -0.12 * g, 0.06 * g),
        radii: [
          (species === "cat" || species === "fox" || species === "wolf" ? 0.19 : 0.15) *
            g *
            (1 + 0.3 * pet.fluff),
        ],
      });
  for (const side of [1, -1]) lumps.push(...ears(pet, g, side));
  return lumps;
}

function ears({ species, floppyEars }: Pet, g: number, side: number): Lump[] {
  const ear = (from: Vector, to: Vector, radii: readonly number[], wide = 1, deep = 0.5): Lump => ({
    joint: "head",
    from,
    to,
    radii: radii.map((r) => r * g),
    wide,
    deep,
  });
  const at = (x: number, y: number, z: number): Vector => vec3(x * g * side, y * g, z * g);
  switch (species) {
    case "rabbit":
      return [ear(at(0.14, 0.3, -0.08), at(0.2, 1.05, -0.2), [0.08, 0.125, 0.11, 0.04], 1, 0.45)];
    case "horse":
    case "deer":
      return species === "deer"
        ? [ear(at(0.26, 0.24, -0.12), at(0.62, 0.42, -0.18), [0.07, 0.13, 0.02], 1, 0.5)]
        : [ear(at(0.17, 0.3, -0.14), at(0.22, 0.66, -0.12), [0.08, 0.1, 0.015], 1, 0.6)];
    case "bear":
      return [ear(at(0.28, 0.31, -0.06), at(0.32, 0.38, -0.07), [0.13, 0.135], 1, 0.55)];
    case "dragon":
      return [];
    default:
      if (floppyEars)
        return [ear(at(0.34, 0.22, -0.04), at(0.45, -0.22, 0.02), [0.07, 0.13, 0.16, 0.1], 0.5, 1)];
      return [
        species === "fox"
          ? ear(at(0.2, 0.24, -0.06), at(0.32, 0.72, -0.06), [0.17, 0.13, 0.012], 1, 0.45)
          : ear(
              at(0.2, 0.24, -0.06),
              at(0.3, species === "cat" ? 0.58 : 0.62, -0.06),
              [0.16, 0.11, 0.015],
              1,
              0.45,
            ),
      ];
  }
}

function tail({ pet, sizes }: Pelt): Lump[] {
  const { tailLength: T, tailRadius: r, bodyRadius: R } = sizes;
  const { species } = pet;
  if (species === "rabbit" || species === "bear" || species === "deer")
    return [{ joint: "tail", from: vec3(), to: vec3(0, 0.5 * r), radii: [species === "deer" ? 0.7 * r : r] }];
  if (species === "horse")
    return [{ joint: "tail", from: vec3(0, -0.1 * R), to: vec3(0, 0.12 * T), radii: [r] }];
  const bushy = species === "fox" || species === "wolf";
  const radii = bushy
    ? [0.35, 0.85, 1.05, 0.8, 0.1]
    : species === "dragon"
      ? [1.7, 1.2, 0.8, 0.45, 0.12]
      : [1.2, 1.05, 0.95, 0.8, 0.55];
  const bend = species === "dog" || species === "cat" ? 0.16 : 0.05;
  const middle = vec3(0, 0.5 * T, -0.0);
  return [
    { joint: "tail", from: vec3(0, -0.1 * R), to: middle, radii: radii.slice(0, 3).map((each) => each * r) },
    {
      joint: "tail",
      from: middle,
      to: vec3(0, 0.96 * T, bend * T),
      radii: radii.slice(2).map((each) => each * r),
    },
  ];
}
