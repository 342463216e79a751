/*
 * Builds the "Boho line & shape" pack from a small palette of earth colours. Many entries lay a
 * ready subject over a plain backdrop through `before`; others are drawn here through `vase`, with
 * a callback that gets a pen. In those drawings the origin is the middle of the picture and y
 * grows downwards. Shapes are painted in the order of the calls, so later ones hide earlier ones,
 * and much of the drawing relies on that.
 */
import { hill, leaf, sprig, upTo } from "../../../design/templates/forms.ts";
import { type Art, boho, flat, laid, shape } from "../art.ts";
import { pack } from "../pack.ts";
import type { SubjectName } from "../subjects/index.ts";
import { arch, disc, pebble, rainbow } from "../surfaces/backdrops.ts";

const clay = "#c9744f";
const ochre = "#dca04a";
const sage = "#8f9f78";
const blush = "#e2b49a";
const rust = "#9c4a32";
const sand = "#ecd5b4";

/**
 * Lays a subject over a backdrop on a 400 by 400 sheet. The backdrop is centred at 200, 200 and
 * fills the sheet; the subject comes second so that it lies on top, and its default y of 214 sets
 * it 14 below the middle. The search words are the first four of the subject's own plus "boho", so
 * further words of the subject are dropped and the backdrop's are not used.
 */
const before = (backdrop: Art, name: SubjectName, colour: string, size = 310, y = 214): Art =>
  laid(
    [400, 400],
    [
      [backdrop, 200, 200, 400],
      [boho(name, colour), 200, y, size],
    ],
    { shadow: 0, words: [...boho(name, colour).words.slice(0, 4), "boho"] },
  );

/**
 * Used for the drawings made in place, whatever they show; it adds two shared search words to the
 * ones given.
 */
const vase = (words: string, draw: Parameters<typeof shape>[1]): Art =>
  shape(`${words}, boho, abstract`, draw);

export const bohoShapes = pack("Boho line & shape", "Boho line & shape", [
  ["Moth on a clay sun", "wings, earth, wall art", before(disc(clay), "tigerMoth", ochre, 330)],
  ["Hand in an arch", "palm, mystic, wall art", before(arch(blush), "fortuneHand", clay, 300)],
  ["Eye on a stone", "mystic, vision, wall art", before(pebble(sage, 3), "mysticEye", clay, 300, 200)],
  ["Serpent on ochre", "snake, mystic, wall art", before(disc(ochre), "serpent", rust, 330, 200)],
  ["Moon in two hands", "ritual, witch, wall art", before(arch(rust), "moonHands", ochre, 300)],
  ["Feather on blush", "light, bird, wall art", before(pebble(blush, 7), "feather", rust, 300, 200)],
  [
    "Dunes at sundown",
    "cactus, desert, wall art",
    vase("dunes, sun", (pen) => {
      // The sand arch is the ground for the whole scene: its sides stand at -140 and 140, and a
      // half circle of radius 140 brings the top to -186.
      pen.fill("M-140 186V-46A140 140 0 0 1 140 -46V186Z", sand);
      pen.disc(26, -34, 78, ochre);
      pen.disc(26, -34, 56, clay);
      pen.line(
        "M-94 -98Q-84 -110 -76 -98Q-68 -110 -58 -98M-56 -126Q-48 -136 -42 -126Q-36 -136 -28 -126",
        rust,
        3.6,
      );
      // Four slopes from back to front. A row gives the fill, the colour of the wind lines and
      // five heights; as the fills reach down to 186, the next slope must come later to cover the
      // foot of the one before.
      for (const [place, [colour, line, spots]] of (
        [
          [blush, clay, [6, -22, 14, 40, 22]],
          [clay, "#e8bf9c", [40, 56, 30, 66, 44]],
          [rust, "#d99a74", [104, 70, 92, 84, 116]],
          [sage, "#dfe0bd", [132, 150, 126, 142, 124]],
        ] as const
      ).entries()) {
        // Five heights, 70 apart, run from -140 to 140 and so span the arch exactly; a sixth would
        // stick out. `down` lowers the whole ridge: the third point of the first slope, moved by
        // 13, becomes 0, 27.
        const ridge = (down: number) => spots.map((y, step) => [-140 + step * 70, y + down] as const);
        pen.fill(hill(ridge(0), 186), colour);
        // The wind leaves its lines on every slope.
        for (const down of place === 3 ? [14, 27] : [13, 25, 37]) pen.line(hill(ridge(down)), line, 2.2);
      }
      for (const [x, y, size] of [
        [-92, 92, 1],
        [88, 118, 0.74],
      ] as const) {
        const cactus = pen.at(x, y, size);
        cactus.line("M0 44V-34M0 16H-20V-8M0 4H19V-22", "#5c6b4c", 15);
        cactus.line("M0 38V-32", "#dfe0bd", 2.4);
      }
    }),
  ],
  ["Cactus in an arch", "desert, plant, wall art", before(arch(sand, 300), "cactus", sage, 320, 206)],
  ["Bend in the river", "canoe, valley, landscape", boho("river", sage)],
  ["Swallow on the sun", "bird, summer, wall art", before(disc(ochre, 150), "swallow", clay, 350, 200)],
  ["Olive twig on clay", "leaves, greek, wall art", before(pebble(clay, 11), "oliveTwig", sage, 310, 200)],
  ["Monstera in an arch", "leaf, plant, wall art", before(arch(sand), "monstera", sage, 310)],
  ["Poppy on sage", "flower, field, wall art", before(pebble(sage, 5), "poppy", clay, 310, 204)],
  ["Pomegranate on rust", "fruit, persephone, wall art", before(disc(rust), "pomegranate", clay, 300, 204)],
  ["Cards on ochre", "tarot, cards, wall art", before(disc(ochre), "tarotCard", clay, 300, 200)],
  ["Medusa on ochre", "greek, feminist, wall art", before(disc(ochre, 178), "medusa", clay, 344, 204)],
  ["Crystals on sage", "healing, witch, wall art", before(pebble(sage, 8), "crystals", clay, 300, 200)],
  ["Rainbow of clay", "arch, nursery, baby shower", rainbow(rust, clay, ochre, blush, sand)],
  ["Rainbow with leaves", "arch, nursery, baby shower", flat("bohoArch")],
  [
    "Mountains and moons",
    "landscape, night, wall art",
    vase("mountains, moon", (pen) => {
      pen.disc(0, 0, 186, sand);
      for (const [place, x] of [-104, -56, 0, 56, 104].entries()) {
        const size = [13, 17, 23, 17, 13][place]!;
        // The square of the distance from the middle bends the row into an arch: y is -60, -93,
        // -104, -93, -60.
        const y = -104 + (place - 2) ** 2 * 11;
        pen.disc(x, y, size, rust);
        // A smaller disc in the sky's sand, moved by half the moon's size, leaves a crescent on
        // the outer side; the middle moon stays full. For size 13 the cover is moved 6.5 and has a
        // radius of 11.18, so it reaches past the moon's edge and must match the sand behind it.
        if (place !== 2) pen.disc(x + (place < 2 ? 0.5 : -0.5) * size, y, size * 0.86, sand);
      }
      // Folds of rock, lit from the left
      for (const [path, colour] of [
        ["M-156 88L-84 -40L-4 88Z", clay],
        ["M-84 -40L-4 88H-66L-88 40L-72 6Z", rust],
        ["M4 96L88 -18L160 82L154 96Z", ochre],
        ["M88 -18L160 82L154 96H112L86 50L102 18Z", clay],
        ["M-70 110L10 -60L92 110Z", blush],
        ["M10 -60L92 110H34L6 58L24 8Z", clay],
        ["M10 -60L32 -14L20 -24L10 -8L-2 -22L-12 -12Z", "#fbf0dc"],
      ] as const)
        pen.fill(path, colour);
      // The ground comes after the rocks to hide their straight feet. Its ends, 166 across and 84
      // down, lie on the rim of the 186 disc, and the closing arc has the same radius, so nothing
      // spills over the edge.
      pen.fill("M-166 84C-110 66 -50 106 10 92C70 78 120 70 166 84A186 186 0 0 1 -166 84Z", sage);
      pen.fill("M-142 120C-90 104 -30 138 30 126C80 116 110 112 140 122A186 186 0 0 1 -142 120Z", "#6f7f5c");
      for (const [x, y, size] of [
        [-116, 112, 1],
        [-92, 116, 0.8],
        [104, 112, 1],
        [84, 118, 0.76],
        [124, 106, 0.8],
      ] as const)
        pen.at(x, y, size).fill("M0 -54L15 -24H8L20 2H3V12H-3V2H-20L-8 -24H-15Z", "#4c5a44");
    }),
  ],
  [
    "Three vases",
    "pottery, still life, pampas grass",
    vase("vase", (sheet) => {
      const pen = sheet.at(0, 4, 0.98);
      pen.disc(-34, -66, 112, blush);
      // Pampas grass behind, an olive branch before it
      for (const [x, y, turn, long] of [
        [-66, 30, -15, 190],
        [-58, 30, 4, 214],
        [-48, 34, 22, 176],
      ] as const) {
        const own = pen.at(x, y, 1, turn);
        own.line(`M0 0V${-long * 0.6}`, rust, 3);
        for (const place of upTo(11)) {
          // Half a sine wave swells the plume in the middle: the tufts start at about 35 long,
          // reach about 62 and end at 24.
          const size = 50 * Math.sin(((place + 2) / 13) * Math.PI) + 12;
          // Tufts sit from 0.46 to 0.96 of the plume's length, while the stem stops at 0.6, so the
          // lowest ones overlap it and no gap shows.
          const down = -long * (0.46 + place * 0.05);
          own.fill(leaf(0, down, size, 7, -66) + leaf(0, down, size, 7, -114), place % 2 ? sand : "#f3e2c8");
        }
      }
      const branch = sprig(74, 40, 176, -80, 10, 66, 16);
      pen.line(branch.stem, rust, 3.6);
      pen.fill(branch.leaves, sage);
      // The stems start at y 30 to 34, below this vase's mouth at 24, so the vase has to be
      // painted after them to hide their ends.
      pen.fill(
        "M-84 24H-30C-28 50 16 72 16 122C16 158 -14 182 -57 182S-130 158 -130 122C-130 72 -86 50 -84 24Z",
        clay,
      );
      pen.fill("M-125 98C-90 112 -24 112 11 98L16 122C-20 138 -94 138 -130 122Z", sand);
      pen.line("M-112 115L-98 126L-84 117L-70 128L-56 119L-42 128L-28 117L-14 125L0 114", rust, 4);
      pen.fill(
        "M60 34H90C90 60 84 66 96 78C122 96 122 160 106 182H44C28 160 28 96 54 78C66 66 60 60 60 34Z",
        rust,
      );
      pen.line(
        "M50 106C64 114 86 114 100 106M44 126C62 136 88 136 106 126M44 146C62 156 88 156 106 146",
        blush,
        3.6,
      );
      pen.fill("M110 134H178C180 164 164 182 144 182S108 164 110 134Z", ochre);
      pen.fill("M110 134H178L177 146H111Z", "#f3e2c8");
      for (const [x, y, turn] of [
        [132, 134, -20],
        [144, 134, 4],
        [156, 134, 26],
      ] as const) {
        const own = pen.at(x, y, 1, turn);
        own.line("M0 0V-46", sage, 3);
        own.disc(0, -50, 9, clay);
        own.disc(0, -50, 3.4, sand);
      }
      // The shelf comes last, to cover the vases' feet at 182.
      pen.fill("M-176 180H190V187H-176Z", rust);
    }),
  ],
  ["Mirror on clay", "vanity, self, wall art", before(disc(clay, 170), "handMirror", sage, 320, 204)],
  ["Bear under a blush moon", "forest, lantern, wall art", before(disc(blush, 164), "bear", clay, 340, 210)],
  ["Dandelion in an arch", "wish, seeds, wall art", before(arch(blush), "dandelionClock", clay, 300, 212)],
  [
    "Face among leaves",
    "woman, line art, calm",
    vase("face", (sheet) => {
      const pen = sheet.at(-8, 32, 0.85);
      pen.disc(52, -34, 136, blush);
      // A crown of leaves, the large ones behind
      for (const [far, long, wide, colours, shift] of [
        [40, 130, 27, [sage, clay, ochre], 0],
        [32, 84, 19, [rust, sand, clay], 0.5],
      ] as const)
        for (const place of upTo(far === 40 ? 9 : 8)) {
          // The back ring has nine leaves from -84 to 84 degrees. The front ring has eight, and
          // its shift of half a step puts them at -73.5 to 73.5, in the gaps between the others.
          const turn = -84 + (place + shift) * 21;
          const own = pen.at(8, -56, 1, turn);
          own.fill(leaf(0, -far, long, wide, -90, 4), colours[place % 3]!);
          own.line(`M0 -${far + 10}Q5 -${far + long / 2} 3 -${far + long - 12}`, "#fbf0dc", 2.2);
        }
      // The face covers the inner ends of the leaves, so it follows the crown.
      pen.fill(
        "M-74 -54C-82 6 -68 66 -20 108L-18 186H92C62 164 52 140 52 98C84 64 96 4 90 -54C60 -96 -44 -96 -74 -54Z",
        "#f7e6cf",
      );
      // Repeats the sides of the face but leaves out the top edge, where an outline would cut
      // across the crown.
      pen.line(
        "M-74 -54C-82 6 -68 66 -20 108C4 126 32 120 52 98C84 64 96 4 90 -54M-18 110C-16 144 -30 168 -62 186M52 98C52 140 66 168 104 184",
        rust,
        4.4,
      );
      // The nose starts at -8, -54, just where the left brow ends, so the two read as one stroke.
      pen.line("M-8 -54C2 -28 -12 0 -16 16C-18 28 -2 32 12 26", rust, 4.4);
      pen.line("M-60 -46C-48 -60 -24 -62 -8 -54M26 -54C42 -64 64 -62 76 -48", rust, 5.4);
      pen.line(
        "M-58 -18C-48 -6 -28 -6 -18 -16M30 -18C40 -6 60 -6 70 -18M-56 -14L-62 -8M-46 -8L-50 0M-34 -7L-34 2M46 -7L46 2M58 -9L62 -1M68 -15L75 -9",
        rust,
        4,
      );
      pen.fill("M-18 56C-8 46 0 46 6 51C12 46 20 46 30 56C20 60 -6 60 -18 56Z", clay);
      pen.fill("M-14 60C-4 63 16 63 26 60C20 76 -6 78 -14 60Z", clay);
      for (const x of [-50, 62]) pen.disc(x, 26, 15, blush, { opacity: 0.8 });
    }),
  ],
]);
