import { sparkle, star, upTo } from "../../../design/templates/forms.ts";
import { cast, chrome } from "../art.ts";
import { pack } from "../pack.ts";

const steel = "#888888";
const heart =
  "M0 160C-180 36 -176 -108 -84 -134C-34 -146 -8 -112 0 -78C8 -112 34 -146 84 -134C176 -108 180 36 0 160Z";

export const y2kChrome = pack("Y2K chrome", "Y2K chrome", [
  ["Chrome heart", "love, metal, shiny", cast("heart, y2k, chrome", (pen) => void pen.fill(heart, steel))],
  [
    "Candy heart",
    "love, pink, shiny",
    cast(
      "heart, y2k, chrome",
      (pen) => {
        pen.fill(heart, steel);
        pen.at(0, -2, 0.56).fill(heart, steel);
      },
      "candy",
    ),
  ],
  [
    "Big sparkle",
    "star, shine, four points",
    cast(
      "sparkle, y2k, chrome",
      (pen) =>
        void pen.fill(
          "M0 -190C14 -50 50 -14 190 0C50 14 14 50 0 190C-14 50 -50 14 -190 0C-50 -14 -14 -50 0 -190Z",
          steel,
        ),
    ),
  ],
  [
    "Three sparkles",
    "stars, shine, clean",
    cast(
      "sparkle, y2k, chrome",
      (pen) => {
        for (const [x, y, size] of [
          [-46, 34, 138],
          [104, -102, 82],
          [112, 112, 60],
        ] as const)
          pen.fill(sparkle(x, y, size).replace(/Q/g, "Q"), steel);
      },
      "steel",
    ),
  ],
  [
    "Soft star",
    "five points, pop, shiny",
    cast(
      "star, y2k, chrome",
      (pen) => {
        pen.line(star(0, 10, 138, 70), steel, 52);
        pen.fill(star(0, 10, 138, 70), steel);
      },
      "sky",
    ),
  ],
  [
    "Lime flower",
    "daisy, rave, neon",
    cast(
      "flower, y2k, chrome",
      (pen) => {
        for (const turn of upTo(6))
          pen.at(0, 0, 1, turn * 60).fill("M-22 -34C-74 -84 -66 -178 0 -178S74 -84 22 -34Z", steel);
        pen.disc(0, 0, 50, steel);
      },
      "lime",
    ),
  ],
  [
    "Lightning",
    "bolt, energy, storm",
    cast(
      "lightning, y2k, chrome",
      (pen) => void pen.fill("M46 -188L-104 26H-16L-52 188L112 -46H16L86 -188Z", steel),
      "steel",
    ),
  ],
  [
    "Smiley",
    "acid, rave, happy",
    cast(
      "smiley, y2k, chrome",
      (pen) => {
        pen.disc(0, 0, 178, steel);
        pen.fill(
          "M-72 -78C-50 -78 -44 -54 -44 -34S-52 8 -70 8S-98 -12 -98 -34S-92 -78 -72 -78ZM72 -78C50 -78 44 -54 44 -34S52 8 70 8S98 -12 98 -34S92 -78 72 -78Z",
          steel,
        );
        pen.line("M-106 52C-66 122 66 122 106 52", steel, 20);
      },
      "gold",
    ),
  ],
  [
    "Cherries",
    "cherry, fruit, pop",
    cast(
      "cherries, y2k, chrome",
      (pen) => {
        pen.line("M-66 60C-50 -40 0 -120 60 -166M80 80C90 -20 80 -100 60 -166", steel, 13);
        pen.fill("M60 -166C110 -196 166 -176 180 -130C140 -110 88 -120 60 -166Z", steel);
        pen.disc(-72, 96, 78, steel);
        pen.disc(92, 112, 72, steel);
      },
      "candy",
    ),
  ],
  [
    "Flames",
    "fire, hot rod, hot",
    cast(
      "flames, y2k, chrome",
      (pen) => {
        pen.fill(
          "M0 -190C26 -110 116 -70 116 40C116 130 60 186 0 186S-116 130 -116 40C-116 -10 -92 -40 -70 -76C-62 -40 -48 -24 -30 -18C-44 -84 -28 -140 0 -190Z",
          steel,
        );
        pen.fill(
          "M4 -20C16 30 62 50 62 100C62 146 34 172 0 172S-62 146 -62 104C-62 80 -50 62 -38 46C-34 64 -26 72 -16 74C-22 40 -12 8 4 -20Z",
          steel,
        );
      },
      "gold",
    ),
  ],
  [
    "Chain",
    "links, jewellery, street",
    cast(
      "chain, y2k, chrome",
      (pen) => {
        const own = pen.at(0, 0, 0.9, -34);
        for (const x of [-148, 0, 148])
          own.line(
            `M${x - 28} -36H${x + 28}A36 36 0 0 1 ${x + 28} 36H${x - 28}A36 36 0 0 1 ${x - 28} -36Z`,
            steel,
            21,
          );
        // Every other link is seen from its edge.
        for (const x of [-74, 74]) own.line(`M${x - 34} 0H${x + 34}`, steel, 25);
      },
      "steel",
    ),
  ],
  [
    "Bubbles",
    "drops, liquid, cute",
    cast("bubbles, y2k, chrome", (pen) => {
      for (const [x, y, size] of [
        [-50, 28, 122],
        [102, -82, 66],
        [120, 92, 42],
        [-12, -144, 34],
        [50, 160, 22],
      ] as const)
        pen.disc(x, y, size, steel);
    }),
  ],
  [
    "Orbit",
    "planet, ring, space",
    cast("planet, y2k, chrome", (pen) => {
      const ring = pen.at(0, 0, 1, -22);
      ring.line("M-176 0C-176 -52 176 -52 176 0", steel, 20);
      pen.disc(0, 0, 104, steel);
      ring.line("M-176 0C-176 58 176 58 176 0", steel, 20);
    }),
  ],
  ["Chrome moth", "butterfly, wings, rave", chrome("emperorMoth")],
  ["Luna in steel", "moth, butterfly, wings", chrome("lunaMoth", "steel")],
  ["Pink lips", "kiss, lipstick, pop", chrome("lips", "candy")],
  ["Pink heels", "shoes, party, mouse", chrome("heels", "candy")],
  ["Serpent", "snake, metal, tattoo", chrome("serpent", "lime")],
  ["Ice crystal", "snowflake, winter, shiny", chrome("snowflake")],
  ["Steel bat", "vampire, goth, wings", chrome("bat", "steel")],
  ["Dragon", "fire, metal, tattoo", chrome("dragon", "steel")],
  ["Crown", "queen, gold, hip hop", chrome("royalCrown", "gold")],
  ["Winged key", "angel, heart, tattoo", chrome("wingedKey", "steel")],
  ["Big ring", "jewel, bling, pink", chrome("gemRing", "candy")],
  ["Dagger", "knife, rose, tattoo", chrome("dagger", "steel")],
]);
