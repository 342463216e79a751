/*
 * Draws the Art Deco pieces of the library and gathers them into two packs, one of motifs, frames
 * and dividers and one of two all-over patterns. The stamped drawings here use only white and
 * black, so the order of the calls shapes them: a later, smaller shape covers an earlier one and
 * leaves its rim showing. The halo, the tower, the corner fan and the row of fans take their rays
 * from beams, and risen lays a motif over the halo. The patterns instead colour one point at a
 * time from its x and y.
 */
import { radians, smoothstep } from "../../../base/maths.ts";
import { upTo } from "../../../design/templates/forms.ts";
import { type Art, foil, laid, stamped } from "../art.ts";
import { pack } from "../pack.ts";
import { channels } from "../pens/sheet.ts";
import type { SubjectPen } from "../subjects/subject.ts";
import { cloud, grain, lighten, mix, set, surface } from "../surfaces/surface.ts";
import * as drawings from "./foil-drawings.ts";

const white = "#ffffff";
const black = "#000000";

/**
 * One path with a tapering blade for each ray, spread evenly about straight up. The count must be
 * at least 2, since the angle divides by count - 1. A blade is 0.8 times its width across at the
 * near end and twice its width at the far end, and odd rays have 0.6 of the width: with width 3,
 * an even ray goes from 2.4 to 6 units.
 */
const beams = (
  from: number,
  far: (ray: number) => number,
  count: number,
  spread: number,
  width = 3,
): string =>
  upTo(count)
    .map((ray) => {
      const angle = radians((ray / (count - 1) - 0.5) * spread);
      const [sin, cos] = [Math.sin(angle), -Math.cos(angle)];
      const to = far(ray);
      const wide = width * (ray % 2 ? 0.6 : 1);
      return `M${from * sin - wide * 0.4 * cos} ${from * cos + wide * 0.4 * sin}L${to * sin - wide * cos} ${to * cos + wide * sin}L${to * sin + wide * cos} ${to * cos - wide * sin}L${from * sin + wide * 0.4 * cos} ${from * cos - wide * 0.4 * sin}Z`;
    })
    .join("");

/** Longest in the middle, so that the lowest rays end within the box */
const rayOfHalo = (ray: number): number =>
  (190 + 60 * Math.cos((ray / 24 - 0.5) * Math.PI)) * (ray % 2 ? 0.8 : 1);

/**
 * The 25 rays here belong with the 24 in rayOfHalo: ray 12 is the middle one and 250 long, rays 0
 * and 24 lie flat and are 190 long. From a centre at y 70 the fan thus reaches up to -180 and out
 * to 190 on both sides.
 */
const halo = stamped("rays", (pen) => void pen.at(0, 70).fill(beams(104, rayOfHalo, 25, 180), white));
/** A motif in front of rising rays */
const risen = (motif: Art, size = 290, y = 250): Art =>
  laid(
    [400, 400],
    [
      [halo, 200, 190, 400],
      [motif, 200, y, size],
    ],
    { shadow: 0, words: [...motif.words.slice(0, 3), "art deco", "gold"] },
  );

/** Towers that narrow in steps, with rows of windows */
const city = stamped("skyline, city, skyscrapers", (pen) => {
  // Middle, half width and height of each tower. The central one comes last because it spans -48
  // to 48 and overlaps its neighbours, which reach in to -42 and 46.
  for (const [x, half, high] of [
    [-74, 32, 190],
    [76, 30, 210],
    [-142, 34, 120],
    [142, 36, 136],
    [0, 48, 300],
  ] as const) {
    const top = 150 - high;
    // The outline steps in at 0.34 and 0.14 of the height below the top. Filled first in black and
    // 5 units larger, it parts a tower from those behind it.
    const tower = (grow: number): string =>
      `M${x - half - grow} 150V${top + high * 0.34 - grow}H${x - half * 0.66 - grow}V${top + high * 0.14 - grow}H${x - half * 0.3 - grow}V${top - grow}H${x + half * 0.3 + grow}V${top + high * 0.14 - grow}H${x + half * 0.66 + grow}V${top + high * 0.34 - grow}H${x + half + grow}V150Z`;
    pen.fill(tower(5), black);
    pen.fill(tower(0), white);
    pen.fill(`M${x - 3.4} ${top}L${x} ${top - high * 0.16}L${x + 3.4} ${top}Z`, white);
    // The outermost windows start lower, at 0.42 of the height, because the wall out there ends at
    // the 0.34 step.
    for (const aside of [-0.66, -0.33, 0, 0.33, 0.66])
      pen.line(
        `M${x + aside * half} ${top + high * (Math.abs(aside) > 0.5 ? 0.42 : 0.22)}V136`,
        black,
        Math.abs(aside) === 0.33 ? 2.4 : 4.4,
      );
  }
  pen.fill("M-190 150H190V160H-190ZM-170 166H170V170H-170Z", white);
});

/** Corners in steps, in the proportions of a cover */
const stepped = (grow: number): string => {
  // A larger grow makes the outline smaller: 0 reaches 119 by 189 from the middle, 8.4 only 110.6
  // by 180.6. The steps stay 17 units.
  const [x, y, s] = [119 - grow, 189 - grow, 17];
  return `M${2 * s - x} ${-y}H${x - 2 * s}V${s - y}H${x - s}V${2 * s - y}H${x}V${y - 2 * s}H${x - s}V${y - s}H${x - 2 * s}V${y}H${2 * s - x}V${y - s}H${s - x}V${y - 2 * s}H${-x}V${2 * s - y}H${s - x}V${s - y}H${2 * s - x}Z`;
};

/**
 * Ids join category and name, so "Golden fan" is "art-deco-golden-fan" and a new name means a new
 * address. The words of a row come before those of its art, and pack cuts the list at seven.
 */
export const artDeco = pack("Art Deco", "Art Deco", [
  ["Golden fan", "gatsby, twenties, peacock", foil("decoFan")],
  ["Gatsby frame", "gold frame, twenties, border", foil("decoFrame")],
  ["Cinema gate", "gold frame, twenties, theatre", foil("decoGate")],
  ["Swan before the sun", "twenties, lake, elegant", risen(drawings.swan, 290, 250)],
  ["City of gold", "skyline, new york, jazz", risen(city, 300, 244)],
  ["Phoenix", "fire, bird, rebirth", risen(foil("phoenix"), 300, 236)],
  ["Moth and rays", "night, wings, gothic", risen(foil("emperorMoth"), 320, 262)],
  ["Ocean liner", "voyage, titanic, cruise", drawings.liner],
  ["Champagne at midnight", "gatsby, party, twenties", drawings.champagneTower],
  ["Mask with feathers", "carnival, ball, secret", drawings.featherMask],
  ["Emerald ring", "jewel, proposal, treasure", drawings.emeraldRing],
  ["The night train", "orient, travel, mystery", drawings.nightTrain],
  ["Sword and roses", "knight, dark romance, blade", drawings.rosesOnSword],
  ["Silver snowflake", "winter, ball, christmas", foil("snowflake", "silver")],
  [
    "Stepped frame",
    "gold frame, border, cover",
    stamped("art deco, frame, gold", (pen) => {
      // From the outside in, as each fill covers the middle of the last. What remains is a white
      // band of 3.2, a black one of 3.8 and a white one of 1.4.
      for (const [grow, colour] of [
        [0, white],
        [3.2, black],
        [7, white],
        [8.4, black],
      ] as const)
        pen.fill(stepped(grow), colour);
      // Everything is drawn for the top side only; the half turn repeats it at the bottom.
      for (const turn of [0, 180]) {
        const own = pen.at(0, 0, 1, turn);
        // A small sun rises in the middle of each short side, and a fan opens in each corner.
        own.fill("M-30 -178A30 30 0 0 0 30 -178Z", black);
        for (const ray of upTo(9))
          own.at(0, -182, 1, (ray - 4) * 20).fill(`M-1 12L-2 ${ray % 2 ? 22 : 29}H2L1 12Z`, white);
        own.fill("M-9 -182A9 9 0 0 0 9 -182Z", white);
        own.both((half) => {
          const corner = half.at(88, -158, 1, 45);
          // Five rays in steps of 20 degrees, the middle one ending at 38, the next at 31 and the
          // outer ones at 24.
          for (const ray of [-2, -1, 0, 1, 2])
            corner
              .at(0, 0, 1, ray * 20)
              .fill(`M-0.700 9L-1.700 ${38 - Math.abs(ray) * 7}H1.700L0.700 9Z`, white);
          corner.disc(0, 0, 5, white);
        });
      }
    }),
  ],
  [
    "Fan corner",
    "border, twenties, page",
    stamped("art deco, corner, gold", (pen) => {
      // beams points up, so a turn of 135 degrees aims the fan from the top left corner into the
      // sheet. Its spread of 90 makes the first and last rays run along the two edges.
      const own = pen.at(-184, -184, 1, 135);
      own.fill(
        beams(70, (ray) => [330, 250, 290, 250][ray % 4]!, 17, 90, 4),
        white,
      );
      // These arcs use the unturned pen, so the corner's -184 is written into the path. The
      // innermost, of radius 60, ends before the rays begin at 70.
      for (const [radius, width] of [
        [60, 6],
        [150, 2.4],
        [158, 2.4],
        [236, 2.4],
      ] as const)
        pen.line(`M${radius - 184} -184A${radius} ${radius} 0 0 1 -184 ${radius - 184}`, white, width);
    }),
  ],
  [
    "Chevron line",
    "divider, chapter, twenties",
    stamped("art deco, divider, gold", (pen) => {
      pen.both((half) => {
        half.line("M62 0H190M72 -7H160M72 7H160", white, 2.6);
        // The four chevrons shrink outwards: their half heights are 24, 20, 16 and 12, their tips
        // at 30, 43, 56 and 69.
        for (const place of upTo(4))
          half.line(
            `M${14 + place * 13} -${24 - place * 4}L${30 + place * 13} 0L${14 + place * 13} ${24 - place * 4}`,
            white,
            3.4,
          );
      });
      pen.fill("M0 -22L15 0L0 22L-15 0Z", white);
    }),
  ],
  [
    "Diamond badge",
    "logo, monogram, title",
    stamped("art deco, badge, gold", (pen) => {
      for (const [grow, colour] of [
        [188, white],
        [180, black],
        [170, white],
        [167, black],
      ] as const)
        pen.fill(`M0 ${-grow}L${grow} 0L0 ${grow}L${-grow} 0Z`, colour);
      // Five mirrored pairs of bars in each point of the diamond. At place 0 the two overlap into
      // a single bar from -3 to 3; each further pair starts 9 lower, following the slanted edges.
      for (const turn of [0, 90, 180, 270])
        pen.at(0, 0, 1, turn).fill(
          upTo(5)
            .map(
              (place) =>
                `M${-3 - place * 9} ${-150 + place * 9}h5v${22 + place * 4}h-5ZM${-2 + place * 9} ${-150 + place * 9}h5v${22 + place * 4}h-5Z`,
            )
            .join(""),
          white,
        );
    }),
  ],
  [
    "Tower",
    "skyscraper, new york, empire",
    stamped("art deco, building, gold", (pen) => {
      // The rays come first so that the tower covers their inner ends.
      pen.at(0, -40).fill(
        beams(60, (ray) => (ray % 2 ? 120 : 150), 19, 230, 2.4),
        white,
      );
      // Widest and lowest block first. All reach down to 186, so each narrower one must be laid
      // over the last, and its black edge of 4 units keeps it visible there.
      for (const [width, top] of [
        [150, 60],
        [110, 0],
        [76, -60],
        [44, -112],
        [16, -150],
      ] as const) {
        pen.fill(`M${-width / 2 - 4} ${top - 4}H${width / 2 + 4}V186H${-width / 2 - 4}Z`, black);
        pen.fill(`M${-width / 2} ${top}H${width / 2}V186H${-width / 2}Z`, white);
      }
      pen.fill("M-3 -150L0 -196L3 -150Z", white);
      // Each slot starts a little below the top of the block it stands in: the outermost at 80,
      // under the block top at 60, and the middle one at -84, under -112.
      pen.fill(
        upTo(7)
          .map((place) => `M${-62 + place * 19} ${[80, 24, -34, -84, -34, 24, 80][place]}h10V186h-10Z`)
          .join(""),
        black,
      );
      // A white bar 4 wide inside each slot of 10 leaves 3 units of black on either side. It
      // starts 8 below the slot's top, so both lists of tops must change together.
      pen.fill(
        upTo(7)
          .map((place) => `M${-59 + place * 19} ${[88, 32, -26, -76, -26, 32, 88][place]}h4V186h-4Z`)
          .join(""),
        white,
      );
    }),
  ],
  ["Peacock", "feathers, eye, elegant", drawings.peacock],
  [
    "Row of fans",
    "border, shells, twenties",
    stamped("art deco, border, gold", (pen) => {
      // Fans 72 wide at a distance of 76 leave a gap of 4. The black half disc of 32 inside the
      // white one of 36 makes the rim, and the rays stop at 30, short of it.
      for (const place of upTo(5)) {
        const own = pen.at(-152 + place * 76, 34);
        own.fill("M-36 0A36 36 0 0 1 36 0Z", white);
        own.fill("M-32 0A32 32 0 0 1 32 0Z", black);
        own.fill(
          beams(9, () => 30, 9, 172, 2.2),
          white,
        );
        own.fill("M-9 0A9 9 0 0 1 9 0Z", white);
      }
      pen.line("M-190 40H190M-190 48H190", white, 2.6);
    }),
  ],
  [
    "Three lilies",
    "flower, stained glass, elegant",
    stamped("art deco, lily, gold", (sheet) => {
      const pen = sheet.at(0, 6);
      for (const ray of upTo(15)) {
        const turn = -84 + ray * 12;
        // Keeps the tips within 186 units of the middle: at 84 degrees a ray of 212 is cut to
        // about 187. The upright ray divides by zero, which gives Infinity, so Math.min takes its
        // full 236.
        const far = Math.min(ray % 2 ? 236 : 212, 186 / Math.abs(Math.sin(radians(turn))));
        pen.at(0, 178, 1, turn).fill(`M-2.2 ${-far}H2.2L0.8 -60H-0.8Z`, white);
      }
      // Black shapes lie under slightly smaller white ones to outline the petals, and the front
      // petal follows the side ones because it covers their middle.
      const lily = (own: SubjectPen): void => {
        own.fill("M-9 10H9L4 196H-4Z", white);
        own.fill(
          "M0 -104C30 -92 66 -96 78 -122C86 -70 54 -14 12 26H-12C-54 -14 -86 -70 -78 -122C-66 -96 -30 -92 0 -104Z",
          black,
        );
        own.fill(
          "M0 -96C30 -84 60 -88 72 -110C76 -66 48 -16 10 22H-10C-48 -16 -76 -66 -72 -110C-60 -88 -30 -84 0 -96Z",
          white,
        );
        own.fill("M0 -140C30 -110 34 -50 0 12C-34 -50 -30 -110 0 -140Z", black);
        own.fill("M0 -132C24 -104 27 -52 0 2C-27 -52 -24 -104 0 -132Z", white);
        own.line("M0 -104V-24M-40 -72C-36 -44 -24 -18 -8 6M40 -72C36 -44 24 -18 8 6", black, 3.4);
      };
      // The side lilies lean outwards, which brings their stems together near the bottom. The
      // larger middle one is drawn last and stands in front.
      lily(pen.at(-92, 8, 0.84, -24));
      lily(pen.at(92, 8, 0.84, 24));
      lily(pen.at(0, -44, 1.06));
      for (const own of [pen, pen.flip()]) {
        own.fill("M2 184C10 120 60 84 128 88C112 142 66 184 2 184Z", black);
        own.fill("M6 180C18 128 60 96 116 96C100 140 62 176 6 180Z", white);
        own.line("M18 172C44 146 70 124 100 108", black, 3.4);
      }
      pen.fill("M-132 184H132V192H-132Z", white);
    }),
  ],
  ["Lady with a headband", "jazz, pearls, gatsby", drawings.flapper],
]);

/** Fans that overlap like the scales of a fish */
const scales = surface("art deco, pattern, gold", (x, y, to) => {
  set(to, channels("#1d2c4a"), grain(x, y) * 8);
  const [wide, high] = [50, 25];
  const row = Math.floor(y / high);
  for (const down of [2, 1, 0]) {
    const at = row + down;
    // The nearest fan's middle; odd rows are shifted by half a fan. At x 60 it is 50 in an even
    // row and 75 in an odd one.
    const middle = (Math.round(x / wide - (at % 2 ? 0.5 : 0)) + (at % 2 ? 0.5 : 0)) * wide;
    // Distance from the middle of the fan's base, as a share of its radius of 25: for x 60 and y
    // 10 with at 0 it is about 0.72, close to the ring at 0.74.
    const far = Math.hypot(x - middle, y - (at + 1) * high) / 25;
    if (far > 1) continue;
    set(to, channels("#1d2c4a"), grain(x, y) * 8);
    const rim = Math.min(
      Math.abs(far - 0.97),
      Math.abs(far - 0.74),
      Math.abs(far - 0.5),
      Math.abs(far - 0.24),
    );
    mix(to, channels("#d9aa58"), smoothstep(0.035, 0.018, rim));
    lighten(to, (cloud(x, y, 120) - 0.5) * 24);
  }
});

/** Arches and rules on a green wall */
const zigzag = surface("art deco, pattern, gold", (x, y, to) => {
  set(to, channels("#17463f"), grain(x, y) * 8 + (cloud(x, y, 160) - 0.5) * 16);
  // Rises and falls between 0 and 40 over 80 units of x: 40 at x 0, 20 at x 20 and 0 at x 40.
  const fold = Math.abs(((x / 40) % 2) - 1) * 40;
  // The second remainder keeps at from 0 up to 60 even where y + fold is negative. At x 20 and y
  // 54 the sum is 74, so at is 14, right on a line.
  const at = (((y + fold) % 60) + 60) % 60;
  const line = Math.min(Math.abs(at - 8), Math.abs(at - 14), Math.abs(at - 40));
  // The line at 40 has wider limits than those at 8 and 14 and so comes out thicker.
  mix(to, channels("#dcb062"), smoothstep(at > 30 ? 2.4 : 1.3, at > 30 ? 1.9 : 0.8, line));
  if (at > 14 && at < 22) mix(to, channels("#0e2f2b"), 0.6);
});

/** They lie with the other grounds, but belong to this collection. */
export const artDecoGrounds = pack("Textures", "Art Deco", [
  ["Golden scales", "fans, navy, twenties", scales],
  ["Emerald zigzag", "chevron, green, twenties", zigzag],
]);
