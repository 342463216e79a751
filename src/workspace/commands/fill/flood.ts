import type { PixelPicture, PixelSelection, Point, Rect } from "../../../design/records/index.ts";
import { context2D } from "../../../render/canvas.ts";
import { fillMaskHoles, growMask, magicWandMask } from "../../../render/selection/byte-masks.ts";
import { type ByteMask, releaseMasks } from "../../../render/selection/mask-memory.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import {
  cropMask,
  maskBounds,
  type PaintedMask,
  painted,
  paintMask,
} from "../../../render/selection/tinted-mask.ts";

export interface FloodTask {
  readonly at: Point;
  readonly tolerance: number;
  readonly contiguous: boolean;
  /** Pixels that the fill goes under the lines around it */
  readonly grow: number;
  /** Only in there; `scale`: pixels of the picture for one of the selection */
  readonly within?: { readonly selection: PixelSelection; readonly scale: number };
  readonly colour: string;
}

/** What is filled. Where it consists of very many specks, its pixels stand in place of the rectangles. */
export interface FilledArea extends PaintedMask {
  /** Its corner in the picture */
  readonly x: number;
  readonly y: number;
  readonly data?: PixelPicture["data"];
}

/** Pixels of the gaps that are closed: specks are a few pixels wide, however large the picture is. */
const largestGap = 36;

/** More rectangles than this hold the page up longer than a picture. */
const mostRects = 30_000;

/** What a click with the paint bucket fills: the colour under it as far as it reaches, without specks left in it. */
export function flood(
  picture: PixelPicture,
  { at, tolerance, contiguous, grow, within, colour }: FloodTask,
): FilledArea | null {
  const { width, height } = picture;
  const similar = magicWandMask(picture, at.x, at.y, { tolerance, contiguous });
  // Only there anything can happen.
  const box = inFours(maskBounds(similar, width, height, grow + 1)!, width);
  const { w, h } = box;
  const found = cropMask(similar, width, box);
  const whole = fillMaskHoles(found, w, h, largestGap);
  const grown = growMask(whole, w, h, grow);
  const inside = within ? cutTo(grown, selectedIn(within, picture, box)) : grown;
  const area = paintedArea(inside, box);
  releaseMasks(similar, found, whole, grown);
  if (!area || area.rects.length <= 5 * mostRects) return area;
  return { ...area, ...painted(area, colour), rects: new Int32Array() };
}

/** Rows of whole words are worked on faster. */
function inFours({ x, y, w, h }: Rect, width: number): Rect {
  const left = x - (x % 4);
  return { x: left, y, w: Math.min(width - left, 4 * Math.ceil((x + w - left) / 4)), h };
}

/** Of what may be a small part of the box */
function paintedArea(mask: ByteMask, { x, y, w, h }: Rect): FilledArea | null {
  const bounds = maskBounds(mask, w, h, 1);
  if (!bounds) return null;
  const part = inFours(bounds, w);
  const cropped = cropMask(mask, w, part);
  const area = { ...paintMask(cropped, part.w), x: x + part.x, y: y + part.y };
  releaseMasks(cropped);
  return area;
}

const cutTo = (mask: ByteMask, within: Uint8ClampedArray): ByteMask =>
  mask.map((value, place) => (within[4 * place + 3]! < 128 ? 0 : value));

/** The selection's pixels there, as they are on a mask of the whole picture */
function selectedIn(
  { selection, scale }: NonNullable<FloodTask["within"]>,
  { width, height }: PixelPicture,
  { x, y, w, h }: Rect,
): Uint8ClampedArray {
  const mask = pixelSelectionMask(selection, width, height, { a: scale, d: scale });
  return context2D(mask).getImageData(x, y, w, h).data;
}
