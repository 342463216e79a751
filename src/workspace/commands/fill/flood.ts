import type { PixelPicture, Point, Rect } from "../../../design/records/index.ts";
import {
  type ByteMask,
  fillMaskHoles,
  growMask,
  magicWandMask,
} from "../../../render/selection/byte-masks.ts";
import { cropMask, maskBounds, type TintedMask, tintMask } from "../../../render/selection/tinted-mask.ts";

export interface FloodTask {
  readonly picture: PixelPicture;
  readonly at: Point;
  readonly tolerance: number;
  readonly contiguous: boolean;
  /** Pixels that the fill goes under the lines around it */
  readonly grow: number;
  /** Alpha of the pixel selection, for every pixel of the picture */
  readonly within?: Uint8Array<ArrayBuffer>;
  readonly colour: string;
}

/** Part of the picture, and least number of pixels, of the gaps that are closed */
const gapShare = 0.0004;
const leastGap = 64;

/** What a click with the paint bucket fills: the colour under it as far as it reaches, without specks left in it. */
export function flood({
  picture,
  at,
  tolerance,
  contiguous,
  grow,
  within,
  colour,
}: FloodTask): TintedMask | null {
  const { width, height } = picture;
  const similar = magicWandMask(picture, at.x, at.y, { tolerance, contiguous });
  // Only there anything can happen.
  const box = inFours(maskBounds(similar, width, height, grow + 1)!, width);
  const { x, y, w, h } = box;
  const gap = Math.max(leastGap, Math.round(width * height * gapShare));
  const found = cropMask(similar, width, box);
  const whole = found.includes(0) ? growMask(fillMaskHoles(found, w, h, gap), w, h, grow) : found;
  const mask = within ? cutTo(whole, cropMask(within, width, box)) : whole;
  return mask.includes(1) ? { ...tintMask(mask, w, h, colour), x, y } : null;
}

/** Rows of whole words are worked on faster. */
function inFours({ x, y, w, h }: Rect, width: number): Rect {
  const left = x - (x % 4);
  return { x: left, y, w: Math.min(width - left, 4 * Math.ceil((x + w - left) / 4)), h };
}

const cutTo = (mask: ByteMask, within: ByteMask): ByteMask =>
  mask.map((value, place) => (within[place]! < 128 ? 0 : value));
