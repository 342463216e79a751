import { rgbToHex } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import { layerRectPx } from "../../design/geometry.ts";
import type { Artboard, Design, Layer, PixelPicture, Point } from "../../design/records/index.ts";
import { imageDrawRect, layerPictureSource } from "../artboard/layer-picture.ts";
import { context2D, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";

/** Pixels: a colour is told by what lies around the point. */
const longestRead = 512;

/** The pixels of a picture as it lies in its frame; null while it is being decoded. */
function readLayerPixels(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
): PixelPicture | null {
  const picture = images.get(layerPictureSource(layer, design));
  if (!picture) return null;
  const box = layerRectPx(board, layer);
  const scale = Math.min(1, longestRead / Math.max(box.w, box.h));
  const width = Math.max(1, Math.round(box.w * scale));
  const height = Math.max(1, Math.round(box.h * scale));
  const size =
    "naturalWidth" in picture
      ? { w: picture.naturalWidth, h: picture.naturalHeight }
      : { w: picture.width, h: picture.height };
  const canvas = takeScratchCanvas(width, height);
  const context = context2D(canvas);
  const { x, y, w, h } = imageDrawRect(size, width, height, layer);
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, x, y, w, h);
  const { data } = context.getImageData(0, 0, width, height);
  releaseScratchCanvas(canvas);
  return { data, width, height };
}

/** The colour of a picture at a point in percent of its frame */
export function sampleLayerColour(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  point: Point,
): string | null {
  const pixels = readLayerPixels(board, layer, design, images);
  if (!pixels) return null;
  const { data, width, height } = pixels;
  const x = clamp(Math.round((point.x / 100) * width), 0, width - 1);
  const y = clamp(Math.round((point.y / 100) * height), 0, height - 1);
  const at = (y * width + x) * 4;
  return rgbToHex(data[at], data[at + 1], data[at + 2]);
}
