import { gridSteps } from "./tables.ts";

/** Where each byte falls on an axis of the grid: the point below it, and how far it is on the way to the next */
const places = Uint8Array.from({ length: 256 }, (_, byte) =>
  Math.min(gridSteps - 2, Math.floor((byte * 32) / 255)),
);
const fractions = Float32Array.from({ length: 256 }, (_, byte) => (byte * 32) / 255 - places[byte]);

/** Straight lines between the eight grid points around a colour, four values a point. */
function interpolate(
  table: Float32Array,
  red: number,
  green: number,
  blue: number,
  result: Float32Array,
): void {
  const corner = 4 * ((places[blue] * gridSteps + places[green]) * gridSteps + places[red]);
  const [r, g, b] = [fractions[red], fractions[green], fractions[blue]];
  const up = 4 * gridSteps;
  const back = up * gridSteps;
  const w000 = (1 - r) * (1 - g) * (1 - b);
  const w100 = r * (1 - g) * (1 - b);
  const w010 = (1 - r) * g * (1 - b);
  const w110 = r * g * (1 - b);
  const w001 = (1 - r) * (1 - g) * b;
  const w101 = r * (1 - g) * b;
  const w011 = (1 - r) * g * b;
  const w111 = r * g * b;
  for (let value = 0; value < 4; value++) {
    const at = corner + value;
    result[value] =
      w000 * table[at] +
      w100 * table[at + 4] +
      w010 * table[at + up] +
      w110 * table[at + up + 4] +
      w001 * table[at + back] +
      w101 * table[at + back + 4] +
      w011 * table[at + back + up] +
      w111 * table[at + back + up + 4];
  }
}

/** Four ink bytes for each RGBA pixel, by the `cmyk` table of a print condition. */
export function inksOfPixels(
  rgba: Uint8ClampedArray | Uint8Array,
  table: Float32Array,
  overWhite = true,
): Uint8Array<ArrayBuffer> {
  const inks = new Float32Array(4);
  const bytes = new Uint8Array(rgba.length);
  let last = -1;
  for (let at = 0; at < rgba.length; at += 4) {
    let [red, green, blue] = [rgba[at], rgba[at + 1], rgba[at + 2]];
    const alpha = rgba[at + 3] / 255;
    if (overWhite && alpha < 1) {
      const onWhite = (byte: number) => Math.round(byte * alpha + 255 * (1 - alpha));
      [red, green, blue] = [onWhite(red), onWhite(green), onWhite(blue)];
    }
    const colour = (red << 16) | (green << 8) | blue;
    if (colour !== last) interpolate(table, red, green, blue, inks);
    last = colour;
    for (let ink = 0; ink < 4; ink++) bytes[at + ink] = Math.round(inks[ink] * 255);
  }
  return bytes;
}
