import { layerPercentToPoint, layerRectPx, pointToLayerPercent } from "./geometry.ts";
import type { Artboard, Layer, LayerRect, Point } from "./records/index.ts";

type Board = Pick<Artboard, "x" | "y" | "width" | "height">;

/** 0 to 100 of the layer's own box, in which paths lie, to the board and back: turned and mirrored with the layer. */
export interface LayerPointMapping {
  readonly box: LayerRect;
  toWorld(point: Point): Point;
  toLocal(point: Point): Point;
}

export function layerPointMapping(artboard: Board, layer: Layer): LayerPointMapping {
  const box = layerRectPx(artboard, layer);
  return {
    box,
    toWorld: (point) => layerUnitsToPoint(layer, box, point),
    toLocal: (point) => mirrored(layer, pointToLayerPercent(box, point)),
  };
}

export const layerUnitsToPoint = (layer: Layer, box: LayerRect, point: Point): Point =>
  layerPercentToPoint(box, mirrored(layer, point));

const mirrored = ({ flipX, flipY }: Layer, { x, y }: Point): Point => ({
  x: flipX ? 100 - x : x,
  y: flipY ? 100 - y : y,
});
