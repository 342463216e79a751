import { pointsBounds, rectToPercent } from "./geometry.ts";
import { createLayer } from "./layer-factory.ts";
import type {
  Artboard,
  Layer,
  LayerPatch,
  Point,
  Polygon,
  PolygonSet,
  Rect,
  VectorPath,
} from "./records/index.ts";

export function circlePolygon(centre: Point, radius: number, segments = 18): Polygon {
  const ring = Array.from({ length: segments }, (_, index): [number, number] => {
    const angle = (index * 2 * Math.PI) / segments;
    return [centre.x + radius * Math.cos(angle), centre.y + radius * Math.sin(angle)];
  });
  return [[...ring, ring[0]]];
}

/** Of the outlines */
export const polygonSetBounds = (polygons: PolygonSet): Rect =>
  pointsBounds(polygons.flatMap(([outline]) => outline.map(([x, y]) => ({ x, y }))));

/** A path in its own box, the box in board pixels. */
export interface BoxedPath {
  readonly path: VectorPath;
  readonly box: Rect;
}

/** A vector layer without a stroke that shows the path where it lies on the board. */
export const vectorLayerFromPath = (
  artboard: Pick<Artboard, "x" | "y" | "width" | "height">,
  { path, box }: BoxedPath,
  fields: LayerPatch = {},
): Layer =>
  createLayer("vector", {
    ...rectToPercent(artboard, box),
    path,
    stroke: "none",
    strokeWidth: 0,
    lineCap: "round",
    lineJoin: "round",
    ...fields,
  });
