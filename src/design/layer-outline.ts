import { layerRectPx } from "./geometry.ts";
import { pathToPolygons } from "./path-polygons.ts";
import { ringsToArea } from "./polygon-booleans.ts";
import type { Artboard, Layer, PolygonSet, VectorPath } from "./records/index.ts";
import { shapePath } from "./shapes.ts";

/** The edge of a vector, shape or picture layer; the size of its box in pixels keeps round corners round. */
export function layerOutlinePath(layer: Layer, width: number, height: number): VectorPath | null {
  if (layer.kind === "vector") return layer.path ?? null;
  if (layer.kind === "image") return shapePath({ radius: layer.radius }, width, height);
  return layer.kind === "shape" && layer.shape !== "line" ? shapePath(layer, width, height) : null;
}

/** The area of a layer in board pixels, holes left out; empty for a layer without a closed outline. */
export function layerRings(
  artboard: Pick<Artboard, "x" | "y" | "width" | "height">,
  layer: Layer,
): PolygonSet {
  const rect = layerRectPx(artboard, layer);
  const path = layerOutlinePath(layer, rect.w, rect.h);
  return path ? ringsToArea(pathToPolygons(path, rect, layer), path.fillRule) : [];
}
