/*
 * Builds a pack of cut-out collages on sheets of 400 by 400. Scraps, sunbursts and tape become
 * placed tuples through back and strip, and glued joins them with one printed subject into a
 * single piece of art. The finished pieces go to pack in rows of title, comma-separated keywords
 * and art. All of this runs while the module loads, so an error thrown in one row keeps the whole
 * pack from loading.
 */
import { type Art, laid, type Placed, printed } from "../art.ts";
import { pack } from "../pack.ts";
import type { SubjectName } from "../subjects/index.ts";
import { block, disc, grid, halfMoon, pebble, rays, torn } from "../surfaces/backdrops.ts";
import { gingham, repeated, stripes, tape } from "../surfaces/tape.ts";
import { round } from "../surfaces/washes.ts";

/**
 * The colours stand before the papers and tapes because dotted reads teal and striped reads
 * mustard as soon as the module loads; moved below them, they would throw.
 */
const red = "#d9482f";
const mustard = "#e2a83a";
const teal = "#2f7f80";
const pink = "#f0a9a0";
const navy = "#26365c";
const lilac = "#b4a2d0";
/**
 * One torn sheet serves the bust, the tulip and the headphones, so a change here shows in three
 * collages. Each row shifts it by its own x, for instance 190 under the tulip and 210 under the
 * headphones.
 */
const page = torn("#f1e4c6", { seed: 4, lines: "#4a3c34", turn: -5 });
/**
 * Shared by the typewriter, octopus, bite and guitar rows. The typewriter row alone shrinks it to
 * 240 and adds a turn of -12 to the 7 given here.
 */
const letter = torn("#f6ecd6", { seed: 9, lines: "#3f5a8a", width: 280, height: 300, turn: 7 });

/**
 * The three tapes are made once and reused at different places and angles, so their pattern
 * belongs here and their position in the rows.
 */
const checked = tape("", "#f6efe2", gingham("#c8323a"), { seed: 3 });
const dotted = tape("", teal, repeated([["#f8f4e6", round(0, 0, 5)]], { step: 24 }), { seed: 4 });
const striped = tape("", "#f8e8c8", stripes([mustard, "none"], 12, 30), { seed: 6 });

/** A picture cut from a magazine, on scraps of paper and held by tape */
const glued = (
  name: SubjectName,
  scraps: readonly Placed[],
  above: readonly Placed[] = [],
  size = 316,
  y = 206,
): Art =>
  laid([400, 400], [...scraps, [printed(name), 200, y, size], ...above], {
    shadow: 0.3,
    words: [...printed(name).words.slice(0, 3), "collage", "cut-out"],
  });

/**
 * The defaults put a scrap on the middle of the sheet at its full width of 400, so back(page)
 * needs no numbers.
 */
const back = (art: Art, x = 200, y = 200, size = 400, turn = 0): Placed => [art, x, y, size, turn];
/**
 * Here the turn comes before the size, the reverse of back, because tape nearly always needs an
 * angle and seldom another size. The tuple keeps the order of Placed: strip(striped, 110, 92, -18)
 * gives [striped, 110, 92, 34, -18].
 */
const strip = (art: Art, x: number, y: number, turn: number, size = 34): Placed => [art, x, y, size, turn];

/**
 * Order within a row matters: the scraps come first, then the subject, then the tape that holds
 * it. The camera row becomes a teal block at 200, 200, the camera at 200, 206 with size 316, and a
 * strip at 110, 92. The mermaid passes an empty list for the tape to reach the size and height
 * behind it.
 */
export const collages = pack("Collage", "Collage", [
  ["Wolf under a red moon", "werewolf, howl, forest", glued("wolf", [back(disc(red), 210, 180, 370)])],
  [
    "Bust with a page",
    "classics, statue, museum",
    glued("bust", [back(page), back(disc(pink, 120), 260, 140, 380)]),
  ],
  [
    "Typewriter on mustard",
    "writer, author, essay",
    glued("typewriter", [back(pebble(mustard, 4)), back(letter, 130, 150, 240, -12)]),
  ],
  [
    "Camera and stripes",
    "photo, travel, memory",
    glued("camera", [back(block(teal, 300, 250), 200, 200, 400, -4)], [strip(striped, 110, 92, -18)]),
  ],
  [
    "Motorcycle on teal",
    "biker, road, escape",
    glued("motorcycle", [
      back(disc(teal, 160)),
      back(torn("#f1e4c6", { seed: 15, width: 350, height: 70 }), 200, 316),
    ]),
  ],
  [
    "Octopus over a letter",
    "sea, tentacles, deep",
    glued("octopus", [back(letter), back(disc(lilac, 90), 300, 110, 400)]),
  ],
  [
    "Suitcase on squared paper",
    "travel, leaving, map",
    glued("suitcase", [back(grid("#f6f1e0", "#9ab4cc"), 200, 200, 400, 3)], [strip(checked, 290, 56, 10)]),
  ],
  [
    "Owl at night",
    "night owl, moon, bird",
    glued("owl", [back(disc(navy)), back(disc("#f2dc9c", 60), 300, 96, 400)]),
  ],
  [
    "Tulip on newsprint",
    "flower, spring, dutch",
    glued("tulip", [back(page, 190)], [strip(dotted, 96, 330, -32)]),
  ],
  [
    "Mermaid in a half moon",
    "sea, surreal, reading",
    glued("readingMermaid", [back(halfMoon(teal), 200, 190)], [], 320, 214),
  ],
  [
    "Moth on pink",
    "wings, torn paper, specimen",
    glued(
      "underwingMoth",
      [back(torn(pink, { seed: 12, width: 290, height: 290 }))],
      [strip(striped, 200, 64, 3)],
    ),
  ],
  ["Revolver in the rays", "noir, mafia, crime", glued("revolver", [back(rays(pink, red, 9))])],
  [
    "Bite on a letter",
    "vampire, fangs, goodbye",
    glued("vampireBite", [back(letter)], [strip(checked, 112, 96, -24)], 290),
  ],
  [
    "Dancers on a red moon",
    "couple, tango, night",
    glued("dancers", [
      back(torn("#f1e4c6", { seed: 31, width: 340, height: 130 }), 200, 300),
      back(disc(red, 150), 200, 170),
    ]),
  ],
  [
    "Lighthouse on torn sea",
    "coast, torn paper, island",
    glued("lighthouse", [
      back(torn(teal, { seed: 7, width: 330, height: 190 }), 200, 270),
      back(disc(mustard, 90), 110, 130),
    ]),
  ],
  [
    "Headphones on a page",
    "audiobook, listening, music",
    glued("audiobook", [back(page, 210), back(pebble(lilac, 9), 140, 220, 260)]),
  ],
  [
    "Leaving at night",
    "train, travel, escape",
    glued("nightTrain", [back(block(mustard, 300, 300), 200, 200, 400, 5)], [strip(dotted, 300, 80, 28)]),
  ],
  [
    "Horse before the sun",
    "free, west, surreal",
    glued("horse", [back(disc(mustard)), back(torn(red, { seed: 15, width: 340, height: 80 }), 200, 340)]),
  ],
  [
    "Skull with stripes",
    "death, punk, flowers",
    glued(
      "skull",
      [back(torn(lilac, { seed: 18, width: 270, height: 330 }), 200, 200, 400, -6)],
      [strip(striped, 300, 330, -20)],
    ),
  ],
  [
    "Temple on squared paper",
    "greek, myth, travel",
    glued("greekTemple", [back(grid("#e6eedc", "#8aa88a"), 200, 200, 400, -6)]),
  ],
  [
    "Astronaut in bloom",
    "space, flowers, surreal",
    glued("astronautHelmet", [back(disc(navy)), back(pebble(pink, 2), 120, 280, 200)]),
  ],
  [
    "Guitar on a letter",
    "music, concert, rock star",
    glued("guitar", [back(letter), back(disc(teal, 116), 250, 150)]),
  ],
  [
    "Angel on blue",
    "wings, heaven, surreal",
    glued(
      "angelWings",
      [back(torn("#9cc0d0", { seed: 21, width: 260, height: 340 }))],
      [strip(checked, 140, 50, -8)],
    ),
  ],
  [
    "Throne in the sky",
    "king, power, surreal",
    glued("throne", [back(pebble("#a8cce0", 6)), back(disc("#f8e8b0", 66), 300, 100)]),
  ],
  [
    "Singer before the rays",
    "concert, tour, famous",
    glued("microphone", [back(rays(mustard, "#f6e2b4", 10))]),
  ],
]);
