import { layerPercentToPoint } from "./geometry.ts";
import type { Layer, LayerRect, Point, Ring, VectorPath } from "./records/index.ts";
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

export function polygonsToSvgData(rings: readonly (readonly Point[])[]): string {
  const write = ({ x, y }: Point) => `${x.toFixed(2)} ${y.toFixed(2)}`;
  return rings.map((ring) => (ring.length ? `M${ring.map(write).join("L")}Z` : "")).join("");
}
