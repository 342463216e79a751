import type { PixelPicture } from "../../design/records/index.ts";

/** 0..255 */
export type PaletteColour = readonly [red: number, green: number, blue: number];

/** 1 for each pixel that is like its neighbours: not on an edge. */
export function findFlatPixels({ data, width, height }: PixelPicture): Uint8Array {
  const flat = new Uint8Array(width * height).fill(1);
  const compare = (place: number, other: number) => {
    const [a, b] = [4 * place, 4 * other];
    for (let channel = 0; channel < 4; channel++) {
      if (Math.abs(data[a + channel] - data[b + channel]) <= 12) continue;
      flat[place] = flat[other] = 0;
      return;
    }
  };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const place = y * width + x;
      if (x > 0) compare(place, place - 1);
      if (y > 0) compare(place, place - width);
    }
  }
  return flat;
}

/** How far a colour may lie from the line between two others and still be their mixture. */
const mixtureWidth = 30;

/** What pixels on soft edges hold of a second colour. */
export interface Blends {
  /** Its place in the palette */
  readonly other: Int8Array;
  /** Its part in 255ths, at most half; 0 in pixels of one colour */
  readonly part: Uint8Array;
}

/**
 * The soft edge between two colours belongs to one or the other. Left to itself it would take a third colour of the
 * palette that happens to lie between, and every shape would get a thin rim.
 */
export function settleBlends(
  pixels: PixelPicture,
  flat: Uint8Array,
  labels: Int8Array,
  palette: readonly PaletteColour[],
): Blends {
  const { data, width, height } = pixels;
  const before = labels.slice();
  const blends = { other: new Int8Array(labels.length), part: new Uint8Array(labels.length) };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const place = y * width + x;
      if (flat[place] || before[place] < 0) continue;
      const near = labelsAround(flat, before, x, y, width, height);
      // A single colour around: this is a fine line of its own, not a mixture.
      if ((near & (near - 1)) === 0) continue;
      const mixture = mixtureOf([data[4 * place], data[4 * place + 1], data[4 * place + 2]], near, palette);
      if (!mixture) continue;
      labels[place] = mixture.main;
      blends.other[place] = mixture.other;
      blends.part[place] = Math.round(mixture.part * 255);
    }
  }
  return blends;
}

/** A bit for each label of the flat pixels up to two pixels away. */
function labelsAround(
  flat: Uint8Array,
  labels: Int8Array,
  x: number,
  y: number,
  width: number,
  height: number,
): number {
  let found = 0;
  const lastRow = Math.min(height - 1, y + 2);
  const lastColumn = Math.min(width - 1, x + 2);
  for (let row = Math.max(0, y - 2); row <= lastRow; row++) {
    for (let column = Math.max(0, x - 2); column <= lastColumn; column++) {
      const place = row * width + column;
      if (flat[place] && labels[place] >= 0) found |= 1 << labels[place];
    }
  }
  return found;
}

interface Mixture {
  readonly main: number;
  readonly other: number;
  readonly part: number;
}

/** The two of these colours whose mixture comes nearest; null when none comes near. */
function mixtureOf(colour: PaletteColour, near: number, palette: readonly PaletteColour[]): Mixture | null {
  let main = -1;
  let least = Number.POSITIVE_INFINITY;
  for (let place = 0; place < palette.length; place++) {
    if (((near >>> place) & 1) === 0) continue;
    const gap = squared(minus(palette[place], colour));
    if (gap < least) [main, least] = [place, gap];
  }
  const from = palette[main];
  const offset = minus(colour, from);
  let best: Mixture | null = null;
  least = mixtureWidth ** 2;
  for (let other = 0; other < palette.length; other++) {
    if (other === main || ((near >>> other) & 1) === 0) continue;
    const way = minus(palette[other], from);
    const length = squared(way);
    const part = (offset[0] * way[0] + offset[1] * way[1] + offset[2] * way[2]) / (length || 1);
    const aside = squared(offset) - part * part * length;
    if (part < 0 || aside >= least) continue;
    least = aside;
    best = { main, other, part: Math.min(0.5, part) };
  }
  return best;
}

const minus = (a: PaletteColour, b: PaletteColour): PaletteColour => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
const squared = (a: PaletteColour): number => a[0] ** 2 + a[1] ** 2 + a[2] ** 2;
