/*
 * Builds the pattern pack by giving `scattered` a string of words, a ground colour, a list of
 * motifs and a few layout options. The motifs are ordinary pieces of art, made by the same
 * functions that other packs use for single pictures. Because they share the `Art` type, one
 * pattern can mix media, as the forest floor does with paintings and a fern frond.
 */
import { type Art, bloom, flat, frond, gilt, water } from "../art.ts";
import { pack } from "../pack.ts";
import { scattered } from "../surfaces/patterns.ts";

/**
 * Used by the falling leaves. The four stems differ in both kind and colour, so neighbours can be
 * told apart on the pale ground.
 */
const leaves: readonly Art[] = [
  frond("olive", "olive"),
  frond("willow", "sage"),
  frond("fern", "deep"),
  frond("eucalyptus", "blue"),
];

/**
 * Each pattern sets its own `size`, from 80 for the meadow to 116 for the leaves. The night garden
 * and the meadow leave out `turn`, so `scattered` decides it for them; the leaves ask for the
 * largest, 70. `columns` is given just for the meadow and the leaves, 5 in both cases, and is
 * likewise left to `scattered` elsewhere.
 */
export const patterns = pack("Patterns", "Scattered patterns", [
  [
    "Night garden",
    "flowers, dark, endpaper",
    scattered(
      "pattern, repeat, floral",
      "#1d2f36",
      [
        bloom("peony", "blush", 4, 2),
        bloom("anemone", "white", 4),
        bloom("cosmos", "violet", 5, 2),
        bloom("daisy", "white", 3),
      ],
      { size: 104 },
    ),
  ],
  [
    "Moths at dusk",
    "night, wings, purple",
    scattered(
      "pattern, repeat, moth",
      "#2c2140",
      [water("lunaMoth"), water("tigerMoth"), water("emperorMoth"), water("underwingMoth")],
      { size: 104, turn: 34 },
    ),
  ],
  [
    "Falling leaves",
    "botanical, calm, green",
    scattered("pattern, repeat, leaves", "#f4ecd9", leaves, { size: 116, columns: 5, turn: 70 }),
  ],
  [
    "Orchard",
    "fruit, apple, kitchen",
    scattered(
      "pattern, repeat, fruit",
      "#f9e7c8",
      [water("lemons"), water("fig"), water("strawberries"), water("apple"), water("pomegranate")],
      { size: 98, turn: 28 },
    ),
  ],
  [
    "Moon and stars",
    "celestial, magic, blue",
    scattered(
      "pattern, repeat, night",
      "#1b2550",
      [gilt("crescentMoon"), gilt("sunFace"), gilt("comet"), gilt("ringedPlanet")],
      { size: 96, turn: 24 },
    ),
  ],
  [
    "Spring meadow",
    "daisies, yellow, cottage",
    scattered(
      "pattern, repeat, floral",
      "#dfe8cf",
      [
        bloom("daisy", "white", 3),
        bloom("ranunculus", "lemon", 4),
        bloom("poppy", "coral", 4),
        bloom("blossom", "blush", 6),
      ],
      { size: 80, columns: 5 },
    ),
  ],
  [
    "Bookworm",
    "reading, library, cosy",
    scattered(
      "pattern, repeat, books",
      "#7c2f33",
      [flat("tiedBook"), flat("cup"), flat("glassesOnPage"), flat("bookmark"), flat("quill")],
      { size: 96, turn: 22 },
    ),
  ],
  [
    "Forest floor",
    "mushrooms, autumn, woodland",
    scattered(
      "pattern, repeat, forest",
      "#23382f",
      [water("toadstools"), water("acorns"), frond("fern", "deep"), water("mapleLeaf"), water("pineCone")],
      { size: 96, turn: 30 },
    ),
  ],
]);
