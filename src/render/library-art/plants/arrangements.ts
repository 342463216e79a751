/*
 * Composes plant pictures from a stock of flowers and greens. Each exported function builds a list
 * of placed items, mostly an art with its x, y, size and a turn in degrees, and hands it to laid
 * with the sheet size and some words. Greens stand before flowers in every list. Items are chosen
 * by a place number that wraps through the stock, so a layout does not depend on how long the
 * lists are, only on neither being empty. Tables and formulas fix the layouts, and only the flower
 * bed draws random numbers.
 */
import { degrees, radians } from "../../../base/maths.ts";
import { chance, upTo } from "../../../design/templates/forms.ts";
import { type Art, bloom, frond, laid, type Placed } from "../art.ts";
import type { BloomColour, BloomKind } from "./blooms.ts";
import type { FrondKind, Green } from "./fronds.ts";

/** What an arrangement is made of; the first flower is the largest. */
export interface Stock {
  readonly flowers: readonly (readonly [BloomKind, BloomColour])[];
  readonly greens: readonly (readonly [FrondKind, Green])[];
}

/**
 * Wraps past the end: with three flowers, place 4 gives the second. An empty list gives undefined,
 * on which the spread in head and branch throws. Places must not be negative.
 */
const pick = <Item>(items: readonly Item[], place: number): Item => items[place % items.length]!;
/**
 * The last number runs from 3 to 6. With four flowers both cycles have the same length, so each
 * flower keeps one number; with three, the pairs repeat only after twelve places.
 */
const head = ({ flowers }: Stock, place: number): Art => bloom(...pick(flowers, place), 3 + (place % 4));
const branch = ({ greens }: Stock, place: number): Art => frond(...pick(greens, place), 2 + (place % 3));
const words = (stock: Stock, ...own: string[]): { words: readonly string[] } => ({
  words: [...own, ...stock.flowers.map(([kind]) => kind), "botanical"],
});

/** Gathered in the hand: long greens behind, the largest bloom in the middle */
export const bouquet = (stock: Stock): Art =>
  laid(
    [400, 400],
    [
      ...(
        [
          [-64, 222],
          [-40, 246],
          [-14, 256],
          [12, 250],
          [36, 242],
          [60, 220],
          [-104, 178],
          [104, 178],
          [-150, 142],
          [152, 146],
        ] as const
      ).map(
        ([turn, long], place): Placed => [branch(stock, place), 200, place < 6 ? 258 : 236, long, turn, 0.97],
      ),
      [head(stock, 2), 116, 146, 96],
      [head(stock, 1), 286, 148, 104],
      [head(stock, 3), 206, 104, 86],
      [head(stock, 4), 128, 238, 122],
      [head(stock, 2), 274, 242, 112],
      [head(stock, 5), 204, 288, 78],
      [head(stock, 0), 200, 200, 168],
    ],
    words(stock, "bouquet", "flowers", "wedding"),
  );

/** Branches around an open middle, with the flowers gathered at one side and an answer opposite */
export const wreath = (stock: Stock, middle = 124): Art =>
  laid(
    [400, 400],
    [
      // Each branch is rooted in the ring and leans out of it, to one side and the other.
      ...upTo(40).map((place): Placed => {
        // Forty branches stand 9 degrees apart, starting at 8.
        const angle = (place / 40) * 360 + 8;
        // Five leans go into forty branches exactly eight times, so the pattern closes without a
        // seam.
        const lean = [26, -28, 6, 16, -14][place % 5]!;
        return [
          branch(stock, place),
          ...around(angle, middle),
          96 + (place % 4) * 9,
          angle + 180 - lean,
          0.93,
        ];
      }),
      ...(
        [
          [96, 74],
          [160, 64],
          [118, 92],
          [140, 112],
          [282, 54],
          [322, 74],
          [300, 62],
        ] as const
      ).map(
        ([angle, size], place): Placed => [head(stock, 6 - place), ...around(angle, middle), size, angle],
      ),
    ],
    words(stock, "wreath", "flowers", "frame"),
  );

/**
 * A point on a circle about (200, 200), the middle of a 400 box. Angles start at the right and run
 * clockwise, as y grows downwards: around(90, 124) is (200, 324).
 */
const around = (angle: number, far: number): readonly [number, number] => [
  200 + Math.cos(radians(angle)) * far,
  200 + Math.sin(radians(angle)) * far,
];

/** Grows out of the upper left corner of a page. */
export const corner = (stock: Stock): Art =>
  laid(
    [400, 400],
    [
      ...(
        [
          [92, 330],
          [108, 286],
          [124, 256],
          [140, 244],
          [156, 276],
          [174, 330],
          [76, 210],
          [190, 200],
        ] as const
      ).map(([turn, long], place): Placed => [branch(stock, place), 50, 50, long, turn, 0.97]),
      [head(stock, 2), 214, 62, 92],
      [head(stock, 3), 62, 216, 88],
      [head(stock, 1), 138, 134, 112],
      [head(stock, 4), 158, 46, 104],
      [head(stock, 1), 44, 152, 110],
      [head(stock, 0), 72, 66, 172],
    ],
    words(stock, "corner", "flowers", "border"),
  );

/** A garland that hangs from both ends, or a line that stands alone between two paragraphs */
export const garland = (stock: Stock, sag = 60, height = 160): Art => {
  // Takes 0 to 1 along the garland to x 46 to 354 and to a half sine that is sag deep. With the
  // defaults the ends lie at y 50 and the middle at 110. The third value is a slope in degrees,
  // about 27.6 at the left end, 0 in the middle and negative on the right.
  const spot = (along: number): readonly [number, number, number] => [
    46 + along * 308,
    height / 2 - sag / 2 + sag * Math.sin(Math.PI * along),
    degrees(Math.atan2(sag * Math.PI * Math.cos(Math.PI * along), 360)),
  ];
  return laid(
    [400, height],
    [
      ...upTo(16).flatMap((place): Placed[] => {
        // Dividing by 15 puts the first and last of the 16 branches right on the ends.
        const along = place / 15;
        const [x, y, slope] = spot(along);
        // Branches point to the nearer end, so they part between places 7 and 8.
        const outwards = along < 0.5 ? -90 : 90;
        return [[branch(stock, place), x, y, 78, slope + outwards + (place % 2 ? 22 : -22), 0.5]];
      }),
      ...(
        [
          [0.24, 42],
          [0.76, 42],
          [0.35, 54],
          [0.65, 54],
          [0.5, 78],
        ] as const
      ).map(([along, size], place): Placed => {
        // Counting down from 4 gives the last and largest head, in the middle, the first flower of
        // the stock.
        const [x, y] = spot(along);
        return [head(stock, 4 - place), x, y, size, place * 50];
      }),
    ],
    words(stock, "garland", "flowers", "border"),
  );
};

/** Half a ring, open at the upper right, for a title inside */
export const crescent = (stock: Stock): Art =>
  laid(
    [400, 400],
    [
      ...upTo(15).map((place): Placed => {
        // Runs from 60 to 260 degrees, both included: from the lower right past the foot and the
        // left side almost to the top.
        const angle = 60 + (place / 14) * 200;
        const [x, y] = around(angle, 138);
        // About 0.34 at both ends and 1 at place 7, so the branches are 97 units long at the tips
        // and 130 in the middle.
        const wide = Math.sin((Math.PI * (place + 2)) / 18);
        return [
          branch(stock, place),
          x,
          y,
          80 + 50 * wide,
          angle + (place < 7 ? 10 : 170) + (place % 2 ? 28 : -20),
          0.55,
        ];
      }),
      ...(
        [
          [92, 62],
          [222, 60],
          [112, 88],
          [200, 86],
          [134, 108],
          [180, 104],
          [157, 138],
        ] as const
      ).map(([angle, size], place): Placed => [head(stock, 6 - place), ...around(angle, 138), size, angle]),
    ],
    words(stock, "crescent", "flowers", "moon"),
  );

/** A flower bed along the foot of a cover, higher at its sides than in its middle */
export const bed = (stock: Stock, seed = 21): Art => {
  // Greens and flowers share this one stream, so an added or moved draw changes everything placed
  // after it.
  const random = chance(seed);
  // 0.32 in the middle and 1 at x 0 or 400. Without the absolute value, the fractional power would
  // give NaN left of the middle.
  const high = (x: number): number => 0.32 + 0.68 * (Math.abs(x - 200) / 200) ** 1.25;
  const greens = upTo(46).map((place): Placed => {
    // The remainder sends the row across the bed again and again, from x -15 to 415, so later
    // greens fill gaps between earlier ones.
    const x = ((place * 37.7 + random() * 20) % 430) - 15;
    const long = 156 * high(x) * (0.8 + random() * 0.45) + 26;
    return [branch(stock, place), x, 262, long, ((x - 200) / 200) * 20 + (random() - 0.5) * 44, 0.97];
  });
  const flowers = upTo(30)
    .map((place): Placed => {
      const x = ((place * 61.3 + random() * 26) % 420) - 10;
      const along = place / 30;
      // Early flowers stand high and later ones near the foot. At x 0 the first is at most 108
      // above 250, in the middle only about 35, before the random lift.
      const y = 250 - 108 * high(x) * (1 - along) - random() * 8;
      return [head(stock, place), x, y, 34 + 22 * random() + 24 * along * high(x), random() * 360];
    })
    .sort((a, b) => a[2] - b[2]);
  return {
    ...laid([400, 260], [...greens, ...flowers], words(stock, "flower bed", "meadow", "border")),
    fills: true,
  };
};

/** Branches and flowers along all four sides of an upright page, its middle free */
export const borderOfPlants = (stock: Stock): Art => {
  // Spaces plants evenly but stops one step short of the end, which leaves that corner to the next
  // side: 11 plants from 30 to 350 end near 321.
  const side = (
    count: number,
    from: readonly [number, number],
    to: readonly [number, number],
    turn: number,
  ): Placed[] =>
    upTo(count).map((place) => {
      const along = place / count;
      const x = from[0] + (to[0] - from[0]) * along;
      const y = from[1] + (to[1] - from[1]) * along;
      return [branch(stock, place), x, y, 92 + (place % 4) * 8, turn + [26, -24, 4][place % 3]!, 0.93];
    });
  return {
    ...laid(
      [400, 560],
      [
        ...side(11, [30, 40], [350, 40], 90),
        ...side(11, [370, 520], [50, 520], 270),
        ...side(17, [42, 530], [42, 60], 0),
        ...side(17, [358, 30], [358, 500], 180),
        [head(stock, 2), 112, 34, 62, 20],
        [head(stock, 1), 40, 118, 70, 80],
        [head(stock, 0), 56, 52, 108],
        [head(stock, 1), 288, 526, 62, 120],
        [head(stock, 3), 360, 444, 72, 30],
        [head(stock, 0), 344, 508, 110, 60],
      ],
      words(stock, "frame", "flowers", "border"),
    ),
    fills: true,
  };
};
