import { idle } from "../../../base/idle.ts";
import { pixelSelectionBounds } from "../../../design/pixel-selection.ts";
import type { Artboard, Design, PixelSelection, Rect } from "../../../design/records/index.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { type RenderedLayers, renderLayers } from "./render-layers.ts";

/** What the layers show inside the selection, cut to it. `scale`: pixels for one of the artboard, at most. */
export async function selectedPixels(
  design: Design,
  board: Artboard,
  ids: Iterable<string>,
  images: ImageCache,
  selection: PixelSelection,
  scale?: number,
): Promise<RenderedLayers> {
  const area = wholePixelsOf(selection, board);
  const { canvas, box } = await renderLayers(design, board, ids, images, "page", scale, area);
  // Drawing and cutting are long enough tasks each.
  await idle();
  const across = canvas.width / box.w;
  const cut = createCanvas(area.w * across, area.h * across);
  const context = context2D(cut);
  context.drawImage(canvas, (box.x - area.x) * across, (box.y - area.y) * across);
  context.globalCompositeOperation = "destination-in";
  const matrix = new DOMMatrix().scale(across).translate(-area.x, -area.y);
  context.drawImage(pixelSelectionMask(selection, cut.width, cut.height, matrix), 0, 0);
  return { canvas: cut, box: area };
}

/** The selection's bounds within the page */
export function wholePixelsOf(selection: PixelSelection, { width, height }: Artboard): Rect {
  const bounds = pixelSelectionBounds(selection, { width, height }) ?? { x: 0, y: 0, w: width, h: height };
  const x = Math.max(0, Math.floor(bounds.x));
  const y = Math.max(0, Math.floor(bounds.y));
  const right = Math.min(width, Math.ceil(bounds.x + bounds.w));
  const bottom = Math.min(height, Math.ceil(bounds.y + bounds.h));
  return { x, y, w: Math.max(1, right - x), h: Math.max(1, bottom - y) };
}
