import { layerPercentToPoint, pointsBounds } from "./geometry.ts";
import { simplifyPoints } from "./path-editing.ts";
import type { Layer, LayerRect, Point, PolygonSet, Rect, Ring, VectorPath } from "./records/index.ts";
import { flattenContour } from "./vector-path.ts";

/** The closed contours as rings on the board, turned and mirrored as the layer shows them. */
export function pathToPolygons(
  path: VectorPath,
  rect: LayerRect,
  { flipX, flipY }: Pick<Layer, "flipX" | "flipY"> = {},
): Ring[] {
  return path.contours
    .filter((contour) => contour.closed && contour.nodes.length > 2)
    .map((contour): Ring => {
      const ring = flattenContour(contour, 28).map(({ x, y }): [number, number] => {
        const shown = { x: flipX ? 100 - x : x, y: flipY ? 100 - y : y };
        const point = layerPercentToPoint(rect, shown);
        return [point.x, point.y];
      });
      return [...ring, ring[0]];
    });
}

/** What a boolean operation left, as a path in its own box; null when nothing is left. */
export function polygonsToBoxPath(polygons: PolygonSet): { box: Rect; path: VectorPath } | null {
  const rings = polygons.flat().map((ring) => ring.map(([x, y]): Point => ({ x, y })));
  const points = rings.flat();
  if (!points.length) return null;
  const bounds = pointsBounds(points);
  const box = { ...bounds, w: Math.max(0.000001, bounds.w), h: Math.max(0.000001, bounds.h) };
  const contours = rings.map((ring) => {
    const open = ring.slice(0, -1).map(({ x, y }) => ({
      x: ((x - box.x) / box.w) * 100,
      y: ((y - box.y) / box.h) * 100,
    }));
    return { closed: true, nodes: simplifyPoints(open, 0.04) };
  });
  return { box, path: { contours, fillRule: "evenodd" } };
}

export function polygonsToSvgData(rings: readonly (readonly Point[])[]): string {
  const write = ({ x, y }: Point) => `${x.toFixed(2)} ${y.toFixed(2)}`;
  return rings.map((ring) => (ring.length ? `M${ring.map(write).join("L")}Z` : "")).join("");
}
