import { newID } from "../../base/id.ts";
import { shortPauses } from "../../base/idle.ts";
import type { Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { lastChange, type Painted } from "../painted-picture.ts";
import { changeLarge, sentPieces } from "./large-change.ts";
import { type DrawPart, drawWithin, type PhotoSquares, type Piece } from "./photo-squares.ts";

/** Pixels on a side of what is drawn at a time */
const side = 1024;

function* partsOf({ x: left, y: top, w: wide, h: high }: Rect): Iterable<Rect> {
  for (let y = top; y < top + high; y += side)
    for (let x = left; x < left + wide; x += side)
      yield { x, y, w: Math.min(side, left + wide - x), h: Math.min(side, top + high - y) };
}

/** A new canvas with that drawn on a region of it, while the page goes on answering */
export async function drawnInSteps(size: Painted, region: Rect, draw: DrawPart): Promise<HTMLCanvasElement> {
  const context = context2D(createCanvas(size.width, size.height));
  const pause = shortPauses();
  await pause(true);
  for (const part of partsOf(region)) {
    drawWithin({ x: 0, y: 0, context }, part, draw);
    // Browsers put drawing off until somebody looks.
    context.getImageData(part.x, part.y, 1, 1);
    await pause();
  }
  return context.canvas;
}

/**
 * A large photo after a change of much of it, as a picture of its own that a worker puts together. Null where the photo
 * is see-through somewhere, and when somebody paints on it meanwhile or its pixels are given up.
 */
export async function redrawnPhoto(
  photo: PhotoSquares,
  region: Rect,
  draw: DrawPart,
): Promise<ImageBitmap | null> {
  if (photo.hasHoles) return null;
  const before = lastChange(photo);
  const isAsBefore = () => lastChange(photo) === before && !photo.look;
  const pieces: Piece[] = [...photo.pieces()];
  const pause = shortPauses();
  await pause(true);
  for (const part of partsOf(region)) {
    await pause();
    if (!isAsBefore()) return null;
    const canvas = photo.copyOf(part);
    drawWithin({ ...part, context: context2D(canvas) }, part, draw);
    pieces.push({ x: part.x, y: part.y, canvas });
  }
  const change = { id: newID(), pieces: await sentPieces(pieces), isShown: true };
  return isAsBefore() ? changeLarge(photo.photo, change) : null;
}
