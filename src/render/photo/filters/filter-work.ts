import { hexToRgbBytes } from "../../../base/colour.ts";
import { radians } from "../../../base/maths.ts";
import type { Filter, PixelPicture } from "../../../design/records/index.ts";
import { luminance, type Rgb } from "../colour.ts";
import { filterInfo } from "../filter-catalogue.ts";
import type { Frame } from "../grade-plan.ts";

/** One filter at work on a picture, or on a band of rows of a taller one. */
export interface FilterWork {
  readonly picture: PixelPicture;
  readonly frame: Frame;
  /** Starts as a copy of the picture's pixels */
  readonly result: Uint8ClampedArray;
  readonly size: number;
  /** radians */
  readonly angle: number;
  readonly mode: string | undefined;
  readonly colours: readonly Rgb[];
  /** Picture pixels per artboard pixel */
  readonly scale: number;
}

export type FilterRule = (work: FilterWork) => void;

export function filterWork(picture: PixelPicture, filter: Filter, scale: number, frame: Frame): FilterWork {
  const { defaults, colours = [] } = filterInfo(filter.kind);
  const chosen = filter.colours ?? [];
  return {
    picture,
    frame,
    result: picture.data.slice(),
    size: filter.size ?? defaults.size ?? 10,
    angle: radians(filter.angle ?? defaults.angle ?? 0),
    mode: filter.mode,
    colours: [...chosen, ...colours.slice(chosen.length)].map(hexToRgbBytes),
    scale,
  };
}

/** Visits every pixel that is not wholly transparent; `y` counts from the top of the whole picture. */
export function eachPixel(
  { picture: { data, width, height }, frame }: FilterWork,
  visit: (x: number, y: number, at: number) => void,
): void {
  let at = 0;
  for (let row = 0; row < height; row++)
    for (let x = 0; x < width; x++, at += 4) if (data[at + 3]) visit(x, row + frame.top, at);
}

/** Finds where the pixel nearest to a place inside the picture starts; halves are cut off, not rounded. */
export function pixelFinder({ picture, frame }: FilterWork): (x: number, y: number) => number {
  const { width } = picture;
  const right = width - 1;
  const bottom = frame.height - 1;
  const last = picture.height - 1;
  return (x, y) => {
    const column = x <= 0 ? 0 : x >= right ? right : x | 0;
    const row = (y <= 0 ? 0 : y >= bottom ? bottom : y | 0) - frame.top;
    return (Math.max(0, Math.min(last, row)) * width + column) * 4;
  };
}

/** 0..255 */
export function lightAt(data: Uint8ClampedArray, at: number): number {
  return luminance(data[at], data[at + 1], data[at + 2]);
}

export function write(result: Uint8ClampedArray, at: number, r: number, g: number, b: number): void {
  result[at] = r;
  result[at + 1] = g;
  result[at + 2] = b;
}

/** Steps between colours that lie evenly from 0 to 1. */
export function writeRamp(result: Uint8ClampedArray, at: number, colours: readonly Rgb[], t: number): void {
  const place = t * (colours.length - 1);
  const step = Math.min(colours.length - 2, Math.floor(place));
  const from = colours[step];
  const to = colours[step + 1];
  const share = place - step;
  for (let k = 0 as 0 | 1 | 2; k < 3; k++) result[at + k] = from[k] + (to[k] - from[k]) * share;
}
