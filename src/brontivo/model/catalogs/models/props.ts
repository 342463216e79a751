/*
 * Builds a set of ready-made props as plain data, once, when the module loads. A prop is a list of
 * coloured solids given by size, centre and turn in degrees, standing on y 0, with tags passed
 * before the parts where it has some. Neighbouring parts mostly overlap by a few thousandths, so
 * heights along a prop depend on each other and have to be moved together. Mirrored pairs come
 * from mapping over -1 and 1, and rings of parts from an index turned into an angle. The coin pile
 * also draws from a seeded generator, where the order of calls decides the result.
 */
import { degrees, radians } from "../../../../base/maths.ts";
import { blade, flame, limb, sheet, turned } from "../../models/carvings.ts";
import {
  darkWood,
  gold,
  iron,
  leafGreen,
  lightWood,
  paleGlass,
  starterPart as part,
  starterModel,
  times,
} from "../../models/workshop.ts";
import { SplitMix64 } from "../../random/split-mix.ts";
import type { SceneModel } from "../../records/index.ts";

const leather = "6B2230";
/**
 * Also the wax of the candle and the lantern's candle, so it is not just for pages and scrolls.
 */
const paper = "F1E6CF";
const steel = "C9CED6";
/**
 * Also colours the candle's wick and the shield's strap.
 */
const grip = "3B2A20";

/** Lies flat, its back to the left */
const book = starterModel("book", "Book", "prop", [
  part("Cover", "box", [0.17, 0.007, 0.24], [0, 0.0445, 0], leather),
  part("Pages", "box", [0.156, 0.034, 0.226], [0.002, 0.024, 0], paper),
  part("Cover below", "box", [0.17, 0.007, 0.24], [0, 0.0035, 0], leather),
  part("Back", "box", [0.014, 0.048, 0.24], [-0.083, 0.024, 0], leather, { round: 0.8 }),
  ...times(3, (index) =>
    part(`Rib ${index + 1}`, "box", [0.014, 0.05, 0.01], [-0.0855, 0.024, -0.07 + index * 0.07], gold, {
      round: 0.6,
    }),
  ),
  part("Crest", "box", [0.046, 0.003, 0.046], [0.006, 0.0485, 0], gold, [0, 45, 0]),
  part("Ribbon", "box", [0.009, 0.0015, 0.06], [0.02, 0.03, 0.134], gold, [14, 6, 0]),
  ...[-1, 1].map((side) =>
    part(
      `Corner rim ${side > 0 ? "F" : "B"}`,
      "box",
      [0.03, 0.0095, 0.03],
      [0.0715, 0.0445, side * 0.1065],
      gold,
    ),
  ),
]);

/**
 * Stacked from the bottom: the wax runs from 0.02, sunk in the holder's cup, to 0.15, the wick
 * from 0.149 to 0.163 and the flame from 0.161 up. A taller candle needs the wick, flame and drips
 * moved too. The holder's profile goes out to radius 0.06, back in along the dish to 0.022, then
 * up the cup wall; its heights of -0.025 to 0.025 match the part's 0.05.
 */
const candle = starterModel("candle", "Candle", "prop", [
  part("Wax", "cylinder", [0.034, 0.13, 0.034], [0, 0.085, 0], paper, { segments: 12 }),
  part("Holder", "cylinder", [0.12, 0.05, 0.12], [0, 0.025, 0], gold, {
    mesh: turned(
      [
        [0, -0.025],
        [0.045, -0.025],
        [0.06, -0.009],
        [0.056, -0.009],
        [0.042, -0.018],
        [0.022, -0.018],
        [0.022, 0.02],
        [0.028, 0.025],
        [0, 0.025],
      ],
      16,
    ),
  }),
  part("Flame", "sphere", [0.024, 0.052, 0.024], [0, 0.187, 0], "FFC77A", { mesh: flame(0.024, 0.052) }),
  part("Wick", "cylinder", [0.004, 0.014, 0.004], [0, 0.156, 0], grip, { segments: 6 }),
  part("Drip 1", "capsule", [0.009, 0.05, 0.009], [0.016, 0.126, 0.006], paper, { segments: 6 }),
  part("Drip 2", "capsule", [0.008, 0.03, 0.008], [-0.013, 0.137, 0.012], paper, { segments: 6 }),
  part("Handle ring", "torus", [0.045, 0.01, 0.045], [0.074, 0.022, 0], gold, [90, 0, 0], { segments: 12 }),
]);

/**
 * The glass spans 0.037 to 0.187 and touches neither the base below, which ends at 0.035, nor the
 * cap above, which starts at 0.1895. The four upright bars run from 0.033 to 0.193 and bridge both
 * gaps. The candle stands on the base and ends at 0.07, just inside the foot of the flame.
 */
const lantern = starterModel("lantern", "Lantern", "prop", [
  part("Base", "cylinder", [0.15, 0.035, 0.15], [0, 0.0175, 0], iron, { segments: 16, taper: 0.12 }),
  part("Glass", "cylinder", [0.108, 0.15, 0.108], [0, 0.112, 0], paleGlass, { segments: 12 }),
  part("Cap", "cone", [0.17, 0.075, 0.17], [0, 0.227, 0], iron, { segments: 16 }),
  part("Ring", "torus", [0.075, 0.012, 0.075], [0, 0.297, 0], iron, [90, 0, 0], { segments: 16 }),
  part("Flame", "sphere", [0.036, 0.075, 0.036], [0, 0.105, 0], "FFC77A", { mesh: flame(0.036, 0.075) }),
  part("Candle", "cylinder", [0.035, 0.035, 0.035], [0, 0.0525, 0], paper, { segments: 8 }),
  ...times(4, (index) => {
    // The half step puts the bars at 45, 135, 225 and 315 degrees, on the diagonals.
    const angle = (Math.PI / 2) * (index + 0.5);
    // A radius of 0.06 clears the glass, whose radius is 0.054. Rounding to four decimals keeps
    // the stored numbers short: 0.0424264 becomes 0.0424.
    const [x, z] = [Math.sin(angle) * 0.06, Math.cos(angle) * 0.06].map(
      (value) => Math.round(value * 1e4) / 1e4,
    );
    // The exclamation marks are needed because map returns a plain number array, so the checker
    // cannot tell that both values exist.
    return part(`Cage rim ${index + 1}`, "cylinder", [0.009, 0.16, 0.009], [x!, 0.113, z!], iron, {
      segments: 6,
    });
  }),
  part("Cage rim", "torus", [0.134, 0.012, 0.134], [0, 0.113, 0], iron, { segments: 16 }),
  part("Knob cap", "sphere", [0.03, 0.03, 0.03], [0, 0.262, 0], iron, { segments: 8 }),
]);

/**
 * Bottom, 0.09 wide, fits inside the 0.094 cup, while the hoops at 0.1 stand proud of it. Foam
 * spans 0.093 to 0.143 and so swells over the rim at 0.125, and Foam 2 sits at the wall and hangs
 * down to 0.079 like a spill. The 90 degree turn about x stands the handle's ring upright.
 */
const mug = starterModel(
  "mug",
  "Mug",
  "prop",
  ["tavern"],
  [
    part("Cup", "tube", [0.094, 0.125, 0.094], [0, 0.0625, 0], lightWood, { segments: 14 }),
    part("Bottom", "cylinder", [0.09, 0.012, 0.09], [0, 0.006, 0], darkWood, { segments: 14 }),
    part("Handle", "torus", [0.088, 0.022, 0.07], [0.055, 0.063, 0], darkWood, [90, 0, 0], { segments: 16 }),
    ...[0.028, 0.098].map((y, index) =>
      part(`Hoop ${index + 1}`, "tube", [0.1, 0.013, 0.1], [0, y, 0], iron, { segments: 14 }),
    ),
    part("Foam", "sphere", [0.086, 0.05, 0.086], [0, 0.118, 0], "F4EFE6", { segments: 12 }),
    part("Foam 1", "sphere", [0.04, 0.03, 0.04], [0.022, 0.138, 0.018], "F4EFE6", { segments: 8 }),
    part("Foam 2", "capsule", [0.026, 0.05, 0.022], [-0.012, 0.104, 0.0455], "F4EFE6", { segments: 8 }),
  ],
);

/**
 * Heights run on from one another: pommel 0 to 0.045, grip to 0.185, guard to 0.215, and the blade
 * from 0.2, inside the guard, to 1.0. The blade's size is written twice, for the part and for its
 * mesh, and both must change together. The cords are 0.003 wider than the grip, so they show as
 * raised bands; the last sits at 0.163, still below the guard.
 */
const sword = starterModel(
  "sword",
  "Sword",
  "prop",
  ["weapon"],
  [
    part("Blade", "box", [0.05, 0.8, 0.012], [0, 0.6, 0], steel, {
      taper: 0.5,
      mesh: blade([0.05, 0.8, 0.012]),
    }),
    part("Guard", "box", [0.22, 0.03, 0.04], [0, 0.2, 0], gold, { round: 0.4 }),
    part("Grip", "cylinder", [0.03, 0.14, 0.03], [0, 0.115, 0], grip, { segments: 12 }),
    part("Pommel", "sphere", [0.045, 0.045, 0.045], [0, 0.0225, 0], gold, { segments: 12 }),
    ...[-1, 1].map((side) =>
      part(
        `Guard end ${side > 0 ? "R" : "L"}`,
        "sphere",
        [0.04, 0.04, 0.04],
        [side * 0.112, 0.204, 0],
        gold,
        {
          segments: 10,
        },
      ),
    ),
    ...times(4, (index) =>
      part(
        `Cord ${index + 1}`,
        "cylinder",
        [0.033, 0.008, 0.033],
        [0, 0.067 + index * 0.032, 0],
        leather,
        [0, 0, 8],
        {
          segments: 10,
        },
      ),
    ),
    part("Gem", "sphere", [0.02, 0.024, 0.012], [0, 0.2, 0.02], "8E3B46", { segments: 8 }),
  ],
);

/**
 * The crook is a ring turned upright around the gem, both centred at 1.74. Its lower edge, at
 * 1.66, overlaps the shaft, which ends at 1.7. Rings, binding and foot cap are slightly wider than
 * the 0.04 shaft, otherwise they would vanish inside it. The gold rings sit at 1.54, 1.575 and
 * 1.61, below the crook.
 */
const staff = starterModel(
  "staff",
  "Staff",
  "prop",
  ["weapon", "magic"],
  [
    part("Shaft", "cylinder", [0.04, 1.7, 0.04], [0, 0.85, 0], darkWood, { taper: 0.3, segments: 10 }),
    part("Crook", "torus", [0.16, 0.04, 0.16], [0, 1.74, 0], darkWood, [90, 0, 0], {
      round: 0.4,
      segments: 18,
    }),
    part("Gem", "sphere", [0.08, 0.08, 0.08], [0, 1.74, 0], "8E7CFF", { segments: 8 }),
    part("Twig", "cone", [0.028, 0.14, 0.028], [0.075, 1.83, 0], darkWood, [0, 0, -24], { segments: 7 }),
    part("Twig left", "cone", [0.024, 0.1, 0.024], [-0.07, 1.825, 0], darkWood, [0, 0, 30], { segments: 7 }),
    ...times(3, (index) =>
      part(`Ring ${index + 1}`, "cylinder", [0.044, 0.014, 0.044], [0, 1.54 + index * 0.035, 0], gold, {
        segments: 10,
      }),
    ),
    part("Binding", "cylinder", [0.046, 0.22, 0.046], [0, 1.02, 0], leather, { segments: 10 }),
    part("Knot", "sphere", [0.05, 0.06, 0.046], [0.012, 0.62, 0.004], darkWood, { segments: 8 }),
    part("Foot cap", "cylinder", [0.046, 0.05, 0.046], [0, 0.025, 0], iron, { segments: 10 }),
  ],
);

/** Faces +z and stands on its rim */
const shield = starterModel(
  "shield",
  "Shield",
  "prop",
  ["weapon"],
  [
    part("Face", "cylinder", [0.62, 0.03, 0.62], [0, 0.33, 0], leather, [90, 0, 0], { segments: 28 }),
    part("Rim", "torus", [0.66, 0.05, 0.66], [0, 0.33, 0], iron, [90, 0, 0], { segments: 28 }),
    part("Boss", "sphere", [0.17, 0.17, 0.13], [0, 0.33, 0.015], iron, { segments: 14 }),
    part("Cross", "box", [0.1, 0.585, 0.01], [0, 0.33, 0.0165], gold),
    part("Cross bar", "box", [0.585, 0.1, 0.011], [0, 0.33, 0.0165], gold),
    ...times(8, (index) => {
      // The half step starts the ring at 22.5 degrees, so no rivet lands on the upright or level
      // arm of the cross. The first sits 0.0957 to the side, clear of the arm's half width of
      // 0.05.
      const angle = ((index + 0.5) / 8) * 2 * Math.PI;
      // The circle is worked out around the origin and measured from straight up, as sine goes to
      // x and cosine to y.
      const [x, y] = [Math.sin(angle) * 0.25, Math.cos(angle) * 0.25].map(
        (value) => Math.round(value * 1e4) / 1e4,
      );
      // Adding 0.33 lifts the circle to the shield's centre. The face ends at z 0.015 and a rivet
      // reaches 0.028, so it shows on the front.
      return part(`Rivet boss ${index + 1}`, "sphere", [0.028, 0.028, 0.02], [x!, y! + 0.33, 0.018], iron, {
        segments: 7,
      });
    }),
    part("Strap", "box", [0.05, 0.4, 0.012], [0.06, 0.33, -0.03], grip, { round: 0.4 }),
  ],
);

/**
 * The arch is modelled lying along x, and the -90 degree roll stands it up with its belly towards
 * +x and its ends towards -x. That is why the grip sits at x 0.095 while the string and tips are
 * at -0.11. The string spans 0.02 to 1.1 and the tips are centred at 0.03 and 1.09, so they cover
 * its ends. A longer limb needs the string, the tips and the centre height of 0.56 adjusted.
 */
const bow = starterModel(
  "bow",
  "Bow",
  "prop",
  ["weapon"],
  [
    part("Limb", "arch", [1.1, 0.24, 0.03], [0, 0.56, 0], darkWood, [0, 0, -90], {
      round: 0.08,
      mesh: limb(1.1, 0.24, 0.034),
    }),
    part("Grip", "cylinder", [0.042, 0.15, 0.046], [0.095, 0.56, 0], leather, { segments: 10 }),
    part("String", "cylinder", [0.004, 1.08, 0.004], [-0.11, 0.56, 0], "EEE8DA", { segments: 6 }),
    ...[-1, 1].map((side) =>
      part(
        `Tip ${side > 0 ? "U" : "L"}`,
        "box",
        [0.05, 0.05, 0.034],
        [-0.11, 0.56 + side * 0.53, 0],
        gold,
        [0, 0, side * 14],
        {
          round: 0.5,
        },
      ),
    ),
  ],
);

/**
 * Built like a short sword, with overlaps at each joint: the grip starts at 0.0255 inside the
 * pommel and ends at 0.1205 inside the guard, and the blade starts at 0.13, also inside the guard.
 * Blade size is again given twice.
 */
const dagger = starterModel(
  "dagger",
  "Dagger",
  "prop",
  ["weapon"],
  [
    part("Blade", "box", [0.038, 0.24, 0.01], [0, 0.25, 0], steel, { mesh: blade([0.038, 0.24, 0.01]) }),
    part("Guard", "box", [0.1, 0.018, 0.026], [0, 0.128, 0], gold, { round: 0.5 }),
    part("Grip", "cylinder", [0.024, 0.095, 0.024], [0, 0.073, 0], grip, { segments: 10 }),
    part("Pommel", "sphere", [0.034, 0.03, 0.034], [0, 0.015, 0], gold, { segments: 10 }),
    part("Cord 1", "cylinder", [0.027, 0.007, 0.027], [0, 0.055, 0], leather, [0, 0, 8], { segments: 10 }),
    part("Cord 2", "cylinder", [0.027, 0.007, 0.027], [0, 0.09, 0], leather, [0, 0, 8], { segments: 10 }),
  ],
);

/**
 * The flask's profile stops at radius 0.018 instead of returning to the axis, leaving its mouth
 * open where the neck, 0.036 wide, takes over just below the flask's top at 0.116. The brew has
 * its own closed profile, flat on top at height 0.061, and keeps a few thousandths inside the
 * glass all round; widening it past the flask would make the two surfaces cut through each other.
 * The cork starts at 0.153, below the neck's end at 0.163, so it looks pushed in.
 */
const potion = starterModel(
  "potion",
  "Potion",
  "prop",
  ["magic"],
  [
    part("Flask", "sphere", [0.116, 0.112, 0.116], [0, 0.06, 0], paleGlass, {
      mesh: turned(
        [
          [0, -0.056],
          [0.034, -0.056],
          [0.055, -0.02],
          [0.056, 0.004],
          [0.044, 0.032],
          [0.018, 0.056],
        ],
        16,
      ),
    }),
    part("Neck", "cylinder", [0.036, 0.05, 0.036], [0, 0.138, 0], paleGlass, { segments: 12 }),
    part("Cork", "cylinder", [0.03, 0.034, 0.03], [0, 0.17, 0], lightWood, [3, 0, 5], { segments: 10 }),
    part("Brew glow", "sphere", [0.1, 0.06, 0.1], [0, 0.035, 0], "9C5BC0", {
      mesh: turned(
        [
          [0, -0.03],
          [0.03, -0.03],
          [0.05, 0.004],
          [0.05, 0.026],
          [0, 0.026],
        ],
        14,
      ),
    }),
    part("Neck rim", "torus", [0.046, 0.012, 0.046], [0, 0.158, 0], gold, { segments: 12 }),
    part("Label", "box", [0.04, 0.05, 0.003], [0.02, 0.112, 0.04], paper, [-24, 12, 9]),
    part("Cord", "torus", [0.042, 0.006, 0.042], [0, 0.13, 0], leather, [8, 0, 0], { segments: 12 }),
  ],
);

/**
 * The roll lies along x, and the rods begin at 0.135, inside its end at 0.14. The sheet's function
 * maps u across the width and v from the roll outwards. With the part's own offset its height is
 * 0.033 at v 0, hidden in the roll, 0.012 at v 0.5 and 0.015 at v 1: the squared term brings the
 * paper down and the cubed term curls up the free edge.
 */
const scroll = starterModel("scroll", "Scroll", "prop", [
  part("Roll", "cylinder", [0.052, 0.28, 0.052], [0, 0.026, 0], paper, [0, 0, 90], { segments: 16 }),
  part("Seal", "disc", [0.03, 1, 0.03], [0, 0.03, 0.026], "8A1F1F", [90, 0, 0]),
  part("Seal wax", "sphere", [0.036, 0.034, 0.014], [0, 0.029, 0.024], "8A1F1F", { segments: 10 }),
  part("Ribbon", "tube", [0.055, 0.014, 0.055], [0, 0.0265, 0], "8A1F1F", [0, 0, 90], { segments: 16 }),
  part("Sheet", "plane", [0.27, 0.01, 0.11], [0, 0.006, 0.05], paper, {
    mesh: sheet(1, 6, 0.002, (u, v) => [
      (u - 0.5) * 0.274,
      0.03 * (1 - v) ** 2 - 0.003 + 0.012 * v ** 3,
      -(0.5 - v) * 0.1,
    ]),
  }),
  ...[-1, 1].map((side) =>
    part(
      `Rod ${side > 0 ? "R" : "L"}`,
      "cylinder",
      [0.014, 0.05, 0.014],
      [side * 0.16, 0.026, 0],
      darkWood,
      [0, 0, 90],
      {
        segments: 8,
      },
    ),
  ),
  ...[-1, 1].map((side) =>
    part(`Rod knob ${side > 0 ? "R" : "L"}`, "sphere", [0.022, 0.026, 0.026], [side * 0.19, 0.026, 0], gold, {
      segments: 8,
    }),
  ),
]);

/**
 * Wrapped in a function called at once so that the list of side turns stays local. The lid's four
 * slats are 0.143 deep on a 0.15 spacing, which leaves thin gaps, and the third is raised by 0.01
 * and slightly skewed so it looks loose.
 */
const crate = (() => {
  const sides = [0, 90, 180, 270];
  return starterModel("crate", "Crate", "prop", [
    part("Crate", "box", [0.54, 0.54, 0.54], [0, 0.29, 0], darkWood),
    part("Band", "box", [0.618, 0.075, 0.618], [0, 0.05, 0], lightWood),
    part("Band top", "box", [0.618, 0.075, 0.618], [0, 0.55, 0], lightWood),
    ...sides.flatMap((turn, side) => {
      // At quarter turns the true values are 0, 1 or -1, but floating point leaves traces such as
      // 1.2e-16 for the sine of 180 degrees. Rounding removes them; it would be wrong for other
      // angles.
      const [sin, cos] = [Math.round(Math.sin(radians(turn))), Math.round(Math.cos(radians(turn)))];
      // Lets one side be described once and placed four times: along runs across the face and out
      // points away from the crate. At turn 90 the first board, at(-0.21, 0.3, 0.278), lands on x
      // 0.278 and z 0.21.
      const at = (along: number, y: number, out: number) =>
        [along * cos + out * sin, y, -along * sin + out * cos] as const;
      // Layers build outwards: the core ends at 0.27, the boards at 0.289 and the braces at 0.304.
      // A side adds just the post at its own positive corner, so four sides fill four corners
      // without doubling one. Boards are numbered on across the sides, 1 to 16, and the braces
      // lean in alternate directions.
      return [
        ...times(4, (index) =>
          part(
            `Board ${side * 4 + index + 1}`,
            "box",
            [0.138, 0.45, 0.022],
            at(-0.21 + index * 0.14, 0.3, 0.278),
            lightWood,
            [0, turn, 0],
          ),
        ),
        part(`Brace ${side + 1}`, "box", [0.07, 0.6, 0.02], at(0, 0.3, 0.294), lightWood, [
          0,
          turn,
          side % 2 ? 44 : -44,
        ]),
        part(`Post ${side + 1}`, "box", [0.07, 0.43, 0.07], at(0.271, 0.3, 0.271), lightWood, [0, turn, 0]),
      ];
    }),
    ...times(4, (index) =>
      part(
        `Lid ${index + 1}`,
        "box",
        [0.6, 0.024, 0.143],
        [0, index === 2 ? 0.604 : 0.594, -0.225 + index * 0.15],
        lightWood,
        [0, index === 2 ? 1.5 : 0, index === 2 ? 1 : 0],
      ),
    ),
  ]);
})();

/**
 * The stand's profile ends lower at the centre, 0.02, than at its rim, 0.035, which makes a dish.
 * The orb's lowest point, at 0.05, dips slightly below the dish's middle at 0.055, so the ball
 * looks seated, and the gold ring hides the seam.
 */
const crystalBall = starterModel(
  "crystal-ball",
  "Crystal ball",
  "prop",
  ["magic"],
  [
    part("Stand", "cylinder", [0.17, 0.07, 0.17], [0, 0.035, 0], darkWood, {
      mesh: turned(
        [
          [0, -0.035],
          [0.085, -0.035],
          [0.085, -0.02],
          [0.05, 0],
          [0.062, 0.035],
          [0, 0.02],
        ],
        18,
      ),
    }),
    part("Orb", "sphere", [0.19, 0.19, 0.19], [0, 0.145, 0], "5468B8", { segments: 24 }),
    part("Collar ring", "torus", [0.145, 0.018, 0.145], [0, 0.07, 0], gold, { segments: 20 }),
    ...times(3, (index) => {
      // Three claws 120 degrees apart; the 0.5 radians turns the whole set, so no claw faces
      // straight ahead.
      const angle = (index * 2 * Math.PI) / 3 + 0.5;
      const [x, z] = [Math.sin(angle) * 0.082, Math.cos(angle) * 0.082].map(
        (value) => Math.round(value * 1e4) / 1e4,
      );
      // The angle is in radians for the position but rot takes degrees. The first claw stands at x
      // 0.0393, z 0.072 and turns by 29.
      const turn = Math.round(degrees(angle));
      return part(
        `Claw ring ${index + 1}`,
        "cone",
        [0.024, 0.085, 0.018],
        [x!, 0.1, z!],
        gold,
        [14, turn, 0],
        { segments: 7 },
      );
    }),
  ],
);

/**
 * The function scope gives the generator one owner, so nothing else can draw from it and shift the
 * pile.
 */
const coins = (() => {
  // The fixed seed gives the same pile on each load. Coins take their values in call order, so
  // adding, removing or moving one changes the tilts of those drawn after it.
  const random = new SplitMix64(5);
  // Asks the generator for two values, first the tilt about x and then about z, even when tilt is
  // 0. The cast is there because map loses the fixed length of three.
  const coin = (index: number, x: number, y: number, z: number, tilt: number) =>
    part(
      `Coin ${index + 1}`,
      "cylinder",
      [0.036, 0.005, 0.036],
      [x, y, z].map((value) => Math.round(value * 1e4) / 1e4) as unknown as [number, number, number],
      gold,
      [Math.round(random.range(-tilt, tilt)), 0, Math.round(random.range(-tilt, tilt))],
      { segments: 10 },
    );
  // The loose coins follow the heaped ones: five stacked at a spacing of 0.0052, a hair over their
  // 0.005 thickness, then two lying alone. A stacked coin draws its sideways jitter before its
  // tilts, because arguments are evaluated first. The indexes carry on from 26 to 32 so that names
  // stay unique.
  return starterModel("coin-pile", "Coins", "prop", [
    part("Pile", "cone", [0.24, 0.075, 0.22], [0, 0.0375, 0], "A9822F", { segments: 14 }),
    ...times(26, (index) => {
      // The square root spreads the coins evenly by area; without it they would crowd the middle.
      // The radius grows from about 0.016 to 0.114, within the cone's 0.12.
      const r = 0.115 * Math.sqrt((index + 0.5) / 26);
      // The golden angle in radians, which keeps neighbouring coins from lining up in spokes.
      const angle = index * 2.39996;
      // Follows the cone's slope down to a floor of 0.003. The first coin lies at about 0.067; the
      // last would come to 0.0027 and is lifted to the floor.
      const y = Math.max(0.003, 0.078 * (1 - r / 0.118));
      return coin(index, Math.sin(angle) * r, y, Math.cos(angle) * r, 28);
    }),
    ...times(5, (index) =>
      coin(26 + index, 0.15 + random.range(-0.003, 0.003), 0.0025 + index * 0.0052, 0.05, 0),
    ),
    coin(31, -0.15, 0.003, 0.07, 0),
    coin(32, 0.08, 0.003, 0.15, 0),
    part("Gem", "sphere", [0.028, 0.026, 0.028], [0.03, 0.07, 0.04], leafGreen, { segments: 6 }),
  ]);
})();

export const propModels: readonly SceneModel[] = [
  book,
  candle,
  lantern,
  mug,
  sword,
  staff,
  shield,
  bow,
  dagger,
  potion,
  scroll,
  crate,
  crystalBall,
  coins,
];
