import { layerRectPx } from "./geometry.ts";
import { pathToPolygons } from "./path-polygons.ts";
import { ringsToArea } from "./polygon-booleans.ts";
import type { Artboard, Layer, PolygonSet, VectorPath } from "./records/index.ts";
import { shapePath } from "./shapes.ts";

/** The outline of a path, a shape or a picture's frame at that size in pixels; null for all else and for lines. */
export function layerOutlinePath(layer: Layer, width: number, height: number): VectorPath | null {
  if (layer.kind === "vector") return layer.path ?? null;
  if (layer.kind === "shape" && layer.shape !== "line") return shapePath(layer, width, height);
  if (layer.kind === "image") return shapePath({ ...layer, shape: "rect" }, width, height);
  return null;
}

/** The area that a layer covers on the board; contours inside contours are holes. */
export function layerRings(
  artboard: Pick<Artboard, "x" | "y" | "width" | "height">,
  layer: Layer,
): PolygonSet {
  const rect = layerRectPx(artboard, layer);
  const path = layerOutlinePath(layer, rect.w, rect.h);
  return path ? ringsToArea(pathToPolygons(path, rect, layer), path.fillRule) : [];
}
