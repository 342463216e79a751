/*
 * Redraws a photo with a few inks on paper: dots in a turned grid, two grainy layers, hard black
 * and white, or ordered patterns. Darkness decides how much ink a pixel gets, through a dot's
 * radius or through a threshold. Grids and grain are computed from `x` and the whole photo's `y`,
 * so the patterns run on from band to band. `halftone` and `dither` read one sample for a whole
 * cell, so that its pixels agree.
 */
import { clamp, lerp } from "../../../base/maths.ts";
import { blurPixels } from "../blur.ts";
import { cellHash } from "../colour.ts";
import { smoothStep } from "../mask-field.ts";
import { eachPixel, type FilterWork, lightAt, pixelFinder, write } from "./filter-work.ts";

export function halftone(work: FilterWork): void {
  const { picture, result, angle, mode, scale } = work;
  const cell = Math.max(2, work.size * scale);
  const soft = blurPixels(picture, Math.max(1, cell / 3));
  const [ink, paper] = [work.colours[0], work.colours[1]];
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  const placeOf = pixelFinder(work);
  eachPixel(work, (x, y, at) => {
    // Turns the pixel into the grid's own axes, where a cell is found by rounding down. `centre`
    // turns the cell's middle back to find its pixel in the photo.
    const u = x * cos + y * sin;
    const v = y * cos - x * sin;
    const cu = (Math.floor(u / cell) + 0.5) * cell;
    const cv = (Math.floor(v / cell) + 0.5) * cell;
    const centre = placeOf(cu * cos - cv * sin, cu * sin + cv * cos);
    // A dot's area grows with the square of its radius, so the root makes the inked area follow
    // darkness. At black the radius is 0.72 of a cell, just past the 0.707 to its corner, so dots
    // merge.
    const radius = Math.sqrt(1 - lightAt(soft, centre) / 255) * cell * 0.72;
    const distance = Math.sqrt((u - cu) ** 2 + (v - cv) ** 2);
    const cover = 1 - smoothStep(radius - 0.8, radius + 0.8, distance);
    for (let k = 0 as 0 | 1 | 2; k < 3; k++) {
      const dot = mode === "colour" ? soft[centre + k] * 0.82 : ink[k];
      result[at + k] = lerp(paper[k], dot, cover);
    }
  });
}

export function risograph(work: FilterWork): void {
  const { picture, result, colours, scale } = work;
  const shift = Math.round(work.size * scale);
  const drop = Math.round(0.6 * shift);
  const cell = Math.max(1, scale * 1.4);
  const [first, second] = [colours[0], colours[1]];
  const paper = [247, 241, 228];
  const placeOf = pixelFinder(work);
  eachPixel(work, (x, y, at) => {
    const one = 1 - lightAt(picture.data, at) / 255;
    // The second ink reads its tone from a displaced place, so the two layers do not quite line
    // up.
    const two = 1 - lightAt(picture.data, placeOf(x - shift, y + drop)) / 255;
    const cx = Math.floor(x / cell);
    const cy = Math.floor(y / cell);
    const printOne = cellHash(cx, cy) < one ** 1.4 * 1.15 ? 0.92 : 0;
    // A seed of its own keeps the grain of this layer from repeating that of the first.
    const printTwo = cellHash(cx, cy, 7) < Math.min(1, 1.25 * two) * (1 - 0.35 * two) ? 0.85 : 0;
    // Inks multiply, so they darken the paper and each other. A channel of 0 in the first ink
    // leaves 8% of the paper where it prints; a channel of 255 leaves the paper as it is.
    for (let k = 0 as 0 | 1 | 2; k < 3; k++)
      result[at + k] =
        paper[k] * (1 - printOne * (1 - first[k] / 255)) * (1 - printTwo * (1 - second[k] / 255));
  });
}

export function photocopy(work: FilterWork): void {
  const { picture, result, colours, scale } = work;
  const cut = (work.size / 100) * 255;
  const cell = Math.max(1, scale);
  eachPixel(work, (x, y, at) => {
    // Shifts the tone by up to about 23 either way, so only tones near the cut become speckled.
    const speckle = (cellHash(Math.floor(x / cell), Math.floor(y / cell), 3) - 0.5) * 46;
    const colour = colours[lightAt(picture.data, at) + speckle < cut ? 0 : 1];
    write(result, at, colour[0], colour[1], colour[2]);
  });
}

/** Turning points of a four by four pattern, row by row. */
const bayerThresholds = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5].map((v) => (v + 0.5) / 16);

export function dither(work: FilterWork): void {
  const { picture, frame, result, colours } = work;
  const block = Math.max(1, Math.round(work.size * work.scale));
  const half = Math.floor(block / 2);
  const tones = work.mode === "two" ? 2 : 4;
  const [dark, light] = [colours[0], colours[1]];
  const placeOf = pixelFinder(work);
  eachPixel(work, (x, y, at) => {
    const bx = Math.floor(x / block);
    const by = Math.floor(y / block);
    // Blocks cut off by the right or bottom border may have their middle outside, so the sample is
    // held within the photo.
    const centre = placeOf(
      Math.min(picture.width - 1, bx * block + half),
      Math.min(frame.height - 1, by * block + half),
    );
    const level = (lightAt(picture.data, centre) / 255) * (tones - 1);
    const below = Math.floor(level);
    // Light 100 with four tones is level 1.18. The 0.18 exceeds 3 of the 16 thresholds, so 3
    // blocks in 16 take tone 2 and the others tone 1.
    const up = level - below > bayerThresholds[(by % 4) * 4 + (bx % 4)] ? 1 : 0;
    const share = clamp(below + up, 0, tones - 1) / (tones - 1);
    write(
      result,
      at,
      lerp(dark[0], light[0], share),
      lerp(dark[1], light[1], share),
      lerp(dark[2], light[2], share),
    );
  });
}
