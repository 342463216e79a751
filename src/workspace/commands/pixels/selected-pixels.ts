/*
 * Cuts a rendering of layers to a pixel selection and gives it back with its place on the
 * artboard. The selection's bounds, in whole pixels within the page, decide how much is rendered;
 * the selection's mask then clears what lies outside its shape.
 */
import { idle } from "../../../base/idle.ts";
import { commonBounds } from "../../../design/geometry.ts";
import { pixelSelectionBounds } from "../../../design/pixel-selection.ts";
import type { Artboard, Design, PixelSelection, Rect } from "../../../design/records/index.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { type RenderedLayers, renderLayers } from "./render-layers.ts";

/**
 * What the layers show inside the selection, cut to it, and with `within` to that rectangle of the artboard. `scale`:
 * pixels for one of the artboard, at most.
 */
export async function selectedPixels(
  design: Design,
  board: Artboard,
  ids: Iterable<string>,
  images: ImageCache,
  selection: PixelSelection,
  { scale, within }: { readonly scale?: number; readonly within?: Rect | undefined } = {},
): Promise<RenderedLayers> {
  const selected = wholePixelsOf(selection, board);
  // Where the rectangle and the selection don't meet, the whole of the selection is used.
  const area = (within && commonBounds(selected, wholePixelsIn(within, board))) ?? selected;
  const { canvas, box } = await renderLayers(design, board, ids, images, "page", scale, area);
  // Drawing and cutting are long enough tasks each.
  await idle();
  // The scale really used, which may be lower than the one asked for.
  const across = canvas.width / box.w;
  const cut = createCanvas(area.w * across, area.h * across);
  const context = context2D(cut);
  context.drawImage(canvas, (box.x - area.x) * across, (box.y - area.y) * across);
  context.globalCompositeOperation = "destination-in";
  // Takes page pixels to pixels of the cut: at scale 2 with the area at x 10, page x 12 lands on
  // (12 - 10) * 2 = 4.
  const matrix = new DOMMatrix().scale(across).translate(-area.x, -area.y);
  context.drawImage(pixelSelectionMask(selection, cut.width, cut.height, matrix), 0, 0);
  return { canvas: cut, box: area };
}

/** The selection's bounds within the page */
export const wholePixelsOf = (selection: PixelSelection, board: Artboard): Rect =>
  wholePixelsIn(
    pixelSelectionBounds(selection, board) ?? { x: 0, y: 0, w: board.width, h: board.height },
    board,
  );

function wholePixelsIn(bounds: Rect, { width, height }: Artboard): Rect {
  const x = Math.max(0, Math.floor(bounds.x));
  const y = Math.max(0, Math.floor(bounds.y));
  const right = Math.min(width, Math.ceil(bounds.x + bounds.w));
  const bottom = Math.min(height, Math.ceil(bounds.y + bounds.h));
  // At least one pixel each way, so that bounds beyond the page still give a canvas with a size.
  return { x, y, w: Math.max(1, right - x), h: Math.max(1, bottom - y) };
}
