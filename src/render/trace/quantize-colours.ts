import { rgbToLab } from "../../base/colour.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { type Blends, findFlatPixels, type PaletteColour, settleBlends } from "./blended-pixels.ts";

export interface ColourReduction {
  readonly palette: readonly PaletteColour[];
  /** For each pixel the place of its colour in the palette, -1 where the picture is see-through */
  readonly labels: Int8Array;
  readonly blends: Blends;
}

/** The picture in exactly `count` colours, 2 to 32. With fewer in it, some of the palette stay unused. */
export function quantizeColours(pixels: PixelPicture, count: number): ColourReduction {
  const flat = findFlatPixels(pixels);
  const colours = countColours(pixels, flat);
  const centres = findCentres(colours, count);
  const groups = centres.map((): CountedColour[] => []);
  for (const colour of colours) groups[nearestCentre(colour.lab, centres)].push(colour);
  const palette = groups.map(groupColour);
  const labels = labelPixels(pixels, centres);
  return { palette, labels, blends: settleBlends(pixels, flat, labels, palette) };
}

/** Told apart more finely than they were counted, or soft gradients would get ragged edges. */
function labelPixels({ data, width, height }: PixelPicture, centres: readonly PaletteColour[]): Int8Array {
  const labels = new Int8Array(width * height);
  const unknown = -2;
  const labelOf = new Int8Array(2 ** 21).fill(unknown);
  for (let place = 0, byte = 0; byte < data.length; place++, byte += 4) {
    const [red, green, blue] = [data[byte], data[byte + 1], data[byte + 2]];
    const key = ((red >> 1) << 14) | ((green >> 1) << 7) | (blue >> 1);
    if (data[byte + 3] < 128) labels[place] = -1;
    else {
      if (labelOf[key] === unknown) labelOf[key] = nearestCentre(rgbToLab(red, green, blue), centres);
      labels[place] = labelOf[key];
    }
  }
  return labels;
}

/** For counting, colours are told apart in this many steps a channel. */
const colourSteps = 32;

interface CountedColour {
  /** Mean of the pixels */
  readonly colour: PaletteColour;
  readonly lab: PaletteColour;
  readonly weight: number;
}

/** Pixels on edges are mixtures that nobody chose: they count for little. */
function countColours(pixels: PixelPicture, flat: Uint8Array): CountedColour[] {
  const { data } = pixels;
  const sums = new Float64Array(4 * colourSteps ** 3);
  for (let place = 0, byte = 0; byte < data.length; place++, byte += 4) {
    if (data[byte + 3] < 128) continue;
    const key = ((data[byte] >> 3) << 10) | ((data[byte + 1] >> 3) << 5) | (data[byte + 2] >> 3);
    const weight = flat[place] ? 1 : 0.05;
    sums[4 * key] += data[byte] * weight;
    sums[4 * key + 1] += data[byte + 1] * weight;
    sums[4 * key + 2] += data[byte + 2] * weight;
    sums[4 * key + 3] += weight;
  }
  const colours: CountedColour[] = [];
  for (let key = 0; key < colourSteps ** 3; key++) {
    const weight = sums[4 * key + 3];
    if (weight === 0) continue;
    const [r, g, b] = [0, 1, 2].map((channel) => sums[4 * key + channel] / weight);
    colours.push({ colour: [r, g, b], lab: rgbToLab(r, g, b), weight });
  }
  return colours;
}

const distance = (a: PaletteColour, b: PaletteColour): number =>
  (a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2 + (a[2] - b[2]) ** 2;

/** Rarer colours (parts of the picture) don't get a place of their own. */
const rarest = 0.0005;

/** The centre of a place in the palette that the picture has no colour for */
const nowhere: PaletteColour = [Infinity, Infinity, Infinity];

/** Starts from colours that are common and unlike the others, then lets each settle among its pixels. */
function findCentres(colours: readonly CountedColour[], count: number): PaletteColour[] {
  const total = colours.reduce((sum, { weight }) => sum + weight, 0);
  const gaps = new Float64Array(colours.length).fill(1);
  let centres: PaletteColour[] = [];
  while (centres.length < count) {
    let best = 0;
    let most = 0;
    colours.forEach(({ weight }, index) => {
      const worth = weight < rarest * total ? 0 : gaps[index] * Math.sqrt(weight);
      if (worth > most) [best, most] = [index, worth];
    });
    const centre = most > 0 ? colours[best].lab : nowhere;
    colours.forEach(({ lab }, index) => {
      const gap = distance(lab, centre);
      gaps[index] = centres.length === 0 ? gap : Math.min(gaps[index], gap);
    });
    centres.push(centre);
  }
  for (let round = 0; round < 12; round++) centres = settledCentres(colours, centres);
  return centres;
}

function settledCentres(
  colours: readonly CountedColour[],
  centres: readonly PaletteColour[],
): PaletteColour[] {
  const sums = centres.map(() => [0, 0, 0, 0]);
  for (const colour of colours) {
    const sum = sums[nearestCentre(colour.lab, centres)];
    for (let axis = 0; axis < 3; axis++) sum[axis] += colour.lab[axis] * colour.weight;
    sum[3] += colour.weight;
  }
  return sums.map(([l, a, b, weight], index) =>
    weight ? [l / weight, a / weight, b / weight] : centres[index],
  );
}

function nearestCentre(lab: PaletteColour, centres: readonly PaletteColour[]): number {
  let nearest = 0;
  let least = Number.POSITIVE_INFINITY;
  for (let index = 0; index < centres.length; index++) {
    const gap = distance(lab, centres[index]);
    if (gap < least) [nearest, least] = [index, gap];
  }
  return nearest;
}

/** A flat colour keeps its exact value; a mixture takes the mean. */
function groupColour(colours: readonly CountedColour[]): PaletteColour {
  const total = colours.reduce((sum, { weight }) => sum + weight, 0);
  if (total === 0) return [0, 0, 0];
  const main = colours.reduce((heaviest, colour) => (colour.weight > heaviest.weight ? colour : heaviest));
  if (main.weight > 0.4 * total) return main.colour;
  const mean = (channel: number) =>
    colours.reduce((sum, { colour, weight }) => sum + colour[channel] * weight, 0) / total;
  return [mean(0), mean(1), mean(2)];
}
