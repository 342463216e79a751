/*
 * Lays out three indoor stages as plain data: a living room, a tavern and a throne room. Each
 * gives its environment and view as values, and its objects and lights as functions that build the
 * records when called. The helpers for posts, beams and walls turn a few measures into calls of
 * the placing module, and their lists are spread into one flat array. Heights and positions are
 * literals, so a support and whatever rests on it, or a lamp and its light, have to be moved
 * together.
 */
import type { SceneObject, Structure } from "../records/index.ts";
import { built, light, model, type Place } from "./placing.ts";
import type { SetContent } from "./set-content.ts";

/**
 * The tavern's groundHex repeats this value as a literal, so a change here does not reach it.
 */
const oak = "5B3A26";
/**
 * Spread first wherever it is used, so that later fields can replace single values: the tavern
 * counter changes mainHex and keeps the oak trim.
 */
const timber: Partial<Structure> = {
  wallStyle: "plain",
  surface: "wood",
  trimSurface: "wood",
  mainHex: oak,
  trimHex: oak,
};

/** On the boards of the floor; the block under a post is a hair higher than the skirting beside it. */
const onBoards = 0.006;

/** A post that stands, with a block under it */
const post = (name: string, x: number, z: number, height: number): SceneObject[] =>
  built(name, "wall", x, z, { ...timber, width: 0.17, height, depth: 0.17 }, { y: onBoards });

/** A beam or board that lies on something, 12 cm thick and 22 deep */
const beam = (name: string, x: number, z: number, length: number, place: Place): SceneObject[] =>
  built(name, "wall", x, z, { ...timber, width: length - 0.1, height: 0.1, depth: 0.1 }, place);

/** Part of a plastered wall, from one end to the other along it; `at` is where the wall stands. */
function wall(name: string, from: number, to: number, at: number, yaw: 0 | 90 | -90 = 0): SceneObject[] {
  // A model is placed by its middle, so the two ends become a centre and a stretch. From -3.09 to
  // -0.6 gives a middle of -1.845 and an x scale of 0.83; a span of 3 leaves the model unscaled.
  // `from` must be the smaller end, or the scale turns negative.
  const middle = (from + to) / 2;
  const place = { name, yaw, scale: [(to - from) / 3, 1, 1] as const };
  // A turned wall runs along z, so `at` becomes its x and the middle its z; with yaw 0 they swap
  // roles.
  return yaw ? model("wall", at, middle, place) : model("wall", middle, at, place);
}

/** Walls meet at the corners; window and door stand in openings. */
export const room: SetContent = {
  environment: { groundHex: "7A5A40" },
  view: { target: [0, 1, -0.9], yaw: 0.14, pitch: 0.25, distance: 7.8 },
  // The back wall leaves x from -0.6 to 0.6 open, which the 1.2 wide piece under the window fills
  // up to 0.96 (1.09 high, sunk by 0.13). The left wall leaves z from -0.7 to 2.3 open, and the
  // doorway stands in the middle of that gap at 0.8. Side walls start at -2.91, not -3, so that
  // they do not run through the back wall.
  objects: () => [
    ...model("floor", 0, 0),
    ...wall("Back wall", -3.09, -0.6, -3),
    ...wall("Left wall", -2.91, -0.7, -3, 90),
    ...wall("Right wall", -2.91, 3.09, 3, -90),
    ...model("window", 0, -3, { scale: 1.18 }),
    ...model("doorway", -3, 0.8, { name: "Door", yaw: 90 }),
    ...model("rug", 0, 0.2),
    ...model("sofa", 0, -1.8),
    ...model("bookshelf", 2.7, -1.4, { yaw: -90 }),
    ...model("plant", -2.4, -2.4),
    ...wall("Back wall, right", 0.6, 3.09, -3),
    ...wall("Left wall, front", 2.3, 3.09, -3, 90),
    ...built(
      "Wall under the window",
      "wall",
      0,
      -3,
      { ...timber, surface: "plaster", mainHex: "D9CFC0", width: 1.2, height: 1.09, depth: 0.178 },
      { y: -0.13 },
    ),
    ...beam("Skirting under the window", 0, -3, 1.196, {}),
    ...model("door", -2.6, 1.08, { name: "Open door", yaw: 20 }),
    ...model("painting", -2.89, -1.75, { yaw: 90 }),
    ...model("desk", 2.55, 1.15, { yaw: -90 }),
    ...model("chair", 1.86, 1.2, { yaw: 78 }),
    ...model("lantern", 2.62, 1.58, { y: 0.75, yaw: 30 }),
    ...model("book", 2.42, 0.68, { y: 0.75, yaw: -70 }),
    ...model("book", -0.42, -1.68, { name: "Book on the sofa", y: 0.455, yaw: 24 }),
  ],
  // The window light stands at z -6, beyond the back wall at -3. The desk lantern's light has its
  // own coordinates and does not follow the lantern model.
  lights: () => [
    light("Ceiling lamp", "lamp", [0, 2.4, 0], "FFE2B0", 0.7),
    light("Window light", "sun", [0, 5, -6], "DDEBFF", 0.5, { pitch: -35, yaw: 180 }),
    light("Lantern on the desk", "lamp", [2.5, 1.1, 1.45], "FFC078", 0.3, { reach: 2.5 }),
  ],
};

export const tavern: SetContent = {
  environment: { groundHex: "5B3A26", lighting: "candlelit", timeOfDay: 21, atmosphere: "warm" },
  view: { target: [0.1, 1.05, -1.3], yaw: 0.42, pitch: 0.26, distance: 7.9 },
  // Heights build on each other. The posts are 3.27 and 2.6 high, and the tie beam and wall plates
  // lie at just those heights. The shelf lies at 1.5 and a beam is 0.12 thick, so its mugs and jug
  // stand at 1.62; things on the counter stand at 1.06, and those on the round tables at 0.77. The
  // index in the shelf row turns the mugs by 0, 70 and 140 degrees, so they do not look like
  // copies.
  objects: () => [
    ...model("floor", 0, 0, { scale: 1.2 }),
    ...wall("Back wall", -3.59, 3.6, -3.5),
    ...wall("Side wall", -3.41, 3.6, -3.5, 90),
    ...model("fireplace", 0, -3.2, { name: "Hearth" }),
    ...model("round-table", -1, 0.3),
    ...model("round-table", 1.4, -0.8),
    ...model("bench", -1, 1.2),
    ...model("barrel", -2.9, -2.9),
    ...model("barrel", -2.9, -2.2, { yaw: 130 }),
    ...model("mug", -1, 0.35, { y: 0.77 }),
    ...model("mug", 1.35, -0.7, { y: 0.77, yaw: 200 }),
    ...model("candle", 1.5, -0.9, { y: 0.77 }),
    ...model("chandelier", 0, 0),
    ...post("Post", -3.42, 0, 3.27),
    ...post("Post", 3.42, 0, 3.27),
    ...beam("Tie beam", 0, 0, 7.1, { y: 3.27 }),
    ...[-3.42, -1.3, 1.3, 3.42].flatMap((x) => post("Wall post", x, -3.42, 2.6)),
    ...post("Wall post", -3.42, 3.42, 2.6),
    ...beam("Wall plate", 0, -3.5, 7.2, { y: 2.6 }),
    ...beam("Wall plate", -3.5, 0.1, 6.96, { y: 2.6, yaw: 90 }),
    ...built("Counter", "wall", 2.35, -2.3, {
      ...timber,
      mainHex: "7A5338",
      width: 1.9,
      height: 0.98,
      depth: 0.46,
    }),
    ...built(
      "Counter top",
      "wall",
      2.35,
      -2.3,
      { ...timber, trimHex: "8A5A3B", width: 2, height: 0.1, depth: 0.52 },
      { y: 0.94 },
    ),
    ...beam("Shelf", 2.35, -3.3, 1.9, { y: 1.5 }),
    ...[1.7, 1.95, 2.9].flatMap((x, i) =>
      model("mug", x, -3.3, { name: "Mug on the shelf", y: 1.62, yaw: 70 * i }),
    ),
    ...model("vase", 2.45, -3.3, { name: "Jug on the shelf", y: 1.62 }),
    ...model("mug", 1.85, -2.2, { name: "Mug on the counter", y: 1.06, yaw: -40 }),
    ...model("mug", 2.1, -2.36, { name: "Mug on the counter", y: 1.06, yaw: 110 }),
    ...model("lantern", 2.95, -2.3, { y: 1.06 }),
    ...model("chair", 1.45, 0.08, { yaw: 184 }),
    ...model("chair", 2.3, -0.68, { yaw: -98 }),
    ...model("bench", -1, -0.62, { name: "Bench, far side", yaw: 2 }),
    ...model("mug", -0.72, 0.12, { name: "Second mug", y: 0.77, yaw: 150 }),
    ...model("book", -1.3, 0.14, { y: 0.77, yaw: 35 }),
    ...model("shield", 0, -2.985, { y: 1.6 }),
    ...model("crate", -2.85, -1.4, { yaw: 8 }),
    ...model("barrel", 2.75, 1.35, { name: "Barrel by the post", yaw: 70 }),
    ...model("lantern", 2.72, 1.38, { name: "Lantern on the barrel", y: 0.84 }),
  ],
  // Lights for the lanterns and the candle sit a little above and in front of their models: the
  // counter lantern stands at z -2.3, its light at -2.1. Their short reach keeps them local.
  lights: () => [
    light("Hearth glow", "lamp", [0, 0.6, -2.7], "FF9A4A", 0.9),
    light("Chandelier", "lamp", [0, 2.5, 0], "FFC77A", 0.6),
    light("Lantern", "lamp", [2.95, 1.35, -2.1], "FFB765", 0.3, { reach: 3 }),
    light("Lantern by the post", "lamp", [2.6, 1.35, 1.6], "FFB765", 0.4, { reach: 4.5 }),
    light("Candle", "lamp", [1.5, 1.15, -0.8], "FFB765", 0.25, { reach: 3 }),
  ],
};

const grey = "7C7987";
const paleGrey = "A5A1A8";

export const throneRoom: SetContent = {
  environment: { groundHex: "3A3440", lighting: "dramatic", atmosphere: "gloomy" },
  view: { target: [-0.1, 1.45, -2.4], yaw: 0.13, pitch: 0.16, distance: 8.6 },
  // Pillars stand at z 1.8, -0.4 and -2.6 on both sides. Each architrave is centred on the middle
  // one and turned by 90 degrees, so its width of 5.1 runs along z and passes the outer pillars by
  // 0.35 at either end. The dais starts at 0.006 and is 0.635 high, which brings it to the
  // throne's 0.64. Torch candles stand at 1.5, the height of their stands. The side walls get
  // different seeds, 3 on the right and 8 on the left.
  objects: () => [
    ...model("floor", 0, -1.1, { scale: 1.3 }),
    ...model("stairs", 0, -2.8, { scale: [2, 0.8, 0.8] }),
    ...model("throne", 0, -4.1, { y: 0.64 }),
    ...[0, 1, 2].flatMap((i) => [
      ...model("pillar", -2.8, 1.8 - 2.2 * i),
      ...model("pillar", 2.8, 1.8 - 2.2 * i),
    ]),
    ...model("banner", -1.6, -4.77, { y: 0.9 }),
    ...model("banner", 1.6, -4.77, { y: 0.9 }),
    ...model("rug", 0, -0.6, { yaw: 90, scale: 1.4 }),
    ...built(
      "Dais",
      "wall",
      0,
      -4.12,
      { wallStyle: "plain", mainHex: "8E8A84", trimHex: "A8A399", width: 2.7, height: 0.635, depth: 1.53 },
      { y: onBoards },
    ),
    ...built(
      "Stone floor",
      "wall",
      0,
      -1.1,
      {
        wallStyle: "plain",
        surface: "marble",
        mainHex: "8D8A92",
        trimHex: grey,
        width: 7.9,
        height: 0.2,
        depth: 7.88,
      },
      { y: -0.19 },
    ),
    ...built("Back wall", "wall", 0, -5.15, {
      mainHex: grey,
      trimHex: paleGrey,
      width: 8.7,
      height: 4.2,
      depth: 0.5,
    }),
    ...[-4.1, 4.1].flatMap((x) =>
      built(
        "Side wall",
        "wall",
        x,
        -0.95,
        { mainHex: grey, trimHex: paleGrey, width: 7.8, height: 4.2, depth: 0.5, seed: x > 0 ? 3 : 8 },
        { yaw: 90, y: 0.003 },
      ),
    ),
    ...[-2.8, 2.8].flatMap((x) =>
      built(
        "Architrave",
        "wall",
        x,
        -0.4,
        { wallStyle: "plain", mainHex: "8E8A84", trimHex: "A39E95", width: 5.1, height: 0.4, depth: 0.46 },
        { y: 3, yaw: 90 },
      ),
    ),
    ...[-2.6, 2.6].flatMap((x) => [
      ...built("Torch stand", "column", x, -1.3, {
        columnStyle: "plain",
        surface: "gold",
        trimSurface: "gold",
        mainHex: "C9A24C",
        trimHex: "C9A24C",
        radius: 0.05,
        height: 1.5,
      }),
      ...model("candle", x, -1.3, { name: "Torch", y: 1.5, scale: 2.2 }),
    ]),
  ],
  // Each torch light hangs at height 2 and 0.3 in front of its stand, which is at z -1.3.
  lights: () => [
    light("Throne light", "spotlight", [0, 5, -1], "FFDFA8", 0.9, { pitch: -70 }),
    light("Torch L", "lamp", [-2.6, 2, -1], "FF9D55", 0.5),
    light("Torch R", "lamp", [2.6, 2, -1], "FF9D55", 0.5),
    light("Glow on the throne", "lamp", [0, 2.6, -2.7], "FFCF8A", 0.5, { reach: 5 }),
  ],
};
