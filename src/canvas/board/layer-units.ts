import { layerRectPx, pointToLayerPercent } from "../../design/geometry.ts";
import type { Artboard, Layer, Point } from "../../design/records/index.ts";
import { imageDrawRect } from "../../render/artboard/layer-picture.ts";

/** The point in 0..100 of the layer's own box: rotation undone, mirrored axes turned back. */
export function pointToLayerUnits(artboard: Artboard, layer: Layer, point: Point): Point {
  const at = pointToLayerPercent(layerRectPx(artboard, layer), point);
  return { x: layer.flipX ? 100 - at.x : at.x, y: layer.flipY ? 100 - at.y : at.y };
}

/** The point in 0..100 of the picture as it is drawn in the layer; `size` in the picture's own pixels. */
export function pointToPictureUnits(
  artboard: Artboard,
  layer: Layer,
  point: Point,
  size: { readonly w: number; readonly h: number },
): Point {
  const box = layerRectPx(artboard, layer);
  const at = pointToLayerUnits(artboard, layer, point);
  const drawn = imageDrawRect(size, box.w, box.h, layer);
  return {
    x: (((at.x / 100) * box.w - drawn.x) / drawn.w) * 100,
    y: (((at.y / 100) * box.h - drawn.y) / drawn.h) * 100,
  };
}
