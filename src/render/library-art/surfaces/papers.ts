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
  // Read for every pixel: plain numbers only.
  return (x, y) => {
    let most = 0;
    const column = Math.floor(x / cell);
    const row = Math.floor(y / cell);
    for (let down = -1; down <= 1; down++)
      for (let aside = -1; aside <= 1; aside++) {
        const thrown = dice(column + aside, row + down, seed);
        if (thrown[0] > share) continue;
        const toX = x - (column + aside + thrown[1]) * cell;
        const toY = y - (row + down + thrown[2]) * cell;
        const near = 1.4 - Math.sqrt(toX * toX + toY * toY) / radius(thrown[3]);
        if (near > most) most = near;
      }
    return Math.min(1, most * 2.4);
  };
}

type Dice = readonly [number, number, number, number];

/** The cells that were thrown last: neighbouring pixels ask for the same ones again and again. */
const thrown: (readonly [column: number, row: number, seed: number, dice: Dice] | undefined)[] = [];

/** Four numbers from 0 to 1 that belong to a cell */
export function dice(column: number, row: number, seed: number): Dice {
  const place = (Math.imul(column, 73) ^ Math.imul(row, 977) ^ Math.imul(seed, 3571)) & 8191;
  const last = thrown[place];
  if (last && last[0] === column && last[1] === row && last[2] === seed) return last[3];
  let state = Math.imul(column, 374_761_393) ^ Math.imul(row, 668_265_263) ^ Math.imul(seed, 1_274_126_177);
  const next = (): number => {
    state = Math.imul(state ^ (state >>> 15), 2_246_822_519) + 0x9e3779b9;
    return ((state ^ (state >>> 13)) >>> 0) / 4_294_967_296;
  };
  next();
  const result: Dice = [next(), next(), next(), next()];
  thrown[place] = [column, row, seed, result];
  return result;
}

/** Distances to the nearest and the second nearest point strewn over the page, in cells */
export function cells(x: number, y: number, size: number, seed: number): readonly [number, number] {
  let near = 9;
  let next = 9;
  const column = Math.floor(x / size);
  const row = Math.floor(y / size);
  for (let down = -1; down <= 1; down++)
    for (let aside = -1; aside <= 1; aside++) {
      const thrown = dice(column + aside, row + down, seed);
      const toX = x / size - column - aside - thrown[0];
      const toY = y / size - row - down - thrown[1];
      const far = Math.sqrt(toX * toX + toY * toY);
      if (far < near) {
        next = near;
        near = far;
      } else if (far < next) next = far;
    }
  return [near, next];
}
