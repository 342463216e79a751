import {
  Clipper,
  Clipper64,
  ClipperOffset,
  ClipType,
  EndType,
  FillRule,
  JoinType,
  type Path64,
  type PolyPath64,
  PolyTree64,
} from "clipper2-ts";
import { followOutlines } from "./crossing-outlines.ts";
import type { Polygon, PolygonSet, Ring, RingPoint, VectorPath } from "./records/index.ts";
import { crossesItself } from "./self-crossing.ts";

export type ShapeOperation = "unite" | "intersect" | "exclude" | "subtract";

/** Each takes one set and any number of further ones. They throw when a result can't be computed. */
export const polygonBooleanOps = {
  union: (first: PolygonSet, ...further: PolygonSet[]): PolygonSet =>
    combine(ClipType.Union, [first, ...further].flat(), []),
  /** The first set without any of the others */
  difference: (first: PolygonSet, ...further: PolygonSet[]): PolygonSet =>
    combine(ClipType.Difference, first, further.flat()),
  intersection: (first: PolygonSet, ...further: PolygonSet[]): PolygonSet =>
    further.reduce((common, next) => combine(ClipType.Intersection, common, next), first),
  xor: (first: PolygonSet, ...further: PolygonSet[]): PolygonSet =>
    further.reduce((odd, next) => combine(ClipType.Xor, odd, next), first),
};

/** What all polygons cover together, as outlines and holes. `union` also finds out which hole lies in which outline. */
export function unitedRings(polygons: PolygonSet): Ring[] {
  const paths: Path64[] = [];
  if (!clipperOf(polygons.flatMap(orientedPaths)).execute(ClipType.Union, FillRule.NonZero, paths)) fail();
  return paths.map(closedRing);
}

/** Combines shapes in their order; every ring counts as an area of its own, none as a hole of another. */
export function booleanPolygons(operation: ShapeOperation, shapes: readonly (readonly Ring[])[]): PolygonSet {
  const [first, ...further] = shapes
    .filter((rings) => rings.length > 0)
    .map((rings) => rings.map((ring): Polygon => [ring]));
  if (!first) return [];
  if (further.length === 0) return first;
  switch (operation) {
    case "unite":
      return polygonBooleanOps.union(first, ...further);
    case "intersect":
      return polygonBooleanOps.intersection(first, ...further);
    case "exclude":
      return polygonBooleanOps.xor(first, ...further);
    default:
      return polygonBooleanOps.difference(first, ...further);
  }
}

/** Rings inside rings are holes, whichever way they turn. With "evenodd" a ring's own crossings open holes too. */
export function ringsToArea(
  rings: readonly Ring[],
  fillRule: VectorPath["fillRule"] = "nonzero",
): PolygonSet {
  if (fillRule === "evenodd")
    return run(
      ClipType.Union,
      FillRule.EvenOdd,
      rings.map((ring) => wholePath(ring)),
    );
  if (rings.length === 1)
    return run(
      ClipType.Union,
      FillRule.NonZero,
      rings.map((ring) => wholePath(ring)),
    );
  return run(ClipType.Union, FillRule.EvenOdd, rings.flatMap(simplePaths));
}

/** What letters cover: their holes turn the other way than their outlines, and strokes may lie over one another. */
export const letterArea = (rings: readonly Ring[]): PolygonSet =>
  run(
    ClipType.Union,
    FillRule.NonZero,
    rings.map((ring) => wholePath(ring)),
  );

export interface LineEnds {
  readonly join: "round" | "miter" | "bevel";
  readonly cap: "round" | "butt" | "square";
  /** How long the point of a corner may be, in radii. Longer ones are cut off, as where they are drawn. */
  readonly miterLimit?: number;
  /** Longer ones are only cut to that length. */
  readonly keepsPoints?: boolean;
}

/** How far a curve may be from its polygon, in board pixels */
const arcTolerance = 0.02;

/** The area that a pen of that radius covers along the line. */
export function strokeToPolygons(
  points: Ring,
  closed: boolean,
  radius: number,
  { join, cap, miterLimit = 10, keepsPoints = false }: LineEnds,
): PolygonSet {
  const path = wholePath(points, closed);
  const corners = join === "miter" ? cornersOf(path, closed) : [];
  const isSharp = corners.some(({ reach }) => reach > miterLimit);
  const offset = new ClipperOffset(miterLimit, arcTolerance * precision);
  const joins = { round: JoinType.Round, miter: JoinType.Miter, bevel: JoinType.Bevel };
  const caps = { round: EndType.Round, butt: EndType.Butt, square: EndType.Square };
  offset.addPath(path, joins[isSharp ? "bevel" : join], closed ? EndType.Joined : caps[cap]);
  const tree = new PolyTree64();
  offset.execute(radius * precision, tree);
  const result: Polygon[] = [];
  collectPolygons(tree, result);
  if (!isSharp) return result;
  // The clipper would square them off, wider than they are.
  const tips = corners
    .filter(({ reach }) => keepsPoints || reach <= miterLimit)
    .map(({ at, from, to, middle, reach }): Polygon => {
      const away = ([x, y]: RingPoint, radii: number): RingPoint => [
        at.x / precision + x * radii * radius,
        at.y / precision + y * radii * radius,
      ];
      const foot = away(from, 1);
      return [[foot, away(middle, Math.min(miterLimit, reach)), away(to, 1), away(from, 0), foot]];
    });
  return polygonBooleanOps.union(result, tips);
}

/** Where a line turns: the ways outwards from its two sides and between them, and how many radii away these sides meet */
function cornersOf(path: Path64, closed: boolean) {
  const ends = closed ? 0 : 1;
  return path.slice(ends, path.length - ends).flatMap((at, index) => {
    const place = index + ends;
    const before = path.at(place - 1)!;
    const after = path[(place + 1) % path.length];
    const [inX, inY] = unit(at.x - before.x, at.y - before.y);
    const [outX, outY] = unit(after.x - at.x, after.y - at.y);
    const turn = inX * outY - inY * outX;
    const length = Math.hypot(inX + outX, inY + outY);
    if (Math.abs(turn) < 1e-9 || length < 1e-9) return [];
    const side = -Math.sign(turn);
    const normal = (x: number, y: number): RingPoint => [-y * side, x * side];
    return {
      at,
      from: normal(inX, inY),
      to: normal(outX, outY),
      middle: normal((inX + outX) / length, (inY + outY) / length),
      reach: 2 / length,
    };
  });
}

function unit(x: number, y: number): RingPoint {
  const length = Math.hypot(x, y) || 1;
  return [x / length, y / length];
}

/** The clipper counts in whole numbers: a thousandth of a board pixel. */
const precision = 1000;

function combine(operation: ClipType, subjects: PolygonSet, clips: PolygonSet): PolygonSet {
  return (
    combineLargePair(operation, [...subjects, ...clips]) ??
    run(operation, FillRule.NonZero, subjects.flatMap(orientedPaths), clips.flatMap(orientedPaths))
  );
}

/** Up to so many points the clipper is as quick as anything. */
const largePair = 2000;
/** Beyond it the products of two distances are no longer exact. */
const farthest = 3e7;

function combineLargePair(operation: ClipType, polygons: PolygonSet): PolygonSet | null {
  const kind = followed.get(operation);
  if (!kind || polygons.length !== 2) return null;
  if (polygons.flat().reduce((sum, ring) => sum + ring.length, 0) < largePair) return null;
  // Holes from elsewhere may cross their outline.
  if (polygons.some((polygon) => polygon.length > 1 && !cleanPolygons.has(polygon))) return null;
  const [first, second] = polygons.map(orientedPaths) as [Path64[], Path64[]];
  if (!first.length || !second.length) return null;
  for (const path of [...first, ...second])
    for (const { x, y } of path) if (Math.abs(x) > farthest || Math.abs(y) > farthest) return null;
  return followOutlines(kind, first, second)?.map((paths) => cleanPolygon(paths as Path64[])) ?? null;
}

const followed: ReadonlyMap<ClipType, Parameters<typeof followOutlines>[0]> = new Map([
  [ClipType.Union, "union"],
  [ClipType.Intersection, "intersection"],
  [ClipType.Difference, "difference"],
]);

function run(operation: ClipType, fillRule: FillRule, subjects: Path64[], clips: Path64[] = []): PolygonSet {
  const tree = new PolyTree64();
  if (!clipperOf(subjects, clips).execute(operation, fillRule, tree)) fail();
  const result: Polygon[] = [];
  collectPolygons(tree, result);
  return result;
}

function clipperOf(subjects: Path64[], clips: Path64[] = []): Clipper64 {
  const clipper = new Clipper64();
  clipper.preserveCollinear = false;
  clipper.addSubject(subjects);
  clipper.addClip(clips);
  return clipper;
}

function fail(): never {
  throw new Error("These outlines can't be combined.");
}

/** Outlines turn one way and holes the other, so that windings add up to none exactly where nothing is. */
function orientedPaths(polygon: Polygon): Path64[] {
  const known = cleanPolygons.get(polygon);
  if (known) return known;
  return polygon.flatMap((ring, index) => {
    const paths = simplePaths(ring);
    return index === 0 ? paths : Clipper.reversePaths(paths);
  });
}

/** Results go into the next operation as they are: they are simple and turn the right way. */
const cleanPolygons = new WeakMap<Polygon, Path64[]>();

/** One ring without crossings of its own, its outlines turning the positive way. */
function simplePaths(ring: Ring): Path64[] {
  const path = wholePath(ring);
  if (path.length < 3) return [];
  if (crossesItself(path)) return Clipper.union([path], FillRule.NonZero);
  return [Clipper.isPositive(path) ? path : Clipper.reversePath(path)];
}

/** Numbers that the engine knows to be whole take a third of the memory. */
function whole(value: number): number {
  const rounded = Math.round(value * precision);
  return rounded === (rounded | 0) ? rounded | 0 : rounded;
}

/** Without points that repeat. Outlines have thousands of points: plain loops take a third of the time. */
function wholePath(ring: Ring, closed = true): Path64 {
  const path: Path64 = [];
  let last: Path64[number] | undefined;
  for (let index = 0; index < ring.length; index++) {
    const point = ring[index];
    const x = whole(point[0]);
    const y = whole(point[1]);
    if (!Number.isFinite(x + y) || (last && last.x === x && last.y === y)) continue;
    path.push((last = { x, y }));
  }
  const first = path[0];
  if (closed && path.length > 1 && first?.x === last?.x && first?.y === last?.y) path.pop();
  return path;
}

function collectPolygons(node: PolyPath64, result: Polygon[]): void {
  for (let index = 0; index < node.count; index++) {
    const outline = node.child(index);
    const paths = [outline.polygon ?? []];
    for (let hole = 0; hole < outline.count; hole++) {
      paths.push(outline.child(hole).polygon ?? []);
      collectPolygons(outline.child(hole), result);
    }
    result.push(cleanPolygon(paths));
  }
}

function cleanPolygon(paths: Path64[]): Polygon {
  const polygon = paths.map(closedRing);
  cleanPolygons.set(polygon, paths);
  return polygon;
}

function closedRing(path: Path64): Ring {
  const ring: [number, number][] = [];
  for (let index = 0; index < path.length; index++)
    ring.push([path[index].x / precision, path[index].y / precision]);
  if (ring[0]) ring.push([...ring[0]]);
  return ring;
}
