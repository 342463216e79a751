/*
 * Builds the "Celestial foil" pack from drawings made here, subjects fetched by name through
 * `foil`, and finished drawings imported from a neighbouring module. The drawings made here use
 * two tones: white shapes are laid down, black ones open them up again, and white may follow once
 * more. The order of the calls is therefore part of the picture. The origin is the middle, y grows
 * downwards, and `pen.at` gives a pen with its own place, size and turn.
 */
import { radians } from "../../../base/maths.ts";
import { chance, moonLight, sparkle, star, upTo } from "../../../design/templates/forms.ts";
import { foil, stamped } from "../art.ts";
import { pack } from "../pack.ts";
import type { SubjectPen } from "../subjects/subject.ts";
import { comet, ringedPlanet, skyCorner, zodiac } from "./foil-drawings.ts";

/**
 * The drawings name no gold; they pass these two tones on to the pen and leave the colouring to
 * `stamped`.
 */
const white = "#ffffff";
const black = "#000000";

/** A moon that sleeps, its face to the right; 300 wide and 360 high about its middle */
function sleepingMoon(pen: SubjectPen): void {
  pen.fill(
    "M96 -172C-30 -206 -150 -116 -150 0S-30 206 96 172C40 158 -4 118 -20 78C-8 80 6 72 2 58C-1 50 -2 48 6 42C12 36 8 28 2 24C22 22 38 14 32 2C24 -12 4 -28 -4 -46C-6 -96 38 -150 96 -172Z",
    white,
  );
  // The closed eye, and the other marks after it, are black on the white body, so the body has to
  // be filled first.
  pen.line("M-54 -22C-44 -6 -24 -6 -16 -18M-52 -10L-60 0M-42 -2L-46 10M-30 -2L-28 10", black, 4.4);
  pen.line("M-64 -50C-50 -64 -32 -64 -22 -54M-18 44C-14 52 -6 52 0 48", black, 4);
  // The sparkles mirror each other above and below the middle and shrink towards the horns, from
  // 13 × 1.5 = 19.5 to 7.5, as the crescent narrows.
  for (const [x, y, size] of [
    [-112, 0, 13],
    [-104, -50, 9],
    [-104, 50, 9],
    [-80, -96, 7],
    [-80, 96, 7],
    [-46, -134, 5],
    [-46, 134, 5],
  ] as const)
    pen.fill(sparkle(x, y, size * 1.5), black);
  pen.disc(-44, 30, 8, black);
  pen.disc(-44, 30, 5, white);
}

/** Eyes, nose and mouth as on old cards; the left half, the right half or both */
function oldFace(pen: SubjectPen, colour: string, eye: string, halves: readonly (1 | -1)[] = [-1, 1]): void {
  // The features are drawn for the left half alone, with x below zero; the right half is the same
  // drawing on a flipped pen. Strokes along the middle stop at -1, so that two halves nearly
  // touch. `eye` should be the tone of the ground behind `colour`, or the pupil and the line
  // between the lips vanish.
  for (const half of halves) {
    const own = half < 0 ? pen : pen.flip();
    own.line("M-64 -34C-54 -52 -30 -52 -16 -36C-10 -28 -10 -4 -15 14C-17 24 -8 29 -1 28", colour, 4.6);
    own.fill("M-62 -14C-50 -30 -30 -30 -20 -12C-32 -2 -50 -2 -62 -14Z", colour);
    own.disc(-41, -15, 6, eye);
    own.fill("M-32 52C-20 44 -8 43 -1 48V66C-14 68 -26 62 -32 52Z", colour);
    own.line("M-24 53C-16 55 -8 55 -1 54", eye, 2.4);
    own.line("M-14 80C-10 83 -6 84 -1 84", colour, 3.4);
  }
}

/**
 * Both shapes point up and have their base 108 from the middle. The base corners of the ray lie
 * about 111 out, so a disc of radius 112 painted afterwards hides them.
 */
const ray = "M-25 -108L0 -190L25 -108Z";
const flame = "M-19 -108C-34 -132 8 -144 -9 -186C26 -164 27 -132 19 -108Z";

export const celestialFoil = pack("Celestial foil", "Celestial foil", [
  [
    "Sun and moon in one",
    "day and night, zodiac, eclipse",
    stamped("sun, moon, face, celestial", (pen) => {
      // Seven steps of 30 degrees go from the top round to the bottom, so rays surround the sun's
      // half alone; the even places get the straight ray.
      for (const place of upTo(7)) pen.at(0, 0, 1, place * 30).fill(place % 2 ? flame : ray, white);
      pen.disc(0, 0, 112, white);
      pen.disc(0, 0, 104, black);
      // Disc 104 inside disc 112 leaves a white rim of 8. This half disc then makes the right side
      // white, which is why the left face is drawn white on black and the right one black on
      // white.
      pen.fill("M0 -100A100 100 0 0 1 0 100Z", white);
      oldFace(pen, white, black, [-1]);
      oldFace(pen, black, white, [1]);
      for (const [x, y, size] of [
        [-150, 0, 30],
        [-128, -76, 18],
        [-128, 76, 18],
        [-84, -136, 24],
        [-84, 136, 24],
        [-36, -166, 12],
        [-36, 166, 12],
      ] as const)
        pen.fill(sparkle(x, y, size), white);
    }),
  ],
  [
    "Sleeping crescent",
    "night, gold",
    stamped("moon, crescent, stars, celestial", (pen) => {
      sleepingMoon(pen.at(-30, 0));
      for (const [x, y, size] of [
        [72, -20, 20],
        [112, 56, 27],
        [152, -52, 17],
      ] as const) {
        // The thread ends at the star's upper tip: for the first star that is -20 - 20 = -40.
        pen.line(`M${x} -172V${y - size}`, white, 2.4);
        pen.fill(star(x, y, size, size * 0.44), white);
      }
    }),
  ],
  [
    "Old sun",
    "tarot, day, gold",
    stamped("sun, face, rays, celestial", (pen) => {
      for (const place of upTo(16)) pen.at(0, 0, 1, place * 22.5).fill(place % 2 ? flame : ray, white);
      // The black disc is 5 wider than the white one, which cuts the rays off from the sun with a
      // thin dark ring.
      pen.disc(0, 0, 117, black);
      pen.disc(0, 0, 112, white);
      // A full circle drawn as one arc. SVG leaves out an arc that ends where it began, so this
      // one stops 0.1 short and Z closes it; the other circles drawn as lines here do the same.
      pen.line("M0 -102A102 102 0 1 1 -.1 -102Z", black, 2.6);
      oldFace(pen, black, white);
    }),
  ],
  ["Falling comet", "star, wish, gold", comet],
  [
    "The lovers",
    "tarot card, fate, gold",
    stamped("moon, romance, witch, celestial", (pen) => {
      // Takes half the width and half the height, so 126 and 190 give a card of 252 by 380. The
      // black card inside it is 7 smaller on each side, which leaves the white border.
      const card = (x: number, y: number): string => `M${-x} ${-y}H${x}V${y}H${-x}Z`;
      pen.fill(card(126, 190), white);
      pen.fill(card(119, 183), black);
      pen.line(card(110, 174), white, 2.4);
      sleepingMoon(pen.at(-47, -8, 0.36));
      // The sleeping moon faces right, so the second one is flipped to make the two look at each
      // other.
      sleepingMoon(pen.at(47, -8, 0.36).flip());
      // Nine rays from -90 to 90 degrees fan out over the upper half; they begin 18 from the
      // centre, 6 clear of the small sun's disc.
      for (const place of upTo(9)) pen.at(0, -92, 1, place * 22.5 - 90).fill("M-3 -18L0 -62L3 -18Z", white);
      pen.disc(0, -92, 12, white);
      pen.fill("M0 152C-58 112 -52 74 -26 74C-10 74 -2 86 0 96C2 86 10 74 26 74C52 74 58 112 0 152Z", white);
      // The shaft breaks off at -34 and goes on at 34, so the arrow seems to pass through the
      // heart.
      pen.line("M-84 134L-34 118M34 96L84 80M84 80L70 76M84 80L75 92", white, 4);
      for (const [x, y] of [
        [-92, -156],
        [92, -156],
        [-92, 156],
        [92, 156],
      ] as const)
        pen.fill(sparkle(x, y, 13), white);
    }),
  ],
  [
    "Astrolabe",
    "compass, navigation, gold",
    stamped("astronomy, instrument, voyage, celestial", (whole) => {
      whole.line("M0 -190A16 16 0 1 1 -.1 -190Z", white, 7);
      whole.fill("M-44 -112C-40 -140 -16 -132 0 -160C16 -132 40 -140 44 -112Z", white);
      // The plate hangs 32 below the middle of the sheet; its top edge is then at -124 and
      // overlaps the foot of the crown, joining the two.
      const pen = whole.at(0, 32);
      pen.disc(0, 0, 156, white);
      pen.line("M0 -124A124 124 0 1 1 -.1 -124Z", black, 4);
      // Marks stand 5 degrees apart. Where `place % 6` is 0, at each 30 degrees, the mark is
      // longer and thicker.
      for (const place of upTo(72))
        pen.at(0, 0, 1, place * 5).line(`M0 -148V${place % 6 ? -138 : -130}`, black, place % 6 ? 1.8 : 3.4);
      pen.disc(0, 0, 116, black);
      pen.line("M0 -112A112 112 0 1 1 -.1 -112Z", white, 3);
      // This circle is off centre on purpose of its path: from -22 with radius 66 its middle is at
      // 0, 44, where the largest sparkle sits.
      pen.line("M0 -22A66 66 0 1 1 -.1 -22Z", white, 11);
      pen.line(
        "M-106 -30C-60 -78 60 -78 106 -30M-112 6C-60 -40 60 -40 112 6M-58 -94C-30 -110 30 -110 58 -94",
        white,
        3,
      );
      for (const [x, y, size] of [
        [-70, -22, 13],
        [64, -62, 11],
        [-34, -76, 9],
        [0, 44, 24],
        [86, 30, 9],
        [-88, 34, 9],
      ] as const)
        pen.fill(sparkle(x, y, size), white);
      const rule = pen.at(0, 0, 1, 34);
      // The black shape, a little larger than the white one, keeps the rule apart from the lines
      // it crosses.
      rule.fill("M-13 -146L0 -158L13 -146L8 0L13 146L0 158L-13 146L-8 0Z", black);
      rule.fill("M-8 -142L0 -152L8 -142L4 0L8 142L0 152L-8 142L-4 0Z", white);
      pen.disc(0, 0, 17, black);
      pen.disc(0, 0, 13, white);
      pen.disc(0, 0, 4, black);
    }),
  ],
  ["Wheel of the zodiac", "star signs, constellations, gold", zodiac],
  ["Hands holding the moon", "witch, ritual, gold", foil("moonHands")],
  ["All-seeing eye", "mystic, tarot, gold", foil("mysticEye")],
  ["Crystals", "witch, gem, gold", foil("crystals")],
  ["Ringed planet", "saturn, space, gold", ringedPlanet],
  [
    "Fortune-teller's hand",
    "palm, tarot, gold",
    stamped("hand, palmistry, eye, celestial", (pen) => {
      pen.fill(
        "M-50 186V104C-86 78 -104 42 -112 4C-116 -16 -90 -24 -80 -6L-62 22V-96C-62 -120 -30 -120 -30 -96V-24H-24V-130C-24 -154 10 -154 10 -130V-24H16V-114C16 -138 48 -138 48 -114V-14H54V-72C54 -94 84 -94 84 -72V42C84 74 70 92 56 106V186Z",
        white,
      );
      pen.fill("M-50 48C-26 14 34 14 58 48C34 80 -26 80 -50 48Z", black);
      pen.disc(4, 47, 22, white);
      pen.disc(4, 47, 11, black);
      pen.line("M4 14V-4M-22 20L-30 4M30 20L38 4M-42 30L-54 18M50 30L62 18", black, 4);
      pen.fill(moonLight(4, 116, 17, 0.11) + sparkle(-24, 116, 9) + sparkle(32, 116, 9), black);
      pen.line("M-42 158H48M-42 166H48", black, 3);
      for (const [x, y, size] of [
        [-124, -84, 24],
        [128, -112, 28],
        [-98, -140, 12],
        [122, 40, 16],
        [-122, 112, 18],
        [104, 130, 11],
      ] as const)
        pen.fill(sparkle(x, y, size), white);
    }),
  ],
  ["Sunburst frame", "gold frame, circle, rays", foil("sunburst")],
  ["Compass of stars", "north, travel, gold", foil("compassRose")],
  [
    "Ring of moons",
    "phases, circle, title",
    stamped("moon, frame, celestial", (pen) => {
      for (const place of upTo(12)) {
        // The quarter turn taken off puts the first moon at the top instead of at the right.
        const angle = (place * Math.PI) / 6 - Math.PI / 2;
        const [x, y] = [Math.cos(angle) * 154, Math.sin(angle) * 154];
        pen.disc(x, y, 25, white);
        pen.disc(x, y, 22, black);
        pen.fill(moonLight(x, y, 22, (place + 0.5) / 12), white);
        // 0.262 is about half the step between two moons, 15 degrees, so the star falls midway
        // between them.
        pen.fill(star(Math.cos(angle + 0.262) * 154, Math.sin(angle + 0.262) * 154, 7, 2.6, 4), white);
      }
      pen.line("M0 -112A112 112 0 1 1 -.1 -112Z", white, 2);
    }),
  ],
  [
    "The hunter",
    "constellation, orion, zodiac",
    stamped("stars, constellation, celestial", (pen) => {
      const spots = [
        [-86, -150],
        [70, -136],
        [-30, -14],
        [2, -22],
        [34, -30],
        [-74, 128],
        [96, 116],
        [-6, 62],
        [146, -176],
        [-150, -86],
      ] as const;
      // Joins spots by their index into one path; way(2, 5) gives "M-30 -14L-74 128". Reordering
      // `spots` would change the figure, and also which stars get the smaller size below.
      const way = (...places: readonly number[]): string =>
        `M${places.map((place) => spots[place]!.join(" ")).join("L")}`;
      pen.line(
        way(0, 1, 4, 3, 2, 0) + way(2, 5) + way(4, 6) + way(5, 6) + way(3, 7) + way(1, 8) + way(0, 9),
        white,
        2.4,
      );
      for (const [place, [x, y]] of spots.entries()) {
        // The black disc clears the lines around a star before the star is drawn, so they stop
        // short of it. Places 2 to 4, the belt, stand close together and get the smaller sparkle.
        pen.disc(x, y, 20, black);
        pen.fill(sparkle(x, y, place < 2 || place > 4 ? 25 : 17), white);
      }
      const random = chance(11);
      for (const _ of upTo(34))
        pen.disc((random() - 0.5) * 370, (random() - 0.5) * 370, 1.2 + random() * 2, white);
    }),
  ],
  ["Corner of stars", "border, night, page", skyCorner],
  [
    "Line of moons",
    "divider, phases, chapter",
    stamped("moon, divider, celestial", (pen) => {
      for (const place of upTo(7)) {
        const x = [-150, -112, -64, 0, 64, 112, 150][place]!;
        const size = [12, 17, 23, 31, 23, 17, 12][place]!;
        pen.disc(x, 0, size + 2.6, white);
        pen.disc(x, 0, size, black);
        // The phases run from 1/8 to 7/8, which puts 0.5 on the large middle moon and leaves out
        // both ends, 0 and 1.
        pen.fill(moonLight(x, 0, size, (place + 1) / 8), white);
      }
      pen.fill(sparkle(-186, 0, 13) + sparkle(186, 0, 13), white);
    }),
  ],
  [
    "Total eclipse",
    "sun, moon, corona",
    stamped("eclipse, solar, celestial", (sheet) => {
      const pen = sheet.at(0, 0);
      const random = chance(12);
      // The light of the sun reaches farthest on both sides of its waist.
      for (const ray of upTo(96)) {
        const turn = ray * 3.75;
        // The squared cosine is 1 at the sides and 0 at top and bottom. With a draw of 0.5, the
        // ray at 0 degrees reaches 112 + 11 + 46 = 169, the one at 90 only 123. Even rays gain up
        // to 46 and odd ones 12, so long and short alternate.
        const far = 112 + 22 * random() + (ray % 2 ? 12 : 46) * Math.abs(Math.cos(radians(turn))) ** 2;
        pen.at(0, 0, 1, turn).fill(`M100 -2.4L${far.toFixed(1)} 0L100 2.4Z`, white);
      }
      // Covers the feet of the rays, which start at 100. The black disc after it is moved down and
      // to the left, so the rim is widest at the upper right, where the large sparkle sits.
      pen.disc(0, 0, 103, white);
      pen.disc(-2, 2, 94, black);
      pen.disc(70, -70, 15, black);
      pen.fill(sparkle(70, -70, 54), white);
      for (const [x, y, size] of [
        [-150, -126, 20],
        [-118, 148, 13],
        [146, 124, 22],
        [176, -136, 9],
        [-180, 84, 8],
        [20, 182, 9],
        [-40, -182, 10],
      ] as const)
        pen.fill(sparkle(x, y, size), white);
    }),
  ],
]);
