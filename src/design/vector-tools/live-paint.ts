import { clippingSetOf } from "../clipping-sets.ts";
import { pointInRect } from "../geometry.ts";
import { layerRings } from "../layer-outline.ts";
import {
  ancestorGroups,
  isEffectivelyHidden,
  isEffectivelyLocked,
  layersInPaintOrder,
} from "../layer-tree.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { polygonSetBounds, vectorLayerFromPath } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Artboard, Layer, Point, PolygonSet } from "../records/index.ts";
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
    .filter((layer) => isClosedShape(layer) && !layer.maskOnly)
    .filter((layer) => !isEffectivelyHidden(layers, layer) && !isEffectivelyLocked(layers, layer))
    .map((layer) => ({ layer, area: seenArea(artboard, layer) }))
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
  // In a frame it is cut like the shapes that it fills.
  const { clip } = top.layer;
  const fields = { name: "Live paint", closed: true, fill: "#000000", clip };
  return { kind: "piece", layer: vectorLayerFromPath(artboard, shape, fields), above: top.layer };
}

/** What a shape covers within the frames that it lies in */
function seenArea(artboard: Artboard, shape: Layer): PolygonSet {
  const { layers } = artboard;
  return [shape, ...ancestorGroups(layers, shape)].reduce(
    (area, layer) => {
      const [frame] = layer.clip ? clippingSetOf(layers, layer) : [layer];
      const within = frame === layer || !area.length ? [] : layerRings(artboard, frame);
      return within.length ? polygonBooleanOps.intersection(area, within) : area;
    },
    layerRings(artboard, shape),
  );
}
