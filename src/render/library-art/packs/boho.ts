import { leaf, sprig, upTo } from "../../../design/templates/forms.ts";
import { type Art, boho, flat, laid, shape } from "../art.ts";
import { pack } from "../pack.ts";
import type { SubjectName } from "../subjects/index.ts";
import { arch, disc, pebble, rainbow, sunAndHills } from "../surfaces/backdrops.ts";

const clay = "#c9744f";
const ochre = "#dca04a";
const sage = "#8f9f78";
const blush = "#e2b49a";
const rust = "#9c4a32";
const sand = "#ecd5b4";

const before = (backdrop: Art, name: SubjectName, colour: string, size = 310, y = 214): Art =>
  laid(
    [400, 400],
    [
      [backdrop, 200, 200, 400],
      [boho(name, colour), 200, y, size],
    ],
    { shadow: 0, words: [...boho(name, colour).words.slice(0, 4), "boho"] },
  );

const vase = (words: string, draw: Parameters<typeof shape>[1]): Art =>
  shape(`${words}, boho, abstract`, draw);

export const bohoShapes = pack("Boho line & shape", "Boho line & shape", [
  ["Moth on a clay sun", "wings, earth, wall art", before(disc(clay), "tigerMoth", ochre, 330)],
  ["Hand in an arch", "palm, mystic, wall art", before(arch(blush), "fortuneHand", clay, 300)],
  ["Eye on a stone", "mystic, vision, wall art", before(pebble(sage, 3), "mysticEye", clay, 300, 200)],
  ["Serpent on ochre", "snake, mystic, wall art", before(disc(ochre), "serpent", rust, 330, 200)],
  ["Moon in two hands", "ritual, witch, wall art", before(arch(rust), "moonHands", ochre, 300)],
  ["Feather on blush", "light, bird, wall art", before(pebble(blush, 7), "feather", rust, 300, 200)],
  ["Sun over the hills", "landscape, desert, wall art", sunAndHills(ochre, clay, blush, rust)],
  ["Cactus in an arch", "desert, plant, wall art", before(arch(sand, 300), "cactus", sage, 320, 206)],
  ["Bend in the river", "canoe, valley, landscape", boho("river", sage)],
  ["Swallow on the sun", "bird, summer, wall art", before(disc(ochre, 150), "swallow", clay, 350, 200)],
  ["Olive twig on clay", "leaves, greek, wall art", before(pebble(clay, 11), "oliveTwig", sage, 310, 200)],
  ["Monstera in an arch", "leaf, plant, wall art", before(arch(sand), "monstera", sage, 310)],
  ["Poppy on sage", "flower, field, wall art", before(pebble(sage, 5), "poppy", clay, 310, 204)],
  ["Pomegranate on rust", "fruit, persephone, wall art", before(disc(rust), "pomegranate", clay, 300, 204)],
  ["Cards on ochre", "tarot, fate, wall art", before(disc(ochre), "tarotCard", clay, 300, 200)],
  ["Tiger on ochre", "jungle, wild, wall art", before(disc(ochre, 178), "tiger", clay, 330, 204)],
  ["Crystals on sage", "healing, witch, wall art", before(pebble(sage, 8), "crystals", clay, 300, 200)],
  ["Rainbow of clay", "arch, nursery, baby shower", rainbow(rust, clay, ochre, blush, sand)],
  ["Rainbow with leaves", "arch, nursery, baby shower", flat("bohoArch")],
  ["Balanced stones", "zen, calm, spa", flat("balancedStones")],
  [
    "Vase with a branch",
    "pottery, still life, home",
    vase("vase", (sheet) => {
      const pen = sheet.at(0, 6, 0.94);
      pen.disc(60, -70, 96, blush);
      const branch = sprig(-20, 20, 190, -96, 9, 76, 14);
      pen.line(branch.stem, rust, 4);
      pen.fill(branch.leaves, sage);
      pen.fill(
        "M-50 10H10C14 40 58 66 58 116C58 160 26 186 -20 186S-98 160 -98 116C-98 66 -54 40 -50 10Z",
        clay,
      );
      pen.fill("M-94 96C-60 112 20 112 54 96L58 118C20 136 -60 136 -98 118Z", sand);
    }),
  ],
  ["Elephant on clay", "india, calm, wall art", before(disc(clay, 176), "elephant", sage, 330, 204)],
  ["Bust on a blush moon", "woman, portrait, wall art", before(disc(blush, 164), "bust", clay, 340, 210)],
  [
    "Dry leaves",
    "pampas, autumn, simple",
    vase("leaves", (pen) => {
      for (const [turn, colour, long] of [
        [-34, sage, 330],
        [-10, ochre, 370],
        [16, clay, 350],
        [40, blush, 300],
      ] as const) {
        const own = pen.at(0, 186, 1, turn);
        own.fill(leaf(0, -70, long - 80, 34, -90), colour);
        own.line(`M0 0V-${long - 20}`, rust, 3);
      }
    }),
  ],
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
          const turn = -84 + (place + shift) * 21;
          const own = pen.at(8, -56, 1, turn);
          own.fill(leaf(0, -far, long, wide, -90, 4), colours[place % 3]!);
          own.line(`M0 -${far + 10}Q5 -${far + long / 2} 3 -${far + long - 12}`, "#fbf0dc", 2.2);
        }
      pen.fill(
        "M-74 -54C-82 6 -68 66 -20 108L-18 186H92C62 164 52 140 52 98C84 64 96 4 90 -54C60 -96 -44 -96 -74 -54Z",
        "#f7e6cf",
      );
      pen.line(
        "M-74 -54C-82 6 -68 66 -20 108C4 126 32 120 52 98C84 64 96 4 90 -54M-18 110C-16 144 -30 168 -62 186M52 98C52 140 66 168 104 184",
        rust,
        4.4,
      );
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
