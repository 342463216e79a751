import { layerRectPx, pointToLayerPercent } from "../../design/geometry.ts";
import type { Artboard, Layer, Point } from "../../design/records/index.ts";

/** The point in 0..100 of the layer's own box: rotation undone, mirrored axes turned back. */
export function pointToLayerUnits(artboard: Artboard, layer: Layer, point: Point): Point {
  const at = pointToLayerPercent(layerRectPx(artboard, layer), point);
  return { x: layer.flipX ? 100 - at.x : at.x, y: layer.flipY ? 100 - at.y : at.y };
}
