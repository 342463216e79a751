/*
 * Lays out four outdoor sets: a forest, a courtyard, a cave and a shore. Each gives its
 * surroundings and first view as plain values, and its objects and lights as functions, so those
 * are made only when a set is asked for. The placing helpers give lists, which are spread into the
 * objects, while water and newSceneObject give one object and stand without the dots. Things that
 * belong together, such as a lantern and its light, are tied only by their numbers, so moving one
 * means moving the other.
 */
import { vec3 } from "../mesh/vectors.ts";
import {
  defaultWalkway,
  defaultWater,
  newSceneObject,
  type SceneObject,
  type Water,
  type WaterStyle,
} from "../records/index.ts";
import { built, grown, light, model } from "./placing.ts";
import type { SetContent } from "./set-content.ts";

/**
 * Size comes from width and length in the record, so the scale stays at 1. The given fields are
 * spread last and win over the defaults of the style.
 */
const water = (
  name: string,
  style: WaterStyle,
  x: number,
  y: number,
  z: number,
  record: Partial<Water>,
): SceneObject =>
  newSceneObject(name, "bv.water", "terrain", {
    transform: { position: vec3(x, y, z), rotation: vec3(), scale: vec3(1, 1, 1) },
    water: { ...defaultWater(style), ...record },
  });

export const forest: SetContent = {
  environment: { groundHex: "4F6A3A", fog: 0.25, atmosphere: "dreamy" },
  view: { target: [0, 1.2, -0.5], yaw: 0.3, pitch: 0.2, distance: 9.5 },
  // The nine pines in the inner list are x, z and scale, most of them further off than the first
  // trees. Each is turned 67 degrees more than the one before, so the same model doesn't show the
  // same side in a row. The lantern stands on the stump at -1.6, 1.2, which is why it has a y of
  // 0.43.
  objects: () => [
    ...model("oak", -3, -2.5),
    ...model("pine", 3.2, -3),
    ...model("pine", -4.5, 1.5, { scale: 1.2 }),
    ...model("oak", 4, 2, { scale: 0.9 }),
    ...model("bush", -1.8, -3.8),
    ...model("bush", 2, 1.5),
    ...model("log", 1.2, -1.4, { yaw: 30 }),
    ...model("stump", -1.6, 1.2),
    ...model("rock", 0.4, 2.4),
    ...model("stepping-stones", 0, 0),
    ...(
      [
        [0.4, -5.2, 1.5],
        [1.9, -6.4, 1.8],
        [-1.2, -6.6, 1.7],
        [-4.8, -5, 1.6],
        [5.4, -5.2, 1.7],
        [-6.6, -1.6, 1.5],
        [6.4, -1, 1.35],
        [-3.1, -8.4, 2],
        [3.9, -8.8, 2.1],
      ] as const
    ).flatMap(([x, z, scale], i) => model("pine", x, z, { scale, yaw: i * 67 })),
    ...model("boulder", 4.6, -1.6, { scale: 0.8, yaw: 200 }),
    ...model("lantern", -1.62, 1.18, { y: 0.43, yaw: 20 }),
    ...grown("Fern", "fern", -2.4, -0.6, { seed: 4 }),
    ...grown("Fern", "fern", 2.5, -2.2, { seed: 9 }),
    ...grown("Fern", "fern", -0.4, -2.9, { seed: 12 }),
    ...grown("Mushrooms", "mushroom", 0.2, -1.2, { seed: 3 }),
    ...grown("Flowers", "flowers", 1.1, 0.6, { seed: 5 }),
    ...grown("Flowers", "flowers", -2.9, 2.2, { seed: 8, flowerHex: "F2EEE6" }),
  ],
  // The second light belongs to the lantern on the stump and sits a little above and in front of
  // it.
  lights: () => [
    light("Sunbeam", "sun", [2, 8, 3], "FFE9BF", 0.8, { pitch: -60, yaw: 20 }),
    light("Lantern", "lamp", [-1.6, 0.75, 1.3], "FFB765", 0.35, { reach: 3 }),
  ],
};

/**
 * Stretches the model along its length only as far as needed: the division takes wall-short to be
 * 3 long, so 4.26 gives a scale of 1.42. Height and thickness are 1.5 times the model's at any
 * length.
 */
const lowWall = (name: string, x: number, z: number, yaw: number, length: number) =>
  model("wall-short", x, z, { name, yaw, scale: [length / 3, 1.5, 1.5] });

export const courtyard: SetContent = {
  environment: { groundHex: "9A948A" },
  view: { target: [0, 1.1, -0.4], yaw: 0.5, pitch: 0.32, distance: 11.5 },
  // Walls go by centre and length. The two at the back, centred at -2.13 and 2.13 and 4.26 long,
  // meet at x = 0; the two in front run from 1.2 to 4.26 on either side and leave 2.4 for the
  // gate. The pergola's rafters are centred at z = -3.1, halfway between the beams at -2.5 and
  // -3.7, and being 2.4 long reach 0.6 past each. The two paths stop 0.9 before and behind the
  // statue at the origin. Mug and vase share the y of the table top.
  objects: () => [
    ...lowWall("Low wall", -2.13, -4, 0, 4.26),
    ...lowWall("Low wall", -4, -1.84, 90, 3.68),
    ...lowWall("Low wall", 4, -1.84, 90, 3.68),
    ...model("archway", 0, 4, { name: "Gate" }),
    ...model("pillar", -2.5, -2.5),
    ...model("pillar", 2.5, -2.5),
    ...model("statue", 0, 0),
    ...model("plant", -3, 3),
    ...model("plant", 3, 3),
    ...lowWall("Low wall", 2.13, -4, 0, 4.26),
    ...lowWall("Low wall", -4, 1.84, 90, 3.68),
    ...lowWall("Low wall", 4, 1.84, 90, 3.68),
    ...lowWall("Low wall", -2.73, 4, 0, 3.06),
    ...lowWall("Low wall", 2.73, 4, 0, 3.06),
    ...built(
      "Pergola beam",
      "wall",
      0,
      -2.5,
      {
        wallStyle: "plain",
        surface: "wood",
        trimSurface: "wood",
        mainHex: "6A4C34",
        trimHex: "6A4C34",
        width: 6,
        height: 0.1,
        depth: 0.12,
      },
      { y: 3 },
    ),
    ...[-2.6, -1.3, 0, 1.3, 2.6].flatMap((x) =>
      built(
        "Pergola rafter",
        "wall",
        x,
        -3.1,
        {
          wallStyle: "plain",
          surface: "wood",
          trimSurface: "wood",
          mainHex: "7A5A42",
          trimHex: "7A5A42",
          width: 2.4,
          height: 0.1,
          depth: 0.02,
        },
        { y: 3.12, yaw: 90 },
      ),
    ),
    ...[-2.5, 2.5].flatMap((x) => model("pillar", x, -3.7, { name: "Pillar at the wall" })),
    ...built(
      "Pergola beam, far",
      "wall",
      0,
      -3.7,
      {
        wallStyle: "plain",
        surface: "wood",
        trimSurface: "wood",
        mainHex: "6A4C34",
        trimHex: "6A4C34",
        width: 6,
        height: 0.1,
        depth: 0.12,
      },
      { y: 3 },
    ),
    ...model("bench", -0.9, -3.25),
    ...model("round-table", 0.95, -3.05),
    ...model("chair", 1.85, -3.1, { yaw: -96 }),
    ...model("mug", 0.8, -2.9, { y: 0.77, yaw: 60 }),
    ...model("vase", 1.1, -3.2, { y: 0.77 }),
    ...model("barrel", -3.25, -3.2, { yaw: 20 }),
    ...model("crate", -3.2, -2.45, { yaw: 12 }),
    newSceneObject("Path", "bv.walkway.flagstones", "structure", {
      walkway: { ...defaultWalkway("flagstones"), width: 1.5, path: [vec3(0, 0, 4.6), vec3(0, 0, 0.9)] },
    }),
    newSceneObject("Path", "bv.walkway.flagstones", "structure", {
      walkway: { ...defaultWalkway("flagstones"), width: 1.5, path: [vec3(0, 0, -0.9), vec3(0, 0, -2.8)] },
    }),
    ...grown("Tree", "roundTree", -2.6, 0.9, { height: 4, seed: 6 }),
    ...grown("Tree", "blossom", 2.7, 0.7, { height: 3.4, seed: 2 }),
    ...grown("Hedge", "hedge", -3.3, -1.6, { seed: 3 }),
    ...grown("Flowers", "flowers", -1.2, 1.1, { seed: 4 }),
    ...grown("Flowers", "flowers", 1.2, 1.1, { seed: 7, flowerHex: "F2EEE6" }),
  ],
  lights: () => [light("Sun", "sun", [4, 8, 4], "FFF4DE", 0.85, { pitch: -55, yaw: 40 })],
};

/**
 * Shared by the walls and the roof of the cave, so that they look like one rock. The const
 * assertion keeps "darkStone" as a literal type instead of a plain string.
 */
const cliff = { surface: "darkStone", mainHex: "5B686D", roughness: 0.7 } as const;

export const cave: SetContent = {
  environment: { groundHex: "3E3A36", lighting: "moonlit", timeOfDay: 23, fog: 0.35, atmosphere: "eerie" },
  view: { target: [0, 1.35, -2], yaw: 0.14, pitch: 0.13, distance: 8.4 },
  // One cliff closes the back and two, turned by 74 degrees either way, close the sides; the
  // front, towards positive z, stays open for the view. The roof rows are x, y, z, width and seed,
  // and the seed also sets the turn: 2 gives 80 degrees, 7 gives 280. Their y goes into the
  // options, as built takes only x and z by place. The pool lies at 0.03, just over the ground.
  objects: () => [
    ...model("boulder", -3, -2),
    ...model("boulder", 3, -2.6, { yaw: 60, scale: 1.3 }),
    ...model("boulder", 0, -4.5, { scale: 1.6 }),
    ...model("crystals", -1.6, -2.2),
    ...model("crystals", 2.2, -1.1, { yaw: 40, scale: 0.7 }),
    ...model("rock", 1, 1.5),
    ...built("Back of the cave", "cliff", 0, -6.4, {
      ...cliff,
      width: 10,
      height: 5.4,
      depth: 3,
      count: 6,
      seed: 5,
    }),
    ...built(
      "Left side",
      "cliff",
      -5,
      -2.6,
      { ...cliff, width: 8, height: 4.8, depth: 2.6, count: 5, seed: 8 },
      { yaw: 74 },
    ),
    ...built(
      "Right side",
      "cliff",
      5.2,
      -2.8,
      { ...cliff, width: 8, height: 4.8, depth: 2.6, count: 5, seed: 11 },
      { yaw: -74 },
    ),
    ...(
      [
        [-3.4, 3.3, -3.4, 4.6, 2],
        [3.4, 3.3, -3.6, 4.8, 3],
        [0, 3.5, -3.8, 5.4, 4],
        [-2.2, 3.2, -5.4, 5.4, 6],
        [2.4, 3.3, -5.6, 5.4, 7],
      ] as const
    ).flatMap(([x, y, z, width, seed]) =>
      built("Roof", "rock", x, z, { ...cliff, width, height: 1.9, depth: 3.4, seed }, { y, yaw: seed * 40 }),
    ),
    water("Pool", "pond", -0.3, 0.03, -1.1, {
      width: 3.6,
      length: 2.6,
      shallowHex: "3F9AA0",
      deepHex: "123F4C",
    }),
    ...model("crystals", 0.7, -3.1, { name: "Crystals at the back", yaw: 120, scale: 1.25 }),
    ...built("Pebbles", "pebbles", -0.3, -0.6, {
      mainHex: "5F6A6C",
      width: 5,
      depth: 3.6,
      count: 34,
      height: 0.2,
      seed: 6,
    }),
  ],
  // Three of the lamps stand close to the three groups of crystals and have to move with them. The
  // one at the mouth, at z = 2.6, lights the cave from its open side.
  lights: () => [
    light("Crystal glow", "lamp", [-1.6, 0.8, -2], "9E8CFF", 0.8),
    light("Crystal glow at the back", "lamp", [0.7, 1, -2.7], "54D6C4", 0.6, { reach: 5 }),
    light("Moonlight at the mouth", "lamp", [0.4, 3, 2.6], "9DB4D8", 0.55, { reach: 9 }),
    light("Crystal glow at the right", "lamp", [2.1, 0.7, -0.8], "9E8CFF", 0.35, { reach: 3 }),
  ],
};

/**
 * The time of day, 18.5, goes with the low sun among the lights.
 */
export const shore: SetContent = {
  environment: { groundHex: "D8C49A", timeOfDay: 18.5, atmosphere: "warm" },
  view: { target: [0.2, 0.9, -1], yaw: 0.35, pitch: 0.22, distance: 10 },
  // The sea's centre and length fit the jetty: -58.9 + 120 / 2 = 1.1, the z at which the planks
  // begin. Its surface at 0.05 lies above the floor at -0.03. Four values of z and two of x make
  // eight piles, each 0.66 to the side of the jetty's middle line at x = 1. The second lantern of
  // these sets stands on the barrel at 2.2, 1.5, hence its y of 0.84.
  objects: () => [
    // The floor of the sea, so wide that nobody sees its edges
    ...model("water", 0, -51.4, { y: -0.03, scale: [28, 1, 17.5] }),
    ...model("rock", -2, -1.6),
    ...model("boulder", 3.4, -2.4, { scale: 0.8 }),
    ...model("log", -1, 1, { yaw: -20 }),
    water("Sea", "lake", 0, 0.05, -58.9, { width: 170, length: 120, waveHeight: 0.05, foam: 0.7 }),
    newSceneObject("Jetty", "bv.walkway.planks", "structure", {
      walkway: { ...defaultWalkway("planks"), raise: 0.5, path: [vec3(1, 0, 1.1), vec3(1, 0, -6)] },
    }),
    ...[0.2, -1.9, -4, -5.8].flatMap((z) =>
      [0.34, 1.66].flatMap((x) =>
        built("Pile", "column", x, z, {
          columnStyle: "plain",
          surface: "wood",
          trimSurface: "wood",
          mainHex: "6A4C34",
          trimHex: "6A4C34",
          radius: 0.06,
          height: 0.95,
        }),
      ),
    ),
    ...grown("Palm", "palm", 3, 1.2, { height: 4.6, lean: 12, seed: 4 }),
    ...grown("Palm", "palm", -3.8, 0.8, { height: 5.6, lean: -8, seed: 7 }),
    ...grown("Reeds", "reeds", -3, -0.9, { seed: 3 }),
    ...built("Pebbles", "pebbles", 0.4, 0.4, {
      mainHex: "A39A88",
      width: 7,
      depth: 1.8,
      count: 40,
      height: 0.18,
      seed: 9,
    }),
    ...model("barrel", 2.2, 1.5, { yaw: 40 }),
    ...model("crate", 2.95, 1.3, { yaw: 24 }),
    ...model("lantern", 2.18, 1.52, { y: 0.84 }),
    ...model("stepping-stones", -2.4, 1.9, { yaw: 62 }),
  ],
  // The sun stands out over the sea, at negative z, and is tilted by only 15 degrees, against 55
  // and 60 in the courtyard and the forest. The lamp goes with the lantern on the barrel.
  lights: () => [
    light("Low sun", "sun", [-6, 3, -8], "FFB778", 0.85, { pitch: -15, yaw: 215 }),
    light("Lantern", "lamp", [2.1, 1.25, 1.7], "FFB765", 0.45, { reach: 4 }),
  ],
};
