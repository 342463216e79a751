/*
 * Paints one flower head from a table of shapes and a table of colours. Leaves come first, then
 * the rings of petals from the outermost inwards, each petal with its veins and marks, and last
 * the disc and the dots, so that later washes lie over earlier ones. Shapes are worked out in
 * units of a 400 box and multiplied by the scale only when a path or gradient is made. One seeded
 * random stream feeds all the variation, so the order of the draws is part of the result.
 */
import { radians } from "../../../base/maths.ts";
import { chance, upTo } from "../../../design/templates/forms.ts";
import type { Context } from "../pens/sheet.ts";
import { Watercolour, type Wetness } from "../pens/watercolour.ts";
import { type Blade, belly, blade, softPath } from "./blade.ts";

/** Colours of a bloom, from the light of its petals to its leaves */
export interface BloomColours {
  /**
   * Most petals take this colour; about a quarter take the warm one.
   */
  readonly main: string;
  readonly warm: string;
  /**
   * Used for veins, shade, throats and freckles, and for every second petal of the inner rings in
   * flowers with more than three rings.
   */
  readonly deep: string;
  /**
   * Fills the disc and the dots around it.
   */
  readonly heart: string;
  readonly leaf: string;
}

/**
 * Checked with satisfies rather than a type annotation, so the keys stay literal and BloomColour
 * lists exactly these names.
 */
const bloomColours = {
  blush: { main: "#e48aa0", warm: "#ec9c9e", deep: "#a93f63", heart: "#d9a23b", leaf: "#6f8f6a" },
  cream: { main: "#e8bda6", warm: "#eec298", deep: "#a5665c", heart: "#c98a35", leaf: "#7d9478" },
  violet: { main: "#8d6bb0", warm: "#b06a9c", deep: "#44306e", heart: "#e0b04b", leaf: "#5c7f7a" },
  white: { main: "#d8d1e4", warm: "#cdd2e6", deep: "#7f78a0", heart: "#2f2740", leaf: "#6d8a74" },
  red: { main: "#c8242e", warm: "#d63f2e", deep: "#7a1220", heart: "#2b1c2c", leaf: "#6f8a5c" },
  gold: { main: "#efb54a", warm: "#f0c766", deep: "#b56a1f", heart: "#7a4322", leaf: "#7f8f55" },
  blue: { main: "#6f8fc9", warm: "#8aa7d8", deep: "#35508f", heart: "#f0cf6a", leaf: "#6a8a7c" },
  coral: { main: "#ef7f62", warm: "#f39a72", deep: "#b8452f", heart: "#7d3226", leaf: "#74915f" },
  wine: { main: "#7c1c3c", warm: "#962c46", deep: "#45122a", heart: "#d6a45a", leaf: "#55705c" },
  midnight: { main: "#33356e", warm: "#463f80", deep: "#14143a", heart: "#e2c37a", leaf: "#4e7272" },
  lemon: { main: "#ecc94e", warm: "#f2dc88", deep: "#b9861f", heart: "#b06a24", leaf: "#8a9d5c" },
  plum: { main: "#67356c", warm: "#84456e", deep: "#3a1c44", heart: "#d9b45c", leaf: "#5f7a66" },
} satisfies Record<string, BloomColours>;

export type BloomColour = keyof typeof bloomColours;

/**
 * The shape of a flower. Lengths are units before the size factor in paintBloom, and fields left
 * out get their defaults there or in blade.
 */
interface Kind {
  /** From the outermost ring inwards: how many petals, how long (of 400), and half their width by their length */
  readonly rings: readonly (readonly [count: number, length: number, width: number])[];
  /** Degrees at which the petals of each ring stand; evenly spread from any angle when left out */
  readonly angles?: readonly (readonly number[])[];
  /**
   * Share by which the edge of a petal waves, growing towards the tip.
   */
  readonly ruffle?: number;
  /** Seen how far from the side: 1 is from above */
  readonly tilt?: number;
  /** Where a petal is widest, and how pointed its end is: small is blunt */
  readonly full?: number;
  /**
   * Exactly 1 has a second effect: such petals get less random turn and bend, which keeps the
   * flower regular.
   */
  readonly point?: number;
  /** A disc in the middle, and dots from its rim to the spread */
  readonly core?: number;
  /**
   * How many dots; none when left out.
   */
  readonly dots?: number;
  /**
   * Radius the dots reach, roughly. With a disc they start 4 units outside it and end 9 beyond the
   * spread.
   */
  readonly spread?: number;
  /** Each petal carries a darker stripe or freckles. */
  readonly marks?: "stripe" | "freckles" | "throat";
}

/**
 * Where angles are given, each ring needs as many as its count, as in the pansy with 2 and 3.
 */
const kinds = {
  peony: {
    rings: [
      [9, 134, 0.34],
      [8, 111, 0.37],
      [7, 87, 0.4],
      [6, 62, 0.44],
      [4, 40, 0.48],
    ],
    ruffle: 0.07,
    dots: 26,
    spread: 15,
    tilt: 0.84,
  },
  anemone: {
    rings: [
      [7, 147, 0.5],
      [6, 120, 0.48],
    ],
    ruffle: 0.05,
    dots: 60,
    spread: 28,
    core: 18,
    tilt: 0.9,
  },
  poppy: {
    rings: [
      [3, 153, 0.78],
      [3, 142, 0.74],
    ],
    ruffle: 0.12,
    dots: 54,
    spread: 33,
    core: 20,
    tilt: 0.86,
  },
  cosmos: { rings: [[8, 156, 0.27]], ruffle: 0.05, dots: 40, spread: 20, tilt: 0.88 },
  dahlia: {
    rings: [
      [17, 142, 0.17],
      [16, 122, 0.18],
      [14, 100, 0.2],
      [12, 76, 0.22],
      [9, 52, 0.26],
      [6, 31, 0.3],
    ],
    ruffle: 0.01,
    point: 1,
    full: 0.6,
    tilt: 0.9,
  },
  rose: {
    rings: [
      [5, 138, 0.62],
      [5, 116, 0.64],
      [5, 94, 0.68],
      [4, 72, 0.74],
      [3, 50, 0.86],
      [3, 30, 0.95],
    ],
    ruffle: 0.03,
    full: 0.66,
    point: 0.42,
    tilt: 0.92,
  },
  ranunculus: {
    rings: [
      [9, 138, 0.42],
      [9, 122, 0.44],
      [9, 106, 0.46],
      [8, 90, 0.5],
      [8, 74, 0.54],
      [7, 58, 0.58],
      [6, 42, 0.64],
      [5, 26, 0.7],
    ],
    ruffle: 0.015,
    full: 0.7,
    point: 0.4,
    dots: 10,
    spread: 7,
    tilt: 0.94,
  },
  daisy: {
    rings: [[19, 150, 0.1]],
    ruffle: 0.02,
    core: 34,
    dots: 70,
    spread: 34,
    full: 0.62,
    point: 0.6,
    tilt: 0.9,
  },
  sunflower: {
    rings: [
      [19, 156, 0.15],
      [17, 140, 0.16],
    ],
    ruffle: 0.02,
    core: 52,
    dots: 90,
    spread: 56,
    point: 1,
    full: 0.5,
    tilt: 0.92,
  },
  camellia: {
    rings: [
      [8, 140, 0.46],
      [8, 118, 0.48],
      [7, 97, 0.5],
      [6, 76, 0.54],
      [5, 55, 0.58],
      [4, 36, 0.62],
      [3, 20, 0.7],
    ],
    ruffle: 0,
    full: 0.62,
    point: 0.6,
    tilt: 0.94,
  },
  lily: {
    rings: [
      [3, 164, 0.2],
      [3, 160, 0.26],
    ],
    angles: [
      [-90, 30, 150],
      [-30, 90, 210],
    ],
    ruffle: 0.06,
    full: 0.45,
    point: 1.1,
    core: 5,
    dots: 14,
    spread: 46,
    tilt: 0.86,
    marks: "freckles",
  },
  hellebore: {
    rings: [[5, 150, 0.52]],
    ruffle: 0.04,
    full: 0.55,
    point: 0.7,
    dots: 52,
    spread: 30,
    core: 9,
    tilt: 0.9,
    marks: "throat",
  },
  blossom: {
    rings: [[5, 146, 0.5]],
    ruffle: 0.08,
    full: 0.64,
    point: 0.5,
    dots: 22,
    spread: 50,
    core: 8,
    tilt: 0.92,
    marks: "throat",
  },
  pansy: {
    rings: [
      [2, 146, 0.62],
      [3, 140, 0.62],
    ],
    angles: [
      [-122, -58],
      [178, 2, 90],
    ],
    ruffle: 0.08,
    full: 0.6,
    point: 0.5,
    core: 9,
    tilt: 0.96,
    marks: "throat",
  },
  zinnia: {
    rings: [
      [15, 140, 0.19],
      [14, 116, 0.21],
      [12, 92, 0.23],
      [10, 68, 0.26],
    ],
    ruffle: 0.02,
    full: 0.7,
    point: 0.5,
    core: 26,
    dots: 40,
    spread: 28,
    tilt: 0.9,
  },
} satisfies Record<string, Kind>;

export type BloomKind = keyof typeof kinds;

/** A flower head from above, painted petal by petal in a box of 400, with up to five leaves behind it */
export function paintBloom(
  kindName: BloomKind,
  colourName: BloomColour,
  scale: number,
  { seed = 4, leaves = 0 } = {},
): OffscreenCanvas {
  // The wider type allows optional fields to be read that some entries lack.
  const kind: Kind = kinds[kindName];
  const colours = bloomColours[colourName];
  const random = chance(seed);
  const paint = new Watercolour(400 * scale, 400 * scale, scale);
  // The flower shrinks to make room for leaves. The first leaf starts 66 * 0.92 = 60.7 units out
  // and is 134.3 long, 195 together, which just fits the 200 from the middle to the side.
  const size = leaves ? 0.92 : 1.2;
  const tilt = kind.tilt ?? 1;
  // Turns an angle and a distance into a point of the box. Only the vertical part is flattened by
  // the tilt, so a ring becomes an ellipse: with size 1.2 and tilt 0.84, 100 units downwards
  // become 100.8.
  const at = (angle: number, far: number): readonly [number, number] => [
    200 + Math.cos(angle) * far * size,
    196 + Math.sin(angle) * far * size * tilt,
  ];
  // The path is scaled to pixels here, while the box stays in units, as blade returns it.
  const wash = (one: Blade, colour: string, shade: string | CanvasGradient, wetness: Wetness): void =>
    paint.wash(
      colour,
      (context) => {
        context.fillStyle = shade;
        context.fill(softPath(one.spots, scale));
      },
      { box: one.box, ...wetness },
    );
  // A canvas of one pixel is enough, as it only creates gradients. A gradient is not tied to the
  // context that made it, and its coordinates count where it is used.
  const gradients: Context = new OffscreenCanvas(1, 1).getContext("2d")!;
  // Spreads the greys evenly from one point to the other, so three lie at 0, 0.5 and 1. It needs
  // at least two: a single one would divide 0 by 0, and the stop would throw.
  const along = (
    [x, y]: readonly [number, number],
    [toX, toY]: readonly [number, number],
    greys: string[],
  ) => {
    const gradient = gradients.createLinearGradient(x * scale, y * scale, toX * scale, toY * scale);
    for (const [place, grey] of greys.entries()) gradient.addColorStop(place / (greys.length - 1), grey);
    return gradient;
  };

  for (const place of upTo(leaves)) {
    // Five angles in radians, hence at most five leaves; a sixth would have no angle and turn into
    // NaN.
    const angle = [0.42, 2.7, 1.5, -0.6, 3.8][place]! + (random() - 0.5) * 0.3;
    const from = at(angle, 66);
    const one = blade(
      from,
      (146 - place * 10) * size,
      angle,
      (random() - 0.5) * 0.9,
      belly(0.2, 0.4),
      random,
      0.02,
    );
    wash(one, colours.leaf, along(from, one.tip, ["#eee", "#777", "#aaa"]), {
      seed: seed + place,
      edge: 0.5,
      bloom: 0.8,
      load: 1.1,
      hides: 0.9,
    });
    // At 100 units the rib is shorter than even the fifth leaf, which has 106, and it thins out to
    // nothing at its end.
    const rib = blade(from, 100 * size, angle, 0, (t) => 0.008 * (1 - t), random);
    wash(rib, "#40604a", "#777", { edge: 0, load: 0.5, rough: 0.9 });
  }

  kind.rings.forEach(([count, length, width], ring) => {
    // Drawn for rings with fixed angles too, so the stream advances equally either way.
    const turn = random() * 6;
    const own = kind.angles?.[ring];
    const angleOf = (place: number): number =>
      own ? radians(own[place]!) : (place / count) * 2 * Math.PI + turn;
    // -1 for a petal that points straight up and 1 for one straight down, as y grows downwards.
    const upright = (place: number): number => Math.sin(angleOf(place));
    // Upper petals are painted first, so the lower ones overlap them. Sorting moves the place
    // numbers as they are, so seeds and colours stay with their petals.
    for (const place of [...upTo(count)].sort((a, b) => upright(a) - upright(b))) {
      const angle = angleOf(place) + (random() - 0.5) * (kind.point === 1 ? 0.08 : 0.2);
      // Petals in the upper half are 12 percent shorter, as if seen from the front. A peony's
      // outer petal of 134 is 160.8 units at size 1.2, or 141.5 when it points up, before the
      // random 8 percent either way.
      const long = length * size * (Math.sin(angle) > 0 ? 1 : 0.88) * (0.92 + random() * 0.16);
      // Each ring starts a little further out than the one before, although its petals are
      // shorter.
      const from = at(angle, 4 + ring * 1.3);
      // The direction is flattened like the position, so petals follow the ellipse: 45 degrees
      // becomes about 40 at tilt 0.84.
      const heading = Math.atan2(Math.sin(angle) * tilt, Math.cos(angle));
      const half = belly(width, kind.full ?? 0.52, kind.point ?? 0.55);
      const one = blade(
        from,
        long,
        heading,
        (random() - 0.5) * (kind.point === 1 ? 0.12 : 0.45),
        half,
        random,
        kind.ruffle,
      );
      // Centred on the flower and not on the petal, so all petals of a ring shade outwards from
      // the same point.
      const light = gradients.createRadialGradient(
        200 * scale,
        196 * scale,
        3.5 * size * scale,
        200 * scale,
        196 * scale,
        long * 1.05 * scale,
      );
      for (const [stop, grey] of [
        [0, "#fff"],
        [0.45, "#949494"],
        [0.85, "#444"],
        [1, "#6a6a6a"],
      ] as const)
        light.addColorStop(stop, grey);
      // Light hardly reaches the innermost petals.
      const isInner = kind.rings.length > 3 && ring >= kind.rings.length - 2;
      // Drawn even when the deep colour wins below, which keeps later draws independent of that
      // choice.
      const petal = random() < 0.25 ? colours.warm : colours.main;
      // The factors 7 and 31 give each petal of a flower its own seed, with the counts in the
      // table.
      wash(one, isInner && place % 2 ? colours.deep : petal, light, {
        seed: seed + place * 7 + ring * 31,
        edge: 0.62,
        load: isInner ? 0.62 : 0.78 + ring * 0.07,
        hides: 0.92,
        bloom: 0.6,
      });
      // Three thin lines fan out by 0.13 radians, and the outer two bend back towards the middle
      // one.
      for (const vein of [-1, 0, 1]) {
        const line = blade(
          from,
          long * (0.6 + random() * 0.25),
          heading + vein * 0.13,
          -vein * 0.1,
          (t) => 0.005 * (1 - t) + 0.001,
          random,
        );
        wash(line, colours.deep, "#666", { seed: vein + 5, edge: 0, rough: 0.9, load: 0.34 });
      }
      // Flowers with one ring have no next ring to cast shade, and marked ones get their marks
      // instead.
      if (!kind.marks && kind.rings.length > 1) {
        // Each petal sinks into shade where the next ring covers it.
        const shade = blade(from, long * 0.62, heading, 0, belly(width * 0.8, 0.5, 0.6), random);
        wash(shade, colours.deep, along(from, shade.tip, ["#ffffff", "#666666", "#000000"]), {
          seed: place + ring,
          edge: 0,
          rough: 2,
          soft: 4,
          load: 0.3,
          bloom: 0,
        });
      }
      if (kind.marks === "throat" || kind.marks === "stripe") {
        const flare = blade(from, long * 0.52, heading, 0, belly(0.2, 0.35), random, 0.2);
        wash(flare, colours.deep, along(from, flare.tip, ["#ddd", "#888", "#000"]), {
          seed: place,
          edge: 0.1,
          rough: 3,
          load: 0.8,
          soft: 1.5,
        });
      }
      if (kind.marks === "freckles")
        for (const _ of upTo(9)) {
          // Freckles keep to between 18 and 58 percent of the petal's length and within 0.15
          // radians of its axis.
          const [far, aside] = [long * (0.18 + random() * 0.4), (random() - 0.5) * 0.3];
          spot(
            from[0] + Math.cos(heading + aside) * far,
            from[1] + Math.sin(heading + aside) * far,
            1.3 + random(),
            colours.deep,
            { load: 0.9 },
          );
        }
    }
  });

  // Paints a round dot given in units. As a function declaration it can be called from the petal
  // loop above. The caller's wetness is spread last and overrides the defaults, as the freckles do
  // with load.
  function spot(x: number, y: number, radius: number, colour: string, wetness: Wetness = {}): void {
    paint.wash(
      colour,
      (context) => {
        context.fillStyle = "#ddd";
        context.beginPath();
        // An end angle of 7 is more than a full turn, so the circle closes.
        context.arc(x * scale, y * scale, radius * scale, 0, 7);
        context.fill();
      },
      {
        box: [x - radius, y - radius, 2 * radius, 2 * radius],
        load: 1.1,
        edge: 0.4,
        rough: 0.7,
        hides: 0.7,
        ...wetness,
      },
    );
  }
  const core = kind.core ?? 0;
  if (core) spot(200, 196, core * size, colours.heart, { rough: 1.8, seed: 3, hides: 0.95 });
  const spread = kind.spread ?? 0;
  for (const place of upTo(kind.dots ?? 0)) {
    const angle = random() * 2 * Math.PI;
    // Around a disc the dots form a ring: the lily, with core 5 and spread 46, has them from 9 to
    // 55. Without one they fill the whole circle, and the square root keeps them from crowding in
    // the middle.
    const far = core ? core + 4 + random() * (spread - core + 5) : Math.sqrt(random()) * spread;
    const [x, y] = at(angle, far);
    // Without a disc the test stops before its draw, and all dots take the heart colour.
    spot(x, y, (1.3 + random() * 1.8) * size * 1.1, core && random() < 0.3 ? "#c99a3c" : colours.heart, {
      seed: place,
    });
  }
  return paint.canvas();
}
