/*
 * Builds the ready-made structures of the catalogue, walls, openings, a floor, stairs and a
 * pillar, out of simple shapes. Each part gives a shape, its size, its centre and a colour, then a
 * rotation in degrees, options, or both, so something resting on the ground has half its height as
 * y. Longer runs of stones, boards and steps are computed from an index, and the numbered names
 * follow from the same index. Small differences in depth and height are deliberate throughout:
 * they keep faces of overlapping parts from sharing a plane, where they would flicker. What other
 * code gets is the list at the end.
 */
import { degrees } from "../../../../base/maths.ts";
import { slab, wedgeStone } from "../../models/carvings.ts";
import {
  both,
  darkWood,
  gold,
  iron,
  lightWood,
  paleGlass,
  starterPart as part,
  plaster,
  starterModel,
  stone,
  times,
} from "../../models/workshop.ts";
import type { SceneModel } from "../../records/index.ts";

/**
 * A plain core 0.26 deep carries three courses of stones that are deeper than it, so the core
 * shows only as mortar in the joints. Four coping stones lie 0.7475 apart and are 0.7355 long,
 * which leaves joints of 0.012; the third is lifted, shifted and turned a little so that the row
 * looks laid by hand.
 */
const lowWall = starterModel("wall-short", "Low wall", "structure", [
  part("Wall", "box", [2.94, 0.72, 0.26], [0, 0.36, 0], "7A766F"),
  ...[0, 1, 2].flatMap((course) => {
    // Each row must add up to 3, the width from -1.5 to 1.5. The rows split that differently so
    // that upright joints don't line up from course to course.
    const lengths = [
      [0.62, 0.48, 0.7, 0.54, 0.66],
      [0.36, 0.72, 0.5, 0.64, 0.44, 0.34],
      [0.56, 0.6, 0.42, 0.74, 0.68],
    ][course]!;
    // Left edge of the next stone. The first one, 0.62 long, gets its middle at -1.19 and moves
    // the edge on to -0.88.
    let x = -1.5;
    return lengths.map((length, index) => {
      const middle = Math.round((x + length / 2) * 1000) / 1000;
      x += length;
      // Gives 0.32 to 0.344 in four steps. As 7 leaves 3 when divided by 4, neighbours in a course
      // never have the same depth.
      const depth = 0.32 + ((index * 7 + course * 3) % 4) * 0.008;
      const name = `Stone ${course * 6 + index + 1}`;
      return part(name, "box", [length - 0.014, 0.236, depth], [middle, 0.12 + course * 0.25, 0], stone);
    });
  }),
  ...times(4, (index) =>
    part(
      `Coping ${index + 1}`,
      "box",
      [0.7355, 0.09, 0.42],
      [-1.12125 + index * 0.7475, 0.785 + (index === 2 ? 0.008 : 0), index === 2 ? 0.014 : 0],
      "726E67",
      [0, index === 2 ? 1.6 : 0, 0],
    ),
  ),
]);

/**
 * From the leaf outwards the depths grow: 0.045 for the leaf, 0.056 for rails, 0.06 for stiles,
 * 0.068 for panels and 0.072 for hinges. A part changed to the depth of one it overlaps would
 * share its face. The rails reach 0.002 into the stiles, so no slit opens between them.
 */
const door = starterModel(
  "door",
  "Door",
  "structure",
  ["door"],
  [
    part("Door", "box", [0.85, 2.03, 0.045], [0, 1.02, 0], darkWood),
    part("Panel top", "box", [0.56, 0.78, 0.068], [0, 1.46, 0], lightWood, { round: 0.3 }),
    part("Panel bottom", "box", [0.56, 0.62, 0.068], [0, 0.56, 0], lightWood, { round: 0.3 }),
    part("Handle", "sphere", [0.055, 0.055, 0.055], [0.355, 1.0, 0.062], gold, { segments: 12 }),
    part("Handle back", "sphere", [0.055, 0.055, 0.055], [0.355, 1.0, -0.062], gold, { segments: 12 }),
    part("Handle plate", "box", [0.05, 0.17, 0.054], [0.355, 0.99, 0], gold),
    ...both((side, letter) =>
      part(`Stile ${letter}`, "box", [0.12, 2.034, 0.06], [side * 0.366, 1.02, 0], lightWood),
    ),
    part("Rail top", "box", [0.616, 0.14, 0.056], [0, 1.962, 0], lightWood),
    part("Rail middle", "box", [0.616, 0.16, 0.056], [0, 0.97, 0], lightWood),
    part("Rail bottom", "box", [0.616, 0.2, 0.056], [0, 0.105, 0], lightWood),
    ...[0.36, 1.7].map((y, index) =>
      part(`Hinge ring ${index + 1}`, "box", [0.3, 0.045, 0.072], [-0.29, y, 0], iron, [
        0,
        0,
        index ? 0 : -1.5,
      ]),
    ),
  ],
);

/**
 * The glass reaches 0.01 into the frame on all four sides, and the two bars differ in depth
 * because they cross. The sill is moved forward by 0.06 so that its back stays level with the
 * frame's at -0.06 while its front stands out to 0.18.
 */
const window = starterModel(
  "window",
  "Window",
  "structure",
  ["window"],
  [
    part("Frame top", "box", [1.12, 0.1, 0.12], [0, 2.1, 0], "EDE4D3"),
    part("Frame bottom", "box", [1.12, 0.1, 0.12], [0, 0.9, 0], "EDE4D3"),
    part("Frame left", "box", [0.1, 1.1, 0.112], [-0.5, 1.5, 0], "EDE4D3"),
    part("Frame right", "box", [0.1, 1.1, 0.112], [0.5, 1.5, 0], "EDE4D3"),
    part("Glass", "box", [0.92, 1.12, 0.02], [0, 1.5, 0], paleGlass),
    part("Bar V", "box", [0.035, 1.1, 0.05], [0, 1.5, 0], "EDE4D3"),
    part("Bar H", "box", [0.9, 0.035, 0.044], [0, 1.62, 0], "EDE4D3"),
    part("Sill", "box", [1.24, 0.06, 0.24], [0, 0.83, 0.06], lightWood, { round: 0.2 }),
    part("Head", "box", [1.22, 0.05, 0.16], [0, 2.172, 0], lightWood),
    part("Catch ring", "box", [0.02, 0.09, 0.03], [0.03, 1.3, 0.035], gold, [0, 0, 12]),
  ],
);

const stairs = starterModel("stairs", "Stairs", "structure", [
  ...times(4, (index) => {
    // Every step is a block that reaches down to the ground, so its middle is half its height:
    // step 3 is 0.6 high with y 0.3. Rounding keeps floating-point tails out of the numbers.
    const n = index + 1;
    const size = [1.2, Math.round(20 * n) / 100, 0.35] as const;
    const z = Math.round((0.87 - 0.35 * n) * 100) / 100;
    return part(`Step ${n}`, "box", size, [0, Math.round(10 * n) / 100, z], stone);
  }),
  ...times(4, (index) => {
    // A tread stands 0.035 out over the front of its step and runs 0.005 into the next one. Its
    // top lies 0.005 above the block, at 0.605 for the third.
    const n = index + 1;
    const wide = 1.26 + (n === 2 ? 0.02 : 0);
    return part(`Tread ${n}`, "box", [wide, 0.05, 0.39], [0, 0.2 * n - 0.02, 0.885 - 0.35 * n], "A8A399");
  }),
]);

/**
 * The shaft fills the height from 0.2 to 2.8 between base and capital, so a change to one moves
 * the others. The echinus is turned over to make its taper run against the shaft's.
 */
const pillar = starterModel("pillar", "Pillar", "structure", [
  part("Base", "box", [0.6, 0.2, 0.6], [0, 0.1, 0], stone, { round: 0.1 }),
  part("Shaft", "cylinder", [0.4, 2.6, 0.4], [0, 1.5, 0], stone, { taper: 0.1 }),
  part("Capital", "box", [0.6, 0.2, 0.6], [0, 2.9, 0], stone, { round: 0.1 }),
  part("Torus", "torus", [0.52, 0.09, 0.52], [0, 0.24, 0], "A39E95", { round: 0.2 }),
  part("Fillet", "cylinder", [0.45, 0.04, 0.45], [0, 0.3, 0], "A39E95"),
  part("Astragal", "torus", [0.44, 0.05, 0.44], [0, 2.64, 0], "A39E95", { round: 0.1 }),
  part("Echinus", "cylinder", [0.56, 0.12, 0.56], [0, 2.75, 0], "A39E95", [180, 0, 0], { taper: 0.3 }),
]);

const archway = starterModel(
  "archway",
  "Stone archway",
  "structure",
  ["door"],
  [
    part("Arch", "arch", [2.36, 1.18, 0.5], [0, 2.8, 0], "7A766F", { round: 0.2, segments: 22 }),
    ...both((side, letter) =>
      part(`Pillar ${letter}`, "box", [0.26, 2.06, 0.46], [side * 0.98, 1.03, 0], "7A766F"),
    ),
    ...both((side) => side).flatMap((side) =>
      times(6, (index) => {
        // Widths alternate between courses, but adding half the width to 0.79 keeps the inner face
        // in one line; only the outer edge is toothed.
        const wide = index % 2 ? 0.42 : 0.36;
        const name = `Stone ${index + 1 + (side > 0 ? 6 : 0)}`;
        return part(
          name,
          "box",
          [wide, 0.328, 0.54],
          [side * (0.79 + wide / 2), 0.24 + index * 0.34, 0],
          stone,
        );
      }),
    ),
    ...both((side, letter) =>
      part(`Impost ${letter}`, "box", [0.52, 0.1, 0.64], [side * 1.0, 2.16, 0], "A39E95"),
    ),
    ...times(11, (index) => {
      // Half a stone's turn is added so that the stones sit evenly about the top: the sixth of
      // eleven comes to exactly 90 degrees, the first to about 8.
      const angle = ((index + 0.5) / 11) * Math.PI;
      const keystone = index === 5;
      const [high, deep] = keystone ? [0.46, 0.62] : [0.38, 0.56];
      // The inner edge stays on a circle of 0.8 about y 2.21, the top of the imposts, whatever the
      // stone's height. The keystone's middle is therefore 1.03 up, at 3.24.
      const r = 0.8 + high / 2;
      const [x, y] = [-Math.cos(angle) * r, 2.21 + Math.sin(angle) * r].map(
        (value) => Math.round(value * 1000) / 1000,
      );
      // Slightly less than an eleventh of the inner half circle, about 0.228, so a thin joint
      // remains. The upper width grows with the radius: 0.222 becomes about 0.327 for a stone 0.38
      // high.
      const below = 0.222;
      return part(
        `Voussoir ${index + 1}`,
        "box",
        [0.3, high, deep],
        [x!, y!, 0],
        keystone ? "A39E95" : stone,
        {
          rot: [0, 0, 90 - degrees(angle)],
          mesh: wedgeStone(below, below * (1 + high / 0.8), high, deep),
        },
      );
    }),
  ],
);

/** Boards lie a hair above the slab, whose colour shows between them. */
const floor = starterModel(
  "floor",
  "Floor",
  "structure",
  ["room"],
  [
    part("Floor", "box", [6, 0.1, 6], [0, -0.05, 0], lightWood),
    ...times(15, (row) => {
      const z = Math.round((-2.8 + row * 0.4) * 10) / 10;
      // Where the two boards of a row meet. With 0.6 they are 3.595 and 2.395 long, centred at
      // -1.2 and 1.8, with 0.005 between them.
      const joint = [0.6, -1.4, 1.5, -0.4, -2, 1][row % 6]!;
      return [
        part(
          `Board ${2 * row + 1}`,
          "box",
          [3 + joint - 0.005, 0.016, 0.394],
          [(joint - 3) / 2, -0.004, z],
          lightWood,
        ),
        part(
          `Board ${2 * row + 2}`,
          "box",
          [3 - joint - 0.005, 0.016, 0.394],
          [(joint + 3) / 2, -0.004, z],
          lightWood,
        ),
      ];
    }).flat(),
  ],
);

/**
 * The doorway and the door have to fit each other: the frame leaves 0.88 between its posts and
 * 2.06 below its top, for a leaf of 0.85 by 2.03.
 */
export const structureModels: readonly SceneModel[] = [
  starterModel(
    "wall",
    "Wall",
    "structure",
    ["room"],
    [
      part("Wall", "box", [3, 2.6, 0.18], [0, 1.3, 0], plaster, { round: 0.02, mesh: slab([3, 2.6, 0.18]) }),
      part("Skirting", "box", [3, 0.12, 0.2], [0, 0.06, 0], darkWood, { mesh: slab([3.004, 0.12, 0.2]) }),
    ],
  ),
  lowWall,
  starterModel(
    "doorway",
    "Doorway",
    "structure",
    ["door"],
    [
      part("Left", "box", [1, 2.6, 0.18], [-1, 1.3, 0], plaster, { mesh: slab([1, 2.6, 0.18]) }),
      part("Right", "box", [1, 2.6, 0.18], [1, 1.3, 0], plaster, { mesh: slab([1, 2.6, 0.18]) }),
      part("Lintel", "box", [1, 0.5, 0.18], [0, 2.35, 0], plaster, { mesh: slab([1, 0.5, 0.18]) }),
      part("Frame L", "box", [0.08, 2.1, 0.24], [-0.48, 1.05, 0], darkWood),
      part("Frame R", "box", [0.08, 2.1, 0.24], [0.48, 1.05, 0], darkWood),
      part("Frame top", "box", [1.04, 0.08, 0.24], [0, 2.1, 0], darkWood),
      ...both((side, letter) =>
        part(`Skirting ${letter}`, "box", [0.98, 0.12, 0.2], [side * 1.012, 0.06, 0], darkWood),
      ),
      part("Threshold", "box", [0.88, 0.02, 0.26], [0, 0.01, 0], lightWood),
    ],
  ),
  door,
  window,
  archway,
  floor,
  stairs,
  pillar,
];
