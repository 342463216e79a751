import { activeArtboard } from "../../design/document.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import { licenceFor } from "../../design/licences.ts";
import type { Artboard, Design, Layer, Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { type RenderOptions, renderArtboard } from "./render-artboard.ts";

/** A small JPEG of an artboard as a data URL, never larger than the artboard. */
export async function renderThumbnail(
  design: Design,
  images: ImageCache,
  longestSide = 360,
  artboard: Artboard = activeArtboard(design),
  pause?: RenderOptions["pause"],
): Promise<string> {
  const scale = Math.min(1, longestSide / Math.max(artboard.width, artboard.height));
  const canvas = await renderArtboard(design, artboard, images, { scale, pause });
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
  const only = withContents(artboard.layers, layerIDs);
  const canvas = await renderArtboard(design, artboard, images, {
    scale,
    only,
    spill: false,
    transparent: true,
  });
  return trimToContent(canvas);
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

export function cutOut(canvas: HTMLCanvasElement, { x, y, w, h }: Rect): HTMLCanvasElement {
  const piece = createCanvas(w, h);
  context2D(piece).drawImage(canvas, -x, -y);
  return piece;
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

/** A licensed picture on an artboard. */
export interface ArtSource {
  readonly assetID: string;
  readonly name: string;
  readonly provider: "pexels" | "commons";
  /** May be passed on to others */
  readonly redistribute: boolean;
}

/** One entry for each layer that shows licensed art, in the order of the design. */
export function listArtboardSources(design: Design, artboardIDs: readonly string[]): ArtSource[] {
  const layers = design.artboards
    .filter((board) => artboardIDs.includes(board.id))
    .flatMap((board) => board.layers);
  return layers.flatMap(({ assetID }): ArtSource[] => {
    const metadata = assetID ? design.assets[assetID]?.metadata : undefined;
    if (!assetID || !metadata) return [];
    const { provider, name, licence } = metadata;
    if (provider === "pexels") {
      return [{ assetID, name: name || "Pexels photo", provider, redistribute: false }];
    }
    if (provider !== "commons") return [];
    return [
      { assetID, name: name || "Shared art", provider, redistribute: licenceFor(licence).redistribute },
    ];
  });
}
