import { upTo } from "../../../design/templates/forms.ts";
import { cast, chrome } from "../art.ts";
import { pack } from "../pack.ts";

const steel = "#888888";
const heart =
  "M0 160C-180 36 -176 -108 -84 -134C-34 -146 -8 -112 0 -78C8 -112 34 -146 84 -134C176 -108 180 36 0 160Z";

export const y2kChrome = pack("Y2K chrome", "Y2K chrome", [
  ["Chrome heart", "love, metal, shiny", cast("heart, y2k, chrome", (pen) => void pen.fill(heart, steel))],
  [
    "Alien",
    "ufo, space, rave",
    cast(
      "alien, y2k, chrome",
      (pen) => {
        pen.fill(
          "M0 -182C108 -182 150 -96 136 -14C122 64 52 178 0 186C-52 178 -122 64 -136 -14C-150 -96 -108 -182 0 -182Z",
          steel,
        );
        pen.both((half) => half.fill("M22 30C24 -20 74 -58 112 -50C116 0 72 46 22 30Z", steel));
        pen.line("M-20 118C-8 126 8 126 20 118", steel, 9);
      },
      "lime",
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
    "Handcuffs",
    "police, crime, arrest",
    cast(
      "handcuffs, y2k, chrome",
      (pen) => {
        pen.both((half) => {
          const cuff = half.at(104, 66, 1, 14);
          cuff.line("M0 -78A78 78 0 1 1 -.1 -78Z", steel, 24);
          cuff.fill("M-36 -118H36C46 -118 46 -66 36 -66H-36C-46 -66 -46 -118 -36 -118Z", steel);
          cuff.disc(0, -92, 12, steel);
        });
        // Links lie flat and stand on edge in turn.
        for (const [place, [x, y, turn]] of (
          [
            [-104, -62, -62],
            [-78, -98, -42],
            [-42, -123, -22],
            [0, -131, 0],
            [42, -123, 22],
            [78, -98, 42],
            [104, -62, 62],
          ] as const
        ).entries()) {
          const link = pen.at(x, y, 1, turn);
          if (place % 2) link.line("M-12 -13H12A13 13 0 0 1 12 13H-12A13 13 0 0 1 -12 -13Z", steel, 9);
          else link.line("M-17 0H17", steel, 11);
        }
      },
      "steel",
    ),
  ],
  ["Steel spider", "goth, web, tattoo", chrome("spider", "steel")],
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
        pen.line("M0 -160A160 160 0 1 1 -.1 -160Z", steel, 38);
        for (const x of [-52, 52])
          pen.fill(`M${x} -86C${x + 30} -86 ${x + 30} 2 ${x} 2S${x - 30} -86 ${x} -86Z`, steel);
        pen.line("M-90 36C-60 104 60 104 90 36", steel, 30);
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
        pen.line(
          "M6 -164C22 -96 98 -62 98 34C98 112 52 164 0 164S-98 112 -98 40C-98 4 -82 -24 -62 -50C-56 -22 -46 -10 -30 -4C-42 -62 -26 -116 6 -164Z",
          steel,
          32,
        );
        pen.fill(
          "M8 -8C18 30 52 50 52 88C52 116 28 132 0 132S-52 114 -52 86C-52 66 -42 54 -32 42C-28 54 -22 60 -14 62C-20 38 -10 12 8 -8Z",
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
  ["Pink devil", "demon, heart, rave", chrome("devilHeart", "candy")],
  ["Steel rocket", "space, launch, cat", chrome("rocket", "steel")],
  ["Chrome moth", "butterfly, wings, rave", chrome("emperorMoth")],
  ["Luna in steel", "moth, butterfly, wings", chrome("lunaMoth", "steel")],
  ["Pink lips", "kiss, lipstick, pop", chrome("lips", "candy")],
  ["Chopper", "rebel, freedom, heart", chrome("motorcycle", "steel")],
  ["Serpent", "snake, metal, tattoo", chrome("serpent", "lime")],
  ["Ice crystal", "snowflake, winter, shiny", chrome("snowflake")],
  ["Unicorn", "horse, holographic, dream", chrome("unicorn")],
  ["Dragon", "fire, metal, tattoo", chrome("dragon", "steel")],
  ["Crown", "queen, gold, hip hop", chrome("royalCrown", "gold")],
  ["Winged key", "angel, heart, tattoo", chrome("wingedKey", "steel")],
  ["Big ring", "jewel, bling, pink", chrome("gemRing", "candy")],
  ["Pink mirror", "beauty, vanity, roses", chrome("handMirror", "candy")],
]);
