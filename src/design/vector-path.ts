/*
 * Turns contours of nodes and handles into segments, and segments into drawing commands, points
 * and boxes. Coordinates are percentages of a box until a width and height scale them, and handles
 * are places in the same units, not offsets from their node. Drawing and flattening walk the same
 * list of segments and take one without handles as a straight line; measuring the bounds repeats
 * that walk with its own arithmetic. Moving, reversing and refitting build new contours and leave
 * the given ones alone.
 */
import { lerp, roundTo } from "../base/maths.ts";
import type { Contour, PathNode, Point, Rect, VectorPath } from "./records/index.ts";
import { drawablePath } from "./tangled-path.ts";

export type PathSegment = readonly [start: PathNode, end: PathNode];

/** A closed contour also has the segment back to its first node, when it has more than two. */
export function contourSegments({ nodes, closed }: Contour): PathSegment[] {
  // Three closed nodes make 3 segments, two closed ones 1; without nodes the count is -1 and the
  // loop never runs.
  const count = closed && nodes.length > 2 ? nodes.length : nodes.length - 1;
  const segments: PathSegment[] = [];
  for (let place = 0; place < count; place++) {
    segments.push([nodes[place], nodes[(place + 1) % nodes.length]]);
  }
  return segments;
}

export const isStraightSegment = (start: PathNode, end: PathNode): boolean => !start.out && !end.in;

export type CubicCurve = readonly [Point, Point, Point, Point];

/**
 * A missing handle falls together with its node, so a segment with a single handle is a full cubic
 * too.
 */
export const segmentCurve = (start: PathNode, end: PathNode): CubicCurve => [
  start,
  start.out ?? start,
  end.in ?? end,
  end,
];

/** Whether something lies inside once the contour is closed */
export const hasArea = ({ nodes }: Contour): boolean =>
  nodes.length > 2 || nodes.some((node) => !!node.in || !!node.out);

/** Anything that can be drawn into: a 2D canvas, a `Path2D`, a recorder. */
export interface PathSink {
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
  bezierCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void;
  closePath(): void;
}

/** Replays the path in a box of that size. */
export function tracePath(
  sink: PathSink,
  path: VectorPath,
  width: number,
  height: number,
  offsetX = 0,
  offsetY = 0,
): void {
  const x = (point: Point) => offsetX + (point.x / 100) * width;
  const y = (point: Point) => offsetY + (point.y / 100) * height;
  for (const contour of drawablePath(path).contours) {
    const [first] = contour.nodes;
    if (!first) continue;
    sink.moveTo(x(first), y(first));
    for (const [start, end] of contourSegments(contour)) {
      if (isStraightSegment(start, end)) {
        // Closing draws the straight way back by itself.
        if (end !== first) sink.lineTo(x(end), y(end));
        continue;
      }
      const [, a, b] = segmentCurve(start, end);
      sink.bezierCurveTo(x(a), y(a), x(b), y(b), x(end), y(end));
    }
    // A curve back to the first node has been drawn by now; closing then joins the line's ends
    // instead of leaving two caps.
    if (contour.closed) sink.closePath();
  }
}

export function pathToSvgData(path: VectorPath, width = 100, height = 100, offsetX = 0, offsetY = 0): string {
  const commands: string[] = [];
  // Rounded numbers are written as they are, so 33.333 becomes 33.33 and 5 stays 5 without padding
  // zeros.
  const write = (letter: string, ...values: number[]) =>
    void commands.push(letter + values.map((value) => `${roundTo(value, 2)}`).join(" "));
  const sink: PathSink = {
    moveTo: (...point) => write("M", ...point),
    lineTo: (...point) => write("L", ...point),
    bezierCurveTo: (...points) => write("C", ...points),
    closePath: () => write("Z"),
  };
  tracePath(sink, path, width, height, offsetX, offsetY);
  return commands.join(" ");
}

export function cubicPoint([a, b, c, d]: CubicCurve, t: number): Point {
  const s = 1 - t;
  // The four weights add up to 1; at t = 1 they are 0, 0, 0 and 1, so a curve ends exactly on its
  // node.
  const [fa, fb, fc, fd] = [s * s * s, 3 * s * s * t, 3 * s * t * t, t * t * t];
  return {
    x: fa * a.x + fb * b.x + fc * c.x + fd * d.x,
    y: fa * a.y + fb * b.y + fc * c.y + fd * d.y,
  };
}

export const mixPoints = (from: Point, to: Point, t: number): Point => ({
  x: lerp(from.x, to.x, t),
  y: lerp(from.y, to.y, t),
});

/** The two halves of the curve at t. */
export function splitCubic([a, b, c, d]: CubicCurve, t: number): { left: CubicCurve; right: CubicCurve } {
  const ab = mixPoints(a, b, t);
  const bc = mixPoints(b, c, t);
  const cd = mixPoints(c, d, t);
  const abc = mixPoints(ab, bc, t);
  const bcd = mixPoints(bc, cd, t);
  // The third round of mixing gives the spot on the curve itself; both halves share it, and since
  // it lies between abc and bcd they meet without a kink.
  const middle = mixPoints(abc, bcd, t);
  return { left: [a, ab, abc, middle], right: [middle, bcd, cd, d] };
}

/** The contour as points: curves in that many steps, straight segments by their ends. */
export function flattenContour(contour: Contour, steps = 24): Point[] {
  const [first] = contour.nodes;
  if (!first) return [];
  const points: Point[] = [{ x: first.x, y: first.y }];
  for (const [start, end] of contourSegments(contour)) {
    if (isStraightSegment(start, end)) {
      points.push({ x: end.x, y: end.y });
      continue;
    }
    const curve = segmentCurve(start, end);
    // Step 0 is left out, as the end of the segment before is already in the list.
    for (let step = 1; step <= steps; step++) points.push(cubicPoint(curve, step / steps));
  }
  const atStart = ({ x, y }: Point) => Math.abs(x - first.x) < 1e-9 && Math.abs(y - first.y) < 1e-9;
  // More than one point may fall on the start, when the last node repeats the first, so this is a
  // loop; it leaves at least one point.
  while (contour.closed && points.length > 1 && atStart(points[points.length - 1])) points.pop();
  return points;
}

/** Points that a curve is measured at */
const measured = 16;

/** Of the line itself: handles do not count. */
export function pathBounds({ contours }: VectorPath): Rect {
  // Turned inside out, so that the first point sets all four sides and a path without points is
  // still recognised at the end.
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  const reach = (x: number, y: number) => {
    if (x < left) left = x;
    if (x > right) right = x;
    if (y < top) top = y;
    if (y > bottom) bottom = y;
  };
  for (const { nodes, closed } of contours) {
    const count = closed && nodes.length > 2 ? nodes.length : nodes.length - 1;
    if (nodes[0]) reach(nodes[0].x, nodes[0].y);
    for (let place = 0; place < count; place++) {
      const [start, end] = [nodes[place], nodes[(place + 1) % nodes.length]];
      if (isStraightSegment(start, end)) {
        reach(end.x, end.y);
        continue;
      }
      const [a, b] = [start.out ?? start, end.in ?? end];
      // For a curve from (0, 0) to (100, 0) with handles at (0, 40) and (100, 40), step 8 reaches
      // y = 30, so the box ends there and not at 40.
      for (let step = 1; step <= measured; step++) {
        const t = step / measured;
        const s = 1 - t;
        const [fa, fb, fc, fd] = [s * s * s, 3 * s * s * t, 3 * s * t * t, t * t * t];
        reach(
          fa * start.x + fb * a.x + fc * b.x + fd * end.x,
          fa * start.y + fb * a.y + fc * b.y + fd * end.y,
        );
      }
    }
  }
  return left <= right
    ? { x: left, y: top, w: right - left, h: bottom - top }
    : { x: 0, y: 0, w: 100, h: 100 };
}

/** The same line the other way round */
export const reversedContour = ({ nodes, ...contour }: Contour): Contour => ({
  ...contour,
  nodes: nodes.toReversed().map(({ in: before, out: after, ...point }) => ({
    ...point,
    ...(after && { in: after }),
    ...(before && { out: before }),
  })),
});

/** Moves every node and handle; all else of the path stays. */
export function mapPathNodes(path: VectorPath, move: (point: Point) => Point): VectorPath {
  // The moved x and y override the old ones, while marks such as smooth stay; a missing handle
  // stays missing, so corners remain corners.
  return {
    ...path,
    contours: path.contours.map((contour) => ({
      ...contour,
      nodes: contour.nodes.map((node) => ({
        ...node,
        ...move(node),
        ...(node.in && { in: move(node.in) }),
        ...(node.out && { out: move(node.out) }),
      })),
    })),
  };
}

/** The path refitted to fill its box, and the box it filled before, in its old units. */
export function normalizePathToBox(path: VectorPath): { path: VectorPath; box: Rect } {
  const bounds = pathBounds(path);
  // A level or upright line has no height or width; the least size of 0.01 keeps the division
  // below from going by zero, and its nodes end up at 0 on that axis.
  const box = { ...bounds, w: Math.max(0.01, bounds.w), h: Math.max(0.01, bounds.h) };
  const refitted = mapPathNodes(path, (point) => ({
    x: ((point.x - box.x) / box.w) * 100,
    y: ((point.y - box.y) / box.h) * 100,
  }));
  return { path: refitted, box };
}
