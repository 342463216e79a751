import { clamp } from "../../../base/maths.ts";
import type { Art } from "../art.ts";
import { type Colour, channels, grainOfUnit, pooled, sheet, tooth } from "../pens/sheet.ts";

/** Writes the colour at a place, 0 to 255; places count in units. */
export type Paint = (x: number, y: number, to: number[]) => void;

/** Width and height of what fills a cover, in units */
export const page = [400, 600] as const;

/** A page that is made pixel by pixel, so that even a print copy needs no more memory than itself */
export const surface = (
  words: string,
  paint: Paint,
  [width, height]: readonly [number, number] = page,
): Art => ({
  width,
  height,
  words: words.split(", "),
  fills: true,
  paint(scale) {
    const [canvas, context] = sheet(width * scale, height * scale);
    const image = context.createImageData(canvas.width, canvas.height);
    const { data } = image;
    const to = [0, 0, 0];
    for (let row = 0, place = 0; row < canvas.height; row++)
      for (let column = 0; column < canvas.width; column++, place += 4) {
        paint(column / scale, row / scale, to);
        data[place] = to[0]!;
        data[place + 1] = to[1]!;
        data[place + 2] = to[2]!;
        data[place + 3] = 255;
      }
    context.putImageData(image, 0, 0);
    return canvas;
  },
});

/** Soft noise from 0 to 1 whose shapes are about so many units large */
export const cloud = (x: number, y: number, size: number): number => pooled((x * 90) / size, (y * 90) / size);

/** The grain of paper, about 0 */
export const grain = (x: number, y: number): number => tooth(x * grainOfUnit, y * grainOfUnit) - 0.5;

export const withinOne = (value: number): number => clamp(value, 0, 1);

/** Towards another colour by a share */
export function mix(to: number[], colour: Colour, share: number): void {
  for (let channel = 0; channel < 3; channel++) to[channel]! += (colour[channel]! - to[channel]!) * share;
}

export function set(to: number[], colour: Colour, light = 0): void {
  for (let channel = 0; channel < 3; channel++) to[channel] = colour[channel]! + light;
}

export function lighten(to: number[], light: number): void {
  for (let channel = 0; channel < 3; channel++) to[channel]! += light;
}

/** Colours along a road from 0 to 1, evenly spaced */
export function road(colours: readonly string[]): (to: number[], at: number) => void {
  const stops = colours.map(channels);
  return (to, at) => {
    const place = withinOne(at) * (stops.length - 1);
    const from = Math.min(stops.length - 2, Math.floor(place));
    set(to, stops[from]!);
    mix(to, stops[from + 1]!, place - from);
  };
}

/** 0 in the middle of a page, 1 in its corners */
export const towardsEdge = (x: number, y: number): number =>
  withinOne(Math.hypot((x - 200) / 200, (y - 300) / 300) / Math.SQRT2);
