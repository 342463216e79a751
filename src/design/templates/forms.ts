import { degrees, radians } from "../../base/maths.ts";

/* Outlines as path data, for the pen. Lengths are pixels of the sheet, angles degrees from the right, clockwise. */

const short = (value: number): number => Math.round(value * 100) / 100;
type Spot = readonly [x: number, y: number];

const polar = (x: number, y: number, length: number, angle: number): Spot => [
  x + length * Math.cos(radians(angle)),
  y + length * Math.sin(radians(angle)),
];
const write = (...spots: readonly Spot[]): string =>
  spots.map(([x, y]) => `${short(x)} ${short(y)}`).join(" ");

export const polygon = (...spots: readonly Spot[]): string => `M${write(...spots)}Z`;

/** The same numbers for the same seed: drawings look alike every time. */
export function chance(seed: number): () => number {
  let state = seed * 2_654_435_761;
  return () => {
    state = (Math.imul(state ^ (state >>> 15), 2_246_822_519) + 0x9e3779b9) | 0;
    return ((state ^ (state >>> 13)) >>> 0) / 4_294_967_296;
  };
}

export const upTo = (count: number): readonly number[] => Array.from({ length: count }, (_, place) => place);

export function star(
  x: number,
  y: number,
  outer: number,
  inner = outer * 0.42,
  points = 5,
  turn = -90,
): string {
  return polygon(
    ...upTo(2 * points).map((corner) =>
      polar(x, y, corner % 2 ? inner : outer, turn + (corner * 180) / points),
    ),
  );
}

/** Four long points with hollow sides */
export function sparkle(x: number, y: number, r: number): string {
  const k = r * 0.1;
  return `M${write([x, y - r])}Q${write([x + k, y - k], [x + r, y])}Q${write([x + k, y + k], [x, y + r])}Q${write([x - k, y + k], [x - r, y])}Q${write([x - k, y - k], [x, y - r])}Z`;
}

/** Wedges that widen from the middle */
export function rays(
  x: number,
  y: number,
  from: number,
  to: number,
  count: number,
  share = 0.5,
  turn = 0,
): string {
  const step = 360 / count;
  return upTo(count)
    .map((ray) => {
      const middle = turn + ray * step;
      const [a, b] = [middle - (step * share) / 2, middle + (step * share) / 2];
      return polygon(polar(x, y, from, a), polar(x, y, to, a), polar(x, y, to, b), polar(x, y, from, b));
    })
    .join("");
}

/** A leaf that grows from the point; `bend` pushes its middle aside. */
export function leaf(x: number, y: number, length: number, width: number, angle: number, bend = 0): string {
  const side = (along: number, across: number): Spot => {
    const [px, py] = polar(x, y, along * length, angle);
    return polar(px, py, across, angle + 90);
  };
  return `M${write([x, y])}C${write(side(0.25, -width + bend), side(0.7, -width * 0.8 + bend), side(1, bend))}C${write(side(0.72, width * 0.7 + bend), side(0.28, width + bend), [x, y])}Z`;
}

/** A stem with leaves on both sides, curving to one side */
export function sprig(
  x: number,
  y: number,
  length: number,
  angle: number,
  leaves: number,
  size: number,
  curve = 0,
): { readonly stem: string; readonly leaves: string } {
  const end = polar(x, y, length, angle + curve);
  const middle = polar(x, y, length * 0.55, angle - curve * 0.4);
  const spot = (t: number): Spot => [
    (1 - t) ** 2 * x + 2 * t * (1 - t) * middle[0] + t * t * end[0],
    (1 - t) ** 2 * y + 2 * t * (1 - t) * middle[1] + t * t * end[1],
  ];
  const heading = (t: number): number => {
    const [a, b] = [spot(t - 0.02), spot(t + 0.02)];
    return degrees(Math.atan2(b[1] - a[1], b[0] - a[0]));
  };
  const drawn = upTo(leaves).map((place) => {
    const t = 0.18 + (0.78 * place) / Math.max(1, leaves - 1);
    const long = size * (1 - 0.45 * t);
    const side = place % 2 ? 1 : -1;
    return leaf(...spot(t), long, long * 0.24, heading(t) + side * (58 - 22 * t), side * long * 0.08);
  });
  const tip = leaf(...end, size * 0.55, size * 0.13, heading(1));
  return { stem: `M${write([x, y])}Q${write(middle, end)}`, leaves: drawn.join("") + tip };
}

/** A soft line through all points; with `ground` it closes downwards to that height. */
export function hill(spots: readonly Spot[], ground?: number): string {
  const curves = spots.slice(1).map((to, place) => {
    const from = spots[place];
    const before = spots[place - 1] ?? from;
    const after = spots[place + 2] ?? to;
    const first: Spot = [from[0] + (to[0] - before[0]) / 6, from[1] + (to[1] - before[1]) / 6];
    const second: Spot = [to[0] - (after[0] - from[0]) / 6, to[1] - (after[1] - from[1]) / 6];
    return `C${write(first, second, to)}`;
  });
  const line = `M${write(spots[0])}${curves.join("")}`;
  return ground === undefined ? line : `${line}V${ground}H${spots[0][0]}Z`;
}

/** A row of half discs that stand side by side */
export function scallops(x: number, y: number, width: number, radius: number): string {
  const count = Math.ceil(width / (2 * radius));
  return upTo(count)
    .map((place) => `M${short(x + 2 * radius * place)} ${y}a${radius} ${radius} 0 0 1 ${2 * radius} 0Z`)
    .join("");
}

/** What the sun lights of the moon: 0 new, 0.5 full, 1 new again */
export function moonLight(x: number, y: number, r: number, phase: number): string {
  const edge = short(Math.max(0.01, Math.abs(Math.cos(2 * Math.PI * phase)) * r));
  const waxing = phase <= 0.5;
  const bulging = phase > 0.25 && phase < 0.75;
  return `M${x} ${y - r}A${r} ${r} 0 0 ${waxing ? 1 : 0} ${x} ${y + r}A${edge} ${r} 0 0 ${bulging === waxing ? 1 : 0} ${x} ${y - r}Z`;
}

/** A doorway or window with a round head; the point is the middle of its foot. */
export function arch(x: number, y: number, width: number, height: number): string {
  const r = width / 2;
  return `M${x - r} ${y}V${y - height + r}A${r} ${r} 0 0 1 ${x + r} ${y - height + r}V${y}Z`;
}

export function roundBox(x: number, y: number, w: number, h: number, r: number): string {
  return `M${x + r} ${y}H${x + w - r}A${r} ${r} 0 0 1 ${x + w} ${y + r}V${y + h - r}A${r} ${r} 0 0 1 ${x + w - r} ${y + h}H${x + r}A${r} ${r} 0 0 1 ${x} ${y + h - r}V${y + r}A${r} ${r} 0 0 1 ${x + r} ${y}Z`;
}
