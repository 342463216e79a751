/*
 * Builds a set of ready-made outdoor models as plain data, once, when the module loads. A model is
 * a list of coloured solids placed by size, centre and turn in degrees, with y up and the ground
 * at 0. Small local makers pair a solid with a carved mesh of the same size, and loops turn an
 * index into positions by arithmetic instead of random draws, so the layout repeats on each load.
 * The makers and the named models are consts read while the exported list is being built, so they
 * have to stay above it.
 */
import { degrees, radians } from "../../../../base/maths.ts";
import { bough, hewn, lump, turned } from "../../models/carvings.ts";
import {
  bark,
  leafGreen,
  lightWood,
  starterPart as part,
  starterModel,
  stone,
  type Triple,
  times,
} from "../../models/workshop.ts";
import type { SceneModel } from "../../records/index.ts";

/**
 * Shared by the bush, the stump's leaf and the hill itself, so a new shade here recolours three
 * models.
 */
const paleLeaf = "6F8F4A";
const moss = "66753F";
const sawn = "C79A6A";

/**
 * The size goes to both the part and its mesh so the two agree. The seed is picked by hand per
 * stone, and turn spins the stone about the vertical axis only.
 */
const stoneLump = (name: string, size: Triple, at: Triple, seed: number, hex = stone, turn = 0) =>
  part(name, "sphere", size, at, hex, [0, turn, 0], {
    mesh: hewn(size, 0.75, seed),
  });

/**
 * Detail follows width: above 2 units the lump gets level 2, otherwise 1. Of the calls here just
 * the oak's main canopy, 2.2 wide, passes that limit; a width of exactly 2 would not.
 */
const leaves = (name: string, size: Triple, at: Triple, seed: number, hex = leafGreen) =>
  part(name, "sphere", size, at, hex, {
    mesh: lump(size, { seed, rough: 0.55, level: size[0] > 2 ? 2 : 1 }),
  });

/**
 * The seed also sets the turn, 31 degrees per step, so seeds 1 to 5 give 31, 62, 93, 124 and 155
 * and the stacked tiers do not line up. Changing a seed therefore turns the bough as well.
 */
const pineBough = (name: string, size: Triple, at: Triple, seed: number, hex: string) =>
  part(name, "cone", size, at, hex, [0, seed * 31, 0], { mesh: bough(size, 9, seed) });

/**
 * The tiers overlap on purpose: the trunk ends at 1.2 while the lowest cone starts at 1.0, and
 * that cone reaches 2.6 while Middle starts at 1.95. Moving one tier alone can open a gap. The
 * roots use index * 1.7 in radians for their place and the same angle in degrees for rot, so the
 * two must change together.
 */
const pine = starterModel(
  "pine",
  "Pine tree",
  "terrain",
  ["forest"],
  [
    part("Trunk", "cylinder", [0.22, 1.2, 0.22], [0, 0.6, 0], bark, { taper: 0.3, segments: 8 }),
    pineBough("Lower", [1.6, 1.6, 1.6], [0, 1.8, 0], 1, "35593A"),
    pineBough("Middle", [1.2, 1.3, 1.2], [0, 2.6, 0], 2, "3E6843"),
    pineBough("Top", [0.8, 1, 0.8], [0, 3.3, 0], 3, "47764C"),
    pineBough("Lower middle", [1.42, 1.2, 1.42], [0.02, 2.1, 0.01], 4, "35593A"),
    pineBough("Upper middle", [1.02, 1.1, 1.02], [-0.01, 2.88, 0], 5, "3E6843"),
    ...times(4, (index) =>
      part(
        `Root ${index + 1}`,
        "cone",
        [0.09, 0.3, 0.1],
        [Math.sin(index * 1.7) * 0.13, 0.06, Math.cos(index * 1.7) * 0.13],
        bark,
        {
          rot: [112, degrees(index * 1.7), 0],
          segments: 6,
        },
      ),
    ),
  ],
);

/**
 * The trunk tops out at 1.9 and the main canopy spans 2.1 to 3.8, so the lower side lumps and the
 * branches are what hide the join.
 */
const oak = starterModel(
  "oak",
  "Leafy tree",
  "terrain",
  ["forest"],
  [
    part("Trunk", "cylinder", [0.36, 1.9, 0.36], [0, 0.95, 0], bark, { taper: 0.35, segments: 9 }),
    leaves("Canopy", [2.2, 1.7, 2.1], [0, 2.95, 0], 3),
    leaves("Canopy 2", [1.6, 1.3, 1.5], [-0.82, 2.5, 0.2], 5, "476F3D"),
    leaves("Canopy 3", [1.5, 1.25, 1.5], [0.82, 2.55, -0.1], 8, "476F3D"),
    leaves("Canopy top", [1.5, 1.1, 1.5], [0.1, 3.45, 0.05], 12, "598848"),
    leaves("Canopy front", [1.3, 1.0, 1.1], [0.2, 2.45, 0.75], 15),
    leaves("Canopy back", [1.3, 1.0, 1.1], [-0.1, 2.5, -0.75], 18, "476F3D"),
    leaves("Canopy left", [1.1, 0.8, 1.1], [-0.62, 3.2, 0.3], 31, "598848"),
    ...times(3, (index) => {
      // Hand-picked, uneven directions. The list needs as many entries as the loop count, since
      // the exclamation mark hides a missing one from the type checker and the sums below would
      // turn into NaN.
      const turn = [40, 165, 285][index]!;
      // Sine goes to x and cosine to z, so turn 0 points along +z and 90 along +x, in step with
      // the y rotation given to the part.
      const [x, z] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
      return part(`Branch ${index + 1}`, "cylinder", [0.13, 0.95, 0.13], [x * 0.32, 1.85, z * 0.32], bark, {
        rot: [42, turn, 0],
        taper: 0.4,
        segments: 7,
      });
    }),
    ...times(4, (index) => {
      // Gives 20, 115, 210 and 305 degrees. Steps of 95 instead of 90 leave a narrower last gap of
      // 75, which keeps the roots from forming a regular cross.
      const turn = index * 95 + 20;
      const [x, z] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
      return part(
        `Root ${index + 1}`,
        "cone",
        [0.16, 0.5, 0.2],
        [x * 0.2, 0.1, z * 0.2],
        bark,
        [114, turn, 0],
        { segments: 6 },
      );
    }),
  ],
);

const bush = starterModel(
  "bush",
  "Bush",
  "terrain",
  ["forest"],
  [
    leaves("Bush", [1.0, 0.8, 0.9], [0, 0.38, 0], 21),
    leaves("Bush 2", [0.72, 0.56, 0.7], [0.42, 0.26, 0.16], 24),
    leaves("Bush left", [0.6, 0.46, 0.6], [-0.42, 0.22, 0.14], 27, paleLeaf),
    leaves("Bush top", [0.56, 0.36, 0.5], [0.08, 0.66, 0.06], 29, paleLeaf),
    ...times(7, (index) => {
      // 2.4 radians is about 137.5 degrees, close to the golden angle, so successive berries
      // spread out without landing in rows.
      const angle = index * 2.4;
      // Rounded to hundredths. The depth is shifted by 0.34, which keeps the berries on the +z
      // side between 0.14 and 0.54. Index 1 gives x 0.26, y 0.47 and z 0.19.
      const at: Triple = [
        Math.round(Math.sin(angle) * 38) / 100,
        Math.round(52 + Math.cos(index * 1.9) * 16) / 100,
        Math.round((Math.cos(angle) * 0.2 + 0.34) * 100) / 100,
      ];
      return part(`Berry ${index + 1}`, "sphere", [0.055, 0.055, 0.055], at, "B5483F", { segments: 6 });
    }),
  ],
);

/**
 * The 90 degree roll about z lays the cylinder along x, from -1 to 1, and a centre at 0.2 rests
 * its 0.4 width on the ground. End faces are layered outwards to avoid coplanar surfaces: Cut ends
 * at 1.008 and the smaller Heart at 1.012. Stub cut sits about 0.16 from the centre of Stub along
 * its tilted axis, just past half its 0.3 length, so moving or tilting Stub means working that
 * position out again.
 */
const log = starterModel(
  "log",
  "Fallen log",
  "terrain",
  ["forest"],
  [
    part("Log", "cylinder", [0.4, 2, 0.4], [0, 0.2, 0], bark, [0, 0, 90], { segments: 11 }),
    ...[-1, 1].map((side) =>
      part(
        `Cut ${side > 0 ? "R" : "L"}`,
        "cylinder",
        [0.33, 0.012, 0.33],
        [side * 1.002, 0.2, 0],
        sawn,
        [0, 0, 90],
        {
          segments: 11,
        },
      ),
    ),
    ...[-1, 1].map((side) =>
      part(
        `Heart ${side > 0 ? "R" : "L"}`,
        "cylinder",
        [0.17, 0.012, 0.17],
        [side * 1.006, 0.2, 0],
        lightWood,
        [0, 0, 90],
        {
          segments: 11,
        },
      ),
    ),
    part("Stub", "cylinder", [0.12, 0.3, 0.12], [0.35, 0.42, 0.08], bark, [18, 0, -24], {
      segments: 8,
      taper: 0.2,
    }),
    part("Stub cut", "cylinder", [0.082, 0.012, 0.082], [0.412, 0.562, 0.124], sawn, [18, 0, -24], {
      segments: 8,
    }),
    part("Moss", "sphere", [0.7, 0.1, 0.3], [-0.4, 0.375, 0.02], moss, {
      mesh: lump([0.7, 0.1, 0.3], { seed: 3, rough: 0.5, level: 1 }),
    }),
    ...times(3, (index) =>
      part(
        `Mushroom ${index + 1}`,
        "sphere",
        [0.13 - index * 0.02, 0.035, 0.1],
        [-0.62 + index * 0.13, 0.2 + (index % 2) * 0.07, 0.205],
        "D9A066",
        { segments: 8 },
      ),
    ),
  ],
);

/**
 * The wood ends at 0.42 and the flat details climb above it in tiny steps: Rings at 0.4215, then
 * Year 1 and Year 2 topping out at 0.425 and 0.428. The narrower disc has to be the higher one, or
 * the wider would cover it.
 */
const stump = starterModel(
  "stump",
  "Stump",
  "terrain",
  ["forest"],
  [
    part("Stump", "cylinder", [0.56, 0.42, 0.56], [0, 0.21, 0], bark, { segments: 11, taper: 0.14 }),
    part("Rings", "disc", [0.44, 1, 0.44], [0, 0.4215, 0], sawn, { segments: 11 }),
    ...[0.3, 0.16].map((wide, index) =>
      part(
        `Year ${index + 1}`,
        "cylinder",
        [wide, 0.004, wide],
        [0.01, 0.423 + index * 0.003, 0],
        index ? sawn : lightWood,
        {
          segments: 11,
        },
      ),
    ),
    ...times(5, (index) => {
      // Five steps of 72 make a full circle, and the 15 only turns the whole ring.
      const turn = index * 72 + 15;
      const [x, z] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
      return part(
        `Root ${index + 1}`,
        "cone",
        [0.2, 0.44, 0.2],
        [x * 0.29, 0.07, z * 0.29],
        bark,
        [112, turn, 0],
        { segments: 6 },
      );
    }),
    part("Shoot", "cone", [0.02, 0.3, 0.02], [0.2, 0.53, -0.08], bark, [0, 0, -12], { segments: 6 }),
    part("Leaf", "sphere", [0.11, 0.03, 0.07], [0.255, 0.66, -0.08], paleLeaf, [0, 0, 20], { segments: 6 }),
    part("Leaf left", "sphere", [0.09, 0.025, 0.06], [0.185, 0.62, -0.07], leafGreen, [0, 30, -28], {
      segments: 6,
    }),
  ],
);

/** How high the hill is there */
const onHill = (x: number, z: number): number => 1.58 * Math.sqrt(1 - (x / 4) ** 2 - (z / 3.5) ** 2);

/**
 * The hill's stones and tufts get their height from onHill, whose 4 and 3.5 are half the Hill
 * part's 8 by 7 footprint, so resizing the hill means changing both. Stone at x 1.9, z 1.5 gets
 * 1.58 * sqrt(0.59), about 1.21, plus 0.08. A point outside that ellipse takes the root of a
 * negative number and gives NaN.
 */
export const natureModels: readonly SceneModel[] = [
  starterModel("rock", "Rock", "terrain", [
    stoneLump("Rock", [0.95, 0.62, 0.8], [0, 0.31, 0], 4),
    stoneLump("Chip", [0.3, 0.18, 0.26], [0.52, 0.09, 0.26], 9, stone, 30),
    stoneLump("Chip small", [0.17, 0.1, 0.15], [0.36, 0.05, 0.48], 13, "7A766F", 70),
  ]),
  starterModel("boulder", "Boulder", "terrain", [
    stoneLump("Main", [1.7, 1.3, 1.5], [0, 0.65, 0], 17),
    stoneLump("Side", [0.95, 0.68, 0.9], [0.92, 0.34, 0.34], 23, "7A766F"),
    stoneLump("Chip", [0.42, 0.24, 0.36], [-0.75, 0.12, 0.62], 31, "7A766F", 50),
    ...times(4, (index) => {
      // Spots chosen by hand around the foot of the stones; both lists must match the loop count
      // of 4.
      const at: Triple = [[-0.62, 0.2, 1.2, -0.95][index]!, 0.07, [0.7, 0.86, 0.82, 0.2][index]!];
      return leaves(`Moss ${index + 1}`, [0.42 - index * 0.05, 0.2, 0.3], at, 60 + index, moss);
    }),
  ]),
  pine,
  oak,
  bush,
  log,
  stump,
  starterModel("hill", "Hill", "terrain", [
    part("Hill", "sphere", [8, 1.6, 7], [0, 0.8, 0], paleLeaf, {
      mesh: lump([8, 1.6, 7], { seed: 41, rough: 0.18, flatFrom: 0, level: 2 }),
    }),
    stoneLump("Stone", [0.7, 0.46, 0.6], [1.9, onHill(1.9, 1.5) + 0.08, 1.5], 7),
    stoneLump("Stone small", [0.4, 0.26, 0.36], [2.4, onHill(2.4, 1.75) + 0.04, 1.75], 11),
    ...times(9, (index) => {
      // The distance cycles through 0.9, 1.52, 2.14 and 2.76 while the angle keeps turning. Even
      // 2.76 stays well inside the hill's ellipse, so onHill has a real root to take.
      const [angle, away] = [index * 2.4 + 0.4, 0.9 + (index % 4) * 0.62];
      // The 0.85 squeezes the spread in z because the hill is shallower than it is wide. onHill
      // must receive the very x and z used for the place, or the tuft floats or sinks.
      const at: Triple = [
        Math.sin(angle) * away,
        onHill(Math.sin(angle) * away, Math.cos(angle) * away * 0.85),
        Math.cos(angle) * away * 0.85,
      ];
      return leaves(`Tuft ${index + 1}`, [0.5, 0.3, 0.4], at, 70 + index, leafGreen);
    }),
  ]),
  starterModel(
    "water",
    "Water",
    "terrain",
    ["shore"],
    [
      part("Water", "box", [6, 0.04, 6], [0, 0.02, 0], "3C7FA8"),
      ...times(12, (index) => {
        // The remainders scatter ripples over x from -2.4 and z from -2.5 without random numbers.
        // Index 11 gives 23.87 % 4.8 = 4.67, so x is 2.27, and half its 1.3 length reaches 2.92,
        // still inside the pool's edge at 3. At height 0.041 a ripple pokes 0.007 above the water.
        const at: Triple = [((index * 2.17) % 4.8) - 2.4, 0.041, ((index * 1.37) % 5) - 2.5];
        const size: Triple = [0.7 + (index % 3) * 0.3, 0.012, 0.07];
        return part(`Ripple ${index + 1}`, "sphere", size, at, "7FB4CC", [0, (index % 5) * 3 - 6, 0], {
          segments: 8,
        });
      }),
    ],
  ),
  starterModel("stepping-stones", "Stepping stones", "terrain", [
    ...times(3, (index) => {
      // Later stones get narrower but deeper: 0.62 by 0.5, 0.57 by 0.54, then 0.52 by 0.58.
      const size: Triple = [0.62 - index * 0.05, 0.1, 0.5 + index * 0.04];
      const at: Triple = [[-0.16, 0.14, -0.08][index]!, 0.05, -0.72 + index * 0.72];
      // The profile lists radius and height pairs from the bottom centre to the top centre.
      // Starting and ending at radius 0 closes the solid, and heights from -0.05 to 0.05 fill the
      // part's 0.1.
      return part(`Stone ${index + 1}`, "cylinder", size, at, stone, [0, index * 50, 0], {
        mesh: turned(
          [
            [0, -0.05],
            [0.3, -0.05],
            [0.29, 0.035],
            [0.26, 0.05],
            [0, 0.05],
          ],
          9,
        ),
      });
    }),
    ...times(3, (index) =>
      leaves(
        `Tuft ${index + 1}`,
        [0.2, 0.1, 0.16],
        [[0.2, -0.22, 0.24][index]!, 0.04, [-0.5, 0.1, 0.62][index]!],
        50 + index,
        moss,
      ),
    ),
  ]),
];
