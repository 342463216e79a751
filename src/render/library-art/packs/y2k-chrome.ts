/*
 * Makes chrome pictures in two ways: chrome takes an existing motif by its name, while cast takes
 * a callback that draws the shape with a pen. Both accept the name of a finish such as gold or
 * candy. The callbacks draw in one flat grey around the origin, so pictures differ in finish
 * through that last argument and not through the colour of their strokes. Within a callback,
 * pen.at gives a pen with its own origin, scale and turn.
 */
import { cast, chrome } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * Not to be confused with the finish of the same name: this grey also draws the gold, lime and
 * candy castings.
 */
const steel = "#888888";
/**
 * Serves twice: at full size as the chrome heart and at 0.14 in the middle of the goth cross.
 */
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
        // The path is the right eye alone; pen.both repeats it mirrored on the left.
        pen.both((half) => half.fill("M22 30C24 -20 74 -58 112 -50C116 0 72 46 22 30Z", steel));
        pen.line("M-20 118C-8 126 8 126 20 118", steel, 9);
      },
      "lime",
    ),
  ],
  ["Chrome heel", "high heel, party, rave", chrome("stiletto", "candy")],
  [
    "Handcuffs",
    "police, crime, arrest",
    cast(
      "handcuffs, y2k, chrome",
      (pen) => {
        pen.both((half) => {
          // Puts the origin at the middle of the cuff, so the ring, block and disc below are
          // measured from there and tilt together by 14 degrees.
          const cuff = half.at(104, 66, 1, 14);
          // An arc that ends where it starts draws nothing, so this one stops 0.1 short and Z
          // closes the circle.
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
          // Places 1, 3 and 5 are open loops, the other four plain bars. An odd number of links
          // keeps the chain the same on both sides.
          if (place % 2) link.line("M-12 -13H12A13 13 0 0 1 12 13H-12A13 13 0 0 1 -12 -13Z", steel, 9);
          else link.line("M-17 0H17", steel, 11);
        }
      },
      "steel",
    ),
  ],
  ["Steel spider", "goth, web, tattoo", chrome("spider", "steel")],
  ["Chrome wings", "angel, halo, tattoo", chrome("angelWings")],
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
        // Radius 160 and width 38 make a ring from 141 to 179.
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
        // Both stalks end at 60, -166, where the leaf starts. Their feet lie inside the two discs,
        // which are drawn later and cover them.
        pen.line("M-66 60C-50 -40 0 -120 60 -166M80 80C90 -20 80 -100 60 -166", steel, 13);
        pen.fill("M60 -166C110 -196 166 -176 180 -130C140 -110 88 -120 60 -166Z", steel);
        pen.disc(-72, 96, 78, steel);
        pen.disc(92, 112, 72, steel);
      },
      "candy",
    ),
  ],
  [
    "On fire",
    "flame, hot rod, hot",
    cast(
      "fire, y2k, chrome",
      (pen) => {
        // The flames go from the outermost inwards; the largest drawn last would cover the others.
        pen.fill(
          "M-10 -190C34 -136 20 -92 52 -62C66 -80 68 -104 60 -130C116 -84 138 -16 126 48C114 126 64 178 0 180C-66 178 -118 126 -126 52C-130 2 -110 -40 -88 -70C-86 -44 -76 -26 -58 -18C-66 -86 -48 -146 -10 -190Z",
          steel,
        );
        pen.fill(
          "M0 -44C10 -2 66 18 66 78C66 126 36 156 0 158C-38 156 -66 126 -66 84C-66 54 -54 36 -40 20C-38 40 -30 52 -18 56C-26 18 -18 -16 0 -44Z",
          steel,
        );
        pen.fill("M4 54C12 74 30 84 30 108C30 130 16 142 0 142S-30 130 -30 110C-30 88 -6 78 4 54Z", steel);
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
        // Shrinks and tilts the chain as a whole, so its links can be laid out on a level line, 74
        // apart. The outer loops reach 148 + 28 + 36 = 212, which 0.9 brings to about 191.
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
  ["Steel rocket", "spaceship, launch, cat", chrome("rocket", "steel")],
  ["Chrome moth", "butterfly, wings, rave", chrome("emperorMoth")],
  ["Steel coffin", "vampire, goth, roses", chrome("coffin", "steel")],
  ["Pink fangs", "vampire, bite, pop", chrome("vampireBite", "candy")],
  ["Chopper", "rebel, freedom, heart", chrome("motorcycle", "steel")],
  ["Serpent", "snake, metal, tattoo", chrome("serpent", "lime")],
  [
    "Goth cross",
    "cross, church, jewellery",
    cast(
      "cross, y2k, chrome",
      (pen) => {
        // Arms are drawn upwards and then turned, in degrees: 150 up, 112 to either side and 188
        // down.
        for (const [turn, long] of [
          [0, 150],
          [90, 112],
          [180, 188],
          [270, 112],
        ] as const) {
          const arm = pen.at(0, -38, 1, turn);
          // Lengths scale with long but widths are fixed, so the long foot is no fatter than the
          // side arms.
          arm.fill(
            `M-15 0C-16 ${-long * 0.4} -20 ${-long * 0.55} -34 ${-long * 0.66}C-44 ${-long * 0.78} -30 ${-long * 0.88} -16 ${-long * 0.84}C-12 ${-long * 0.94} -6 ${-long * 0.98} 0 ${-long}C6 ${-long * 0.98} 12 ${-long * 0.94} 16 ${-long * 0.84}C30 ${-long * 0.88} 44 ${-long * 0.78} 34 ${-long * 0.66}C20 ${-long * 0.55} 16 ${-long * 0.4} 15 0Z`,
            steel,
          );
          arm.disc(0, -long * 0.74, 8, steel);
        }
        // Covers the place where the four arms meet; the heart must come after it to stay on top.
        pen.disc(0, -38, 36, steel);
        pen.at(0, -40, 0.14).fill(heart, steel);
      },
      "steel",
    ),
  ],
  ["Unicorn", "horse, holographic, dream", chrome("unicorn")],
  ["Dragon", "fire, metal, tattoo", chrome("dragon", "steel")],
  ["Crown", "queen, gold, hip hop", chrome("royalCrown", "gold")],
  ["Golden phoenix", "bird, fire, tattoo", chrome("phoenix", "gold")],
  ["Big ring", "diamond, bling, pink", chrome("gemRing", "candy")],
  ["Pink mirror", "beauty, vanity, roses", chrome("handMirror", "candy")],
]);
