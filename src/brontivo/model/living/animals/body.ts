/*
 * Makes the meshes of a whole pet in its building pose. `petPieces` turns the skeleton into one
 * frame per joint and passes these, the sizes and two empty stores along in a pelt, which either
 * the bird or the four-legged builder fills. For four legs, the lumps of trunk, limbs, head and
 * tail melt into a single coat, its markings are reckoned from the finished vertices, and ears,
 * face and gear come after. Lumps are written in the space of their joint, with y up and z
 * forwards.
 */
import { AffineFrame } from "../../mesh/frame.ts";
import { add, mix, type Vector, vec3 } from "../../mesh/vectors.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import type { Pet } from "../../records/index.ts";
import { Clay, type Lump } from "../clay.ts";
import { Gathering } from "../made-of.ts";
import { addBird } from "./birds.ts";
import { addFace, muzzleOf, muzzleReach } from "./features.ts";
import { addGear } from "./gear.ts";
import { markings } from "./markings.ts";
import type { Pelt, PetRole } from "./pelt.ts";
import {
  footJoint,
  isBirdSpecies,
  petDimensions,
  petLegs,
  petSkeleton,
  soleDepth,
  tailEnd,
} from "./skeleton.ts";

/** Only flying has shapes of its own. */
export const builtPetPose = (pet: Pet): Pet => {
  // Leaves out the gait and straightens the head, so pets that differ just in these, or in a pose
  // on the ground, get the same frames. Anything new that moves joints without needing other
  // shapes has to be reset here too.
  const { gaitPhase: _, gaitRise: __, ...still } = pet;
  return { ...still, headTurn: 0, pose: pet.pose === "fly" ? "fly" : "stand" };
};

/**
 * `detail` divides the step of the clay, so it must be above 0; smaller values give coarser
 * meshes.
 */
export function petPieces(pet: Pet, detail = 1): readonly MeshPiece<PetRole>[] {
  const frames = new Map<string, AffineFrame>();
  for (const { name, parent, offset, rotation } of petSkeleton(builtPetPose(pet)).joints) {
    const own = AffineFrame.make(offset, rotation);
    // Joints must be listed after their parents, because the parent's frame is looked up while the
    // map is still being filled.
    frames.set(name, parent ? frames.get(parent)!.concat(own) : own);
  }
  // The pelt holds the pet as it was given, not the one reduced for building: whoever reads its
  // pose sees the real one, while the frames know just "fly" and "stand".
  const pelt: Pelt = { pet, sizes: petDimensions(pet), frames, detail, solid: new Gathering(), pieces: [] };
  if (isBirdSpecies(pet.species)) addBird(pelt);
  else fourLegged(pelt);
  // The solids are turned into pieces last, when the builders have added all of theirs.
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
  // One clay for all lumps, so that legs, neck and tail flow into the trunk. `addFace` is handed
  // the same clay later on.
  const clay = new Clay(lumps, frames, 0.045 * bodyLength);
  const coat = clay.piece<PetRole>("coat", (0.021 * bodyLength) / detail);
  // The markings need the coat's vertices and therefore come after it, with one share for each.
  pieces.push({ ...coat, over: { role: "second", shares: markings(pelt, coat.mesh.positions) } });
  addEars(pelt);
  addFace(pelt, clay);
  addGear(pelt);
}

/**
 * The trunk runs from front to back, and its six radii with it: the fourth is the waist, where
 * `slim` goes in. Full fluff widens chest, belly and hips by 18 %, but not a horse's.
 */
function trunk({ pet, sizes }: Pelt): Lump[] {
  const { bodyRadius: R, bodyLength, neckLength, headSize: g } = sizes;
  const half = bodyLength / 2;
  const fluff = 1 + 0.18 * pet.fluff;
  const { slim, ruff } = figureOf(pet.species);
  // A horse has a deep chest, and a croup as high as its back.
  const girth =
    pet.species === "horse"
      ? [0.88, 1.04, 1.0, 0.92, 0.98, 0.86]
      : [0.9, 1.02 * fluff, 0.98 * fluff, slim, 0.92 * fluff, 0.8];
  return [
    {
      joint: "body",
      from: vec3(0, -0.05 * R, 0.56 * half),
      to: vec3(0, 0.05 * R, -0.6 * half),
      radii: girth.map((r) => r * R),
      wide: 0.92,
    },
    {
      joint: "neck",
      from: vec3(0, -0.3 * R, -0.15 * R),
      to: vec3(0, neckLength),
      radii: [0.74 * R * fluff * ruff, 0.58 * R * fluff * ruff, 0.34 * g * Math.sqrt(ruff)],
    },
    ...(pet.species === "wolf" ? collar(pet, sizes) : []),
  ];
}

/** How a species is built, so that one knows it from afar: its waist, and its neck beside a dog's */
const figureOf = (species: Pet["species"]): { readonly slim: number; readonly ruff: number } => {
  // Both are factors: a fox's waist is 0.74 of the body's radius against 0.9 at the chest, and its
  // neck has 0.86 of a dog's thickness.
  if (species === "horse") return { slim: 0.92, ruff: 1.24 };
  if (species === "fox") return { slim: 0.74, ruff: 0.86 };
  if (species === "wolf") return { slim: 0.78, ruff: 1.12 };
  // A species not named here keeps a full waist and a dog's neck.
  return { slim: ["dog", "cat", "deer"].includes(species) ? 0.84 : 1, ruff: 1 };
};

/** The long hair on a wolf's neck and shoulders */
function collar({ fluff }: Pet, { bodyRadius: R, neckLength: N }: Pelt["sizes"]): Lump[] {
  const long = 0.8 + 0.5 * fluff;
  // Three tufts under each other, pointing backwards and down. Each starts 0.36 of the neck's
  // length below the last and reaches further out, so they overlap like tiles. Full fluff makes
  // them 1.3 times as long, none 0.8 times.
  return [0, 1, 2].map((row) => ({
    joint: "neck",
    from: vec3(0, (0.7 - 0.36 * row) * N, -0.24 * R),
    to: vec3(0, (0.42 - 0.42 * row) * N, -(0.72 + 0.1 * row) * R * long),
    radii: [0.4 * R, 0.06 * R],
  }));
}

/**
 * Gives the lumps of one leg, spread over its three joints: the leg's own, its knee and its foot.
 * The top is shifted against `side`, into the trunk, so that the two melt together.
 */
function limb({ pet, sizes }: Pelt, { name, side, along }: ReturnType<typeof petLegs>[number]): Lump[] {
  const { bodyRadius: R, legLength: L, legRadius: r } = sizes;
  // How far the foot's joint lies below the knee; the shin ends there.
  const foot = soleDepth(sizes) - footJoint(sizes);
  const hoofed = pet.species === "horse" || pet.species === "deer";
  // Fluff thickens the upper leg, by 12 % at most if it goes up to 1; shins and paws stay as they
  // are.
  const u = 1 + 0.12 * pet.fluff;
  // Thin bones between a knee and a fetlock that show
  const shin = (thick: readonly number[]): number[] =>
    (pet.species === "horse" ? [1.22, 0.82, 0.72, 0.74, 1.02, 0.82] : thick).map((each) => each * r);
  // Horses and deer get no paw, and their legs end in clay at the foot's joint.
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
  // A front leg goes straight down. A hind leg bends twice, forwards at the knee and back at the
  // heel, so its lower half needs two lumps; both name the heel's place, 0.2 L down and 0.075 L
  // back, and must keep it in common.
  if (along > 0)
    return [
      {
        joint: name,
        from: vec3(-0.16 * R * side, 0.2 * R, -0.1 * R),
        to: vec3(0, -0.5 * L),
        radii: [0.46 * R * u, 1.75 * r * u, 1.3 * r],
      },
      { joint: `${name}Knee`, from: vec3(), to: vec3(0, -foot), radii: shin([1.3, 1.0, 1.02]) },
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
      radii: shin([1.05, 0.95, 1]),
    },
    ...paw,
  ];
}

/**
 * A skull and a muzzle, to which a horse adds jaw and chin, and animals without a long muzzle add
 * cheeks. Full fluff makes a cat's cheeks 0.19 × 1.3 = 0.247 of the head. A long muzzle also sinks
 * by 0.35 of the snout towards its end.
 */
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
      to: vec3(0, -0.13 * g - (long ? 0.35 * snout : 0), muzzleReach(sizes)),
      radii: (species === "horse" ? [0.36, 0.275, 0.245, 0.25] : [0.27, 0.2, 0.17]).map(
        (each) => each * g * (species === "horse" ? 1 : high),
      ),
      wide,
    },
  ];
  // A horse is known by its jaw, and by its chin.
  if (species === "horse")
    lumps.push(
      {
        joint: "head",
        from: vec3(0, -0.16 * g, -0.06 * g),
        to: vec3(0, -0.28 * g, 0.16 * g),
        radii: [0.37 * g, 0.27 * g],
        wide: 0.66,
      },
      {
        joint: "head",
        from: vec3(0, -0.3 * g - 0.3 * snout, muzzleReach(sizes) - 0.16 * g),
        to: vec3(0, -0.33 * g - 0.35 * snout, muzzleReach(sizes) - 0.04 * g),
        radii: [0.15 * g, 0.13 * g],
      },
    );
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
  return lumps;
}

/** Apart from the head, or thin ears would sink into it; darker, and paler inside */
function addEars({ pet, sizes, detail, pieces }: Pelt): void {
  const { headSize: g } = sizes;
  // With the head's frame as identity, the ears come out in the head's own space, unlike the coat,
  // which lies in that of the pet.
  const own = new Map([["head", AffineFrame.identity]]);
  for (const side of [1, -1]) {
    const [outer] = ears(pet, g, side);
    // A dragon has no ears in clay, so there is nothing to do for the other side either.
    if (!outer) return;
    const shade = pet.floppyEars && !isPointed(pet) ? 0.72 : 0.86;
    // The weights are dropped because a single joint carries the whole ear.
    const { weights: _, ...ear } = new Clay([outer], own, 0.02 * g).piece<PetRole>(
      "coat",
      (0.045 * g) / detail,
    );
    ear.mesh.shades.fill(shade);
    pieces.push(ear);
    // A hanging ear shows no inside.
    if (pet.floppyEars && !isPointed(pet)) continue;
    // The inside looks forwards.
    const inner: Lump = {
      ...outer,
      from: add(mix(outer.from, outer.to, 0.12), vec3(0, 0, 0.42 * (outer.deep ?? 1) * outer.radii[0]!)),
      to: add(mix(outer.from, outer.to, 0.82), vec3(0, 0, 0.42 * (outer.deep ?? 1) * outer.radii[0]!)),
      radii: outer.radii.map((r) => 0.62 * r),
    };
    // The inner lump covers the ear from 12 % to 82 % of its length at 0.62 of its radii, and is
    // moved forwards to show through the front: for a fox by 0.42 × 0.5 × 0.22 = 0.046 of the
    // head.
    const { weights: __, ...inside } = new Clay([inner], own, 0.02 * g).piece<PetRole>(
      "second",
      (0.045 * g) / detail,
    );
    pieces.push(inside);
  }
}

/** Only dogs, cats, foxes and wolves can let their ears hang. */
const isPointed = ({ species }: Pet): boolean => !["dog", "cat", "fox", "wolf"].includes(species);

/**
 * One lump or none, in shares of the head's size. `side` mirrors x alone, and radii run from root
 * to tip.
 */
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
      return [ear(at(0.14, 0.28, -0.08), at(0.2, 1.02, -0.18), [0.09, 0.13, 0.13, 0.075], 1, 0.6)];
    case "deer":
      return [ear(at(0.24, 0.24, -0.1), at(0.64, 0.44, -0.16), [0.07, 0.14, 0.03], 1, 0.55)];
    case "horse":
      return [ear(at(0.17, 0.3, -0.14), at(0.22, 0.82, -0.06), [0.1, 0.12, 0.02], 1, 0.65)];
    case "bear":
      return [ear(at(0.29, 0.32, -0.04), at(0.33, 0.42, -0.05), [0.13, 0.15], 1, 0.6)];
    case "dragon":
      return [];
    default:
      // Just species without a case of their own get here, and `isPointed` has to name the same
      // ones. A hanging ear is thin sideways instead of from front to back, and ends below its
      // root.
      if (floppyEars)
        return [ear(at(0.33, 0.25, -0.02), at(0.47, -0.3, 0.07), [0.1, 0.16, 0.2, 0.15], 0.42, 1)];
      if (species === "fox")
        return [ear(at(0.22, 0.22, -0.04), at(0.38, 0.96, -0.05), [0.22, 0.18, 0.02], 1, 0.5)];
      return [
        ear(
          at(0.22, 0.24, -0.04),
          at(0.32, species === "cat" ? 0.66 : 0.72, -0.04),
          [0.18, 0.135, 0.025],
          1,
          0.5,
        ),
      ];
  }
}

function tail({ pet, sizes }: Pelt): Lump[] {
  const { tailLength: T, tailRadius: r, bodyRadius: R } = sizes;
  const { species } = pet;
  // A single radius makes a mere stump, half as long as it is thick at the root.
  if (species === "rabbit" || species === "bear" || species === "deer")
    return [{ joint: "tail", from: vec3(), to: vec3(0, 0.5 * r), radii: [species === "deer" ? 0.7 * r : r] }];
  if (species === "horse")
    return [{ joint: "tail", from: vec3(0, -0.1 * R), to: vec3(0, 0.12 * T), radii: [r] }];
  // A species without an entry, such as the cat, gets an even tail that narrows slowly.
  const [thick, radii] = tails[species] ?? [1, [1.2, 1.05, 0.95, 0.8, 0.55]];
  const end = tailEnd(species, T);
  // At half the length the tail has gone 0.3 of the way along z, not half, which bends it; a dog's
  // has its own middle.
  const middle = species === "dog" ? vec3(0, 0.42 * T, 0.04 * T) : vec3(0, 0.5 * T, 0.3 * end.z);
  const widths = radii.map((each) => each * thick * r);
  // The third width ends the first lump and begins the second, so they meet equally thick. Each
  // list therefore needs its five radii.
  return [
    { joint: "tail", from: vec3(0, -0.1 * R), to: middle, radii: widths.slice(0, 3) },
    { joint: "tail", from: middle, to: end, radii: widths.slice(2) },
  ];
}

/**
 * Radii from root to tip, multiplied by `thick`. Foxes and wolves start thin and swell in the
 * middle, which makes the brush: a fox's reaches 1.25 × 1.1 = 1.375 of the tail's radius and ends
 * at 0.1.
 */
const tails: Partial<Record<Pet["species"], readonly [thick: number, radii: readonly number[]]>> = {
  dog: [1, [1.3, 1.2, 1.1, 0.95, 0.5]],
  fox: [1.25, [0.3, 0.8, 1.1, 0.9, 0.08]],
  wolf: [1.2, [0.4, 0.85, 1.05, 0.85, 0.1]],
  dragon: [1, [1.7, 1.2, 0.8, 0.45, 0.12]],
};
