import { pointInRect } from "../geometry.ts";
import { layerRings } from "../layer-outline.ts";
import { isEffectivelyHidden, isEffectivelyLocked, layersInPaintOrder } from "../layer-tree.ts";
import { polygonSetBounds, vectorLayerFromPath } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Artboard, Layer, Point } from "../records/index.ts";
import { isClosedShape, pieceAt, polygonArea, polygonHolds, shapeBuilderPieces } from "./pieces.ts";

export type LivePaintTarget =
  | { readonly kind: "shape"; readonly target: Layer }
  /** A new layer that fills one region; it belongs just above the layer named with it. */
  | { readonly kind: "piece"; readonly layer: Layer; readonly above: Layer };

/** What a click with the fill tool colours; the point in pixels from the artboard's corner. */
export function livePaintTarget(artboard: Artboard, point: Point): LivePaintTarget | null {
  const { layers } = artboard;
  const at = { x: artboard.x + point.x, y: artboard.y + point.y };
  const near = layersInPaintOrder(layers)
    .filter((layer) => isClosedShape(layer))
    .filter((layer) => !isEffectivelyHidden(layers, layer) && !isEffectivelyLocked(layers, layer))
    .map((layer) => ({ layer, area: layerRings(artboard, layer) }))
    .filter(({ area }) => area.some((polygon) => pointInRect(polygonSetBounds([polygon]), at)));
  const hits = near.filter(({ area }) => area.some((polygon) => polygonHolds(polygon, at)));
  const top = hits.at(-1);
  if (!top) return null;
  const whole: LivePaintTarget = { kind: "shape", target: top.layer };
  if (near.length === 1) return whole;

  const pieces = shapeBuilderPieces(
    artboard,
    near.map(({ layer }) => layer.id),
  );
  const piece = pieces[pieceAt(pieces, at)];
  if (!piece) return whole;
  const total = top.area.reduce((sum, polygon) => sum + polygonArea(polygon), 0);
  const isWhole = Math.abs(total - piece.area) < Math.max(1, piece.area * 0.002);
  const shape = polygonsToPath([piece.poly]);
  if (!shape || (hits.length === 1 && isWhole)) return whole;
  const layer = vectorLayerFromPath(artboard, shape, { name: "Live paint", closed: true, fill: "#000000" });
  return { kind: "piece", layer, above: top.layer };
}
