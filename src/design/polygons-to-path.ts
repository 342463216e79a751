import { roundTo } from "../base/maths.ts";
import { fitOutline } from "./fit-outline.ts";
import { pointsBounds, unionBounds } from "./geometry.ts";
import type { BoxedPath } from "./polygons.ts";
import type { PathNode, Point, PolygonSet } from "./records/index.ts";

/** The area as a path of few nodes in its own box, in board pixels; null when there is none. */
export function polygonsToPath(polygons: PolygonSet, tolerance?: number): BoxedPath | null {
  const outlines = polygons.flat().map((ring) => ring.slice(0, -1).map(([x, y]): Point => ({ x, y })));
  return outlinesToPath(outlines, tolerance);
}

/**
 * Closed lines of many points, the first not repeated, as a path of few nodes. The usual tolerance is small enough that
 * nothing is seen to move.
 */
export function outlinesToPath(
  outlines: readonly (readonly Point[])[],
  tolerance?: number,
  reach?: number,
): BoxedPath | null {
  const bounds = unionBounds(outlines.filter((outline) => outline.length > 0).map(pointsBounds));
  if (!bounds) return null;
  const box = { ...bounds, w: Math.max(0.000001, bounds.w), h: Math.max(0.000001, bounds.h) };
  const options = { tolerance: tolerance ?? Math.max(0.25, Math.max(box.w, box.h) / 2000), reach };
  // Four decimals are finer than a twentieth of a pixel on the largest artboard, and keep saved designs small.
  const inBox = ({ x, y }: Point): Point => ({
    x: roundTo(((x - box.x) / box.w) * 100, 4),
    y: roundTo(((y - box.y) / box.h) * 100, 4),
  });
  const nodeInBox = (node: PathNode): PathNode => ({
    ...inBox(node),
    ...(node.in && { in: inBox(node.in) }),
    ...(node.out && { out: inBox(node.out) }),
    ...(node.smooth && { smooth: true }),
  });
  const contours = outlines.map((outline) => ({
    closed: true,
    nodes: fitOutline(outline, options).map(nodeInBox),
  }));
  return { path: { contours, fillRule: "evenodd" }, box };
}
