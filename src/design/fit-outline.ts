import { fitCubics } from "./fit-cubics.ts";
import { pointsBounds } from "./geometry.ts";
import { pointDistance, vecAdd, vecCross, vecDot, vecNormalize, vecScale, vecSub } from "./points.ts";
import type { PathNode, Point } from "./records/index.ts";
import { mixPoints } from "./vector-path.ts";

/** Radians: a sharper turn is a corner and not part of a bend. */
const sharpTurn = 0.5;

/** Between long sides even a slight turn is a corner; the steps of a flattened curve turn less than this. */
const polygonTurn = 0.15;

/** An edge this many times longer than its neighbours may be a straight side between curves. */
const longSide = 3.2;

export interface FitOptions {
  /** How far the result may lie from the points */
  readonly tolerance: number;
  /** A closed line's first point is not repeated at its end. */
  readonly closed?: boolean;
  /** Turns are measured over this distance, so that noise is no corner. */
  readonly reach?: number;
  /** The least turn of a corner, in radians */
  readonly cornerTurn?: number;
}

/** A line of many points as few nodes: corners stay sharp, straight sides straight, and curves run smoothly. */
export function fitOutline(points: readonly Point[], options: FitOptions): PathNode[] {
  const { tolerance, closed = true, reach = 2 * tolerance, cornerTurn = sharpTurn } = options;
  const ring = withoutRepeats(points, closed);
  if (ring.length < (closed ? 4 : 3)) return ring.map(({ x, y }) => ({ x, y }));
  const outline = readOutline(ring, { tolerance, closed, reach, cornerTurn });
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

/**
 * Pixels round every corner off. Where the line bends sharply within `reach`, its two sides are carried on to the point
 * where they meet.
 */
export function sharpenCorners(points: readonly Point[], reach: number): Point[] {
  const ring = withoutRepeats(points, true);
  if (ring.length < 4) return ring;
  const corners = findCorners(ring, edgeLengths(ring), {
    tolerance: reach / 2,
    reach,
    cornerTurn: sharpTurn,
  });
  const dropped = new Uint8Array(ring.length);
  const sharp = new Map<number, Point>();
  corners.forEach((isCorner, index) => {
    const meeting = isCorner && meetingPoint(ring, corners, index, reach);
    if (!meeting) return;
    sharp.set(index, meeting);
    for (const step of [1, -1]) {
      let place = (index + step + ring.length) % ring.length;
      while (!corners[place] && pointDistance(ring[place], ring[index]) < reach) {
        dropped[place] = 1;
        place = (place + step + ring.length) % ring.length;
      }
    }
  });
  return ring.flatMap((point, index) => (dropped[index] ? [] : (sharp.get(index) ?? point)));
}

/** Null where a side is too short to tell its direction. */
function meetingPoint(
  ring: readonly Point[],
  corners: Uint8Array,
  index: number,
  reach: number,
): Point | null {
  const sides = ([-1, 1] as const).map((step) => {
    const length = freeLength(ring, corners, index, step, 3.5 * reach) - reach;
    const near = pointAlong(ring, index, step, reach);
    return { length, near, way: vecSub(near, pointAlong(ring, index, step, length)) };
  });
  const [before, ahead] = sides;
  const across = vecCross(before.way, ahead.way);
  if (Math.min(before.length, ahead.length) < 1.5 * reach || Math.abs(across) < 1e-9) return null;
  const part = vecCross(vecSub(ahead.near, before.near), ahead.way) / across;
  const meeting = vecAdd(before.near, vecScale(before.way, part));
  return part > 0 && pointDistance(meeting, ring[index]) < reach ? meeting : null;
}

/** How far the line runs from here before the next corner, up to a limit. */
function freeLength(
  ring: readonly Point[],
  corners: Uint8Array,
  from: number,
  step: 1 | -1,
  limit: number,
): number {
  let length = 0;
  let place = from;
  do {
    const next = (place + step + ring.length) % ring.length;
    length += pointDistance(ring[place], ring[next]);
    place = next;
  } while (length < limit && !corners[place]);
  return Math.min(length, limit);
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
  readonly closed: boolean;
  readonly corners: Uint8Array;
  /** Whether the edge from this point to the next is a straight side */
  readonly straight: Uint8Array;
}

function withoutRepeats(points: readonly Point[], closed: boolean): Point[] {
  const ring: Point[] = [];
  for (const point of points) {
    if (ring.length === 0 || pointDistance(point, ring[ring.length - 1]) > 1e-6) {
      ring.push({ x: point.x, y: point.y });
    }
  }
  while (closed && ring.length > 1 && pointDistance(ring[0], ring[ring.length - 1]) <= 1e-6) ring.pop();
  return ring;
}

function readOutline(ring: readonly Point[], options: Required<FitOptions>): Outline {
  const { tolerance, closed } = options;
  const count = ring.length;
  const edges = edgeLengths(ring);
  const corners = findCorners(ring, edges, options);
  // An open line begins and ends where the side between its ends would be.
  if (!closed) corners[0] = corners[count - 1] = 1;
  const straight = new Uint8Array(count);
  for (let index = 0; index < count; index++) {
    if (edges[index] <= 4 * tolerance) continue;
    const next = (index + 1) % count;
    const before = corners[index] ? 0 : edges[(index + count - 1) % count];
    const after = corners[next] ? 0 : edges[next];
    if (edges[index] <= longSide * Math.max(before, after)) continue;
    if (corners[index] || corners[next] || isFlat(ring, index, edges[index], tolerance)) straight[index] = 1;
  }
  return { ring, tolerance, closed, corners, straight };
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

function edgeLengths(ring: readonly Point[]): Float64Array {
  const edges = new Float64Array(ring.length);
  for (let index = 0; index < edges.length; index++) {
    edges[index] = pointDistance(ring[index], ring[index + 1 < edges.length ? index + 1 : 0]);
  }
  return edges;
}

/** Radians, above 0 clockwise on screen */
const turnBetween = (a: Point, b: Point): number => Math.atan2(vecCross(a, b), vecDot(a, b));

const slightBend = Math.cos(polygonTurn);

function findCorners(
  ring: readonly Point[],
  edges: Float64Array,
  { tolerance, reach, cornerTurn }: Omit<Required<FitOptions>, "closed">,
): Uint8Array {
  const count = ring.length;
  const corners = new Uint8Array(count);
  const turns = new Float64Array(count);
  for (let index = 0; index < count; index++) {
    const before = index > 0 ? index - 1 : count - 1;
    const sides = Math.min(edges[index], edges[before]);
    const turn = sides >= reach ? turnAt(ring, index) : turnOver(ring, edges, index, reach);
    if (turn > cornerTurn || (turn * sides) / 8 > tolerance) turns[index] = turn;
  }
  // Points next to a corner see its turn too: only the sharpest of them is it.
  for (let index = 0; index < count; index++) {
    if (turns[index] > 0 && isSharpest(turns, edges, index, reach)) corners[index] = 1;
  }
  return corners;
}

function isSharpest(turns: Float64Array, edges: Float64Array, index: number, reach: number): boolean {
  const count = turns.length;
  for (const step of [-1, 1]) {
    let other = index;
    let distance = 0;
    while (true) {
      distance += edges[step > 0 ? other : (other + count - 1) % count];
      other = (other + step + count) % count;
      if (distance >= reach || other === index) break;
      if (turns[other] > turns[index] || (turns[other] === turns[index] && other < index)) return false;
    }
  }
  return true;
}

/** Between the two edges that meet here */
function turnAt(ring: readonly Point[], index: number): number {
  const here = ring[index];
  const before = ring[index > 0 ? index - 1 : ring.length - 1];
  const after = ring[index + 1 < ring.length ? index + 1 : 0];
  return turnOf(here.x - before.x, here.y - before.y, after.x - here.x, after.y - here.y);
}

/** Between the ways to the points that lie `reach` back and ahead. Written out, for it runs for every point. */
function turnOver(ring: readonly Point[], edges: Float64Array, index: number, reach: number): number {
  const count = ring.length;
  const here = ring[index];
  let place = index;
  let left = reach;
  let before = index > 0 ? index - 1 : count - 1;
  while (edges[before] < left && before !== index) {
    left -= edges[before];
    place = before;
    before = before > 0 ? before - 1 : count - 1;
  }
  let part = left / (edges[before] || 1);
  const backX = here.x - ring[place].x - (ring[before].x - ring[place].x) * part;
  const backY = here.y - ring[place].y - (ring[before].y - ring[place].y) * part;
  place = index;
  left = reach;
  let after = index + 1 < count ? index + 1 : 0;
  while (edges[place] < left && after !== index) {
    left -= edges[place];
    place = after;
    after = after + 1 < count ? after + 1 : 0;
  }
  part = left / (edges[place] || 1);
  const aheadX = ring[place].x + (ring[after].x - ring[place].x) * part - here.x;
  const aheadY = ring[place].y + (ring[after].y - ring[place].y) * part - here.y;
  return turnOf(backX, backY, aheadX, aheadY);
}

/** Radians, 0 for what is no corner anywhere */
function turnOf(ax: number, ay: number, bx: number, by: number): number {
  const along = ax * bx + ay * by;
  if (along > 0 && along * along > slightBend * slightBend * (ax * ax + ay * ay) * (bx * bx + by * by))
    return 0;
  return Math.abs(Math.atan2(ax * by - ay * bx, along));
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
function findBreaks({ ring, corners, straight, tolerance, closed }: Outline): number[] {
  const breaks = new Set<number>();
  for (let index = 0; index < ring.length; index++) {
    if (corners[index]) breaks.add(index);
    if (straight[index]) breaks.add(index).add((index + 1) % ring.length);
  }
  const fixed = [...breaks].sort((a, b) => a - b);
  const isNeeded = (place: number) =>
    [...breaks].every((other) => pointDistance(ring[other], ring[place]) >= 8 * tolerance) &&
    !liesOnSide(ring, fixed, place, tolerance);
  for (const place of outermostPoints(ring, tolerance)) if (isNeeded(place)) breaks.add(place);
  // Two nodes alone enclose nothing: their line has no way back.
  while (closed && breaks.size < 3) breaks.add(middleOfWidestGap([...breaks], ring.length));
  return [...breaks].sort((a, b) => a - b);
}

function middleOfWidestGap(breaks: readonly number[], count: number): number {
  const [first = 0, second = first] = breaks.toSorted((a, b) => a - b);
  if (breaks.length === 0) return 0;
  const inner = second - first;
  const from = inner > count - inner ? first : second;
  return (from + (Math.max(inner, count - inner) >> 1)) % count;
}

/** Whether the line runs straight from the break before the point to the one after. */
function liesOnSide(
  ring: readonly Point[],
  breaks: readonly number[],
  place: number,
  tolerance: number,
): boolean {
  if (breaks.length < 2) return false;
  const from = breaks.findLast((other) => other < place) ?? breaks[breaks.length - 1];
  const to = breaks.find((other) => other > place) ?? breaks[0];
  const side = from < to ? ring.slice(from, to + 1) : [...ring.slice(from), ...ring.slice(0, to + 1)];
  return liesOnChord(side, tolerance);
}

/** To each side the peaks that reach as far as any, by their middles: two for two circles side by side. */
function outermostPoints(ring: readonly Point[], tolerance: number): number[] {
  const { x, y, w, h } = pointsBounds(ring);
  const near = tolerance / 10;
  return [
    ...middlesOfRuns(ring, (point) => point.x <= x + near),
    ...middlesOfRuns(ring, (point) => point.x >= x + w - near),
    ...middlesOfRuns(ring, (point) => point.y <= y + near),
    ...middlesOfRuns(ring, (point) => point.y >= y + h - near),
  ];
}

function middlesOfRuns(ring: readonly Point[], belongs: (point: Point) => boolean): number[] {
  const count = ring.length;
  const middles: number[] = [];
  for (let start = 0; start < count; start++) {
    if (!belongs(ring[start]) || belongs(ring[start > 0 ? start - 1 : count - 1])) continue;
    let length = 1;
    while (belongs(ring[(start + length) % count])) length++;
    middles.push((start + (length >> 1)) % count);
  }
  return middles;
}

/** Sets the handles at both ends and gives the nodes between. */
function fitSide(outline: Outline, from: number, to: number, start: Draft, end: Draft): Draft[] {
  const { ring, tolerance, corners, straight } = outline;
  const count = ring.length;
  const steps = ((to - from + count - 1) % count) + 1;
  const betweenCorners = corners[from] && corners[to];
  if (steps === 1 && (straight[from] || betweenCorners)) return [];
  const points = Array.from({ length: steps + 1 }, (_, index) => ring[(from + index) % count]);
  if (betweenCorners && liesOnChord(points, tolerance)) return [];

  const leaving = corners[from] ? cornerDirection(points, tolerance) : jointDirection(outline, from);
  const arriving = corners[to]
    ? cornerDirection(points.toReversed(), tolerance)
    : vecScale(jointDirection(outline, to), -1);
  const curves = fitCubics(points, leaving, arriving, tolerance);
  start.out = curves[0][1];
  end.in = curves[curves.length - 1][2];
  return curves.slice(1).map((curve, index) => ({ ...curve[0], in: curves[index][2], out: curve[1] }));
}

/** Well within the tolerance: what bends all of it was meant to bend. */
function liesOnChord(points: readonly Point[], tolerance: number): boolean {
  const first = points[0];
  const along = vecNormalize(vecSub(points[points.length - 1], first));
  return points.every((point) => Math.abs(vecCross(along, vecSub(point, first))) <= 0.7 * tolerance);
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
  const bend = Math.abs(turn) < sharpTurn ? (turn * length) / (length + Math.hypot(second.x, second.y)) : 0;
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
