import { smoothstep } from "../../../base/maths.ts";
import type { Art } from "../art.ts";
import { bloomed, channels, grainOfUnit } from "../pens/sheet.ts";
import { cloud, grain, lighten, surface, towardsEdge, withinOne } from "./surface.ts";

/** One wash on a sheet: where it is strongest (0 everywhere else) and in what colour */
export interface Wash {
  readonly colour: string;
  readonly where?: (x: number, y: number) => number;
  readonly load?: number;
}

export const fromTop =
  (reach = 600) =>
  (_: number, y: number): number =>
    withinOne(1 - y / reach);
export const fromBottom =
  (reach = 600) =>
  (_: number, y: number): number =>
    withinOne(1 - (600 - y) / reach);
export const atEdges = (x: number, y: number): number => smoothstep(0.35, 1, towardsEdge(x, y));
export const inMiddle = (x: number, y: number): number => 1 - smoothstep(0.05, 0.75, towardsEdge(x, y));
export const aslant = (x: number, y: number): number => withinOne((x / 400 + y / 600) / 2);
export const band =
  (height: number, reach = 90) =>
  (_: number, y: number): number =>
    Math.exp(-(((y - height) / reach) ** 2));

/** Wet washes on a whole sheet of watercolour paper, with blooms where water ran back */
export function washedPaper(
  words: string,
  paper: string,
  washes: readonly Wash[],
  { bloom = 0.6, specks }: { bloom?: number; specks?: (x: number, y: number, to: number[]) => void } = {},
): Art {
  const ground = channels(paper);
  const pigments = washes.map(({ colour }) =>
    channels(colour).map((value) => -Math.log(Math.max(0.012, value / 255))),
  );
  return surface(words, (x, y, to) => {
    const density = [0, 0, 0];
    washes.forEach(({ where, load = 1 }, place) => {
      const [aside, down] = [x + place * 613, y + place * 347];
      // The edge of each wash wanders, as wet paper carries it.
      const strength = where
        ? withinOne(where(x + (cloud(aside, down, 90) - 0.5) * 120, y + (cloud(down, aside, 90) - 0.5) * 120))
        : 1;
      if (strength < 0.004) return;
      const back = bloomed(aside * grainOfUnit * 0.7, down * grainOfUnit * 0.7) - 0.56;
      const ring = Math.exp(-((back / 0.016) ** 2)) * bloom * 0.22;
      const lifted = back > 0 ? bloom * 0.36 * Math.min(1, back * 14) * Math.exp(-back * 10) : 0;
      const pigment = load * strength * ((0.35 + 1.2 * cloud(aside, down, 70)) * (1 - lifted) + ring);
      for (let channel = 0; channel < 3; channel++) density[channel]! += pigment * pigments[place]![channel]!;
    });
    const rough = 1 + grain(x, y) * 0.3;
    for (let channel = 0; channel < 3; channel++)
      to[channel] = ground[channel]! * Math.exp(-density[channel]! * rough);
    lighten(to, grain(x, y) * 5);
    specks?.(x, y, to);
  });
}

/** Points strewn over a page: each cell of the grid may hold one. */
export function strewn(
  cell: number,
  share: number,
  radius: (chance: number) => number,
  seed = 1,
): (x: number, y: number) => number {
  return (x, y) => {
    let most = 0;
    const [column, row] = [Math.floor(x / cell), Math.floor(y / cell)];
    for (let down = -1; down <= 1; down++)
      for (let aside = -1; aside <= 1; aside++) {
        const [a, b, c, d] = dice(column + aside, row + down, seed);
        if (a > share) continue;
        const [atX, atY] = [(column + aside + b) * cell, (row + down + c) * cell];
        const size = radius(d);
        most = Math.max(most, withinOne(1.4 - Math.hypot(x - atX, y - atY) / size));
      }
    return Math.min(1, most * 2.4);
  };
}

/** Four numbers from 0 to 1 that belong to a cell */
export function dice(column: number, row: number, seed: number): readonly [number, number, number, number] {
  let state = Math.imul(column, 374_761_393) ^ Math.imul(row, 668_265_263) ^ Math.imul(seed, 1_274_126_177);
  const next = (): number => {
    state = Math.imul(state ^ (state >>> 15), 2_246_822_519) + 0x9e3779b9;
    return ((state ^ (state >>> 13)) >>> 0) / 4_294_967_296;
  };
  next();
  return [next(), next(), next(), next()];
}

/** Distances to the nearest and the second nearest point strewn over the page, in cells */
export function cells(x: number, y: number, size: number, seed: number): readonly [number, number] {
  let [near, next] = [9, 9];
  const [column, row] = [Math.floor(x / size), Math.floor(y / size)];
  for (let down = -1; down <= 1; down++)
    for (let aside = -1; aside <= 1; aside++) {
      const [a, b] = dice(column + aside, row + down, seed);
      const far = Math.hypot(x / size - column - aside - a, y / size - row - down - b);
      if (far < near) [near, next] = [far, near];
      else if (far < next) next = far;
    }
  return [near, next];
}
