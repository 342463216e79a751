import { vec3 } from "../../mesh/vectors.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import { type Character, defaultPoseAdjust } from "../../records/index.ts";
import { clayPiece, type Lump } from "../clay.ts";
import { Gathering } from "../made-of.ts";
import { bodyProportions, characterJointTransforms } from "../skeleton.ts";
import { addHead } from "./head.ts";
import type { PersonRole, Tailor } from "./tailor.ts";

/** Arms and legs a little apart, so that cloth flows out of the trunk and limbs don't grow together */
export const builtPose = (character: Character): Character => {
  const { gaitPhase: _, ...still } = character;
  const poseAdjust = {
    ...defaultPoseAdjust(),
    leftArmOut: 26,
    rightArmOut: 26,
    leftLegOut: 6,
    rightLegOut: 6,
  };
  return { ...still, pose: "stand", poseAdjust };
};

/** All that can be seen of a person; it doesn't hang on the pose. */
export function characterPieces(character: Character, detail = 1): readonly MeshPiece<PersonRole>[] {
  const tailor: Tailor = {
    character,
    body: bodyProportions(character),
    frames: characterJointTransforms(builtPose(character)),
    detail,
    solid: new Gathering(),
    pieces: [],
    has: (thing) =>
      (character.accessories as readonly string[]).includes(thing) ||
      (character.extras as readonly string[]).includes(thing),
  };
  addTop(tailor);
  addLower(tailor);
  addHands(tailor);
  addFeet(tailor);
  addHead(tailor);
  return [...tailor.pieces, ...tailor.solid.pieces()];
}

const sides = [
  ["L", 1],
  ["R", -1],
] as const;

function addTop({ character, body, frames, detail, pieces }: Tailor): void {
  const { height: H, torso, chestR, waistR, hipR, depth, upperArm, forearm, limb } = body;
  const o = H * limb;
  const short = ["casual", "dress", "corset", "rags"].includes(character.outfit);
  const lumps: Lump[] = [
    {
      joint: "spine",
      from: vec3(0, 0.03 * torso),
      to: vec3(0, 0.8 * torso),
      radii: [0.98 * hipR, 1.02 * waistR, 1.02 * waistR, 0.98 * chestR, 0.98 * chestR, 0.062 * H],
      deep: depth + 0.06,
    },
  ];
  for (const [letter, side] of sides) {
    lumps.push({
      joint: `shoulder${letter}`,
      from: vec3(-0.012 * H * side, -0.02 * H),
      to: vec3(0, short ? -0.5 * upperArm : -upperArm),
      radii: [0.036 * o, 0.033 * o, 0.03 * o],
      cut: short,
    });
    if (!short)
      lumps.push({
        joint: `elbow${letter}`,
        from: vec3(),
        to: vec3(0, -0.9 * forearm),
        radii: [0.03 * o, 0.028 * o, 0.026 * o],
        cut: true,
      });
  }
  pieces.push(clayPiece("top", lumps, frames, { cell: (0.016 * H) / detail, blend: 0.03 * H }));
  const neck: Lump[] = [
    { joint: "spine", from: vec3(0, 0.86 * torso), to: vec3(0, torso), radii: [0.05 * H, 0.033 * H] },
    { joint: "neck", from: vec3(), to: vec3(0, body.neck + 0.01 * H), radii: [0.031 * H] },
  ];
  for (const [letter] of short ? sides : [])
    neck.push(
      {
        joint: `shoulder${letter}`,
        from: vec3(0, -0.3 * upperArm),
        to: vec3(0, -upperArm),
        radii: [0.026 * o],
      },
      {
        joint: `elbow${letter}`,
        from: vec3(),
        to: vec3(0, -forearm),
        radii: [0.024 * o, 0.023 * o, 0.018 * o],
      },
    );
  pieces.push(clayPiece("skin", neck, frames, { cell: (0.012 * H) / detail, blend: 0.015 * H }));
}

function addLower({ character, body, frames, detail, pieces }: Tailor): void {
  const { height: H, hipR, depth, thigh, shin, limb } = body;
  const o = H * limb;
  const lumps: Lump[] = [
    {
      joint: "pelvis",
      from: vec3(0, -0.01 * H),
      to: vec3(0, 0.03 * H),
      radii: [0.95 * hipR],
      deep: depth + 0.1,
    },
  ];
  for (const [letter] of sides)
    lumps.push(
      {
        joint: `hip${letter}`,
        from: vec3(),
        to: vec3(0, -thigh),
        radii: [0.05 * o, 0.046 * o, 0.037 * o],
      },
      {
        joint: `knee${letter}`,
        from: vec3(),
        to: vec3(0, -0.92 * shin),
        radii: [0.037 * o, 0.034 * o, 0.028 * o],
        cut: true,
      },
    );
  const role = character.lower === "none" ? "skin" : "lower";
  pieces.push(clayPiece(role, lumps, frames, { cell: (0.016 * H) / detail, blend: 0.025 * H }));
}

function addHands({ body, frames, detail, pieces, has }: Tailor): void {
  const H = body.height;
  for (const [letter, side] of sides) {
    const joint = `hand${letter}`;
    const lumps: Lump[] = [
      {
        joint,
        from: vec3(0, -0.014 * H, 0.001 * H),
        to: vec3(-0.003 * H * side, -0.046 * H, 0.002 * H),
        radii: [0.0165 * H, 0.02 * H, 0.0155 * H],
        wide: 0.62,
      },
      {
        joint,
        from: vec3(0, -0.012 * H, 0.012 * H),
        to: vec3(-0.004 * H * side, -0.034 * H, 0.025 * H),
        radii: [0.008 * H, 0.0075 * H],
      },
      {
        joint: `elbow${letter}`,
        from: vec3(0, -0.8 * body.forearm),
        to: vec3(0, -body.forearm),
        radii: [0.016 * H],
      },
    ];
    const role = has("gloves") ? "leather" : "skin";
    pieces.push(clayPiece(role, lumps, frames, { cell: (0.0062 * H) / detail, blend: 0.008 * H }));
  }
}

function addFeet({ character, body, frames, detail, pieces }: Tailor): void {
  const { height: H, ankle, shin, limb } = body;
  const o = H * limb;
  const boots = character.footwear === "boots";
  for (const [letter] of sides) {
    const joint = `ankle${letter}`;
    const lumps: Lump[] = [
      {
        joint,
        from: vec3(0, 0.026 * H - ankle, -0.012 * H),
        to: vec3(0, 0.018 * H - ankle, 0.062 * H),
        radii: [0.029 * H, 0.031 * H, 0.026 * H],
      },
      {
        joint: `knee${letter}`,
        from: vec3(0, -shin),
        to: vec3(0, boots ? -0.42 * shin : -0.9 * shin),
        radii: boots ? [0.03 * H, 0.034 * o, 0.04 * o] : [0.026 * H],
        cut: true,
      },
    ];
    const role = character.footwear === "bare" || character.footwear === "sandals" ? "skin" : "footwear";
    const clay = { cell: (0.011 * H) / detail, blend: 0.02 * H, floor: { joint, y: -ankle } };
    pieces.push(clayPiece(role, lumps, frames, clay));
  }
}
