import { grownRect, layerRectPx, rectsOverlap, rotatedBounds } from "../../design/geometry.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import type { Artboard, Rect } from "../../design/records/index.ts";
import { withoutRoom } from "../../render/artboard/ink-bounds.ts";
import { effectsMargin } from "../../render/effects/effects-margin.ts";

const hanging = new WeakMap<Artboard, readonly Rect[]>();

/** Bounds of the layers that reach over the artboard's edge, with their shadows. Quick, as each frame of a drag asks. */
function hangingOver(artboard: Artboard): readonly Rect[] {
  let found = hanging.get(artboard);
  if (!found) {
    found = artboard.layers
      .filter((layer) => !layer.hidden && (layer.kind !== "group" || hasActiveEffects(layer)))
      .map((layer) => {
        const reach = effectsMargin(layer.effects);
        return withoutRoom(grownRect(rotatedBounds(layerRectPx(artboard, layer)), reach));
      })
      .filter(
        ({ x, y, w, h }) =>
          x < artboard.x ||
          y < artboard.y ||
          x + w > artboard.x + artboard.width ||
          y + h > artboard.y + artboard.height,
      );
    hanging.set(artboard, found);
  }
  return found;
}

/** For each artboard the neighbours whose layers hang over onto it: only those make it be drawn again. */
export function spillStamps(
  artboards: readonly Artboard[],
  stamp: (record: object) => number,
): Map<string, string> {
  const result = new Map<string, string>();
  for (const artboard of artboards) {
    const rect = { x: artboard.x, y: artboard.y, w: artboard.width, h: artboard.height };
    const from = artboards.filter(
      (other) => other !== artboard && hangingOver(other).some((box) => rectsOverlap(box, rect)),
    );
    if (from.length) result.set(artboard.id, from.map(stamp).join(","));
  }
  return result;
}
