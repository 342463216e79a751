import { updateLayers } from "../operations/layers.ts";
import type { Artboard, Design, Layer, VectorPath } from "../records/index.ts";
import { fittedBoxPatch } from "../refit-path.ts";
import { normalizePathToBox } from "../vector-path.ts";

/**
 * Gives the layer an edited path and the box that fits it; nothing moves on the board. A library shape's settings would
 * build it anew without the edit, so they go.
 */
export function replaceVectorPath(
  design: Design,
  artboard: Artboard,
  layer: Layer,
  path: VectorPath,
): Design {
  const fitted = normalizePathToBox(path);
  return updateLayers(design, artboard.id, [layer.id], {
    path: fitted.path,
    gen: undefined,
    liveCorners: undefined,
    ...fittedBoxPatch(artboard, layer, fitted.box),
  });
}
