import { expect, test } from "vitest";
import { petPresets } from "../catalogs/animals.ts";
import { characterPresets } from "../catalogs/characters.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { add, mul, type Vector, vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";
import {
  accessoryOptions,
  type Character,
  extraOptions,
  hairOptions,
  lowerOptions,
  outfitOptions,
  petPoseOptions,
  poseOptions,
} from "../records/index.ts";
import { builtPetPose, petPieces } from "./animals/body.ts";
import { petSkeleton } from "./animals/skeleton.ts";
import { builtPose, characterPieces, dressedSkeleton } from "./people/figure.ts";
import { characterJointTransforms, characterSkeleton } from "./skeleton.ts";
import { personStride, petStride } from "./strides.ts";

type Joints = readonly { name: string; parent?: string | undefined; offset: Vector; rotation: Vector }[];

function framesOf(joints: Joints): Map<string, AffineFrame> {
  const frames = new Map<string, AffineFrame>();
  for (const { name, parent, offset, rotation } of joints) {
    const own = AffineFrame.make(offset, rotation);
    frames.set(name, parent ? frames.get(parent)!.concat(own) : own);
  }
  return frames;
}

/** All points of a figure that was built in one pose and stands in another */
function* posedPoints(pieces: readonly MeshPiece[], built: Joints, now: Joints): Generator<Vector> {
  const [before, after] = [framesOf(built), framesOf(now)];
  for (const { mesh, joints = [], weights } of pieces) {
    const ways = joints.map((name) =>
      weights ? after.get(name)!.concat(before.get(name)!.inverse()!) : after.get(name)!,
    );
    for (let i = 0; i < mesh.positions.length / 3; i++) {
      const point = vec3(mesh.positions[i * 3], mesh.positions[i * 3 + 1], mesh.positions[i * 3 + 2]);
      let at = vec3();
      for (const [j, way] of ways.entries())
        at = add(at, mul(way.point(point), weights ? weights[i * ways.length + j]! : 1));
      yield at;
    }
  }
}

function lowestOf(pieces: readonly MeshPiece[], built: Joints, now: Joints): number {
  let lowest = Infinity;
  for (const { y } of posedPoints(pieces, built, now)) lowest = Math.min(lowest, y);
  return lowest;
}

function expectSound(pieces: readonly MeshPiece[]): void {
  for (const { role, mesh, joints, weights, over } of pieces) {
    const count = mesh.positions.length / 3;
    expect(mesh.indices.length, role).toBeGreaterThan(0);
    expect(mesh.indices.every((index) => index < count)).toBe(true);
    expect([...mesh.positions, ...mesh.normals, ...(over?.shares ?? [])].every(Number.isFinite), role).toBe(
      true,
    );
    for (let i = 0; weights && i < count; i += 7) {
      const own = weights.subarray(i * joints!.length, (i + 1) * joints!.length);
      expect(own.reduce((sum, weight) => sum + weight, 0)).toBeCloseTo(1, 3);
    }
  }
}

const [hero] = characterPresets as [Character, ...Character[]];

test("whatever somebody wears, the figure is sound", () => {
  const all = {
    accessories: accessoryOptions.map(({ value }) => value),
    extras: extraOptions.map(({ value }) => value),
  };
  const looks = [
    { ...hero, ...all },
    ...hairOptions.map(({ value }) => ({ ...hero, hair: value, facialHair: "beard" as const })),
    ...outfitOptions.flatMap(({ value: outfit }) =>
      lowerOptions.map(({ value: lower }) => ({ ...hero, outfit, lower })),
    ),
  ];
  for (const look of looks) expectSound(characterPieces(look, 0.4));
});

test("small ears stand off less than round, pointed and long ones", () => {
  const reach = (["small", "round", "pointed", "long"] as const).map((ears) => {
    const look = { ...hero, hair: "none" as const, extras: [], accessories: [], ears };
    const skin = characterPieces(look).filter(
      ({ role, joints }) => role === "skin" && joints?.[0] === "head",
    );
    return Math.max(
      ...skin.map(({ mesh }) => mesh.positions.reduce((far, x, i) => (i % 3 ? far : Math.max(far, x)), 0)),
    );
  });
  expect(reach).toEqual([...new Set(reach)].sort((one, other) => one - other));
});

test.each(poseOptions.map(({ value }) => value))("in the pose %s everybody is on the ground", (pose) => {
  for (const who of [hero, characterPresets.find(({ name }) => name === "Dwarf")!]) {
    const plain = { ...who, accessories: [], outfit: "casual" as const };
    const lowest = lowestOf(
      characterPieces(plain, 0.5),
      characterSkeleton(builtPose(plain)),
      characterSkeleton({ ...plain, pose }),
    );
    expect(Math.abs(lowest), who.name).toBeLessThan(0.035);
  }
});

test("an arm that swings back stays under the cloak", () => {
  const [built, now] = [builtPose(hero), { ...hero, pose: "run" as const, gaitPhase: 0.25 }].map(
    dressedSkeleton,
  );
  const cloak = characterPieces(hero, 0.7).filter(({ role }) => role === "cloak");
  const elbow = framesOf(now!).get("elbowL")!.t;
  const over = [...posedPoints(cloak, built!, now!)].filter(
    ({ x, y }) => Math.hypot(x - elbow.x, y - elbow.y) < 0.06,
  );
  // Half of the arm's thickness lies between both.
  expect(Math.min(...over.map(({ z }) => z))).toBeLessThan(elbow.z - 0.05);
});

test.each([0, 0.4, -0.4])(
  "the foot that carries stays where it stepped, on ground that rises by %s",
  (gaitRise) => {
    const slope = Math.atan(gaitRise);
    for (const pose of ["walk", "run"] as const) {
      const places: { along: number; high: number }[] = [];
      for (let gaitPhase = 0.38; gaitPhase < 0.52; gaitPhase += 0.02) {
        const foot = characterJointTransforms({ ...hero, pose, gaitPhase, gaitRise }).get("ankleL")!.t;
        const way = gaitPhase * personStride(pose === "run");
        places.push({ along: foot.z + way * Math.cos(slope), high: foot.y + way * Math.sin(slope) });
      }
      for (const axis of ["along", "high"] as const) {
        const at = places.map((place) => place[axis]);
        expect(Math.max(...at) - Math.min(...at), `${pose}, ${axis}`).toBeLessThan(0.015);
      }
    }
  },
);

test.each([0, 0.4, -0.4])("a horse's carrying hooves stay on ground that rises by %s", (gaitRise) => {
  const horse = petPresets.find(({ species }) => species === "horse")!;
  const slope = Math.atan(gaitRise);
  const way = petStride(horse.height, false);
  for (const name of ["frontL", "backL"]) {
    const heights: number[] = [];
    for (let gaitPhase = 0; gaitPhase < 1; gaitPhase += 0.02) {
      const { joints } = petSkeleton({ ...horse, pose: "walk", gaitPhase, gaitRise });
      const { y, z } = framesOf(joints).get(`${name}Foot`)!.t;
      heights.push(y * Math.cos(slope) - z * Math.sin(slope));
    }
    const [lowest] = heights.toSorted((a, b) => a - b);
    expect(heights.filter((height) => height < lowest! + 0.01 * way).length, name).toBeGreaterThan(15);
    expect(lowest!).toBeGreaterThan(0);
  }
});

test.each(petPresets.map((pet) => [pet.name, pet] as const))(
  "%s stands on the ground in every pose",
  (_, pet) => {
    for (const { value: pose } of petPoseOptions) {
      const posed = { ...pet, pose, gear: "none" as const };
      const pieces = petPieces(posed, 0.5);
      expectSound(pieces);
      const lowest = lowestOf(pieces, petSkeleton(builtPetPose(posed)).joints, petSkeleton(posed).joints);
      expect(lowest / pet.height, pose).toBeGreaterThan(-0.1);
      if (pose !== "fly") expect(lowest / pet.height, pose).toBeLessThan(0.05);
    }
  },
);

test("spots hang on the name", () => {
  const fawn = petPresets.find(({ pattern }) => pattern === "spots")!;
  const spots = (name: string) => petPieces({ ...fawn, name }, 0.5)[0]!.over!.shares;
  expect(spots("Fawn")).toEqual(spots("Fawn"));
  expect(spots("Dapple")).not.toEqual(spots("Fawn"));
});
