import { clamp } from "../../base/maths.ts";
import { fitOutline } from "../fit-outline.ts";
import { layerPointMapping } from "../layer-space.ts";
import { pointDistance, vecAdd, vecScale, vecSub } from "../points.ts";
import type { BoxedPath } from "../polygons.ts";
import type { Artboard, Layer, LayerPatch, Point } from "../records/index.ts";
import { uprightPathPatch } from "../refit-path.ts";
import { flattenContour, mixPoints, normalizePathToBox } from "../vector-path.ts";
import { steadyLine } from "./steady-line.ts";

/** By pencil fidelity 1 to 5; screen pixels */
export const pencilTolerances = [0.7, 1.4, 2.4, 3.8, 6] as const;

/** A drawn line as a path of few nodes: meant corners stay, the hand's tremble goes. */
export const fitPencilPath = (points: readonly Point[], tolerance: number, closed: boolean): BoxedPath =>
  fitLine(steadied(points, tolerance), tolerance, closed);

const steadied = (points: readonly Point[], tolerance: number): Point[] =>
  steadyLine(points, () => tolerance / 2);

/** Radians: a hand that draws a round bend turns less than this at once. */
const handTurn = 0.9;

function fitLine(points: readonly Point[], tolerance: number, closed: boolean): BoxedPath {
  const nodes = fitOutline(points, { tolerance, closed, reach: 3 * tolerance, cornerTurn: handTurn });
  return normalizePathToBox({ contours: [{ closed, nodes }] });
}

/**
 * Lets a stroke that begins and ends on the layer's path redraw what lies between, and one that begins at an end of
 * an open line go on from there. Null for any other: it is a line of its own, and so is a stroke that closes itself.
 * `join` and `tolerance` in board pixels.
 */
export function pencilJoinPath(
  artboard: Artboard,
  layer: Layer,
  stroke: readonly Point[],
  join: number,
  tolerance: number,
): LayerPatch | null {
  const contours = layer.kind === "vector" ? (layer.path?.contours ?? []) : [];
  if (contours.length !== 1 || stroke.length < 2) return null;
  const [{ closed }] = contours;
  const { toWorld } = layerPointMapping(artboard, layer);
  const line = densify(flattenContour(contours[0], 16).map(toWorld), join / 2, closed);
  const start = nearestPlace(line, stroke[0], join);
  const end = nearestPlace(line, stroke[stroke.length - 1], join);
  const closesItself =
    pointDistance(stroke[0], stroke[stroke.length - 1]) <= join && lineLength(stroke) > 4 * join;
  if (start < 0 || closesItself) return null;
  if (end < 0 && (closed || !isEnd(line, stroke[0], join))) return null;

  const drawn = pullToEnds(steadied(stroke, tolerance), line[start], end < 0 ? null : line[end], join);
  const points = closed ? replaceArc(line, start, end, drawn) : replaceStretch(line, start, end, drawn);
  return uprightPathPatch(artboard, layer, fitLine(points, tolerance, closed));
}

/** Long straight sides get points between, or a stroke could only begin at their ends. */
function densify(points: readonly Point[], spacing: number, closed: boolean): Point[] {
  const sides = closed ? points.length : points.length - 1;
  const dense = Array.from({ length: sides }, (_, index) => {
    const [from, to] = [points[index], points[(index + 1) % points.length]];
    const steps = clamp(Math.ceil(pointDistance(from, to) / spacing), 1, 500);
    return Array.from({ length: steps }, (_, step) => mixPoints(from, to, step / steps));
  });
  return closed ? dense.flat() : [...dense.flat(), ...points.slice(-1)];
}

function nearestPlace(points: readonly Point[], target: Point, within: number): number {
  let found = -1;
  let nearest = within;
  points.forEach((point, index) => {
    const distance = pointDistance(point, target);
    if (distance > nearest) return;
    nearest = distance;
    found = index;
  });
  return found;
}

/** The stroke begins and ends near the path; drawn onto it over a short way, it leaves no step. */
function pullToEnds(stroke: readonly Point[], start: Point, end: Point | null, join: number): Point[] {
  const reach = 3 * join;
  const pull = (points: readonly Point[], target: Point): Point[] => {
    const offset = vecSub(target, points[0]);
    let way = 0;
    return points.map((point, index) => {
      if (index > 0) way += pointDistance(points[index - 1], point);
      return vecAdd(point, vecScale(offset, Math.max(0, 1 - way / reach)));
    });
  };
  const pulled = pull(stroke, start);
  return end ? pull(pulled.toReversed(), end).reverse() : pulled;
}

/** Of the two ways round between the ends of the stroke, the shorter one is redrawn. */
function replaceArc(ring: readonly Point[], start: number, end: number, drawn: readonly Point[]): Point[] {
  const ahead = walk(ring, end, start);
  const back = walk(ring, start, end).reverse();
  const rest = lineLength(ahead) >= lineLength(back) ? ahead : back;
  return [...drawn, ...rest.slice(1, -1)];
}

function walk(ring: readonly Point[], from: number, to: number): Point[] {
  return from <= to ? ring.slice(from, to + 1) : [...ring.slice(from), ...ring.slice(0, to + 1)];
}

const isEnd = (line: readonly Point[], point: Point, within: number): boolean =>
  Math.min(pointDistance(line[0], point), pointDistance(line[line.length - 1], point)) <= within;

/** A stroke that ends off the line goes on from the end where it began. */
function replaceStretch(
  line: readonly Point[],
  start: number,
  end: number,
  drawn: readonly Point[],
): Point[] {
  if (end < 0 && start < line.length / 2) return [...drawn.toReversed(), ...line.slice(start + 1)];
  if (end < 0) return [...line.slice(0, start), ...drawn];
  const [from, to, way] = start <= end ? [start, end, drawn] : [end, start, drawn.toReversed()];
  return [...line.slice(0, from), ...way, ...line.slice(to + 1)];
}

const lineLength = (points: readonly Point[]): number =>
  points.reduce((sum, point, index) => (index ? sum + pointDistance(points[index - 1], point) : 0), 0);
