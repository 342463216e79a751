import { unite } from "../../design/outline-stroke.ts";
import { type LineEnds, strokeToPolygons } from "../../design/polygon-booleans.ts";
import { polygonsToPath } from "../../design/polygons-to-path.ts";
import type { VectorPath } from "../../design/records/index.ts";
import { flattenContour, mapPathNodes } from "../../design/vector-path.ts";
import { applyMatrix, type Matrix, matrixScale } from "../shared/affine.ts";

/** What shows when a line is so much wider in one direction than it should be, in drawing units */
const seen = 0.5;

/** Whether a line of that width, in its own space, comes out uneven: skewed and squeezed spaces do that. */
export function isUneven([a, b, c, d]: Matrix, width: number): boolean {
  const widest = (Math.hypot(a + d, b - c) + Math.hypot(a - d, b + c)) / 2;
  return (widest - matrixScale([a, b, c, d, 0, 0])) * width > seen;
}

/** The area that such a line covers, in drawing units; layers know only even lines. */
export function unevenStroke(
  own: VectorPath,
  place: Matrix,
  width: number,
  ends: LineEnds,
): VectorPath | null {
  // As large as it will be seen, so that its curves are round enough.
  const scale = matrixScale(place);
  const bands = own.contours.map((contour) => {
    const points = flattenContour(contour).map(({ x, y }): [number, number] => [x * scale, y * scale]);
    return strokeToPolygons(points, contour.closed, (width * scale) / 2, ends);
  });
  const found = polygonsToPath(unite(bands));
  if (!found) return null;
  const { path, box } = found;
  return mapPathNodes(path, (point) => {
    const [across, down] = [box.x + (point.x * box.w) / 100, box.y + (point.y * box.h) / 100];
    const [x, y] = applyMatrix(place, across / scale, down / scale);
    return { x, y };
  });
}
