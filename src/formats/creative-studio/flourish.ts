import { radians, roundTo } from "../../base/maths.ts";

export type Spot = readonly [x: number, y: number];

/** From the outside in, beginning at that angle (0 right, 90 below); negative turns go against the clock. */
export function curl([x, y]: Spot, radius: number, start: number, turns: number): Spot[] {
  const count = Math.max(3, Math.round(Math.abs(turns) * 7));
  return Array.from({ length: count + 1 }, (_, step): Spot => {
    const along = step / count;
    const angle = radians(start + 360 * turns * along);
    const reach = radius * (1 - 0.82 * along ** 0.85);
    return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)];
  });
}

/**
 * The line that a hand would draw through these spots, as path data: its bend changes evenly from each spot to the
 * next. It is found from the angles between the straight pieces, by equations that tie each spot to its neighbours.
 */
export function flowing(spots: readonly Spot[]): string {
  const last = spots.length - 1;
  const lengths = spots.slice(1).map(([x, y], at) => Math.hypot(x - spots[at]![0], y - spots[at]![1]));
  const headings = spots.slice(1).map(([x, y], at) => Math.atan2(y - spots[at]![1], x - spots[at]![0]));
  /** How much the straight pieces turn at each spot, between half a turn either way */
  const turns = headings.map((heading, at) => {
    const turn = at ? heading - headings[at - 1]! : 0;
    return Math.atan2(Math.sin(turn), Math.cos(turn));
  });
  turns.push(0);
  // Solved from the first spot to the last, then back.
  const factors: number[] = [];
  const sums: number[] = [];
  for (let at = 0; at <= last; at++) {
    const [before, after] = [1 / (lengths[at - 1] ?? Infinity), 1 / (lengths[at] ?? Infinity)];
    const ends = at === 0 || at === last;
    const own = ends ? 1 : 2 * (before + after);
    const [toBefore, toAfter] = [at === last ? 1 : before, at === 0 ? 1 : after];
    const right = ends ? (at ? 0 : -turns[1]!) : -(2 * turns[at]! * before + (turns[at + 1] ?? 0) * after);
    const share = own - (at ? toBefore * factors[at - 1]! : 0);
    factors.push(at === last ? 0 : toAfter / share);
    sums.push((right - (at ? toBefore * sums[at - 1]! : 0)) / share);
  }
  const leaving: number[] = [];
  for (let at = last; at >= 0; at--) leaving[at] = sums[at]! - factors[at]! * (leaving[at + 1] ?? 0);
  const text = (x: number, y: number) => `${roundTo(x, 1)} ${roundTo(y, 1)}`;
  const curves = lengths.map((length, at) => {
    const [from, to] = [spots[at]!, spots[at + 1]!];
    const out = leaving[at]!;
    const into = -turns[at + 1]! - leaving[at + 1]!;
    const [first, second] = [headings[at]! + out, headings[at]! - into];
    const reach = (own: number, other: number) => (length * velocity(own, other)) / 3;
    const [ahead, back] = [reach(out, into), reach(into, out)];
    return `C${text(from[0] + ahead * Math.cos(first), from[1] + ahead * Math.sin(first))} ${text(to[0] - back * Math.cos(second), to[1] - back * Math.sin(second))} ${text(...to)}`;
  });
  return `M${text(...spots[0]!)}${curves.join("")}`;
}

/** How far a handle reaches, so that arcs come out round */
function velocity(own: number, other: number): number {
  const [a, b] = [Math.sin(own), Math.sin(other)];
  const [c, d] = [Math.cos(own), Math.cos(other)];
  const bow = Math.SQRT2 * (a - b / 16) * (b - a / 16) * (c - d);
  return (2 + bow) / (1 + 0.618 * c + 0.382 * d);
}

export const mirrored = (spots: readonly Spot[], width: number): Spot[] =>
  spots.map(([x, y]) => [width - x, y]);
