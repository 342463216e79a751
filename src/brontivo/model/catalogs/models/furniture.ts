/*
 * Declares the furniture as lists of parts, each placed by its middle, with the floor at y 0 and
 * the front towards positive z. Symmetric parts are written once: corners passes the signs of x
 * and z, both passes a side, and times passes an index from which places, sizes and names follow.
 * The books on the shelves are the exception, since a seeded generator draws them and the order of
 * its draws decides what comes out. Everything is built once at load and leaves through the list
 * at the end.
 */
import { radians } from "../../../../base/maths.ts";
import { flame, stave, turned } from "../../models/carvings.ts";
import {
  both,
  darkWood,
  gold,
  iron,
  leafGreen,
  lightWood,
  starterPart as part,
  plaster,
  plum,
  starterModel,
  stone,
  type Triple,
  times,
} from "../../models/workshop.ts";
import { SplitMix64 } from "../../random/split-mix.ts";
import type { ModelPart, SceneModel } from "../../records/index.ts";

/** The four corners in the order front left, front right, back left, back right */
const corners = <Part>(make: (x: -1 | 1, z: -1 | 1, name: string) => Part): Part[] => [
  make(-1, 1, "FL"),
  make(1, 1, "FR"),
  make(-1, -1, "BL"),
  make(1, -1, "BR"),
];

const leather = "6B2230";
const linen = "E8E1D4";

/**
 * Back, stiles and spindles share the tilt of -7 degrees, so they must be changed together or the
 * back comes apart. The legs are turned upside down by 180 degrees, which swaps their tapered end,
 * and lean 3 degrees more, with the signs of their corner. The third spindle stands 2.5 degrees
 * askew.
 */
const chair = starterModel("chair", "Chair", "furniture", [
  part("Seat", "box", [0.45, 0.045, 0.43], [0, 0.4275, 0], lightWood, { round: 0.4 }),
  part("Back", "box", [0.44, 0.11, 0.03], [0, 0.885, -0.232], lightWood, [-7, 0, 0], { round: 0.4 }),
  ...corners((x, z, name) =>
    part(`Leg ${name}`, "cylinder", [0.045, 0.42, 0.045], [x * 0.178, 0.205, z * 0.165], darkWood, {
      rot: [180 + z * 3, 0, x * 3],
      taper: 0.3,
      segments: 12,
    }),
  ),
  ...both((side, letter) =>
    part(
      `Stile ${letter}`,
      "cylinder",
      [0.036, 0.47, 0.036],
      [side * 0.18, 0.665, -0.205],
      darkWood,
      [-7, 0, 0],
      {
        segments: 12,
      },
    ),
  ),
  ...times(3, (index) =>
    part(
      `Spindle ${index + 1}`,
      "cylinder",
      [0.02, 0.41, 0.02],
      [(index - 1) * 0.09, 0.645, -0.203],
      lightWood,
      [-7, 0, index === 2 ? 2.5 : 0],
      { segments: 8 },
    ),
  ),
  part("Rung", "cylinder", [0.024, 0.35, 0.024], [0, 0.19, 0.168], lightWood, [0, 0, 90], { segments: 8 }),
  ...both((side, letter) =>
    part(`Rung ${letter}`, "cylinder", [0.024, 0.33, 0.024], [side * 0.184, 0.13, 0], lightWood, [90, 0, 0], {
      segments: 8,
    }),
  ),
]);

/**
 * Boards 0.196 deep at steps of 0.2 leave gaps of 0.004, through which the darker Top shows. They
 * start at y 0.708, a little below the upper face of Top at 0.714, so no slit opens between them.
 */
const table = starterModel("table", "Table", "furniture", [
  part("Top", "box", [1.44, 0.08, 0.66], [0, 0.674, 0], darkWood),
  ...corners((x, z, name) =>
    part(`Leg ${name}`, "box", [0.085, 0.7, 0.085], [x * 0.69, 0.35, z * 0.3], darkWood, [180, 0, 0], {
      taper: 0.25,
    }),
  ),
  ...times(4, (index) =>
    part(
      `Board ${index + 1}`,
      "box",
      [1.62, 0.042, 0.196],
      [index === 2 ? 0.014 : 0, 0.729, -0.3 + index * 0.2],
      lightWood,
    ),
  ),
]);

const roundTable = starterModel(
  "round-table",
  "Round table",
  "furniture",
  ["tavern"],
  [
    part("Top", "cylinder", [1.1, 0.06, 1.1], [0, 0.74, 0], lightWood, { segments: 32 }),
    part("Stem", "cylinder", [0.12, 0.7, 0.12], [0, 0.36, 0], darkWood),
    part("Foot", "cylinder", [0.6, 0.05, 0.6], [0, 0.025, 0], darkWood, { taper: 0.3 }),
    ...times(4, (index) => {
      // A seam is a chord of the round top, whose radius is 0.55, less 0.03 so that it ends inside
      // the edge. At z 0.33 half the chord is 0.44, which gives 0.85; at z 0.11 the result is
      // 1.05. Seams end at y 0.7715, just above the wood at 0.77.
      const z = Math.round((-0.33 + index * 0.22) * 100) / 100;
      const length = Math.round(2 * Math.sqrt(0.55 ** 2 - z ** 2) * 100 - 3) / 100;
      return part(`Seam ${index + 1}`, "box", [length, 0.004, 0.007], [0, 0.7695, z], darkWood);
    }),
    part("Stem turning", "sphere", [0.2, 0.26, 0.2], [0, 0.36, 0], darkWood, { segments: 16 }),
    part("Collar", "cylinder", [0.44, 0.05, 0.44], [0, 0.69, 0], darkWood, [180, 0, 0], { taper: 0.45 }),
    ...times(4, (index) => {
      // The claws point outwards on the diagonals, because the same angle sets both place and
      // turn. At 45 degrees x and z are 0.212, that is 0.3 * sin 45 rounded to thousandths.
      const angle = 45 + index * 90;
      const [x, z] = [Math.sin(radians(angle)), Math.cos(radians(angle))];
      const at: Triple = [Math.round(x * 300) / 1000, 0.035, Math.round(z * 300) / 1000];
      return part(`Claw ${index + 1}`, "box", [0.08, 0.07, 0.16], at, darkWood, [0, angle, 0], {
        round: 0.5,
      });
    }),
  ],
);

const bed = starterModel("bed", "Bed", "furniture", [
  part("Frame", "box", [1.2, 0.2, 2.04], [0, 0.27, 0], darkWood),
  part("Mattress", "box", [1.08, 0.26, 1.94], [0, 0.48, 0], linen, { round: 0.35 }),
  part("Blanket", "box", [1.15, 0.34, 1.36], [0, 0.465, 0.27], plum, { round: 0.22 }),
  part("Pillow", "box", [0.95, 0.13, 0.36], [0, 0.675, -0.74], "F4EFE6", [-8, 0, 0], { round: 0.7 }),
  part("Headboard", "box", [1.08, 0.72, 0.05], [0, 0.74, -1.04], lightWood),
  part("Blanket fold", "box", [1.17, 0.09, 0.24], [0, 0.612, -0.38], "F4EFE6", [0, 1.2, 0], { round: 0.7 }),
  part("Footboard", "box", [1.08, 0.34, 0.05], [0, 0.46, 1.04], lightWood),
  ...corners((x, z, name) => {
    // Posts at the head are taller than those at the foot, and half the height as y stands both on
    // the floor. The balls are centred 0.035 above these heights, so they need the same change.
    const height = z < 0 ? 1.2 : 0.72;
    return part(`Post ${name}`, "box", [0.09, height, 0.09], [x * 0.57, height / 2, z * 1.04], darkWood);
  }),
  ...corners((x, z, name) =>
    part(
      `Post ball ${name}`,
      "sphere",
      [0.1, 0.1, 0.1],
      [x * 0.57, z < 0 ? 1.235 : 0.755, z * 1.04],
      lightWood,
      {
        segments: 12,
      },
    ),
  ),
  part("Head rail", "box", [1.06, 0.09, 0.075], [0, 1.11, -1.04], darkWood),
  part("Foot rail", "box", [1.06, 0.07, 0.075], [0, 0.645, 1.04], darkWood),
  ...times(8, (index) => {
    // Two columns and four rows, with odd rows moved by half a step of 0.54: x is -0.405 and 0.135
    // in the first row, -0.135 and 0.405 in the second. The patches end at y 0.6385, just above
    // the blanket at 0.635.
    const [column, row] = [index % 2, Math.floor(index / 2)];
    const x = (column + (row % 2) / 2) * 0.54 - 0.405;
    return part(
      `Blanket patch ${index + 1}`,
      "box",
      [0.26, 0.01, 0.26],
      [Math.round(x * 1000) / 1000, 0.6335, -0.11 + row * 0.27],
      index % 3 === 1 ? linen : "8E3B46",
    );
  }),
]);

/**
 * The seat cushions reach x 0.38 + 0.3775 = 0.7575, just short of the arms, whose inner faces are
 * at 0.76. The back cushions are numbered from index + 3 so that their names follow on from the
 * seat cushions.
 */
const sofa = starterModel("sofa", "Sofa", "furniture", [
  part("Base", "box", [1.72, 0.22, 0.8], [0, 0.21, 0], plum, { round: 0.15 }),
  part("Back", "box", [1.66, 0.62, 0.2], [0, 0.58, -0.33], plum, [-6, 0, 0], { round: 0.6 }),
  ...both((side, letter) =>
    part(`Arm ${letter}`, "box", [0.22, 0.52, 0.86], [side * 0.87, 0.36, 0], plum, { round: 0.7 }),
  ),
  ...times(2, (index) =>
    part(`Cushion ${index + 1}`, "box", [0.755, 0.17, 0.62], [-0.38 + index * 0.76, 0.37, 0.09], plum, {
      round: 0.55,
    }),
  ),
  ...times(2, (index) =>
    part(
      `Cushion ${index + 3}`,
      "box",
      [0.74, 0.42, 0.17],
      [-0.38 + index * 0.76, 0.64, -0.2],
      plum,
      [-12, 0, index ? -1 : 1.5],
      { round: 0.65 },
    ),
  ),
  part("Pillow", "box", [0.4, 0.4, 0.14], [0.56, 0.64, -0.02], linen, [-20, -22, 9], { round: 0.9 }),
  ...corners((x, z, name) =>
    part(`Foot ${name}`, "cylinder", [0.06, 0.11, 0.06], [x * 0.84, 0.055, z * 0.32], darkWood, [180, 0, 0], {
      taper: 0.35,
      segments: 10,
    }),
  ),
]);

/**
 * Books pick from this list by index, so adding or reordering entries recolours the shelves even
 * though the seed stays the same.
 */
const bindings = ["8A3F34", plum, leafGreen, gold, "3F5E63", plaster];

/** Books side by side on one board, some missing; the last ones lean or lie. */
function booksOnShelf(random: SplitMix64, first: number, foot: number): ModelPart[] {
  const books: ModelPart[] = [];
  // Each book costs one draw for its colour, made after the draws for its size. Size and place are
  // rounded to thousandths, and an upright book passes no turn at all.
  const add = (size: Triple, at: Triple, ...turn: Triple[]) => {
    const hex = bindings[Math.floor(random.unit() * bindings.length)]!;
    const [w, h, d] = size.map((value) => Math.round(value * 1000) / 1000) as [number, number, number];
    const [x, y, z] = at.map((value) => Math.round(value * 1000) / 1000) as [number, number, number];
    books.push(part(`Book ${first + books.length}`, "box", [w, h, d], [x, y, z], hex, ...turn));
  };
  // This is the left edge of the next book and moves on by its full thickness; the drawn book is
  // 0.003 thinner, which leaves a slit between neighbours.
  let x = -0.44;
  const end = random.range(0.1, 0.42);
  while (x < end) {
    const thick = random.range(0.034, 0.072);
    const tall = random.range(0.25, 0.36);
    const deep = random.range(0.17, 0.21);
    // All fronts line up at z 0.12, however deep the book. With foot 0.115, thickness 0.05, height
    // 0.3 and depth 0.2, the first book has its middle at -0.415, 0.265, 0.02.
    add([thick - 0.003, tall, deep], [x + thick / 2, foot + tall / 2, 0.12 - deep / 2]);
    x += thick;
  }
  // A leaning book is added when there is room for it. Tilting widens its outline: half the width
  // is (0.28 * sin 13 + 0.04 * cos 13) / 2, about 0.051, and half the height about 0.141. Using
  // these for the middle rests its lowest corner on the board and keeps it 0.004 clear of the row.
  if (x < 0.33) {
    const tall = 0.28;
    const lean = 13;
    const [sin, cos] = [Math.sin(radians(lean)), Math.cos(radians(lean))];
    const across = (tall * sin + 0.04 * cos) / 2;
    add([0.04, tall, 0.19], [x + across + 0.004, foot + (tall * cos + 0.04 * sin) / 2, 0.02], [0, 0, lean]);
  }
  return books;
}

/**
 * Heights on which things stand: the top of the plinth, then the tops of the three shelves. A
 * shelf is 0.03 thick, so its middle lies 0.015 lower.
 */
const shelfFeet = [0.115, 0.595, 1.045, 1.495];

const bookshelf = (() => {
  // The fixed seed gives the same books at each load. All three rows draw from this one generator
  // in turn, so an extra draw in one row changes the rows after it. Numbers start at 10, 40 and
  // 70; books at least 0.034 thick fill a row with at most 26, so names do not meet.
  const random = new SplitMix64(11);
  const rows = shelfFeet.slice(0, 3).map((foot, index) => booksOnShelf(random, 10 + index * 30, foot));
  // Books 1 to 3 lie in a pile on the top shelf. Each middle is the thickness below it plus half
  // its own: 0.055 + 0.0225 = 0.0775 for the second.
  return starterModel("bookshelf", "Bookshelf", "furniture", [
    part("Case", "box", [0.98, 1.9, 0.02], [0, 1.02, -0.15], darkWood),
    ...times(3, (index) =>
      part(`Shelf ${index + 1}`, "box", [0.96, 0.03, 0.29], [0, shelfFeet[index + 1]! - 0.015, 0], lightWood),
    ),
    part("Books 1", "box", [0.24, 0.055, 0.17], [-0.28, shelfFeet[3]! + 0.0275, 0.02], plum, [0, 4, 0]),
    part("Books 2", "box", [0.22, 0.045, 0.16], [-0.29, shelfFeet[3]! + 0.0775, 0.02], gold, [0, -7, 0]),
    part("Books 3", "box", [0.19, 0.04, 0.15], [-0.28, shelfFeet[3]! + 0.12, 0.02], leafGreen, [0, 9, 0]),
    ...both((side, letter) =>
      part(`Side ${letter}`, "box", [0.04, 1.94, 0.33], [side * 0.5, 0.99, 0], lightWood),
    ),
    part("Plinth", "box", [1.06, 0.115, 0.35], [0, 0.0575, 0], darkWood),
    part("Cornice", "box", [1.12, 0.06, 0.38], [0, 1.985, 0], darkWood),
    ...rows.flat(),
    part("Vase", "cylinder", [0.13, 0.24, 0.13], [0.2, shelfFeet[3]! + 0.12, 0], "3F5E63", {
      mesh: turned(
        [
          [0, -0.12],
          [0.04, -0.12],
          [0.065, -0.04],
          [0.055, 0.04],
          [0.025, 0.08],
          [0.04, 0.12],
          [0.03, 0.12],
          [0, 0.08],
        ],
        12,
      ),
    }),
  ]);
})();

/**
 * The layers of the back overlap towards the front: Back ends at z -0.245, the cushion reaches
 * -0.205 and the gem -0.19. The arm posts run from y 0.38 to 0.7, so they start inside the seat
 * and end inside the arms.
 */
const throne = starterModel(
  "throne",
  "Throne",
  "furniture",
  ["royal"],
  [
    part("Seat", "box", [0.84, 0.16, 0.64], [0, 0.32, 0.02], gold),
    part("Back", "box", [0.8, 1.3, 0.09], [0, 1.05, -0.29], gold),
    part("Crest", "sphere", [0.2, 0.2, 0.1], [0, 1.98, -0.29], gold, { segments: 16 }),
    ...both((side, letter) =>
      part(`Arm ${letter}`, "box", [0.12, 0.07, 0.6], [side * 0.4, 0.72, 0.03], gold, { round: 0.5 }),
    ),
    part("Cushion", "box", [0.7, 0.1, 0.56], [0, 0.41, 0.03], leather, { round: 0.7 }),
    part("Cushion back", "box", [0.58, 0.98, 0.06], [0, 1.08, -0.235], leather, { round: 0.5 }),
    part("Foot", "box", [0.96, 0.12, 0.76], [0, 0.06, 0.02], darkWood),
    part("Foot upper", "box", [0.88, 0.13, 0.68], [0, 0.18, 0.02], gold, { taper: 0.06 }),
    part("Gable", "pyramid", [0.92, 0.26, 0.12], [0, 1.83, -0.29], gold),
    ...both((side, letter) =>
      part(`Post ${letter}`, "box", [0.1, 1.56, 0.12], [side * 0.42, 0.92, -0.29], gold),
    ),
    ...both((side, letter) =>
      part(`Post crest ${letter}`, "sphere", [0.13, 0.17, 0.13], [side * 0.42, 1.76, -0.29], gold, {
        segments: 12,
      }),
    ),
    ...both((side, letter) =>
      part(`Arm post ${letter}`, "cylinder", [0.08, 0.32, 0.08], [side * 0.4, 0.54, 0.28], gold, {
        segments: 12,
      }),
    ),
    ...both((side, letter) =>
      part(`Arm boss ${letter}`, "sphere", [0.13, 0.11, 0.11], [side * 0.4, 0.73, 0.33], gold, {
        segments: 12,
      }),
    ),
    part("Gem", "sphere", [0.07, 0.09, 0.05], [0, 1.78, -0.215], "8E3B46", { segments: 8 }),
  ],
);

/**
 * The seat is two planks 0.165 deep with middles 0.172 apart, which leaves a slit of 0.007. The
 * legs reach 0.4 and the planks begin at 0.395, so they join without a gap.
 */
const bench = starterModel(
  "bench",
  "Bench",
  "furniture",
  ["tavern"],
  [
    part("Seat", "box", [1.5, 0.055, 0.165], [0, 0.4225, 0.086], lightWood),
    ...both((side, letter) =>
      part(`Leg ${letter}`, "box", [0.055, 0.4, 0.3], [side * 0.56, 0.2, 0], darkWood, [0, 0, side * -4], {
        taper: 0.16,
      }),
    ),
    part("Seat back", "box", [1.5, 0.055, 0.165], [0.016, 0.4225, -0.086], "7D5136"),
    part("Rail", "box", [1.16, 0.09, 0.035], [0, 0.25, 0], lightWood),
    ...both((side, letter) =>
      part(`Wedge ${letter}`, "box", [0.02, 0.13, 0.05], [side * 0.59, 0.25, 0], lightWood),
    ),
  ],
);

const desk = starterModel("desk", "Writing desk", "furniture", [
  part("Top", "box", [1.3, 0.04, 0.66], [0, 0.73, 0], lightWood),
  part("Drawers", "box", [0.42, 0.64, 0.56], [0.41, 0.39, 0], darkWood),
  part("Leg", "box", [0.05, 0.71, 0.56], [-0.57, 0.355, 0], darkWood),
  part("Knob", "sphere", [0.032, 0.032, 0.032], [0.41, 0.6, 0.322], gold, { segments: 10 }),
  ...times(3, (index) => {
    // The middle drawer stands open by 0.045. Its knob repeats that distance by hand, 0.322 +
    // 0.045 = 0.367, and the Drawer box fills the space behind the front, so all three must move
    // together.
    const open = index === 1 ? 0.045 : 0;
    return part(
      `Front ${index + 1}`,
      "box",
      [0.36, 0.18, 0.04],
      [0.41, 0.6 - index * 0.2, 0.284 + open],
      lightWood,
    );
  }),
  part("Drawer", "box", [0.34, 0.15, 0.1], [0.41, 0.395, 0.27], darkWood),
  ...times(2, (index) =>
    part(
      `Knob ${index + 2}`,
      "sphere",
      [0.032, 0.032, 0.032],
      [0.41, 0.4 - index * 0.2, index ? 0.322 : 0.367],
      gold,
      { segments: 10 },
    ),
  ),
  part("Stretcher", "box", [0.76, 0.3, 0.03], [-0.17, 0.54, -0.24], darkWood),
  part("Letter", "box", [0.2, 0.003, 0.27], [-0.2, 0.7515, 0.08], "F1E6CF", [0, 14, 0]),
  part("Letter below", "box", [0.2, 0.003, 0.27], [-0.13, 0.7505, 0.05], plaster, [0, -9, 0]),
  part("Ink", "cylinder", [0.055, 0.05, 0.055], [0.1, 0.775, -0.12], "2F3550", { taper: 0.3, segments: 10 }),
  part("Quill", "cone", [0.022, 0.26, 0.008], [0.125, 0.88, -0.12], "F4EFE6", [0, 0, -18], { segments: 6 }),
]);

/**
 * A closed outline that does not touch the axis gives an open ring; both hoops share the mesh.
 */
const barrelHoop = turned(
  [
    [0.255, -0.03],
    [0.293, -0.03],
    [0.293, 0.03],
    [0.255, 0.03],
  ],
  28,
);
/**
 * The barrel uses this one shape 14 times, each turned 360 / 14, about 25.7 degrees, further.
 * Another number of staves means changing the count and the divisor together.
 */
const barrelStave = stave(0.88, 0.3, 0.25, 14);

/**
 * The turned body is the dark inside behind the staves. It ends at y 0.82 while the staves reach
 * 0.88, so the barrel's head lies sunk within its rim. The fifth stave stands 0.008 higher than
 * the others.
 */
const barrel = starterModel(
  "barrel",
  "Barrel",
  "furniture",
  ["tavern"],
  [
    part("Barrel", "capsule", [0.56, 0.84, 0.56], [0, 0.42, 0], darkWood, {
      mesh: turned(
        [
          [0, -0.38],
          [0.235, -0.38],
          [0.28, 0],
          [0.235, 0.4],
          [0, 0.4],
        ],
        14,
      ),
    }),
    part("Hoop top", "torus", [0.59, 0.07, 0.59], [0, 0.7, 0], iron, { mesh: barrelHoop }),
    part("Hoop bottom", "torus", [0.59, 0.07, 0.59], [0, 0.18, 0], iron, { mesh: barrelHoop }),
    ...times(14, (index) =>
      part(`Stave ${index + 1}`, "box", [0.13, 0.88, 0.03], [0, index === 4 ? 0.448 : 0.44, 0], lightWood, {
        rot: [0, (index * 360) / 14, 0],
        mesh: barrelStave,
      }),
    ),
    part("Bung", "cylinder", [0.05, 0.05, 0.05], [0, 0.44, 0.31], darkWood, [90, 0, 0], { segments: 10 }),
  ],
);

/**
 * The lid is a whole cylinder lying along x, with its middle at y 0.45: the lower half is hidden
 * in the box and the upper half makes the arch, up to 0.7. The hoops have a radius of 0.262
 * against 0.25, so they stand out by 0.012. The keyhole ends 0.003 in front of the lock.
 */
const chest = starterModel("chest", "Treasure chest", "furniture", [
  part("Box", "box", [0.82, 0.42, 0.5], [0, 0.23, 0], lightWood),
  part("Lid", "cylinder", [0.5, 0.8, 0.5], [0, 0.45, 0], darkWood, [0, 0, 90]),
  part("Lock", "box", [0.11, 0.15, 0.04], [0, 0.42, 0.262], gold, { round: 0.3 }),
  ...[-0.3, 0.3].map((x, index) =>
    part(`Band hoop ${index + 1}`, "cylinder", [0.524, 0.07, 0.524], [x, 0.45, 0], iron, [0, 0, 90]),
  ),
  ...[-0.3, 0.3].map((x, index) =>
    part(`Strap hoop ${index + 1}`, "box", [0.07, 0.4, 0.522], [x, 0.235, 0], iron),
  ),
  part("Rim", "box", [0.85, 0.045, 0.53], [0, 0.44, 0], iron),
  ...corners((x, z, name) =>
    part(`Foot rim ${name}`, "box", [0.1, 0.1, 0.1], [x * 0.375, 0.05, z * 0.215], iron),
  ),
  ...both((side, letter) =>
    part(`Handle ${letter}`, "torus", [0.16, 0.03, 0.12], [side * 0.425, 0.27, 0], iron, [0, 0, 90], {
      segments: 16,
    }),
  ),
  part("Keyhole", "box", [0.014, 0.04, 0.046], [0, 0.41, 0.262], "2A2522"),
  part("Coin rim 1", "cylinder", [0.05, 0.008, 0.05], [0.2, 0.004, 0.37], gold, { segments: 12 }),
  part("Coin rim 2", "cylinder", [0.05, 0.008, 0.05], [0.235, 0.011, 0.385], gold, [10, 0, 8], {
    segments: 12,
  }),
]);

/**
 * The middle lintel stone is taller but set lower, so all five end at y 1.205, just under the
 * mantel at 1.21. The third log lies higher, across the other two.
 */
const fireplace = starterModel(
  "fireplace",
  "Fireplace",
  "furniture",
  ["room"],
  [
    part("Surround", "box", [1.36, 1.3, 0.38], [0, 1.93, -0.01], plaster, { taper: 0.14 }),
    part("Hearth", "box", [1.86, 0.08, 0.8], [0, 0.04, 0.2], stone),
    part("Mantel", "box", [1.86, 0.12, 0.52], [0, 1.27, 0.06], lightWood),
    part("Firebox", "box", [1.1, 1.12, 0.06], [0, 0.64, -0.166], "2A2522"),
    ...both((side) => side).flatMap((side) =>
      times(5, (index) => {
        // Wide and narrow stones alternate, but the outer edge stays at 0.84, because half the
        // width is taken off: the middles are at 0.705 and 0.68. Stones 0.218 high at steps of
        // 0.225 leave joints of 0.007, and the lowest starts at 0.084, just above the hearth.
        const wide = index % 2 ? 0.32 : 0.27;
        const name = `Stone ${index + 1 + (side > 0 ? 5 : 0)}`;
        const deep = 0.44 + (index % 3) * 0.01;
        return part(
          name,
          "box",
          [wide, 0.218, deep],
          [side * (0.84 - wide / 2), 0.193 + index * 0.225, 0.02],
          stone,
        );
      }),
    ),
    ...times(5, (index) =>
      part(
        `Lintel ${index + 1}`,
        "box",
        [0.236, index === 2 ? 0.25 : 0.2, index === 2 ? 0.45 : 0.42],
        [-0.48 + index * 0.24, index === 2 ? 1.08 : 1.105, 0.02],
        stone,
      ),
    ),
    ...times(3, (index) =>
      part(
        `Log ${index + 1}`,
        "cylinder",
        [0.1, 0.56, 0.1],
        [[0, 0.02, -0.05][index]!, [0.15, 0.15, 0.24][index]!, [0.08, -0.04, 0.02][index]!],
        darkWood,
        [0, [8, -12, 28][index]!, 90],
        { segments: 9 },
      ),
    ),
    ...both((side, letter) =>
      part(`Grate ring ${letter}`, "box", [0.03, 0.07, 0.34], [side * 0.22, 0.1, 0.03], iron),
    ),
    part("Embers glow", "box", [0.44, 0.04, 0.2], [0, 0.1, 0.02], "FF7A2A", { round: 0.9 }),
    part("Flame 1", "cone", [0.2, 0.42, 0.16], [-0.02, 0.43, 0.02], "FFB04A", { mesh: flame(0.2, 0.42) }),
    part("Flame 2", "cone", [0.14, 0.3, 0.12], [-0.15, 0.34, 0.03], "FF8A3A", {
      mesh: flame(0.14, 0.3, -0.3),
    }),
    part("Flame 3", "cone", [0.13, 0.26, 0.12], [0.14, 0.33, 0.04], "FF8A3A", {
      mesh: flame(0.13, 0.26, 0.3),
    }),
    part("Jug", "cylinder", [0.14, 0.2, 0.14], [0.72, 1.43, 0.235], "8A3F34", {
      mesh: turned(
        [
          [0, -0.1],
          [0.05, -0.1],
          [0.07, -0.03],
          [0.035, 0.06],
          [0.045, 0.1],
          [0.035, 0.1],
          [0, 0.05],
        ],
        12,
      ),
    }),
    part("Plate", "cylinder", [0.22, 0.015, 0.22], [-0.58, 1.437, 0.208], "3F5E63", [78, 0, 0], {
      segments: 18,
    }),
  ],
);

/**
 * This order is kept when the lists are joined into the catalog, so moving a line moves the model
 * there too.
 */
export const furnitureModels: readonly SceneModel[] = [
  chair,
  table,
  roundTable,
  bed,
  sofa,
  bookshelf,
  throne,
  bench,
  desk,
  barrel,
  chest,
  fireplace,
];
