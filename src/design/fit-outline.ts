import { fitCubics } from "./fit-cubics.ts";
import { pointDistance, vecCross, vecDot, vecNormalize, vecScale, vecSub } from "./points.ts";
import type { PathNode, Point } from "./records/index.ts";
import { mixPoints } from "./vector-path.ts";

/** Radians: a sharper turn is a corner and not part of a bend. */
const cornerTurn = 0.5;

/** Between long sides even a slight turn is a corner; the steps of a flattened curve turn less than this. */
const polygonTurn = 0.15;

/** An edge this many times longer than its neighbours may be a straight side between curves. */
const longSide = 3.2;

/**
 * A line of many points as few nodes: corners stay sharp, straight sides straight, and curves run within the
 * tolerance of the points. A closed line's first point is not repeated at the end.
 */
export function fitOutline(points: readonly Point[], tolerance: number, closed = true): PathNode[] {
  const ring = withoutRepeats(points, closed);
  if (ring.length < (closed ? 4 : 3)) return ring.map(({ x, y }) => ({ x, y }));
  const outline = readOutline(ring, tolerance, closed);
  const breaks = findBreaks(outline);
  const nodes: Draft[] = breaks.map((place) => ({ ...ring[place], corner: outline.corners[place] === 1 }));
  return breaks
    .flatMap((from, index) => {
      const next = (index + 1) % breaks.length;
      if (!closed && next === 0) return nodes[index];
      return [nodes[index], ...fitSide(outline, from, breaks[next], nodes[index], nodes[next])];
    })
    .map(finishedNode);
}

interface Draft {
  x: number;
  y: number;
  in?: Point;
  out?: Point;
  corner?: boolean;
}

const finishedNode = ({ corner, ...node }: Draft): PathNode =>
  node.in && node.out && !corner ? { ...node, smooth: true } : node;

interface Outline {
  readonly ring: readonly Point[];
  readonly tolerance: number;
  readonly corners: Uint8Array;
  /** Whether the edge from this point to the next is a straight side */
  readonly straight: Uint8Array;
}

function withoutRepeats(points: readonly Point[], closed: boolean): Point[] {
  const ring = points
    .filter((point, index) => index === 0 || pointDistance(point, points[index - 1]) > 1e-6)
    .map(({ x, y }) => ({ x, y }));
  while (closed && ring.length > 1 && pointDistance(ring[0], ring[ring.length - 1]) <= 1e-6) ring.pop();
  return ring;
}

function readOutline(ring: readonly Point[], tolerance: number, closed: boolean): Outline {
  const count = ring.length;
  const edges = Float64Array.from(ring, (point, index) => pointDistance(point, ring[(index + 1) % count]));
  const corners = findCorners(ring, edges, tolerance);
  // An open line begins and ends where the side between its ends would be.
  if (!closed) corners[0] = corners[count - 1] = 1;
  const straight = Uint8Array.from(ring, (_, index) => {
    const next = (index + 1) % count;
    const before = corners[index] ? 0 : edges[(index + count - 1) % count];
    const after = corners[next] ? 0 : edges[next];
    const isLong = edges[index] > 4 * tolerance && edges[index] > longSide * Math.max(before, after);
    return isLong && (corners[index] || corners[next] || isFlat(ring, index, edges[index], tolerance))
      ? 1
      : 0;
  });
  return { ring, tolerance, corners, straight };
}

/** A side is straight when the line around it bends so much that a curve through its ends would leave it. */
function isFlat(ring: readonly Point[], index: number, length: number, tolerance: number): boolean {
  const next = (index + 1) % ring.length;
  const along = vecSub(ring[next], ring[index]);
  const before = vecSub(ring[index], pointAlong(ring, index, -1, length / 2));
  const after = vecSub(pointAlong(ring, next, 1, length / 2), ring[next]);
  const bend = Math.abs(turnBetween(before, along)) + Math.abs(turnBetween(along, after));
  return (length * bend) / 8 > tolerance;
}

/** Radians, above 0 clockwise on screen */
const turnBetween = (a: Point, b: Point): number => Math.atan2(vecCross(a, b), vecDot(a, b));

function findCorners(ring: readonly Point[], edges: Float64Array, tolerance: number): Uint8Array {
  const count = ring.length;
  const reach = 2 * tolerance;
  const turns = new Float64Array(count);
  for (let index = 0; index < count; index++) {
    const back = vecSub(ring[index], pointAlong(ring, index, -1, reach));
    const ahead = vecSub(pointAlong(ring, index, 1, reach), ring[index]);
    const turn = Math.abs(turnBetween(back, ahead));
    const sides = Math.min(edges[index], edges[(index + count - 1) % count]);
    const polygon = turn > polygonTurn && (turn * sides) / 8 > tolerance;
    if (turn > cornerTurn || polygon) turns[index] = turn;
  }
  // Points next to a corner see its turn too: only the sharpest of them is it.
  return Uint8Array.from(turns, (turn, index) => {
    if (turn === 0) return 0;
    for (const step of [-1, 1]) {
      let other = index;
      let distance = 0;
      while (true) {
        distance += edges[step > 0 ? other : (other + count - 1) % count];
        other = (other + step + count) % count;
        if (distance >= reach || other === index) break;
        if (turns[other] > turn || (turns[other] === turn && other < index)) return 0;
      }
    }
    return 1;
  });
}

/** The point at that distance along the ring. */
function pointAlong(ring: readonly Point[], from: number, step: 1 | -1, distance: number): Point {
  const count = ring.length;
  let place = from;
  let left = distance;
  for (let walked = 0; walked < count; walked++) {
    const next = (place + step + count) % count;
    const length = pointDistance(ring[place], ring[next]);
    if (length >= left) return mixPoints(ring[place], ring[next], left / length);
    left -= length;
    place = next;
  }
  return ring[place];
}

/** Corners, ends of straight sides, and the outermost points to the four sides, where designers look for nodes. */
function findBreaks({ ring, corners, straight, tolerance }: Outline): number[] {
  const breaks = new Set<number>();
  for (let index = 0; index < ring.length; index++) {
    if (corners[index]) breaks.add(index);
    if (straight[index]) breaks.add(index).add((index + 1) % ring.length);
  }
  const room = 8 * tolerance;
  const isCrowded = (place: number) =>
    [...breaks].some((other) => pointDistance(ring[other], ring[place]) < room);
  for (const place of outermostPoints(ring, tolerance)) if (!isCrowded(place)) breaks.add(place);
  return [...breaks].sort((a, b) => a - b);
}

/** To each side the peaks that reach as far as any: two for two circles side by side. */
function outermostPoints(ring: readonly Point[], tolerance: number): number[] {
  const count = ring.length;
  const found: number[] = [];
  for (const axis of ["x", "y"] as const) {
    for (const side of [1, -1]) {
      const reach = Float64Array.from(ring, (point) => side * point[axis]);
      const most = reach.reduce((best, value) => Math.max(best, value), Number.NEGATIVE_INFINITY);
      for (let index = 0; index < count; index++) {
        const isPeak =
          reach[index] >= most - tolerance / 10 &&
          reach[index] > reach[(index + count - 1) % count] &&
          reach[index] >= reach[(index + 1) % count];
        if (isPeak) found.push(index);
      }
    }
  }
  return found;
}

/** Sets the handles at both ends and gives the nodes between. */
function fitSide(outline: Outline, from: number, to: number, start: Draft, end: Draft): Draft[] {
  const { ring, tolerance, corners, straight } = outline;
  const count = ring.length;
  const steps = ((to - from + count - 1) % count) + 1;
  const betweenCorners = corners[from] && corners[to];
  if (steps === 1 && (straight[from] || betweenCorners)) return [];
  const points = Array.from({ length: steps + 1 }, (_, index) => ring[(from + index) % count]);
  if (betweenCorners && liesOnChord(points, tolerance / 2)) return [];

  const leaving = corners[from] ? cornerDirection(points, tolerance) : jointDirection(outline, from);
  const arriving = corners[to]
    ? cornerDirection(points.toReversed(), tolerance)
    : vecScale(jointDirection(outline, to), -1);
  const curves = fitCubics(points, leaving, arriving, tolerance);
  start.out = curves[0][1];
  end.in = curves[curves.length - 1][2];
  return curves.slice(1).map((curve, index) => ({ ...curve[0], in: curves[index][2], out: curve[1] }));
}

function liesOnChord(points: readonly Point[], tolerance: number): boolean {
  const first = points[0];
  const along = vecNormalize(vecSub(points[points.length - 1], first));
  return points.every((point) => Math.abs(vecCross(along, vecSub(point, first))) <= tolerance);
}

/** Which way the line leaves its first point: the first chord, turned back by what the line bends along it. */
function cornerDirection(points: readonly Point[], tolerance: number): Point {
  const last = points.length - 1;
  let near = 1;
  while (near < last && pointDistance(points[0], points[near]) < 2 * tolerance) near++;
  const first = vecSub(points[near], points[0]);
  const length = Math.hypot(first.x, first.y);
  let far = Math.min(last, near + 1);
  while (far < last && pointDistance(points[near], points[far]) < length) far++;
  const second = vecSub(points[far], points[near]);
  const turn = turnBetween(first, second);
  const bend = Math.abs(turn) < cornerTurn ? (turn * length) / (length + Math.hypot(second.x, second.y)) : 0;
  const [sin, cos] = [Math.sin(-bend), Math.cos(bend)];
  return vecNormalize({ x: first.x * cos - first.y * sin, y: first.x * sin + first.y * cos });
}

/** Which way the line runs through a smooth point. */
function jointDirection({ ring, straight, tolerance }: Outline, place: number): Point {
  const count = ring.length;
  const before = (place + count - 1) % count;
  if (straight[before]) return vecNormalize(vecSub(ring[place], ring[before]));
  if (straight[place]) return vecNormalize(vecSub(ring[(place + 1) % count], ring[place]));
  const direction = vecNormalize(
    vecSub(pointAlong(ring, place, 1, 2 * tolerance), pointAlong(ring, place, -1, 2 * tolerance)),
  );
  // At its outermost points a curve runs level or upright.
  if (Math.abs(direction.y) < 0.1) return { x: Math.sign(direction.x), y: 0 };
  return Math.abs(direction.x) < 0.1 ? { x: 0, y: Math.sign(direction.y) } : direction;
}
