import { refitToBox } from "../box-refit.ts";
import { rectToPercent, turnedRect } from "../geometry.ts";
import { layerPointMapping } from "../layer-space.ts";
import { refitMask } from "../mask-refit.ts";
import { updateLayers } from "../operations/layers.ts";
import type { Artboard, Design, Layer, VectorPath } from "../records/index.ts";
import { normalizePathToBox } from "../vector-path.ts";

/** Gives the layer an edited path and the box that fits it; nothing moves on the board. */
export function replaceVectorPath(
  design: Design,
  artboard: Artboard,
  layer: Layer,
  path: VectorPath,
): Design {
  const { box, toWorld } = layerPointMapping(artboard, layer);
  const fitted = normalizePathToBox(path);
  const { x, y, w, h } = fitted.box;
  const centre = toWorld({ x: x + w / 2, y: y + h / 2 });
  const size = { w: (w / 100) * box.w, h: (h / 100) * box.h };
  const next = { x: centre.x - size.w / 2, y: centre.y - size.h / 2, ...size };
  const after = turnedRect(next, box.rotation);
  return updateLayers(design, artboard.id, [layer.id], {
    path: fitted.path,
    ...rectToPercent(artboard, next),
    ...refitToBox(layer, box, after, layer),
    ...refitMask(layer, box, after, layer),
  });
}
