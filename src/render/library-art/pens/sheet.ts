import { chance } from "../../../design/templates/forms.ts";

export type Context = OffscreenCanvasRenderingContext2D;
export type Colour = readonly [red: number, green: number, blue: number];

/** A canvas in pixels whose pixels are read back often */
export function sheet(width: number, height = width): readonly [OffscreenCanvas, Context] {
  const canvas = new OffscreenCanvas(Math.max(1, Math.round(width)), Math.max(1, Math.round(height)));
  return [canvas, canvas.getContext("2d", { willReadFrequently: true })!];
}

const read = new Map<string, Colour>();

/** 0 to 255. Surfaces ask for every pixel, so each colour is read once. */
export function channels(colour: string): Colour {
  let known = read.get(colour);
  if (!known) {
    known = [
      Number.parseInt(colour.slice(1, 3), 16),
      Number.parseInt(colour.slice(3, 5), 16),
      Number.parseInt(colour.slice(5, 7), 16),
    ];
    read.set(colour, known);
  }
  return known;
}

/** 0 black to 1 white, as bright as it looks */
export function brightness(colour: string): number {
  const [red, green, blue] = channels(colour);
  return (0.3 * red + 0.59 * green + 0.11 * blue) / 255;
}

const size = 1024;

/**
 * Fields of noise from 0 to 1 that repeat after 1024 steps. They are read at places in units of the drawing, so a
 * larger copy shows the same picture, only finer.
 */
function field(frequency: number, octaves: number, seed: number): (x: number, y: number) => number {
  let values: Float32Array | undefined;
  // Read for every pixel of every wash: plain numbers only.
  return (x, y) => {
    values ??= grow(frequency, octaves, seed);
    const left = Math.floor(x);
    const top = Math.floor(y);
    const u = x - left;
    const v = y - top;
    const a = left & 1023;
    const b = (left + 1) & 1023;
    const c = (top & 1023) << 10;
    const d = ((top + 1) & 1023) << 10;
    const upper = values[c + a]! * (1 - u) + values[c + b]! * u;
    return upper * (1 - v) + (values[d + a]! * (1 - u) + values[d + b]! * u) * v;
  };
}

/** Octaves of soft noise; each has a whole number of cells across the field, so that no seam shows. */
function grow(frequency: number, octaves: number, seed: number): Float32Array {
  const random = chance(seed);
  const values = new Float32Array(size * size);
  let total = 0;
  for (let octave = 0; octave < octaves; octave++) {
    const cells = Math.max(2, Math.round(frequency * size * 2 ** octave));
    const strength = 0.5 ** octave;
    total += strength;
    const table = Float32Array.from({ length: cells * cells }, random);
    const step = cells / size;
    for (let row = 0; row < size; row++) {
      const y = row * step;
      const top = Math.floor(y);
      const v = ease(y - top);
      const [upper, lower] = [(top % cells) * cells, ((top + 1) % cells) * cells];
      for (let column = 0; column < size; column++) {
        const x = column * step;
        const left = Math.floor(x);
        const u = ease(x - left);
        const right = (left + 1) % cells;
        const a = table[upper + left]! * (1 - u) + table[upper + right]! * u;
        const b = table[lower + left]! * (1 - u) + table[lower + right]! * u;
        values[row * size + column]! += strength * (a * (1 - v) + b * v);
      }
    }
  }
  return values.map((value) => value / total);
}

const ease = (t: number): number => t * t * (3 - 2 * t);

/** Turned, so that the grid of the noise never stands upright */
function turned(read: (x: number, y: number) => number, angle: number): (x: number, y: number) => number {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return (x, y) => read(x * cos - y * sin + 5000, x * sin + y * cos + 5000);
}

/** How hands and wet edges stray, aside and down */
export const strayAside = turned(field(0.045, 3, 3), 0.6);
export const strayDown = turned(field(0.045, 3, 77), 0.9);
/** Where pigment gathers, and where water ran back into it */
export const pooled = turned(field(0.011, 5, 5), 0.5);
export const bloomed = turned(field(0.02, 4, 9), 1.1);
/** The tooth of paper */
export const tooth = turned(field(0.5, 2, 21), 0.35);

/** Steps of the noise fields for each unit of a drawing */
export const grainOfUnit = 2.25;

/** Changes each pixel that holds paint: `change` gets its bytes, its place in them and its place in units. */
export function eachPixel(
  canvas: OffscreenCanvas,
  scale: number,
  change: (data: Uint8ClampedArray, place: number, x: number, y: number) => void,
): OffscreenCanvas {
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  const image = context.getImageData(0, 0, canvas.width, canvas.height);
  const step = grainOfUnit / scale;
  for (let row = 0, place = 0; row < canvas.height; row++)
    for (let column = 0; column < canvas.width; column++, place += 4)
      if (image.data[place + 3]) change(image.data, place, column * step, row * step);
  context.putImageData(image, 0, 0);
  return canvas;
}

/** Grain of paper or print in the colour; transparency stays as it is, so that files stay small. */
export const grained = (canvas: OffscreenCanvas, scale: number, strength: number): OffscreenCanvas =>
  eachPixel(canvas, scale, (data, place, x, y) => {
    const change = (tooth(x, y) - 0.5) * strength + (pooled(x * 2, y * 2) - 0.5) * strength * 0.5;
    for (let channel = 0; channel < 3; channel++) data[place + channel]! += change;
  });

/** The same drawing by an unsteady hand; `reach` in units */
export function unsteady(canvas: OffscreenCanvas, scale: number, reach: number): OffscreenCanvas {
  const { width, height } = canvas;
  const from = canvas.getContext("2d", { willReadFrequently: true })!.getImageData(0, 0, width, height).data;
  const [result, context] = sheet(width, height);
  const image = context.createImageData(width, height);
  const to = image.data;
  const step = grainOfUnit / scale;
  const far = reach * scale * 2;
  for (let row = 0, place = 0; row < height; row++)
    for (let column = 0; column < width; column++, place += 4) {
      const x = column + (strayAside(column * step * 0.5, row * step * 0.5) - 0.5) * far;
      const y = row + (strayDown(column * step * 0.5, row * step * 0.5) - 0.5) * far;
      const left = Math.min(width - 2, Math.max(0, Math.floor(x)));
      const top = Math.min(height - 2, Math.max(0, Math.floor(y)));
      const [u, v] = [Math.min(1, Math.max(0, x - left)), Math.min(1, Math.max(0, y - top))];
      const spot = (top * width + left) * 4;
      const below = spot + width * 4;
      const [a, b, c, d] = [
        from[spot + 3]! * (1 - u) * (1 - v),
        from[spot + 7]! * u * (1 - v),
        from[below + 3]! * (1 - u) * v,
        from[below + 7]! * u * v,
      ];
      const whole = a + b + c + d;
      if (whole < 1) continue;
      for (let channel = 0; channel < 3; channel++)
        to[place + channel] =
          (a * from[spot + channel]! +
            b * from[spot + 4 + channel]! +
            c * from[below + channel]! +
            d * from[below + 4 + channel]!) /
          whole;
      to[place + 3] = whole;
    }
  context.putImageData(image, 0, 0);
  return result;
}
