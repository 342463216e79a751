import { clippingSets } from "../clipping-sets.ts";
import { updateArtboard } from "../document.ts";
import { artboardRect, commonBounds, layerRectPx, pointInRect, rotatedBounds } from "../geometry.ts";
import { childLayers, descendantLayers, fitGroupsToChildren } from "../layer-tree.ts";
import type { Artboard, Design, Layer, Rect } from "../records/index.ts";
import { smartPart } from "../smart-part.ts";
import { applyArtboardCrop } from "./artboards.ts";
import type { PaintedPlaces } from "./smart-resize.ts";

/** What covers that much of the front is its ground, wherever its own middle lies. */
const groundShare = 0.5;

/**
 * A print wrap cut to its front cover, which is what shows of a book everywhere else; any other page as it is. Strokes
 * go along.
 */
export function withFrontAlone(
  design: Design,
  board: Artboard,
  strokes: PaintedPlaces = new Map(),
): { doc: Design; strokes: PaintedPlaces } {
  if (board.print?.kind !== "cover-wrap") return { doc: design, strokes };
  const front = smartPart(board, "front");
  const page = artboardRect(board);
  const seen = { ...front, x: page.x + front.x, y: page.y + front.y };
  const boundsOf = (layer: Layer): Rect => {
    const painted = strokes.get(layer.id);
    return painted
      ? { ...painted, x: page.x + painted.x, y: page.y + painted.y }
      : rotatedBounds(layerRectPx(board, layer));
  };
  const kept = new Set<Layer>();
  const keep = (parent: string | null) => {
    for (const set of clippingSets(childLayers(board.layers, parent))) {
      const bounds = boundsOf(set[0]);
      const common = commonBounds(bounds, seen);
      const isOnFront = pointInRect(seen, { x: bounds.x + bounds.w / 2, y: bounds.y + bounds.h / 2 });
      const isGround = common !== null && common.w * common.h >= groundShare * seen.w * seen.h;
      if (!isOnFront && !isGround) continue;
      for (const layer of set) {
        kept.add(layer);
        if (layer.kind !== "group") continue;
        // What reaches over the whole wrap may hold the back and the spine, too.
        if (isGround) keep(layer.id);
        else for (const inner of descendantLayers(board.layers, layer.id)) kept.add(inner);
      }
    }
  };
  keep(null);
  const alone = updateArtboard(design, board.id, (artboard) => ({
    ...artboard,
    layers: fitGroupsToChildren(board.layers.filter((layer) => kept.has(layer))),
  }));
  const moved = [...strokes].map(([id, place]): [string, Rect] => [
    id,
    { ...place, x: place.x - front.x, y: place.y - front.y },
  ]);
  return { doc: applyArtboardCrop(alone, { boardID: board.id, ...front }), strokes: new Map(moved) };
}
