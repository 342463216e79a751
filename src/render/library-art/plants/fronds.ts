/*
 * Paints one branch from a table of leaf shapes and a table of colours. The stem is first walked
 * as a row of 61 points and painted; then pairs of leaves, some with a berry, are set on those
 * points from the bottom up and lie over it. A place along the stem is both an index into the
 * points and, divided by 60, the share that the shape functions take. As in a bloom, units become
 * pixels only on drawing, and one random stream makes the order of draws matter.
 */
import { chance, upTo } from "../../../design/templates/forms.ts";
import type { Context } from "../pens/sheet.ts";
import { Watercolour } from "../pens/watercolour.ts";
import { belly, blade, softPath } from "./blade.ts";

/**
 * Leaves are painted in near, or in far for roughly three in ten.
 */
export interface Greens {
  readonly near: string;
  readonly far: string;
  readonly stem: string;
  readonly fruit: string;
}

/**
 * The keys stay literal through satisfies, so Green follows from this table.
 */
export const greens = {
  sage: { near: "#7d9c7c", far: "#a3a86a", stem: "#8a7a58", fruit: "#c98f5c" },
  deep: { near: "#4f7a68", far: "#6f9170", stem: "#6f6a4c", fruit: "#9c3f4a" },
  blue: { near: "#7fa3a0", far: "#a9bfb0", stem: "#9a7a66", fruit: "#5a6f9c" },
  olive: { near: "#7c8c5a", far: "#9da878", stem: "#7a6548", fruit: "#5c4470" },
  autumn: { near: "#c9793f", far: "#d9a24a", stem: "#7a5138", fruit: "#a8392c" },
  dusk: { near: "#6c6a92", far: "#94809c", stem: "#5d4f62", fruit: "#c77a8c" },
  straw: { near: "#cfae6c", far: "#e0c78c", stem: "#b08d52", fruit: "#a87838" },
} satisfies Record<string, Greens>;

export type Green = keyof typeof greens;

/**
 * The functions take the share of the stem, from 0 at its foot to 1 at its tip, except half, which
 * takes the share of the leaf.
 */
interface Kind {
  /** Steps of 60 along the stem from one pair of leaves to the next, and where they begin */
  readonly step: number;
  /**
   * Index of the first pair, 6 when left out. A higher one leaves more bare stem, such as 24 for
   * wheat.
   */
  readonly from?: number;
  /** Units */
  length(along: number): number;
  /** Radians away from the stem */
  lean(along: number): number;
  readonly half: (along: number) => number;
  /** How many leaves carry a berry beside them */
  readonly berries?: number;
}

const kinds = {
  sprig: {
    step: 5.4,
    // 66 units at the foot, 104 at 0.4 of the stem, where the sine peaks, and 26 near the tip.
    length: (along) => 92 * Math.sin(Math.PI * (0.2 + 0.75 * along)) + 12,
    lean: (along) => 1.12 - 0.55 * along,
    half: belly(0.17, 0.44, 0.9),
  },
  fern: {
    step: 2.1,
    from: 8,
    // The last factor shortens only the lowest leaves and reaches 1 at 0.15 of the stem; from
    // there the power tapers them to the tip.
    length: (along) => 108 * (1 - along) ** 0.8 * Math.min(1, along * 5 + 0.25) + 8,
    lean: (along) => 1.15 - 0.35 * along,
    // The sine notches the edge by up to 30 percent, a little over six times along the leaf.
    half: (along) => belly(0.11, 0.32)(along) * (1 + 0.3 * Math.sin(along * 40)),
  },
  eucalyptus: {
    step: 8,
    length: (along) => 82 - 48 * along,
    lean: (along) => 1.25 - 0.4 * along,
    half: belly(0.43, 0.46, 0.7),
  },
  olive: {
    step: 5,
    length: (along) => 98 - 46 * along,
    lean: (along) => 0.95 - 0.4 * along,
    half: belly(0.13, 0.46),
    berries: 0.34,
  },
  willow: { step: 4, length: (along) => 96 - 40 * along, lean: () => 0.5, half: belly(0.09, 0.38) },
  laurel: {
    step: 7,
    length: (along) => 96 - 44 * along,
    lean: (along) => 1.1 - 0.5 * along,
    half: belly(0.24, 0.5, 0.85),
    berries: 0.22,
  },
  rosemary: {
    step: 1.5,
    from: 4,
    length: (along) => 44 - 18 * along,
    lean: (along) => 0.8 - 0.25 * along,
    half: belly(0.07, 0.5, 0.6),
  },
  wheat: {
    step: 3.1,
    from: 24,
    length: (along) => 84 - 26 * along,
    lean: () => 0.46,
    // The grain ends at 1 / 1.7 = 0.59 of the length, and the rest is a thin bristle. Without the
    // limit of 1 the sine would turn negative there.
    half: (along) => 0.14 * Math.sin(Math.PI * Math.min(1, along * 1.7)) + 0.006 * (1 - along),
  },
  berries: {
    step: 7.5,
    from: 9,
    length: (along) => 84 - 38 * along,
    lean: (along) => 1.15 - 0.5 * along,
    half: belly(0.26, 0.42, 0.9),
    berries: 1,
  },
} satisfies Record<string, Kind>;

export type FrondKind = keyof typeof kinds;

/** A branch that grows upwards in a box of 248 by 400, painted leaf by leaf */
export function paintFrond(kindName: FrondKind, colourName: Green, scale: number, seed = 3): OffscreenCanvas {
  const kind: Kind = kinds[kindName];
  const colours = greens[colourName];
  const random = chance(seed);
  const paint = new Watercolour(248 * scale, 400 * scale, scale);
  const stem: (readonly [x: number, y: number, heading: number])[] = [];
  // Starts near the foot of the box, pointing up and slightly to the left.
  let [x, y, heading] = [124, 388, -Math.PI / 2 - 0.14];
  // Sixty steps of 5.25 make a stem of 315 units. The heading gains about 0.39 radians on the way,
  // so the branch curves over to the right.
  for (const _ of upTo(61)) {
    stem.push([x, y, heading]);
    x += Math.cos(heading) * 5.25;
    y += Math.sin(heading) * 5.25;
    heading += 0.0065 + (random() - 0.5) * 0.02;
  }
  paint.wash(
    colours.stem,
    (context) => {
      context.strokeStyle = "#bbb";
      context.lineCap = "round";
      // Since the first point is cut off, place is the index of the point before this one. The
      // width falls from 3.8 units to about 1.2, which takes a stroke for each piece, and round
      // caps hide the joints.
      stem.slice(1).forEach(([toX, toY], place) => {
        context.lineWidth = (3.1 * (1 - place / 70) + 0.7) * scale;
        context.beginPath();
        context.moveTo(stem[place]![0] * scale, stem[place]![1] * scale);
        context.lineTo(toX * scale, toY * scale);
        context.stroke();
      });
    },
    { rough: 0.9, load: 1.1 },
  );
  // Stopping below 60 keeps the index inside the stem. Eucalyptus goes 6, 14, 22 and on to 54,
  // which makes seven pairs.
  for (let place = kind.from ?? 6; place < 60; place += kind.step)
    for (const side of [-1, 1]) {
      // Steps can be fractions, so the place is rounded down to a point, while the share below
      // keeps the exact value.
      const [atX, atY, direction] = stem[Math.floor(place)]!;
      const along = place / 60;
      // Side -1 leans to the left of the stem and 1 to the right. The bend has the opposite sign,
      // so leaves curve back towards the stem's direction.
      const one = blade(
        [atX, atY],
        kind.length(along) * (0.87 + random() * 0.26),
        direction + side * (kind.lean(along) + (random() - 0.5) * 0.22),
        -side * 0.35,
        kind.half,
        random,
        0.012,
      );
      paint.wash(
        random() < 0.3 ? colours.far : colours.near,
        (context) => {
          context.fillStyle = fromStem(context, one.spots[0]!, one.tip, scale);
          context.fill(softPath(one.spots, scale));
        },
        { seed: seed + place * 3 + side, box: one.box, edge: 0.55, hides: 0.6, bloom: 0.9 },
      );
      // Kinds without berries stop before the draw. For the others the value is the chance for
      // each leaf.
      if (kind.berries && random() < kind.berries) {
        const radius = 6.5 + random() * 3.4;
        // Beside the stem by 1.6 radii and one radius lower, so the berry clears the stem on its
        // leaf's side.
        const [berryX, berryY] = [atX + side * radius * 1.6, atY + radius];
        paint.wash(
          colours.fruit,
          (context) => {
            context.fillStyle = roundLight(context, berryX * scale, berryY * scale, radius * scale);
            context.beginPath();
            // Narrower than high and slightly turned, it stays within the box of one radius each
            // way. The end angle of 7 exceeds a full turn and closes it.
            context.ellipse(berryX * scale, berryY * scale, radius * 0.84 * scale, radius * scale, 0.2, 0, 7);
            context.fill();
          },
          {
            box: [berryX - radius, berryY - radius, 2 * radius, 2 * radius],
            hides: 0.9,
            rough: 0.9,
            seed: place,
          },
        );
      }
    }
  return paint.canvas();
}

/**
 * Runs from the base of the leaf to its tip, with the darkest grey just past the middle.
 */
function fromStem(
  context: Context,
  [x, y]: readonly [number, number],
  [toX, toY]: readonly [number, number],
  scale: number,
): CanvasGradient {
  const gradient = context.createLinearGradient(x * scale, y * scale, toX * scale, toY * scale);
  gradient.addColorStop(0, "#ccc");
  gradient.addColorStop(0.55, "#6a6a6a");
  gradient.addColorStop(1, "#bbb");
  return gradient;
}

/**
 * The inner circle sits up and to the left by 0.3 radii, which makes the berry look round instead
 * of flat.
 */
function roundLight(context: Context, x: number, y: number, radius: number): CanvasGradient {
  const gradient = context.createRadialGradient(x - radius * 0.3, y - radius * 0.3, 0.5, x, y, radius);
  gradient.addColorStop(0, "#555");
  gradient.addColorStop(1, "#ddd");
  return gradient;
}
