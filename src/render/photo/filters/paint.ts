/*
 * Turns a photo into something painted, drawn or pressed. Brush strokes come from
 * `oilPaintPixels`, which both `oilPaint` and `watercolour` start from; lines come from
 * `edgeStrength`, which `watercolour` uses to darken borders and `inkOutline` to draw them.
 * Intermediate pictures are built in full before `eachPixel` runs, because the final pixel needs
 * finished neighbours. Planes such as `edges` hold one entry a pixel, hence the index `at / 4`.
 */
import { lerp } from "../../../base/maths.ts";
import type { PixelPicture } from "../../../design/records/index.ts";
import { blurPixels } from "../blur.ts";
import { cellHash } from "../colour.ts";
import { smoothStep } from "../mask-field.ts";
import { eachPixel, type FilterWork, lightAt, pixelFinder, write } from "./filter-work.ts";
import { oilPaintPixels } from "./oil-paint.ts";

export function oilPaint(work: FilterWork): void {
  const paint = oilPaintPixels(work.picture, work.size * work.scale);
  eachPixel(work, (_x, _y, at) => write(work.result, at, paint[at], paint[at + 1], paint[at + 2]));
}

export function watercolour(work: FilterWork): void {
  const { picture, result, scale } = work;
  const { width, height } = picture;
  const size = work.size * scale;
  // Wrapped as a picture so that the edges and the blur are taken from the painted patches, not
  // from the fine detail of the photo.
  const paint = { data: oilPaintPixels(picture, size), width, height };
  const edges = edgeStrength(paint);
  const soft = blurPixels(paint, Math.max(1, 0.5 * size));
  const cell = Math.max(1, 2 * scale);
  eachPixel(work, (x, y, at) => {
    const grain = (cellHash(Math.floor(x / cell), Math.floor(y / cell), 9) - 0.5) * 16;
    // Darkens the borders between patches, as pigment gathers there: an edge of 1 leaves 45% of
    // the colour and flat areas keep all of it.
    const pooled = 1 - 0.55 * edges[at / 4];
    for (let k = 0; k < 3; k++) {
      const wash = ((0.45 * soft[at + k] + 0.55 * paint.data[at + k]) * 1.06 + grain) * pooled;
      result[at + k] = lerp(wash, 255, 0.08);
    }
  });
}

export function pencilSketch(work: FilterWork): void {
  const { picture, result } = work;
  const { width, height } = picture;
  const negative = new Uint8ClampedArray(picture.data.length);
  for (let at = 0; at < negative.length; at += 4) {
    const grey = 255 - lightAt(picture.data, at);
    write(negative, at, grey, grey, grey);
    // The new array starts out transparent, so alpha has to be carried over for the blur to get
    // the same outline as the photo.
    negative[at + 3] = picture.data[at + 3];
  }
  const soft = blurPixels({ data: negative, width, height }, Math.max(1, work.size * work.scale));
  eachPixel(work, (x, y, at) => {
    const inverted = soft[at];
    const light = lightAt(picture.data, at);
    // Divides the light by that of its surroundings. In a flat area of light 100 the blurred
    // negative is 155, which gives 255, blank paper; a pixel of 50 there gives 127.5, a pencil
    // line. A negative of 255 would divide by zero.
    const dodge = inverted === 255 ? 255 : Math.min(255, (light * 255) / (255 - inverted));
    const paper = 236 + cellHash(x, y, 4) * 14;
    const pencil = 0.96 * dodge + (cellHash(Math.floor(x / 2), Math.floor(y / 2), 2) - 0.5) * 10;
    // The grainy paper tone is the upper limit, so blank areas show paper instead of pure white.
    const grey = Math.min(paper, pencil);
    write(result, at, grey, 0.99 * grey, 0.97 * grey);
  });
}

export function inkOutline(work: FilterWork): void {
  const { picture, result, scale } = work;
  const { width, height } = picture;
  const ink = work.colours[0];
  const soft = blurPixels(picture, Math.max(1, 0.8 * scale));
  // Lines grow to both sides of an edge, so this is half their width: 6 gives 3. The smallest
  // case, 0.5, rounds up to 1.
  const reach = Math.round(Math.max(1, work.size * scale) / 2);
  // Edges are measured on the softened copy, so that fine noise does not turn into ink, and only
  // then widened.
  const edges = largestAround(edgeStrength({ data: soft, width, height }), width, height, reach);
  const paper = work.mode === "paper" ? [250, 247, 244] : null;
  eachPixel(work, (_x, _y, at) => {
    const line = smoothStep(0.12, 0.38, edges[at / 4]);
    for (let k = 0 as 0 | 1 | 2; k < 3; k++)
      result[at + k] = lerp(paper ? paper[k] : picture.data[at + k], ink[k], line);
  });
}

export function emboss(work: FilterWork): void {
  const { picture, result, angle } = work;
  const length = Math.max(1, work.scale);
  const placeOf = pixelFinder(work);
  // Whole pixels, with y negated because rows count downwards. As `length` is at least 1, one of
  // the two is never zero, so the samples below always lie apart.
  const [dx, dy] = [Math.round(Math.cos(angle) * length), Math.round(-Math.sin(angle) * length)];
  eachPixel(work, (x, y, at) => {
    const towards = lightAt(picture.data, placeOf(x + dx, y + dy));
    const away = lightAt(picture.data, placeOf(x - dx, y - dy));
    // Flat areas become mid grey; a difference of 10 in light gives 150 on one side of a ridge and
    // 106 on the other.
    const grey = 128 + (towards - away) * 2.2;
    write(result, at, grey, grey, grey);
  });
}

/** How steeply the light changes at each pixel, 0..1. */
export function edgeStrength({ data, width, height }: PixelPicture): Float32Array {
  const light = new Float32Array(width * height);
  for (let i = 0; i < light.length; i++) light[i] = lightAt(data, i * 4);
  const edges = new Float32Array(width * height);
  for (let y = 0; y < height; y++) {
    // Rows and columns beyond the border are replaced by the border itself, so the picture's rim
    // does not count as an edge.
    const above = Math.max(0, y - 1) * width;
    const here = y * width;
    const below = Math.min(height - 1, y + 1) * width;
    for (let x = 0; x < width; x++) {
      const left = Math.max(0, x - 1);
      const right = Math.min(width - 1, x + 1);
      // The Sobel operator: right minus left over three rows, the middle one counted twice. `down`
      // does the same for below minus above.
      const across =
        light[above + right] -
        light[above + left] +
        2 * (light[here + right] - light[here + left]) +
        (light[below + right] - light[below + left]);
      const down =
        light[below + left] -
        light[above + left] +
        2 * (light[below + x] - light[above + x]) +
        (light[below + right] - light[above + right]);
      // A difference of 100 between the left and right columns sums to 400 and so already counts
      // as a full edge; steeper ones are cut off at 1.
      edges[here + x] = Math.min(1, Math.sqrt(across * across + down * down) / 400);
    }
  }
  return edges;
}

/** The largest value in the square around each entry: first along the rows, then along the columns. */
function largestAround(plane: Float32Array, width: number, height: number, reach: number): Float32Array {
  // Two passes give the same maximum as searching the whole square, but look at about `2 * (2 *
  // reach + 1)` entries a pixel instead of that width squared.
  const rows = new Float32Array(plane.length);
  const result = new Float32Array(plane.length);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      // Starting from 0 is right only for planes without negative values, which `edgeStrength`
      // guarantees.
      let largest = 0;
      const end = y * width + Math.min(width - 1, x + reach);
      for (let i = y * width + Math.max(0, x - reach); i <= end; i++)
        if (plane[i] > largest) largest = plane[i];
      rows[y * width + x] = largest;
    }
  for (let y = 0; y < height; y++)
    for (let from = Math.max(0, y - reach); from <= Math.min(height - 1, y + reach); from++)
      for (let x = 0; x < width; x++) {
        const value = rows[from * width + x];
        if (value > result[y * width + x]) result[y * width + x] = value;
      }
  return result;
}
