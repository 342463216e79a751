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
  ["Evening hills", "landscape, calm, wall art", sunAndHills(clay, sage, sand, ochre)],
  ["Desert road", "cactus, west, landscape", before(disc(blush, 184), "desertRoad", clay, 300, 200)],
  ["Swallow on the sun", "bird, summer, wall art", before(disc(ochre, 150), "swallow", clay, 350, 200)],
  ["Olive twig on clay", "leaves, greek, wall art", before(pebble(clay, 11), "oliveTwig", sage, 310, 200)],
  ["Monstera in an arch", "leaf, plant, wall art", before(arch(sand), "monstera", sage, 310)],
  ["Poppy on sage", "flower, field, wall art", before(pebble(sage, 5), "poppy", clay, 310, 204)],
  ["Pomegranate on rust", "fruit, persephone, wall art", before(disc(rust), "pomegranate", clay, 300, 204)],
  ["Cards on ochre", "tarot, fate, wall art", before(disc(ochre), "tarotCard", clay, 300, 200)],
  ["Crystals on sage", "healing, witch, wall art", before(pebble(sage, 8), "crystals", clay, 300, 200)],
  ["Rainbow of clay", "arch, nursery, earth", rainbow(rust, clay, ochre, blush, sand)],
  ["Rainbow with leaves", "arch, nursery, plants", flat("bohoArch")],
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
  [
    "Sun with long rays",
    "summer, simple, earth",
    vase("sun", (pen) => {
      pen.disc(0, 0, 78, clay);
      for (const ray of upTo(20))
        pen.at(0, 0, 1, ray * 18).fill("M-5 -96L0 -186L5 -96Z", ray % 2 ? ochre : rust);
    }),
  ],
  [
    "Three moons",
    "phases, night, simple",
    vase("moon", (pen) => {
      pen.disc(0, 0, 62, ochre);
      pen.fill(
        "M-104 -58A58 58 0 1 0 -104 58A76 76 0 0 1 -104 -58ZM104 -58A58 58 0 1 1 104 58A76 76 0 0 0 104 -58Z",
        rust,
      );
    }),
  ],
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
    "Stacked arches",
    "abstract, gate, simple",
    vase("arches", (pen) => {
      for (const [x, y, size, colours] of [
        [-88, 90, 0.5, [clay, sand, rust]],
        [92, 90, 0.5, [ochre, blush, clay]],
        [0, -96, 0.5, [sage, sand, ochre]],
      ] as const)
        for (const [place, colour] of colours.entries()) {
          const wide = 168 - place * 52;
          pen.at(x, y, size).fill(`M${-wide} 176V0A${wide} ${wide} 0 0 1 ${wide} 0V176Z`, colour);
        }
    }),
  ],
]);
