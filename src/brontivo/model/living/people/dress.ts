/*
 * Builds the dressed body from the neck down, partly as lumps given to Clay and partly as hanging
 * cloth from drape, and pushes the pieces onto the tailor's shared list. The outfit picks cloth
 * thickness and sleeves from one table, while `lower` and the footwear decide what is cloth and
 * what is skin. Sizes are parts of the body's height or of a limb, and detail divides the cell
 * size, so more detail means smaller cells. Skirts are made on the way through the chest, because
 * they need the same thickness.
 */
import { lerp } from "../../../../base/maths.ts";
import { type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Outfit } from "../../records/index.ts";
import { Clay, type Lump } from "../clay.ts";
import { drape, type Ring } from "./drape.ts";
import { sides, type Tailor } from "./tailor.ts";

interface Cut {
  /** Thickness of the cloth, as a part of the height */
  readonly thick: number;
  /** How far sleeves reach, as parts of upper arm and forearm */
  readonly sleeve: readonly [number, number];
  /** How wide they are at the wrist beside the usual */
  readonly cuff?: number;
}

/**
 * A zero in `sleeve` means no cloth on that part of the arm: a corset leaves the whole arm to the
 * skin, a casual top only what lies beyond 0.56 of the upper arm.
 */
const cuts: Readonly<Record<Outfit, Cut>> = {
  casual: { thick: 0.002, sleeve: [0.56, 0] },
  shirt: { thick: 0.004, sleeve: [1, 0.9], cuff: 1.1 },
  tunic: { thick: 0.005, sleeve: [1, 0.9] },
  coat: { thick: 0.011, sleeve: [1, 0.92], cuff: 1.3 },
  robe: { thick: 0.007, sleeve: [1, 0.95], cuff: 1.95 },
  armor: { thick: 0.007, sleeve: [1, 0.86] },
  dress: { thick: 0.001, sleeve: [0.36, 0] },
  corset: { thick: 0.001, sleeve: [0, 0] },
  rags: { thick: 0.003, sleeve: [0.72, 0] },
};

/** The trunk, with so much cloth over it, down to `hem` below the hips */
function trunk({ body }: Tailor, thick: number, hem: number): Lump {
  const { height: H, torso, chestR, waistR, hipR, depth } = body;
  // Added to each radius after the body's own measure, so thick cloth widens slim and broad people
  // by the same amount. A robe at a height of 1.8 m adds 0.0126 m.
  const t = thick * H;
  // Cloth hangs straighter than the body under it.
  const waist = lerp(waistR, (chestR + hipR) / 2, 0.3);
  // Radii run from the neck end down to the hem. With chestR and hipR at 0.16 and waistR at 0.12,
  // the waist used here is 0.132, so the cloth only partly follows the narrowing.
  return {
    joint: "spine",
    from: vec3(0, 0.79 * torso, -0.004 * H),
    to: vec3(0, -hem * H),
    radii: [
      0.064 * H + t,
      chestR * 0.95 + t,
      chestR * 0.97 + t,
      waist + t,
      waist * 1.01 + t,
      0.97 * hipR + t,
      hipR + t,
    ],
    deep: depth + 0.08,
    cut: true,
  };
}

/** Chest and sleeves as one cloth, and the skin that they leave bare. Gives what lies on the chest. */
export function addChest(tailor: Tailor): Clay {
  const { character, body, frames, detail, pieces } = tailor;
  const { height: H, torso, neck, upperArm, forearm, limb } = body;
  const { outfit } = character;
  const { thick, sleeve, cuff = 1 } = cuts[outfit];
  // Shoulders grow more slowly with `limb` than the arms do: at 1.2 this is about 1.11 times the
  // height, while `arms` is 1.2 times.
  const o = H * Math.sqrt(limb) * (0.94 + 0.06 * limb);
  // Sleeves get only 0.8 of the thickness that the trunk and the skirts get.
  const [t, arms] = [thick * H * 0.8, limb * H];
  const hem = outfit === "casual" || outfit === "shirt" || outfit === "rags" ? 0.045 : 0.02;
  // Kept by name because it is used twice: with the sleeves for the visible top, and alone for the
  // Clay that is returned.
  const over = trunk(tailor, thick, hem);
  const lumps: Lump[] = [over];
  const skin: Lump[] = [
    {
      joint: "spine",
      from: vec3(0, 0.9 * torso, -0.006 * H),
      to: vec3(0, torso),
      radii: [0.04 * H, 0.033 * H, 0.0305 * H],
    },
    { joint: "neck", from: vec3(), to: vec3(0, neck + 0.015 * H, 0.002 * H), radii: [0.0305 * H, 0.029 * H] },
  ];
  for (const [letter, side] of sides) {
    const [shoulder, elbow] = [`shoulder${letter}`, `elbow${letter}`];
    // Shoulders slope down from the neck.
    const top = vec3(-0.02 * H * side, -0.02 * H, -0.002 * H);
    // A point on the upper arm: share 1 is its lower end at x 0, and smaller shares lean towards
    // the neck. At 0.56 there is still 0.44 of the shift of `top` left.
    const along = (share: number): Vector => vec3(top.x * (1 - share), lerp(top.y, -upperArm, share), 0);
    // A sleeve that ends on the upper arm is cut there. One of full length isn't, because the
    // forearm's lump goes on from the same place.
    if (sleeve[0])
      lumps.push({
        joint: shoulder,
        from: top,
        to: along(sleeve[0]),
        radii: [0.036 * o + t, 0.0325 * arms + t, 0.03 * arms + t],
        cut: sleeve[0] < 1,
      });
    // The middle of the forearm takes 0.35 of the cuff's extra width and the wrist all of it: a
    // robe's 1.95 gives 1.33 and then 1.95. Without this part the arm goes to the skin, which
    // starts 0.06 of the upper arm inside the sleeve, at 0.5 for a casual top, so that no gap
    // shows between them.
    if (sleeve[1])
      lumps.push({
        joint: elbow,
        from: vec3(),
        to: vec3(0, -sleeve[1] * forearm),
        radii: [0.0295 * arms + t, 0.0275 * arms * (1 + (cuff - 1) * 0.35) + t, 0.0245 * H * cuff + t],
        cut: true,
      });
    else
      skin.push(
        {
          joint: shoulder,
          // Under a sleeve it starts where that ends.
          from: sleeve[0] ? along(Math.max(0, sleeve[0] - 0.06)) : top,
          to: vec3(0, -upperArm),
          radii: [sleeve[0] ? 0.0235 * arms : 0.031 * o, 0.0265 * arms, 0.0235 * arms],
        },
        {
          joint: elbow,
          from: vec3(),
          to: vec3(0, -forearm),
          radii: [0.0235 * arms, 0.0235 * arms, 0.017 * H],
        },
      );
  }
  const top = new Clay(lumps, frames, 0.024 * H);
  // Cloth has coarser cells than skin: at 1.8 m and detail 1 they are 0.0297 and 0.0225.
  pieces.push(top.piece(outfit === "armor" ? "metal" : "top", (0.0165 * H) / detail));
  pieces.push(new Clay(skin, frames, 0.018 * H).piece("skin", (0.0125 * H) / detail));
  addSkirts(tailor, thick);
  // This one isn't pushed as a piece. It is the trunk without sleeves, for the caller to lay other
  // things on.
  return new Clay([over], frames, 0.01 * H);
}

/** What hangs from the waist, over whatever the legs wear */
function addSkirts(tailor: Tailor, thick: number): void {
  const { character, body } = tailor;
  const { height: H, waistR, thigh, shin, pelvisHeight, ankle, depth } = body;
  // Strong thighs are wider than the hips.
  const hipR = Math.max(body.hipR, 0.9 * (body.hipHalf + 0.042 * H * body.limb));
  const { outfit, lower } = character;
  const t = thick * H;
  const deep = depth + 0.12;
  // Heights count from the hips, upwards positive. `more` makes a ring rounder, as skirts need
  // towards the hem: a depth of 0.6 gives 0.72 of the width, and 0.92 with 0.2 more. The cap keeps
  // a ring from getting deeper than wide, and the thickness comes last so that it is equal on all
  // sides.
  const ring = (y: number, r: number, more = 0): Ring => ({
    y,
    wide: r + t,
    deep: r * Math.min(1, deep + more) + t,
  });
  const waist = lerp(waistR, hipR, 0.45) * 1.03;
  // Hem of the long skirts, measured from the hips: it stops 0.35 of the ankle's height short of
  // the full pelvisHeight, so it hangs just above the ground.
  const floor = 0.35 * ankle - pelvisHeight;
  if (outfit === "tunic" || outfit === "armor")
    drape(
      tailor,
      outfit === "armor" ? "topTrim" : "top",
      [
        ring(0.055 * H, waist),
        ring(0, 1.09 * hipR),
        ring(-0.5 * thigh, 1.24 * hipR, 0.08),
        ring(-0.68 * thigh, 1.3 * hipR, 0.1),
      ],
      { folds: 6, deep: 0.045 },
    );
  // The front stays open by 0.2 radians, and the last ring lies a little below the knee. This
  // doesn't end the choice: a coat, tunic or armor over a skirt gets both cloths, as the skirt is
  // decided further down.
  if (outfit === "coat")
    drape(
      tailor,
      "top",
      [
        ring(0.055 * H, waist * 1.02),
        ring(0, 1.1 * hipR),
        ring(-0.55 * thigh, 1.34 * hipR, 0.08),
        ring(-thigh - 0.12 * shin, 1.58 * hipR, 0.12),
      ],
      { open: 0.2, folds: 5, deep: 0.035 },
    );
  if (outfit === "robe" || outfit === "dress") {
    // A dress is long with a long skirt or with nothing chosen below; with anything else it ends
    // 0.45 of the shin under the knee. As this branch comes first, a robe or dress never gets a
    // second skirt.
    const long = outfit === "robe" || lower === "longSkirt" || lower === "none";
    const hem = long ? floor : -thigh - 0.45 * shin;
    // Also settles the ring halfway down: 2.3 gives 1.6 times the hips there, 1.9 gives 1.45.
    const wide = long ? 2.3 : 1.9;
    drape(
      tailor,
      "top",
      [
        ring(0.07 * H, waist * 0.99),
        ring(0, 1.1 * hipR),
        ring(0.5 * hem, 1 + wide > 3 ? 1.6 * hipR : 1.45 * hipR, 0.14),
        ring(hem, wide * hipR, 0.2),
      ],
      { folds: 8, deep: 0.05 },
    );
  } else if (lower === "none" && outfit !== "tunic" && outfit !== "coat" && outfit !== "armor") {
    // With nothing chosen for the legs, tops that have no skirt of their own are lengthened to
    // half the thigh, in the colour of the top.
    drape(
      tailor,
      "top",
      [ring(0.04 * H, waist * 0.97), ring(-0.01 * H, 1.1 * hipR), ring(-0.5 * thigh, 1.3 * hipR, 0.1)],
      { folds: 7, deep: 0.04 },
    );
  } else if (lower === "skirt" || lower === "longSkirt") {
    const long = lower === "longSkirt";
    // The short skirt ends just above the knee, at 0.92 of the thigh.
    const hem = long ? floor : -0.92 * thigh;
    drape(
      tailor,
      "lower",
      [
        ring(0.05 * H, waist * 0.97),
        ring(-0.01 * H, 1.07 * hipR),
        ring(0.5 * hem, 1.42 * hipR, 0.12),
        ring(hem, (long ? 2 : 1.75) * hipR, 0.2),
      ],
      { folds: 9, deep: 0.055 },
    );
  }
}

/** Hips and legs: trousers as one cloth, or skin */
export function addLegs(tailor: Tailor): void {
  const { character, body, frames, detail, pieces } = tailor;
  const { height: H, hipR, depth, thigh, shin, limb } = body;
  const { outfit, lower, footwear } = character;
  const o = H * limb;
  // A robe hides whatever the legs wear, so trousers under it aren't made; a dress still shows
  // trousers or shorts.
  const covered = outfit === "robe" || (outfit === "dress" && lower !== "trousers" && lower !== "shorts");
  const trousers = lower === "trousers" && !covered;
  const shorts = lower === "shorts" && !covered;
  const booted = footwear === "boots";
  const hips: Lump = {
    joint: "pelvis",
    from: vec3(0, 0.03 * H),
    to: vec3(0, -0.018 * H),
    radii: [0.86 * hipR, 0.92 * hipR],
    deep: depth + 0.06,
  };
  const cloth: Lump[] = [hips];
  // Under skirts only what may show is made.
  const skirted = covered || lower === "skirt" || lower === "longSkirt";
  // Bare hips are only needed when neither trousers, shorts nor a skirt cover them.
  const skin: Lump[] = trousers || shorts || skirted ? [] : [hips];
  for (const [letter, side] of sides) {
    const [hip, knee] = [`hip${letter}`, `knee${letter}`];
    // Legs begin nearer the middle than their joint, inside the lump of the hips.
    const root = vec3(-0.016 * H * side, -0.012 * H);
    // Shorts are cut at 0.72 of the thigh, and the skin below starts at 0.5, well inside them.
    // Trousers run on to the knee, where the next lump takes over.
    cloth.push({
      joint: hip,
      from: root,
      to: vec3(0, shorts ? -0.72 * thigh : -thigh),
      radii: shorts ? [0.046 * o, 0.052 * o, 0.05 * o] : [0.046 * o, 0.0475 * o, 0.042 * o, 0.038 * o],
      cut: shorts,
    });
    // In boots the trousers stop at 0.7 of the shin. The shaft reaches up to 0.4, so their end is
    // hidden in it.
    if (trousers)
      cloth.push({
        joint: knee,
        from: vec3(),
        to: vec3(0, -(booted ? 0.7 : 0.95) * shin),
        radii: [0.038 * o, 0.0355 * o, 0.031 * o],
        cut: true,
      });
    else
      skin.push(
        {
          joint: hip,
          from: shorts || skirted ? vec3(0, -0.5 * thigh) : root,
          to: vec3(0, -thigh),
          radii: shorts || skirted ? [0.036 * o, 0.03 * o] : [0.046 * o, 0.042 * o, 0.03 * o],
        },
        { joint: knee, from: vec3(), to: vec3(0, -shin), radii: [0.03 * o, 0.031 * o, 0.024 * o, 0.018 * H] },
      );
  }
  const cell = (0.0165 * H) / detail;
  if (trousers || shorts) pieces.push(new Clay(cloth, frames, 0.016 * H).piece("lower", cell));
  if (skin.length && !trousers) pieces.push(new Clay(skin, frames, 0.014 * H).piece("skin", cell * 0.9));
}

/** Mittens with a thumb; the palm faces the body. */
export function addHands({ body, frames, detail, pieces, has }: Tailor): void {
  const H = body.height;
  const gloves = has("gloves");
  for (const [letter, side] of sides) {
    const joint = `hand${letter}`;
    // The last lump hangs on the elbow and covers the final fifth of the forearm. Long sleeves end
    // between 0.86 and 0.95 of it, so the wrist always begins inside them.
    const lumps: Lump[] = [
      {
        joint,
        from: vec3(0, -0.012 * H, 0),
        to: vec3(-0.006 * H * side, -0.05 * H, 0.003 * H),
        radii: [0.0165 * H, 0.0205 * H, 0.02 * H, 0.0135 * H],
        wide: 0.66,
      },
      {
        joint,
        from: vec3(-0.002 * H * side, -0.014 * H, 0.012 * H),
        to: vec3(-0.008 * H * side, -0.036 * H, 0.0265 * H),
        radii: [0.0085 * H, 0.0085 * H, 0.007 * H],
      },
      {
        joint: `elbow${letter}`,
        from: vec3(0, -0.8 * body.forearm),
        to: vec3(0, -body.forearm),
        radii: gloves ? [0.0265 * H, 0.018 * H] : [0.0165 * H],
      },
    ];
    pieces.push(new Clay(lumps, frames, 0.008 * H).piece(gloves ? "leather" : "skin", (0.0066 * H) / detail));
  }
}

export function addFeet({ character, body, frames, detail, pieces }: Tailor): void {
  const { height: H, ankle, shin, limb } = body;
  const { footwear } = character;
  const o = H * Math.sqrt(limb);
  // Sandals count as bare here: the foot is made of skin and the leather is added afterwards.
  const [boots, bare] = [footwear === "boots", footwear === "bare" || footwear === "sandals"];
  const size = bare ? 0.86 : 1;
  for (const [letter, side] of sides) {
    const joint = `ankle${letter}`;
    // Height of the foot's middle line, seen from the ankle joint: 0.022 of the body's height
    // above the ground, which lies at -ankle.
    const sole = 0.022 * H - ankle;
    // Foot and lower shin go into one Clay although they hang on different joints, so that they
    // form a single surface over the ankle.
    const lumps: Lump[] = [
      {
        joint,
        from: vec3(0, sole + 0.006 * H, -0.014 * H),
        to: vec3(0.005 * H * side, sole - 0.004 * H, 0.068 * H * size),
        radii: [0.0275 * H, 0.0285 * H, 0.032 * H, 0.0285 * H].map((r) => r * size),
        wide: 0.98,
      },
      {
        joint: `knee${letter}`,
        from: vec3(0, 0.012 * H - shin, -0.004 * H),
        to: vec3(0, (boots ? -0.4 : bare ? -0.85 : -0.9) * shin),
        radii: boots ? [0.0265 * H, 0.031 * o, 0.0385 * o, 0.0415 * o] : bare ? [0.019 * H] : [0.0245 * H],
        cut: true,
      },
    ];
    const foot = new Clay(lumps, frames, 0.02 * H, { joint, y: -ankle });
    pieces.push(foot.piece(bare ? "skin" : "footwear", (0.0112 * H) / detail));
    if (footwear === "sandals") {
      // A sole at ground level and a strap over the toes. The sole's widest radius, 0.031, is more
      // than the bare foot's 0.0275, so its rim shows around the skin.
      const thin = new Clay(
        [
          {
            joint,
            from: vec3(0, -ankle, -0.022 * H),
            to: vec3(0.005 * H * side, -ankle, 0.066 * H),
            radii: [0.024 * H, 0.031 * H, 0.027 * H],
          },
          {
            joint,
            from: vec3(0, -ankle + 0.028 * H, 0.034 * H),
            to: vec3(0, -ankle + 0.026 * H, 0.044 * H),
            radii: [0.0285 * H],
          },
        ],
        frames,
        0.006 * H,
        { joint, y: -ankle },
      );
      pieces.push(thin.piece("leather", (0.0112 * H) / detail));
    }
  }
}
