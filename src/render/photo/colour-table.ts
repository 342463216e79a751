import { clamp } from "../../base/maths.ts";
import { createPassingMap } from "../../base/passing-map.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { cubeNumbers, eachCubeLine } from "./cube-lines.ts";
import { filmLookColour } from "./film-look-colour.ts";
import { kernel, passRows } from "./pixel-kernel.ts";

/** A cube of colours: RGB triples 0..1, red runs fastest. */
export interface Lut {
  /** Points per side */
  readonly size: number;
  readonly data: Float32Array;
}

/** Stored tables have at most this many points per side. */
const storedSize = 33;
const filmSize = 25;

const filmTables = new Map<string, Lut | null>();
/** Each takes half a megabyte, and its text as much again. */
const storedTables = createPassingMap<Lut | null>(8, 60_000);

/** The table of a film look, baked on first use. */
export function filmLookLut(id: string): Lut | null {
  if (!filmTables.has(id)) {
    const colour = filmLookColour(id);
    filmTables.set(id, colour && fillTable(filmSize, (rgb) => colour(rgb)));
  }
  return filmTables.get(id)!;
}

/** A stored table if there is one, else a film look. */
export function lutForFilter(mode: string | undefined, cube: string | undefined): Lut | null {
  return cube ? decodeStoredLut(cube) : filmLookLut(mode || "portra");
}

/** Reads the text of a `.cube` file; fails with a sentence for the user. */
export function readCubeLut(text: string): Lut {
  let size = 0;
  let low = [0, 0, 0];
  let high = [1, 1, 1];
  const numbers: number[] = [];
  eachCubeLine(text, (word, rest) => {
    if (word === "LUT_1D_SIZE") throw new Error("That's a 1D LUT. Vemble reads 3D .cube files.");
    const values = word === "TITLE" ? [] : cubeNumbers(rest);
    if (word === "LUT_3D_SIZE") size = values[0];
    else if (word === "DOMAIN_MIN") low = values.slice(0, 3);
    else if (word === "DOMAIN_MAX") high = values.slice(0, 3);
    else if (!word && values.length >= 3) numbers.push(values[0], values[1], values[2]);
  });
  const count = size ** 3 * 3;
  const sound = Number.isInteger(size) && size >= 2 && size <= 128 && numbers.length >= count;
  if (!sound || [...low, ...high].some(Number.isNaN) || numbers.some(Number.isNaN))
    throw new Error("That .cube file couldn't be read — it needs LUT_3D_SIZE and its table.");
  const data = Float32Array.from(numbers.slice(0, count), (value, i) => {
    const from = low[i % 3];
    return clamp((value - from) / Math.max(0.000001, high[i % 3] - from), 0, 1);
  });
  return { size, data };
}

/** The table as a filter keeps it: its size, a colon, and base64 of one byte a value. */
export function encodeStoredLut(lut: Lut): string {
  const size = Math.min(storedSize, lut.size);
  const { data } = fillTable(size, ([r, g, b]) => sampleLut(lut, r, g, b));
  let bytes = "";
  for (const value of data) bytes += String.fromCharCode(Math.round(value * 255));
  return `${size}:${btoa(bytes)}`;
}

export function decodeStoredLut(text: string): Lut | null {
  const known = storedTables.get(text);
  if (known !== undefined) return known;
  const table = readStoredLut(text);
  storedTables.set(text, table);
  return table;
}

function readStoredLut(text: string): Lut | null {
  const colon = text.indexOf(":");
  const size = Number(text.slice(0, colon));
  if (colon < 0 || !Number.isInteger(size) || size < 2) return null;
  try {
    const bytes = atob(text.slice(colon + 1));
    if (bytes.length < size ** 3 * 3) return null;
    return { size, data: Float32Array.from({ length: size ** 3 * 3 }, (_, i) => bytes.charCodeAt(i) / 255) };
  } catch {
    return null;
  }
}

/** The colour between the eight nearest points; all values 0..1. */
export function sampleLut({ size, data }: Lut, r: number, g: number, b: number): [number, number, number] {
  const last = size - 1;
  const [red, green, blue] = [r * last, g * last, b * last];
  const [r0, g0, b0] = [Math.floor(red), Math.floor(green), Math.floor(blue)];
  const stepRed = r0 < last ? 3 : 0;
  const stepGreen = g0 < last ? size * 3 : 0;
  const stepBlue = b0 < last ? size * size * 3 : 0;
  const [fr, fg, fb] = [red - r0, green - g0, blue - b0];
  const start = ((b0 * size + g0) * size + r0) * 3;
  const channel = (at: number) => {
    const along = (from: number) => data[from] + (data[from + stepRed] - data[from]) * fr;
    const face = (from: number) => {
      const near = along(from);
      return near + (along(from + stepGreen) - near) * fg;
    };
    const near = face(at);
    return near + (face(at + stepBlue) - near) * fb;
  };
  return [channel(start), channel(start + 1), channel(start + 2)];
}

/** Moves every colour towards the table's, by `amount` percent. */
export function applyLut(picture: PixelPicture, { size, data }: Lut, amount: number): void {
  const strength = clamp(amount / 100, 0, 1);
  if (!strength) return;
  passRows(picture, picture.data, {}, { table: size ** 3 * 16 }, ({ view, blocks: { table } }) => {
    const points = new Float32Array(view.buffer, table, size ** 3 * 4);
    for (let point = 0; point < size ** 3; point++)
      for (let k = 0; k < 3; k++) points[point * 4 + k] = data[point * 3 + k];
    return ({ source, target }) => kernel.lutRow(source, target, picture.width, table, size, strength);
  });
}

function fillTable(size: number, colour: (rgb: [number, number, number]) => ArrayLike<number>): Lut {
  const data = new Float32Array(size ** 3 * 3);
  let at = 0;
  for (let b = 0; b < size; b++)
    for (let g = 0; g < size; g++)
      for (let r = 0; r < size; r++, at += 3)
        data.set(colour([r / (size - 1), g / (size - 1), b / (size - 1)]), at);
  return { size, data };
}
