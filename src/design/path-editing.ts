import type { Contour, PathNode, Point, VectorPath } from "./records/index.ts";
import { isStraightSegment, mixPoints, segmentCurve, splitCubic } from "./vector-path.ts";

function changeContour(path: VectorPath, place: number, change: (contour: Contour) => Contour): VectorPath {
  const contour = path.contours[place];
  return contour ? { ...path, contours: path.contours.with(place, change(contour)) } : path;
}

/** A node at t of the segment; the line keeps its shape. */
export function insertPathNode(
  path: VectorPath,
  contourIndex: number,
  segmentIndex: number,
  t: number,
): VectorPath {
  return changeContour(path, contourIndex, (contour) => {
    const nodes = [...contour.nodes];
    const next = (segmentIndex + 1) % nodes.length;
    const [start, end] = [nodes[segmentIndex], nodes[next]];
    if (!start || !end) return contour;
    let node: PathNode = mixPoints(start, end, t);
    if (!isStraightSegment(start, end)) {
      const { left, right } = splitCubic(segmentCurve(start, end), t);
      nodes[segmentIndex] = { ...start, out: left[1] };
      nodes[next] = { ...end, in: right[2] };
      node = { x: left[3].x, y: left[3].y, in: left[2], out: right[1], smooth: true };
    }
    nodes.splice(segmentIndex + 1, 0, node);
    return { ...contour, nodes };
  });
}

/** What is left of a contour with a single node goes too. */
export function deletePathNode(path: VectorPath, contourIndex: number, nodeIndex: number): VectorPath {
  const shortened = changeContour(path, contourIndex, (contour) => ({
    ...contour,
    nodes: contour.nodes.filter((_, place) => place !== nodeIndex),
  }));
  return { ...shortened, contours: shortened.contours.filter((contour) => contour.nodes.length >= 2) };
}

export function toggleNodeSmooth(path: VectorPath, contourIndex: number, nodeIndex: number): VectorPath {
  return changeContour(path, contourIndex, (contour) => {
    const { nodes } = contour;
    const node = nodes[nodeIndex];
    if (!node) return contour;
    if (node.in || node.out) return { ...contour, nodes: nodes.with(nodeIndex, { x: node.x, y: node.y }) };
    const previous = nodes[(nodeIndex + nodes.length - 1) % nodes.length];
    const next = nodes[(nodeIndex + 1) % nodes.length];
    return { ...contour, nodes: nodes.with(nodeIndex, smoothNode(node, previous, next, 1 / 6)) };
  });
}

/** Handles along the line between the neighbours, each as long as that part of their distance. */
function smoothNode(point: Point, previous: Point, next: Point, part: number): PathNode {
  const [dx, dy] = [(next.x - previous.x) * part, (next.y - previous.y) * part];
  return {
    x: point.x,
    y: point.y,
    in: { x: point.x - dx, y: point.y - dy },
    out: { x: point.x + dx, y: point.y + dy },
    smooth: true,
  };
}

/** A smooth line through the points. */
export function smoothPoints(points: readonly Point[], closed = false, tension = 0.5): PathNode[] {
  if (points.length < 3) return points.map(({ x, y }) => ({ x, y }));
  const last = points.length - 1;
  return points.map((point, place) => {
    const previous = points[place > 0 ? place - 1 : closed ? last : 0];
    const next = points[place < last ? place + 1 : closed ? 0 : last];
    const node = smoothNode(point, previous, next, tension / 3);
    if (closed || (place > 0 && place < last)) return node;
    return { ...node, [place === 0 ? "in" : "out"]: null, smooth: false };
  });
}

/** Drops points that lie within the tolerance of the line through their neighbours (Douglas-Peucker). */
export function simplifyPoints<Kind extends Point>(points: readonly Kind[], tolerance: number): Kind[] {
  if (points.length < 3) return [...points];
  const kept = new Uint8Array(points.length);
  kept[0] = kept[points.length - 1] = 1;
  const spans: [number, number][] = [[0, points.length - 1]];
  for (let span = spans.pop(); span; span = spans.pop()) {
    const [from, to] = span;
    const [start, end] = [points[from], points[to]];
    const [dx, dy] = [end.x - start.x, end.y - start.y];
    const length = Math.hypot(dx, dy);
    let farthest = tolerance;
    let place = 0;
    for (let between = from + 1; between < to; between++) {
      const point = points[between];
      const [px, py] = [point.x - start.x, point.y - start.y];
      // A ring ends where it starts: there is no line to measure from, only the point.
      const distance = length < 1e-9 ? Math.hypot(px, py) : Math.abs(dx * py - dy * px) / length;
      if (distance <= farthest) continue;
      farthest = distance;
      place = between;
    }
    if (!place) continue;
    kept[place] = 1;
    spans.push([from, place], [place, to]);
  }
  return points.filter((_, index) => kept[index]);
}
