import { roundTo } from "../base/maths.ts";
import { fitOutline } from "./fit-outline.ts";
import { pointsBounds } from "./geometry.ts";
import type { BoxedPath } from "./polygons.ts";
import type { PathNode, Point, PolygonSet } from "./records/index.ts";

/**
 * Outlines of many points as a path of few nodes in its own box; null when there are none. The tolerance (board
 * pixels) is small enough that nothing is seen to move.
 */
export function polygonsToPath(polygons: PolygonSet, tolerance?: number, reach?: number): BoxedPath | null {
  const rings = polygons.flat().map((ring) => ring.map(([x, y]): Point => ({ x, y })));
  const points = rings.flat();
  if (points.length === 0) return null;
  const bounds = pointsBounds(points);
  const box = { ...bounds, w: Math.max(0.000001, bounds.w), h: Math.max(0.000001, bounds.h) };
  const allowed = tolerance ?? Math.max(0.25, Math.max(box.w, box.h) / 2000);
  // Four decimals are finer than a twentieth of a pixel on the largest artboard, and keep saved designs small.
  const inBox = ({ x, y }: Point): Point => ({
    x: roundTo(((x - box.x) / box.w) * 100, 4),
    y: roundTo(((y - box.y) / box.h) * 100, 4),
  });
  const contours = rings.map((ring) => ({
    closed: true,
    nodes: fitOutline(ring.slice(0, -1), { tolerance: allowed, reach }).map(
      (node): PathNode => ({
        ...node,
        ...inBox(node),
        ...(node.in && { in: inBox(node.in) }),
        ...(node.out && { out: inBox(node.out) }),
      }),
    ),
  }));
  return { path: { contours, fillRule: "evenodd" }, box };
}
