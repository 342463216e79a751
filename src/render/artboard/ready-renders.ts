import { activeArtboard } from "../../design/document.ts";
import { rectToPercent, unionBounds } from "../../design/geometry.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import { coversPage, type PaintedPlaces } from "../../design/operations/smart-resize.ts";
import type { Artboard, Design, Layer, Rect } from "../../design/records/index.ts";
import { context2D, createCanvas, cutOut } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { paintedUnits } from "./draw-artboard.ts";
import { preloadPictures } from "./preload.ts";
import { onPaper, type RenderOptions, renderArtboard } from "./render-artboard.ts";

/** A small JPEG of an artboard as a data URL, never larger than the artboard. */
export async function renderThumbnail(
  design: Design,
  images: ImageCache,
  longestSide = 360,
  artboard: Artboard = activeArtboard(design),
  pause?: RenderOptions["pause"],
): Promise<string> {
  const scale = Math.min(1, longestSide / Math.max(artboard.width, artboard.height));
  const canvas = await renderArtboard(design, artboard, images, { scale, pause, ...onPaper(artboard) });
  return canvas.toDataURL("image/jpeg", 0.78);
}

/** Only these layers, with everything in them, cut to what they paint. */
export async function renderSelectionTrimmed(
  design: Design,
  artboard: Artboard,
  layerIDs: Iterable<string>,
  images: ImageCache,
  scale = 1,
): Promise<HTMLCanvasElement> {
  const options = {
    scale,
    only: withContents(artboard.layers, layerIDs),
    spill: false,
    transparent: true,
  };
  // A sticker on a wall needs no canvas of the wall's size.
  const part = await paintedPart(design, artboard, images, options);
  return part
    ? trimToContent(await renderArtboard(design, artboard, images, { ...options, part }))
    : createCanvas(1, 1);
}

/** Fine enough to tell what a stroke was painted on */
const strokesSide = 400;

/** Where strokes lie whose layers are as large as the page. What is painted all over is left out. */
export async function strokesOnPage(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
): Promise<PaintedPlaces> {
  const scale = Math.min(1, strokesSide / Math.max(artboard.width, artboard.height));
  const found = new Map<string, Rect>();
  for (const layer of artboard.layers) {
    if (!layer.paint || layer.parent || !coversPage(layer)) continue;
    const options = { scale, only: new Set([layer.id]), spill: false, transparent: true };
    const seen = contentBounds(await renderArtboard(design, artboard, images, options), faintest);
    if (!seen) continue;
    const part = { x: seen.x / scale, y: seen.y / scale, w: seen.w / scale, h: seen.h / scale };
    if (!coversPage(rectToPercent({ ...artboard, x: 0, y: 0 }, part))) found.set(layer.id, part);
  }
  return found;
}

/** The part of the page's picture in which these layers paint, or null when that is nowhere. */
async function paintedPart(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
  { scale, ...options }: RenderOptions & { readonly scale: number },
): Promise<Rect | null> {
  // Without its font a text has another size.
  await preloadPictures(design, images, [artboard], scale);
  const placed = paintedUnits(artboard, { ...options, doc: design, images });
  const bounds = unionBounds(placed.flatMap(({ units }) => units.map((unit) => unit.bounds)));
  if (!bounds) return null;
  const x = Math.max(0, Math.floor(bounds.x * scale) - 1);
  const y = Math.max(0, Math.floor(bounds.y * scale) - 1);
  const w = Math.min(Math.ceil(artboard.width * scale), Math.ceil((bounds.x + bounds.w) * scale) + 1) - x;
  const h = Math.min(Math.ceil(artboard.height * scale), Math.ceil((bounds.y + bounds.h) * scale) + 1) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}

function withContents(layers: readonly Layer[], ids: Iterable<string>): Set<string> {
  const { raw } = layerTreeIndex(layers);
  const chosen = new Set(ids);
  // A set also visits what is added to it meanwhile.
  for (const id of chosen) for (const layer of raw.get(id) ?? []) chosen.add(layer.id);
  return chosen;
}

/** Fainter pixels than that are nothing to keep an edge for. */
const faintest = 2;

export function trimToContent(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const bounds = contentBounds(canvas, faintest);
  return bounds ? cutOut(canvas, bounds) : createCanvas(1, 1);
}

/** The box of all pixels whose alpha is above the given one, or null when there are none. */
export function contentBounds(canvas: HTMLCanvasElement, alpha: number): Rect | null {
  const { width, height } = canvas;
  const { data } = context2D(canvas).getImageData(0, 0, width, height);
  const filled = (x: number, y: number) => data[4 * (y * width + x) + 3] > alpha;
  const rowFilled = (y: number) => {
    for (let x = 0; x < width; x++) if (filled(x, y)) return true;
    return false;
  };
  let top = 0;
  while (top < height && !rowFilled(top)) top += 1;
  if (top === height) return null;
  let bottom = height;
  while (!rowFilled(bottom - 1)) bottom -= 1;
  let left = width;
  let right = 0;
  for (let y = top; y < bottom; y++) {
    for (let x = 0; x < left; x++) if (filled(x, y)) left = x;
    for (let x = width - 1; x >= right; x--) if (filled(x, y)) right = x + 1;
  }
  return { x: left, y: top, w: right - left, h: bottom - top };
}
