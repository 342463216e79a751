/*
 * Declares the decorations as lists of parts, each with a shape, a size, the position of its
 * middle, a colour and, where needed, a turn in degrees and options. The floor is at y 0, so a box
 * standing on it has its middle at half its height. Repeated parts come from times, by index, and
 * from both, where side is -1 or 1 and mirrors whatever it multiplies. The models are built once
 * at load, and the list at the end hands them on in order.
 */
import { degrees, radians } from "../../../../base/maths.ts";
import { crystal, flame, leaf, lump, sheet, turned } from "../../models/carvings.ts";
import {
  both,
  darkWood,
  gold,
  iron,
  leafGreen,
  starterPart as part,
  plum,
  starterModel,
  stone,
  type Triple,
  times,
} from "../../models/workshop.ts";
import type { SceneModel } from "../../records/index.ts";

const leather = "6B2230";
const linen = "E8E1D4";
const marble = "D8D2C6";
const clay = "A8604A";

/**
 * Every layer starts on the floor and is 0.004 thicker than the one it covers, so the tops lie at
 * 0.016, 0.02, 0.024, 0.028 and 0.032. Equal heights would put two colours in one plane.
 */
const rug = starterModel("rug", "Rug", "decoration", [
  part("Rug", "box", [2.4, 0.016, 1.6], [0, 0.008, 0], "8E3B46"),
  part("Inner", "box", [2.08, 0.02, 1.28], [0, 0.01, 0], linen),
  part("Rug middle", "box", [1.96, 0.024, 1.16], [0, 0.012, 0], plum),
  ...times(3, (index) =>
    part(
      `Rug rhomb ${index + 1}`,
      "box",
      [0.42, 0.028, 0.42],
      [-0.6 + index * 0.6, 0.014, 0],
      linen,
      [0, 45, 0],
    ),
  ),
  ...times(3, (index) =>
    part(
      `Rug heart ${index + 1}`,
      "box",
      [0.24, 0.032, 0.24],
      [-0.6 + index * 0.6, 0.016, 0],
      "8E3B46",
      [0, 45, 0],
    ),
  ),
  ...both((side) => side).flatMap((side) =>
    times(16, (index) => {
      // Rounding removes floating point noise: the 16 threads run from -0.75 to 0.75 in clean
      // steps of 0.1.
      const z = Math.round((-0.75 + index * 0.1) * 100) / 100;
      const name = `Rug fringe ${index + 1 + (side > 0 ? 16 : 0)}`;
      // The turn looks irregular but is the same each time and stays within -6 and 6 degrees:
      // indexes 0, 1 and 2 give -6, 5 and 3.
      return part(name, "box", [0.09, 0.008, 0.035], [side * 1.24, 0.005, z], linen, [
        0,
        ((index * 37) % 13) - 6,
        0,
      ]);
    }),
  ),
]);

/**
 * Cloth and Tip are separate sheets that must meet at y 0.85: 1.6 - 0.75 and 0.68 + 0.17. Both use
 * the same sine across u, and the folds of the cloth deepen downwards to 0.028 * 1.15 = 0.0322,
 * which is nearly the tip's 0.032, so the waves run on over the seam. In the Tip, 1 - |2u - 1|
 * pulls the middle down furthest and makes the point.
 */
const banner = starterModel("banner", "Banner", "decoration", [
  part("Pole", "cylinder", [0.04, 0.98, 0.04], [0, 2.36, 0], darkWood, [0, 0, 90], { segments: 10 }),
  part("Cloth", "box", [0.8, 1.5, 0.02], [0, 1.6, 0], leather, {
    mesh: sheet(8, 6, 0.012, (u, v) => [
      (u - 0.5) * 0.8,
      (v - 0.5) * 1.5,
      0.028 * Math.sin(u * 15 + 0.6) * (1.15 - v),
    ]),
  }),
  part("Tip", "wedge", [0.8, 0.34, 0.02], [0, 0.68, 0], leather, {
    mesh: sheet(8, 2, 0.012, (u, v) => [
      (u - 0.5) * 0.8,
      0.17 - (1 - v) * 0.34 * (1 - Math.abs(2 * u - 1)),
      0.032 * Math.sin(u * 15 + 0.6),
    ]),
  }),
  ...both((side, letter) =>
    part(`Pole knob ${letter}`, "sphere", [0.075, 0.075, 0.075], [side * 0.51, 2.36, 0], gold, {
      segments: 10,
    }),
  ),
  part("Stripe", "box", [0.8, 0.07, 0.02], [0, 2.17, 0.012], gold),
  part("Crest", "cylinder", [0.34, 0.03, 0.34], [0, 1.6, 0.03], gold, [90, 0, 0], { segments: 20 }),
  part("Crest star", "box", [0.17, 0.17, 0.03], [0, 1.6, 0.045], leather, [0, 0, 45]),
  ...times(5, (index) =>
    part(
      `Loop ${index + 1}`,
      "tube",
      [0.06, 0.07, 0.06],
      [-0.34 + index * 0.17, 2.36, 0],
      leather,
      [0, 0, 90],
      {
        segments: 10,
      },
    ),
  ),
]);

/**
 * The picture is a shallow relief. The canvas ends at z 0.02 and nearer things come further
 * forward: Mountain to 0.0275, Meadow to 0.029, Path to 0.033. The second pair of frame bars uses
 * side for y instead of x, so "L" becomes the low bar.
 */
const painting = starterModel("painting", "Painting", "decoration", [
  part("Frame", "box", [0.94, 0.7, 0.03], [0, 1.55, 0], darkWood),
  part("Canvas", "box", [0.84, 0.6, 0.04], [0, 1.55, 0], "E7C38E"),
  ...both((side, letter) =>
    part(`Frame ${letter}`, "box", [0.085, 0.77, 0.07], [side * 0.46, 1.55, 0.01], gold, { round: 0.4 }),
  ),
  ...both((side, letter) =>
    part(
      `Frame ${letter === "L" ? "low" : "high"}`,
      "box",
      [0.86, 0.085, 0.066],
      [0, 1.55 + side * 0.34, 0.01],
      gold,
      { round: 0.4 },
    ),
  ),
  part("Sun", "cylinder", [0.12, 0.003, 0.12], [0.17, 1.65, 0.021], "F4EFE6", [90, 0, 0], { segments: 16 }),
  part("Mountain", "pyramid", [0.5, 0.3, 0.006], [-0.13, 1.54, 0.0245], "7D8FA0"),
  part("Mountain far", "pyramid", [0.36, 0.2, 0.004], [0.17, 1.49, 0.02], "A3A9AC"),
  part("Meadow", "box", [0.838, 0.14, 0.011], [0, 1.322, 0.0235], leafGreen),
  part("Path", "pyramid", [0.2, 0.138, 0.009], [0.1, 1.321, 0.0285], "D9B380"),
]);

/**
 * The pot's outline is pairs of radius and height around its middle: up the outside, over the rim
 * and down inside to 0.12. That inner floor is at y 0.28, and the soil, from 0.275 to 0.295,
 * covers it.
 */
const plant = starterModel("plant", "Potted plant", "decoration", [
  part("Pot", "cylinder", [0.36, 0.32, 0.36], [0, 0.16, 0], clay, {
    mesh: turned(
      [
        [0, -0.16],
        [0.12, -0.16],
        [0.155, 0.09],
        [0.18, 0.09],
        [0.18, 0.16],
        [0.155, 0.16],
        [0.15, 0.12],
        [0, 0.12],
      ],
      18,
    ),
  }),
  part("Leaves", "sphere", [0.3, 0.26, 0.3], [0, 0.4, 0], "3B5F38", {
    mesh: lump([0.3, 0.26, 0.3], { seed: 6, level: 1 }),
  }),
  part("Soil", "cylinder", [0.29, 0.02, 0.29], [0, 0.285, 0], "4A382E", { segments: 14 }),
  ...times(13, (index) => {
    const outer = index < 8;
    // Steps of 137.5 degrees, the golden angle, keep leaves from lining up: 0, 138, 275. The first
    // eight are long and spread out, the last five short.
    const turn = Math.round(index * 137.5);
    const long = outer ? 0.46 - (index % 3) * 0.04 : 0.3;
    const blade = outer ? leaf(long, 0.15, 0.62, 0.42) : leaf(long, 0.13, 0.72, 0.18);
    return part(
      `Leaf ${index + 1}`,
      "box",
      [0.15, 0.4, long],
      [0, 0.3, 0],
      index % 3 ? leafGreen : "6F8F4A",
      [0, turn, 0],
      {
        mesh: blade,
      },
    );
  }),
]);

/**
 * Petals and stems are worked out from these points too, so moving one moves its whole flower.
 */
const bloomPetals: readonly Triple[] = [
  [0.03, 0.5, 0.02],
  [-0.09, 0.44, 0.05],
  [0.1, 0.42, -0.05],
];

const vase = starterModel("vase", "Vase & flowers", "decoration", [
  part("Vase", "capsule", [0.16, 0.28, 0.16], [0, 0.14, 0], "3F5E63", {
    mesh: turned(
      [
        [0, -0.14],
        [0.045, -0.14],
        [0.08, -0.03],
        [0.066, 0.06],
        [0.03, 0.1],
        [0.045, 0.14],
        [0.036, 0.14],
        [0, 0.08],
      ],
      18,
    ),
  }),
  ...bloomPetals.map((at, index) =>
    part(`Bloom ${index + 1}`, "sphere", [0.05, 0.05, 0.05], at, gold, { segments: 8 }),
  ),
  ...bloomPetals.flatMap(([x, y, z], bloom) =>
    times(6, (index) => {
      // Petals stand 60 degrees apart, and adding bloom turns each flower one radian further than
      // the one before. The first petal of the first bloom has angle 0 and lands at 0.03, 0.494,
      // 0.062.
      const angle = (index / 6) * 2 * Math.PI + bloom;
      const at: Triple = [
        Math.round((x + Math.sin(angle) * 0.042) * 1e4) / 1e4,
        y - 0.006,
        Math.round((z + Math.cos(angle) * 0.042) * 1e4) / 1e4,
      ];
      const turn = Math.round(degrees(angle));
      // One colour for each bloom; a fourth bloom would need a fourth colour here.
      const hex = ["D98C9A", "E8E1D4", "B5483F"][bloom]!;
      return part(`Petal ${bloom * 6 + index + 1}`, "sphere", [0.045, 0.016, 0.06], at, hex, [-24, turn, 0], {
        segments: 7,
      });
    }),
  ),
  ...bloomPetals.map(([x, y, z], index) => {
    // Each stem runs from 0, 0.2, 0 inside the vase to its bloom, so its middle is halfway between
    // them. The first bloom gives a length of about 0.302, a tilt of 7 degrees from upright and a
    // turn of 56 degrees.
    const length = Math.hypot(x, y - 0.2, z);
    const tilt = Math.round(degrees(Math.acos((y - 0.2) / length)));
    const turn = Math.round(degrees(Math.atan2(x, z)));
    return part(
      `Stem ${index + 1}`,
      "cylinder",
      [0.008, length, 0.008],
      [x / 2, (y + 0.2) / 2, z / 2],
      leafGreen,
      {
        rot: [tilt, turn, 0],
        segments: 6,
      },
    );
  }),
  ...times(4, (index) =>
    part(`Leaf ${index + 1}`, "box", [0.05, 0.1, 0.15], [0, 0.27, 0], leafGreen, [0, index * 97 + 20, 0], {
      mesh: leaf(0.15, 0.05, 0.2, 0.14),
    }),
  ),
]);

/**
 * Each mesh repeats the size of its part, so change both together.
 */
const crystals = starterModel(
  "crystals",
  "Crystal cluster",
  "decoration",
  ["magic", "cave"],
  [
    part("Big", "pyramid", [0.3, 0.9, 0.3], [0, 0.45, 0], "9E8CFF", [0, 20, 6], {
      mesh: crystal([0.3, 0.9, 0.3], 1),
    }),
    part("Left", "pyramid", [0.2, 0.55, 0.2], [0.22, 0.26, 0.05], "B6A8FF", [0, 40, -22], {
      mesh: crystal([0.2, 0.55, 0.2], 2),
    }),
    part("Right", "pyramid", [0.18, 0.5, 0.18], [-0.2, 0.24, -0.05], "8A7BEF", [0, 10, 24], {
      mesh: crystal([0.18, 0.5, 0.18], 3),
    }),
    part("Crystal 1", "pyramid", [0.11, 0.3, 0.11], [0.06, 0.14, 0.2], "B6A8FF", [26, 0, -6], {
      mesh: crystal([0.11, 0.3, 0.11], 4),
    }),
    part("Crystal 2", "pyramid", [0.09, 0.22, 0.09], [-0.15, 0.1, 0.16], "8A7BEF", [24, 0, 20], {
      mesh: crystal([0.09, 0.22, 0.09], 5),
    }),
    part("Rock", "sphere", [0.78, 0.2, 0.62], [0, 0.08, 0.02], "5F5C60", {
      mesh: lump([0.78, 0.2, 0.62], { seed: 8, rough: 0.7, flatFrom: 0.3 }),
    }),
  ],
);

const chandelier = starterModel("chandelier", "Chandelier", "decoration", [
  part("Chain", "cylinder", [0.018, 0.5, 0.018], [0, 3.0, 0], iron, { segments: 6 }),
  part("Ring", "torus", [0.9, 0.06, 0.9], [0, 2.5, 0], iron, { round: 0.2 }),
  ...times(4, (index) => {
    // The same four places return in the same order for flames and cups. A candle ends at 2.6 +
    // 0.07 = 2.67, just under its flame, which starts at 2.675.
    const at = (
      [
        [0.42, 2.6, 0],
        [-0.42, 2.6, 0],
        [0, 2.6, 0.42],
        [0, 2.6, -0.42],
      ] as const
    )[index]!;
    return part(`Candle ${index + 1}`, "cylinder", [0.04, 0.14, 0.04], at, "F1E6CF", { segments: 10 });
  }),
  ...times(4, (index) => {
    const at = (
      [
        [0.42, 2.71, 0],
        [-0.42, 2.71, 0],
        [0, 2.71, 0.42],
        [0, 2.71, -0.42],
      ] as const
    )[index]!;
    return part(`Flame ${index + 1}`, "sphere", [0.032, 0.07, 0.032], at, "FFC77A", {
      mesh: flame(0.032, 0.07),
    });
  }),
  ...times(4, (index) => {
    const at = (
      [
        [0.42, 2.535, 0],
        [-0.42, 2.535, 0],
        [0, 2.535, 0.42],
        [0, 2.535, -0.42],
      ] as const
    )[index]!;
    return part(`Cup rim ${index + 1}`, "cylinder", [0.1, 0.03, 0.1], at, iron, [180, 0, 0], {
      taper: 0.4,
      segments: 10,
    });
  }),
  ...times(2, (index) =>
    part(`Spoke ring ${index + 1}`, "box", [0.84, 0.03, 0.03], [0, 2.5, 0], iron, [0, index * 90, 0]),
  ),
  ...times(4, (index) => {
    // The added 45 degrees puts the chains between the candles. With a tilt of 58 degrees, half a
    // chain spans 0.25 * sin 58 = 0.212 sideways, so a middle 0.21 out lets it reach from the
    // centre to the ring.
    const turn = index * 90 + 45;
    const [x, z] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
    return part(
      `Chain ${index + 1}`,
      "cylinder",
      [0.012, 0.5, 0.012],
      [x * 0.21, 2.63, z * 0.21],
      iron,
      [-58, turn, 0],
      {
        segments: 6,
      },
    );
  }),
  part("Knob", "sphere", [0.12, 0.14, 0.12], [0, 2.48, 0], iron, { segments: 12 }),
  part("Rose cap", "cylinder", [0.16, 0.04, 0.16], [0, 3.25, 0], iron, { segments: 14 }),
]);

/**
 * The pieces are stacked by hand: Foot to 0.14, Plinth from 0.12 to 0.92, Slab from 0.91 to 1.0,
 * Robe from 1.0 to 2.0. A change in one height means moving all that stands above it.
 */
const statue = starterModel(
  "statue",
  "Statue plinth",
  "decoration",
  ["royal"],
  [
    part("Plinth", "box", [0.62, 0.8, 0.62], [0, 0.52, 0], stone),
    part("Orb", "sphere", [0.2, 0.2, 0.2], [0, 2.43, 0.26], "F2D9A0", { segments: 16 }),
    part("Foot", "box", [0.82, 0.14, 0.82], [0, 0.07, 0], stone, { round: 0.2 }),
    part("Slab", "box", [0.76, 0.09, 0.76], [0, 0.955, 0], marble, { round: 0.3 }),
    part("Robe", "cylinder", [0.48, 1.0, 0.4], [0, 1.5, 0], marble, {
      mesh: turned(
        [
          [0, -0.5],
          [0.23, -0.5],
          [0.2, -0.3],
          [0.13, 0.12],
          [0.17, 0.38],
          [0.13, 0.48],
          [0, 0.5],
        ],
        14,
      ),
    }),
    part("Head", "sphere", [0.19, 0.24, 0.21], [0, 2.14, 0.01], marble, { segments: 14 }),
    part("Neck", "cylinder", [0.09, 0.12, 0.09], [0, 2.0, 0], marble, { segments: 10 }),
    ...both((side, letter) =>
      part(
        `Upper ${letter}`,
        "capsule",
        [0.1, 0.36, 0.1],
        [side * 0.2, 1.99, 0.08],
        marble,
        [40, 0, side * -12],
        { segments: 10 },
      ),
    ),
    ...both((side, letter) =>
      part(
        `Hand ${letter}`,
        "capsule",
        [0.08, 0.34, 0.08],
        [side * 0.15, 2.24, 0.21],
        marble,
        [12, 0, side * 18],
        { segments: 10 },
      ),
    ),
  ],
);

export const decorationModels: readonly SceneModel[] = [
  rug,
  banner,
  painting,
  plant,
  vase,
  crystals,
  chandelier,
  statue,
];
