import { lerp } from "../../base/maths.ts";
import { pointsBounds } from "../geometry.ts";
import { pointDistance } from "../points.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Contour, PathNode, Point, PolygonSet, VectorPath } from "../records/index.ts";
import { mapPathNodes, mixPoints } from "../vector-path.ts";

/** A quarter circle of the library; its stored shapes were made with this rounder figure. */
export const quarterHandle = 0.5523;

const fullTurn = 2 * Math.PI;

/** Angles in radians, 0 to the right, clockwise on screen */
export const polarPoint = (x: number, y: number, radius: number, angle: number): Point => ({
  x: x + radius * Math.cos(angle),
  y: y + radius * Math.sin(angle),
});

export const lerpPoint = mixPoints;

export function regularPolygonPoints(
  count: number,
  start = -Math.PI / 2,
  x = 50,
  y = 50,
  radius = 50,
): Point[] {
  return Array.from({ length: count }, (_, index) =>
    polarPoint(x, y, radius, start + (index * fullTurn) / count),
  );
}

/** Points by turns on the outer circle and on the inner one. */
export function starPoints(count: number, innerRatio: number, start = -Math.PI / 2): Point[] {
  return Array.from({ length: 2 * count }, (_, index) =>
    polarPoint(50, 50, index % 2 === 0 ? 50 : 50 * innerRatio, start + (index * Math.PI) / count),
  );
}

export const circlePoints = (x: number, y: number, radius: number, count = 72): Point[] =>
  regularPolygonPoints(count, 0, x, y, radius);

export const closedContour = (nodes: readonly PathNode[]): Contour => ({ closed: true, nodes });

/** A closed line through the points that the function gives for the fractions 0 to 1. */
export function parametricContour(pointAt: (fraction: number) => Point, samples = 96): Contour {
  return closedContour(Array.from({ length: samples }, (_, index) => pointAt(index / samples)));
}

/** `fraction` 1 cuts every corner back to the middle of its shorter side. */
export function roundPolygonCorners(corners: readonly Point[], fraction: number): Contour {
  if (!(fraction > 0)) return closedContour(corners);
  const nodes = corners.flatMap((corner, index): PathNode[] => {
    const previous = corners[(index + corners.length - 1) % corners.length];
    const next = corners[(index + 1) % corners.length];
    const [before, after] = [pointDistance(corner, previous), pointDistance(corner, next)];
    const cut = (Math.min(before, after) / 2) * Math.min(1, fraction);
    const start = lerpPoint(corner, previous, cut / (before || 1));
    const end = lerpPoint(corner, next, cut / (after || 1));
    return [
      { ...start, out: lerpPoint(start, corner, quarterHandle) },
      { ...end, in: lerpPoint(end, corner, quarterHandle) },
    ];
  });
  return closedContour(nodes);
}

/** Clockwise on screen from the top; reversed for a hole. */
export function circleContour(x: number, y: number, radius: number, reversed = false): Contour {
  const handle = radius * quarterHandle;
  const nodes = [
    [0, -1],
    [1, 0],
    [0, 1],
    [-1, 0],
  ].map(([dx, dy]) => {
    const node = { x: x + dx * radius, y: y + dy * radius };
    const before = { x: node.x + dy * handle, y: node.y - dx * handle };
    const after = { x: node.x - dy * handle, y: node.y + dx * handle };
    return { ...node, in: reversed ? after : before, out: reversed ? before : after, smooth: true };
  });
  return closedContour(reversed ? nodes.reverse() : nodes);
}

/** Stretches the path over its box; handles count, so that they too lie inside. */
export function fitPathToBox(path: VectorPath): VectorPath {
  const nodes = path.contours.flatMap((contour) => contour.nodes);
  const bounds = pointsBounds(nodes.flatMap((node) => [node, node.in ?? node, node.out ?? node]));
  const width = Math.max(0.000001, bounds.w);
  const height = Math.max(0.000001, bounds.h);
  return mapPathNodes(path, ({ x, y }) => ({
    x: ((x - bounds.x) / width) * 100,
    y: ((y - bounds.y) / height) * 100,
  }));
}

type Outlines = readonly (readonly Point[])[];

/** Both shapes as lists of closed lines; the result as a path of few nodes, in the units of the input. */
export function booleanShapePaths(
  operation: keyof typeof polygonBooleanOps,
  a: Outlines,
  b: Outlines,
): VectorPath {
  const result = polygonsToPath(polygonBooleanOps[operation](polygonSet(a), polygonSet(b)), 0.05);
  if (!result) return { contours: [], fillRule: "evenodd" };
  const { path, box } = result;
  return mapPathNodes(path, ({ x, y }) => ({
    x: lerp(box.x, box.x + box.w, x / 100),
    y: lerp(box.y, box.y + box.h, y / 100),
  }));
}

const polygonSet = (outlines: Outlines): PolygonSet =>
  outlines.map((points) => [[...points, ...points.slice(0, 1)].map(({ x, y }) => [x, y] as const)]);
