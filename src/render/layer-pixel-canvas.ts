import { layerRectPx } from "../design/geometry.ts";
import type { Artboard, Design, Layer } from "../design/records/index.ts";
import { layerPictureSource } from "./artboard/layer-picture.ts";
import { context2D, createCanvas, pictureSize } from "./canvas.ts";
import type { ImageCache } from "./image-cache.ts";

/** Pixels of the largest layer that can be painted on */
export const mostLayerPixels = 40_000_000;

/** Artboard pixels, from its corner, to pixels of a picture of that size that fills the layer's box, however it is turned or mirrored. */
export function layerPixelTransform(
  board: Pick<Artboard, "x" | "y" | "width" | "height">,
  layer: Layer,
  width: number,
  height: number,
): DOMMatrix {
  const { cx, cy, w, h, rotation } = layerRectPx(board, layer);
  return new DOMMatrix()
    .scale(width / Math.max(1, w), height / Math.max(1, h))
    .translate(w / 2, h / 2)
    .scale(layer.flipX ? -1 : 1, layer.flipY ? -1 : 1)
    .rotate(-rotation)
    .translate((board.x || 0) - cx, (board.y || 0) - cy);
}

/** As many pixels as the layer's box or its picture has, whichever is finer. */
export function layerPixelSize(
  board: Pick<Artboard, "x" | "y" | "width" | "height">,
  layer: Layer,
  picture: { readonly w: number; readonly h: number } | null,
): { width: number; height: number } {
  const { w, h } = layerRectPx(board, layer);
  const finer = picture ? Math.max(1, Math.min(picture.w / Math.max(1, w), picture.h / Math.max(1, h))) : 1;
  const scale = Math.min(finer, Math.sqrt(mostLayerPixels / Math.max(1, w * h)));
  return { width: Math.max(1, Math.round(w * scale)), height: Math.max(1, Math.round(h * scale)) };
}

/**
 * A copy of a pixel layer's picture to draw into. Waits until the picture is decoded, and fails with a sentence when it
 * can't be read: whoever drew on an empty canvas would wipe it.
 */
export async function layerPixelCanvas(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  const source = layerPictureSource(layer, design);
  await images.load(source);
  const picture = images.get(source);
  if (source && !picture) throw new Error("That layer's picture can't be read, so nothing was changed.");
  const size = picture && pictureSize(picture);
  // A new layer's picture is one transparent pixel.
  const painted = picture && size && size.w > 1 ? picture : null;
  const { width, height } = layerPixelSize(board, layer, painted && size);
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  if (painted) context.drawImage(painted, 0, 0, width, height);
  return canvas;
}
