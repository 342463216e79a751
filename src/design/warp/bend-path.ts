/*
 * Carries each contour of a path through a map by cutting its segments into short curves and
 * mapping their ends and handles. Curves are first brought to pixels with `toPixels`, then cut,
 * and the nodes are rebuilt from the pieces. The result goes through `normalizePathToBox`, which
 * gives the path together with its box.
 */
import type { BoxedPath } from "../polygons.ts";
import type { Contour, PathNode, Point, VectorPath } from "../records/index.ts";
import {
  type CubicCurve,
  contourSegments,
  isStraightSegment,
  mixPoints,
  normalizePathToBox,
  segmentCurve,
  splitCubic,
} from "../vector-path.ts";

/** Pieces into which each segment is cut, so that it can follow the bend */
const pieces = 4;
/** How far along a handle its new direction is measured */
const step = 1e-3;

/** Moves a path through a map; both places are pixels. `keepsLines`: straight lines stay straight. */
export function bendPath(
  path: VectorPath,
  toPixels: (point: Point) => Point,
  map: (point: Point) => Point,
  keepsLines = false,
): BoxedPath {
  // Multiplies the map's local change by the handle's length: if the map doubles x, a handle from
  // 0 to 30 is probed at 0.03, lands at 0.06 and comes out as 60.
  const handle = (at: Point, towards: Point): Point => {
    const moved = map(at);
    const near = map(mixPoints(at, towards, step));
    return { x: moved.x + (near.x - moved.x) / step, y: moved.y + (near.y - moved.y) / step };
  };
  const bendContour = (contour: Contour): Contour => {
    const segments = contourSegments(contour);
    const curves = segments.flatMap(([start, end]) => {
      const isLine = isStraightSegment(start, end);
      const curve = segmentCurve(start, end).map(toPixels) as unknown as CubicCurve;
      if (isLine && keepsLines) return [{ curve, isLine }];
      const [a, , , d] = curve;
      // A handle lying on its own node would be measured as zero, so a line gets handles at its
      // thirds.
      const whole: CubicCurve = isLine ? [a, mixPoints(a, d, 1 / 3), mixPoints(a, d, 2 / 3), d] : curve;
      return cut(whole).map((piece) => ({ curve: piece, isLine: false }));
    });
    if (!curves.length) return { ...contour, nodes: contour.nodes.map((node) => map(toPixels(node))) };
    // Compares the node object itself, not its place.
    const wraps = segments.at(-1)![1] === contour.nodes[0];
    const nodes: PathNode[] = curves.map(({ curve: [a, b], isLine }) => ({
      ...map(a),
      ...(!isLine && { out: handle(a, b) }),
    }));
    if (!wraps) nodes.push(map(curves.at(-1)!.curve[3]));
    for (const [place, { curve, isLine }] of curves.entries()) {
      const next = (place + 1) % nodes.length;
      if (!isLine) nodes[next] = { ...nodes[next], in: handle(curve[3], curve[2]) };
    }
    return { ...contour, nodes };
  };
  return normalizePathToBox({ ...path, contours: path.contours.map(bendContour) });
}

/**
 * Splitting at 1/4, 1/3, then 1/2 of the rest gives equal quarters of the parameter.
 */
function cut(curve: CubicCurve): CubicCurve[] {
  const parts: CubicCurve[] = [];
  let rest = curve;
  for (let left = pieces; left > 1; left--) {
    const halves = splitCubic(rest, 1 / left);
    parts.push(halves.left);
    rest = halves.right;
  }
  return [...parts, rest];
}
