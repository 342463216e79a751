import { clamp } from "../../base/maths.ts";
import { rectContains } from "../../design/geometry.ts";
import type { Rect } from "../../design/records/index.ts";
import type { PixelSize } from "../../store/part-drawn.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { contextScale, pictureSize } from "../canvas.ts";
import { canvasBounds } from "../sheet.ts";
import type { Drawing } from "./drawing.ts";

/** Pixels of the copy from which larger pictures are drawn, and of the largest piece cut out of them. */
const copyPixels = 16_000_000;
const largestPiece = 40_000_000;
const grid = 256;

/** Whether a picture of that size is seen closer than the copy allows; `need`: screen pixels for each of its own */
export const isClose = (need: number, { w, h }: PixelSize): boolean =>
  need > 1.05 * Math.sqrt(copyPixels / (w * h));

/**
 * Very large pictures are drawn from a smaller copy; where the view is closer than that allows, the visible piece
 * takes its place at its own quality as soon as it has been cut. True when that was drawn.
 */
export function drawSharpCrop(
  context: CanvasRenderingContext2D,
  picture: DecodedPicture,
  placed: Rect,
  drawing: Drawing,
): boolean {
  const { w, h } = pictureSize(picture);
  const scale = contextScale(context);
  const need = Math.max((placed.w * scale) / w, (placed.h * scale) / h);
  if (!isClose(need, { w, h })) return false;
  const size = Math.min(1, 2 ** (Math.ceil(2 * Math.log2(need)) / 2));
  const seen = visiblePiece(context, placed, w, h);
  if (!seen || seen.w * seen.h * size * size > largestPiece) return false;
  // A drawing of a small part finds the piece that was cut for the whole view.
  const last = latest.get(picture);
  const piece = last?.size === size && rectContains(last.piece, seen) ? last.piece : seen;
  latest.set(picture, { size, piece });
  const key = [drawing.images.idFor(picture), size.toFixed(4), piece.x, piece.y, piece.w, piece.h].join("|");
  const crop = drawing.images.crop(
    picture,
    key,
    [piece.x, piece.y, piece.w, piece.h],
    [piece.w * size, piece.h * size],
  );
  if (!crop) {
    drawing.progress.unfinished = true;
    return false;
  }
  const across = placed.w / w;
  const down = placed.h / h;
  context.drawImage(
    crop,
    placed.x + piece.x * across,
    placed.y + piece.y * down,
    piece.w * across,
    piece.h * down,
  );
  return true;
}

const latest = new WeakMap<DecodedPicture, { size: number; piece: Rect }>();

/** The part of the picture that lies on the canvas, in its own pixels, in steps that survive small moves. */
function visiblePiece(context: CanvasRenderingContext2D, placed: Rect, w: number, h: number): Rect | null {
  const seen = canvasBounds(context);
  const across = [seen.x, seen.x + seen.w].map((x) => ((x - placed.x) / placed.w) * w);
  const down = [seen.y, seen.y + seen.h].map((y) => ((y - placed.y) / placed.h) * h);
  const snap = (values: number[], most: number) => {
    const from = clamp(Math.floor(Math.min(...values) / grid) * grid, 0, most);
    const to = clamp(Math.ceil(Math.max(...values) / grid) * grid, 0, most);
    return [from, to - from] as const;
  };
  const [x, pieceWidth] = snap(across, w);
  const [y, pieceHeight] = snap(down, h);
  return pieceWidth > 0 && pieceHeight > 0 ? { x, y, w: pieceWidth, h: pieceHeight } : null;
}
