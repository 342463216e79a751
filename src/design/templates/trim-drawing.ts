import { clamp } from "../../base/maths.ts";
import { grownRect, pointInRect, rectContains, rectsOverlap } from "../geometry.ts";
import type { Contour, PathNode, Point, Rect, VectorPath } from "../records/index.ts";
import {
  type CubicCurve,
  contourSegments,
  cubicPoint,
  pathBounds,
  segmentCurve,
  splitCubic,
} from "../vector-path.ts";

/** Less than what lies between two artboards */
const overhang = 115;

/**
 * The drawing without what reaches far over the sheet's edge: it would lie on the artboards beside it. All in pixels of
 * the sheet.
 */
export function trimDrawing(
  drawing: VectorPath,
  { width, height }: { readonly width: number; readonly height: number },
  filled: boolean,
): VectorPath {
  const sheet = { x: 0, y: 0, w: width, h: height };
  const room = grownRect(sheet, overhang);
  if (rectContains(room, pathBounds(drawing))) return drawing;
  const contours = drawing.contours.flatMap((contour) => {
    const bounds = pathBounds({ contours: [contour] });
    if (!rectsOverlap(bounds, sheet)) return [];
    return rectContains(room, bounds) ? contour : cutContour(contour, room, filled);
  });
  return { ...drawing, contours };
}

/** An area runs along the room's edge where it was cut; a line ends there. */
function cutContour(contour: Contour, room: Rect, filled: boolean): Contour[] {
  const runs: PathNode[][] = [];
  let run: PathNode[] | null = null;
  const begin = ({ x, y }: Point): PathNode[] => {
    if (!run) runs.push((run = [{ x, y }]));
    return run;
  };
  const keep = ([start, out, into, end]: CubicCurve) => {
    const nodes = begin(start);
    nodes.push({ ...nodes.pop()!, out }, { x: end.x, y: end.y, in: into });
  };
  const cut = (curve: CubicCurve) => {
    if (!filled) run = null;
    else
      for (const t of [0, 0.25, 0.5, 0.75, 1])
        begin(nearestIn(room, curve[0])).push(nearestIn(room, cubicPoint(curve, t)));
  };
  for (const [start, end] of contourSegments(contour)) {
    const curve = segmentCurve(start, end);
    const [from, to] = [pointInRect(room, start), pointInRect(room, end)];
    if (from === to) (from ? keep : cut)(curve);
    else {
      const { left, right } = splitCubic(curve, edgeAt(curve, room, from));
      (from ? keep : cut)(left);
      (to ? keep : cut)(right);
    }
  }
  return runs.map((nodes) => ({ closed: filled, nodes }));
}

const nearestIn = ({ x, y, w, h }: Rect, point: Point): Point => ({
  x: clamp(point.x, x, x + w),
  y: clamp(point.y, y, y + h),
});

/** Where a curve that begins on one side of the room's edge and ends on the other crosses it */
function edgeAt(curve: CubicCurve, room: Rect, startsInside: boolean): number {
  let [low, high] = [0, 1];
  for (let round = 0; round < 20; round++) {
    const middle = (low + high) / 2;
    if (pointInRect(room, cubicPoint(curve, middle)) === startsInside) low = middle;
    else high = middle;
  }
  return low;
}
