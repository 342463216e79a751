import { artboardRect, rectToPercent } from "./geometry.ts";
import type { Artboard, Point, Rect } from "./records/index.ts";

/** How a picture comes onto a page */
export interface PlaceOptions {
  /** Fill the artboard, under everything */
  readonly background?: boolean;
  /** With a margin around the whole picture */
  readonly frame?: boolean;
  /** Where its middle goes on the board; else in the artboard's middle */
  readonly at?: Point;
  /** The artist's licence asks for the picture unedited. */
  readonly locked?: boolean;
}

type PictureSize = Pick<Rect, "w" | "h">;

/** A placed picture is at most half as wide and 0.7 times as high as the page, and never enlarged. */
const widest = 0.5;
const highest = 0.7;

/** Pixels of the artboard that a picture takes when it is laid onto it as it is */
function placedSize(board: Artboard, size: PictureSize): PictureSize {
  // Made for this page, or exported from it
  if (size.w === board.width && size.h === board.height) return size;
  const scale = Math.min(1, (widest * board.width) / size.w, (highest * board.height) / size.h);
  return { w: size.w * scale, h: size.h * scale };
}

/** In percent of the artboard */
export function placedBox(board: Artboard, size: PictureSize, options: PlaceOptions): Rect {
  const { background, frame, at } = options;
  if (background) return { x: 0, y: 0, w: 100, h: 100 };
  if (frame) return { x: 4, y: 4, w: 92, h: 92 };
  const { w, h } = placedSize(board, size);
  const page = artboardRect(board);
  const full = w === board.width && h === board.height;
  const centre = at && !full ? at : { x: page.x + page.w / 2, y: page.y + page.h / 2 };
  return rectToPercent(board, { x: centre.x - w / 2, y: centre.y - h / 2, w, h });
}
