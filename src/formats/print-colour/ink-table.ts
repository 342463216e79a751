import { gridSteps } from "./tables.ts";

/** Where each byte falls on an axis of the grid: the point below it, and how far it is on the way to the next */
const places = Uint8Array.from({ length: 256 }, (_, byte) =>
  Math.min(gridSteps - 2, Math.floor((byte * 32) / 255)),
);
const fractions = Float32Array.from({ length: 256 }, (_, byte) => (byte * 32) / 255 - places[byte]);

const steps = { green: 4 * gridSteps, blue: 4 * gridSteps * gridSteps } as const;

/** Four ink bytes for each RGBA pixel, by the `cmyk` table of a print condition. */
export function inksOfPixels(
  rgba: Uint8ClampedArray | Uint8Array,
  table: Float32Array,
  overWhite = true,
): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(rgba.length);
  let last = -1;
  for (let at = 0; at < rgba.length; at += 4) {
    let red = rgba[at];
    let green = rgba[at + 1];
    let blue = rgba[at + 2];
    const alpha = rgba[at + 3];
    if (overWhite && alpha < 255) {
      red = onWhite(red, alpha);
      green = onWhite(green, alpha);
      blue = onWhite(blue, alpha);
    }
    const colour = (red << 16) | (green << 8) | blue;
    if (colour === last) {
      bytes.copyWithin(at, at - 4, at);
      continue;
    }
    last = colour;
    // Straight lines between the eight grid points around the colour
    const corner = 4 * places[red] + steps.green * places[green] + steps.blue * places[blue];
    const r = fractions[red];
    const g = fractions[green];
    const b = fractions[blue];
    for (let ink = 0; ink < 4; ink++) {
      const low = corner + ink;
      const high = low + steps.blue;
      const first = between(table, low, r, g);
      bytes[at + ink] = 255 * (first + b * (between(table, high, r, g) - first)) + 0.5;
    }
  }
  return bytes;
}

const onWhite = (byte: number, alpha: number): number => Math.round(255 + (alpha * (byte - 255)) / 255);

/** Among four grid points of the same blue */
function between(table: Float32Array, at: number, r: number, g: number): number {
  const near = table[at] + r * (table[at + 4] - table[at]);
  const far = at + steps.green;
  return near + g * (table[far] + r * (table[far + 4] - table[far]) - near);
}
