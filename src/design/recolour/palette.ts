/*
 * Computes new colours from old ones without touching a design: one function shifts a colour in
 * HSL, the others pick the closest match from a palette or from a list of counted colours. Both
 * kinds of matching rest on `nearest`, so ties fall the same way. The map that `reduceColours`
 * returns has the form that `recolourDesign` takes.
 */
import { colourDistance, hexToHsl, hexToRgb, hslToHex, type Rgb } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import type { ColourEntry } from "./recolour-design.ts";

export interface ColourShift {
  /** Degrees */
  readonly hue: number;
  /** -100..100: to grey, to full colour */
  readonly saturation: number;
  /** -100..100: to black, to white */
  readonly brightness: number;
}

export function adjustColour(colour: string, { hue, saturation, brightness }: ColourShift): string {
  const [h, s, l] = hexToHsl(colour);
  const share = brightness / 100;
  // Moves by a share of the room left, not by a fixed step: lightness 0.4 becomes 0.7 at
  // brightness 50 and 0.2 at -50.
  const light = share >= 0 ? l + (1 - l) * share : l * (1 + share);
  return hslToHex(h + hue, clamp(s * (1 + saturation / 100), 0, 1), clamp(light, 0, 1));
}

/** The palette's colour that looks most like this one. The palette holds at least one. */
export function nearestPaletteColour(colour: string, palette: readonly string[]): string {
  const wanted = hexToRgb(colour);
  return palette[nearest(wanted, palette.map(hexToRgb))];
}

const rounds = 12;

/** Each colour's stand-in when only `n` of them may stay: the most used of those that look alike. */
export function reduceColours(entries: readonly ColourEntry[], n: number): Map<string, string> {
  if (entries.length <= n) return new Map(entries.map(({ color }) => [color, color]));
  const points = entries.map(({ color }) => hexToRgb(color));
  const byWeight = entries.map((_, index) => index).sort((a, b) => entries[b].count - entries[a].count);
  // Starting from the heaviest colours, not from random ones, gives the same result for the same
  // input. An `n` below 1 still leaves one centre.
  let centres = byWeight.slice(0, Math.max(1, n)).map((index) => points[index]);
  let cluster: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    // Must come before the centres move, since `meanOf` reads `cluster`; a centre that attracted
    // no point then stays where it was.
    cluster = points.map((point) => nearest(point, centres));
    centres = centres.map((centre, which) => meanOf(which) ?? centre);
  }
  const heaviest = centres.map((_, which) => byWeight.find((index) => cluster[index] === which));
  return new Map(entries.map(({ color }, index) => [color, entries[heaviest[cluster[index]!]!]!.color]));

  function meanOf(which: number): Rgb | null {
    const sum = { r: 0, g: 0, b: 0 };
    let weight = 0;
    for (const [index, point] of points.entries()) {
      if (cluster[index] !== which) continue;
      const { count } = entries[index];
      weight += count;
      sum.r += point.r * count;
      sum.g += point.g * count;
      sum.b += point.b * count;
    }
    return weight ? { r: sum.r / weight, g: sum.g / weight, b: sum.b / weight } : null;
  }
}

/** Of equals the first */
function nearest(point: Rgb, places: readonly Rgb[]): number {
  let best = 0;
  for (let index = 1; index < places.length; index += 1)
    if (colourDistance(point, places[index]) < colourDistance(point, places[best])) best = index;
  return best;
}
