import { clamp, roundTo } from "../../base/maths.ts";
import { layerPointMapping } from "../layer-space.ts";
import { pathSignature } from "../path-signature.ts";
import { pointDistance, vecAdd, vecDot, vecNormalize, vecScale, vecSub } from "../points.ts";
import type {
  Artboard,
  Contour,
  GeneratedShape,
  Layer,
  LayerPatch,
  PathNode,
  Point,
  VectorPath,
} from "../records/index.ts";
import {
  findLibraryShape,
  type LibraryShape,
  makeLibraryShape,
  shapeDefaultParams,
} from "../shape-library/shape-library.ts";
import { roundedRectPath } from "../shapes.ts";

/** A sharp corner that can be rounded by dragging; board pixels and radians. */
export interface LiveCornerHandle {
  /** Contour and node, joined by a colon */
  readonly key: string;
  readonly contour: number;
  readonly node: number;
  readonly corner: Point;
  /** Unit vector into the corner */
  readonly dir: Point;
  /** Between the two sides */
  readonly theta: number;
  readonly radius: number;
  readonly maxRadius: number;
  /** How many corners before this one are too flat or too sharp to round */
  readonly flat: number;
}

/** The outline with sharp corners, and where a radius is kept: in `radius`, in the shape's settings, or in the path. */
export interface LiveCornerSource {
  readonly path: VectorPath;
  readonly mode: "radius" | "gen" | "path";
}

export function liveCornerSource(layer: Layer): LiveCornerSource | null {
  const { kind, shape, gen, path, liveCorners } = layer;
  if (kind === "image" || (kind === "shape" && (shape ?? "rect") === "rect")) {
    return { path: roundedRectPath(), mode: "radius" };
  }
  if (kind !== "vector" || !path) return null;
  if (gen) {
    const library = roundable(gen);
    return library && { path: makeLibraryShape(library, { ...gen.params, round: 0 }), mode: "gen" };
  }
  const counts = liveCorners && liveCorners.sig === pathSignature(path);
  return { path: counts ? liveCorners.base : path, mode: "path" };
}

function roundable(gen: GeneratedShape): LibraryShape | null {
  const shape = findLibraryShape(gen.kind);
  return shape?.params.some((param) => param.key === "round") ? shape : null;
}

/** The rounding of a library shape, 0 to 100 */
function roundOf({ kind, params }: GeneratedShape): number {
  const round = Number(params.round);
  return Number.isFinite(round) ? round : (shapeDefaultParams(findLibraryShape(kind)!).round ?? 0);
}

/** More corners than this are not shown: nobody could tell their handles apart. */
const mostHandles = 64;

export function liveCornerHandles(artboard: Artboard, layer: Layer): LiveCornerHandle[] {
  const source = layer.locked || layer.licenceLocked ? null : liveCornerSource(layer);
  if (!source) return [];
  const { box, toWorld } = layerPointMapping(artboard, layer);
  const halfSide = Math.min(box.w, box.h) / 2;
  const handles: LiveCornerHandle[] = [];
  /** By contour: a rounded corner is two nodes of the path */
  const added = new Map<number, number>();
  let flat = 0;
  for (const { contour, node, shape } of cornersOf(source.path, toWorld)) {
    if (!shape) {
      flat++;
      continue;
    }
    const { corner, dir, theta, halfEdge } = shape;
    const tangent = Math.tan(theta / 2);
    const wanted = {
      radius: () => (Math.min(100, layer.radius ?? 0) / 100) * halfSide,
      gen: () => Math.min(1, roundOf(layer.gen!) / 100) * halfEdge * tangent,
      path: () => {
        const isRound = source.path !== layer.path && (layer.liveCorners!.radii[handles.length] ?? 0) > 0.01;
        if (!isRound) return 0;
        const earlier = added.get(contour) ?? 0;
        added.set(contour, earlier + 1);
        // Measured, since it has grown with the layer.
        const start = layer.path!.contours[contour].nodes[node + earlier];
        return pointDistance(corner, toWorld(start)) * tangent;
      },
    }[source.mode]();
    const maxRadius = halfEdge * tangent;
    const radius = Math.min(wanted, maxRadius);
    handles.push({ key: `${contour}:${node}`, contour, node, corner, dir, theta, radius, maxRadius, flat });
  }
  return handles.length > mostHandles ? [] : handles;
}

interface CornerShape {
  readonly corner: Point;
  /** Unit vectors along the two sides, and between them */
  readonly before: Point;
  readonly after: Point;
  readonly dir: Point;
  readonly theta: number;
  /** Half the shorter side */
  readonly halfEdge: number;
}

interface Corner {
  readonly contour: number;
  readonly node: number;
  /** Null for a corner that is nearly straight or a spike */
  readonly shape: CornerShape | null;
}

const isBareNode = (node: PathNode): boolean => !node.in && !node.out;

/** The sharp corners of the closed contours, measured where `place` puts them. */
function cornersOf(path: VectorPath, place: (point: Point) => Point): Corner[] {
  return path.contours.flatMap(({ closed, nodes }, contour) => {
    if (!closed || nodes.length < 3) return [];
    return nodes.flatMap((node, index): Corner[] =>
      isBareNode(node) ? [{ contour, node: index, shape: measureCorner(nodes, index, place) }] : [],
    );
  });
}

function measureCorner(
  nodes: readonly PathNode[],
  index: number,
  place: (point: Point) => Point,
): CornerShape | null {
  const corner = place(nodes[index]);
  const previous = nodes[(index + nodes.length - 1) % nodes.length];
  const next = nodes[(index + 1) % nodes.length];
  /** A curve leaves the corner towards the handle of its other end. */
  const towards = (node: PathNode, handle: Point | null | undefined) => {
    const direct = vecSub(place(handle ?? node), corner);
    return vecNormalize(direct.x || direct.y ? direct : vecSub(place(node), corner));
  };
  const before = towards(previous, previous.out);
  const after = towards(next, next.in);
  const theta = Math.acos(clamp(vecDot(before, after), -1, 1));
  if (theta > 0.97 * Math.PI || theta < 0.05) return null;
  const halfEdge = Math.min(pointDistance(corner, place(previous)), pointDistance(corner, place(next))) / 2;
  return { corner, before, after, dir: vecNormalize(vecAdd(before, after)), theta, halfEdge };
}

/** Rounds the corners in their order, each by its radius; pixels of a box of that size. */
export function roundCorners(
  path: VectorPath,
  radii: readonly number[],
  width: number,
  height: number,
): VectorPath {
  const toPixels = ({ x, y }: Point): Point => ({ x: (x / 100) * width, y: (y / 100) * height });
  const toPercent = ({ x, y }: Point): Point => ({ x: (x / width) * 100, y: (y / height) * 100 });
  const rounded = new Map<PathNode, PathNode[]>();
  let order = 0;
  for (const { contour, node, shape } of cornersOf(path, toPixels)) {
    const radius = shape ? (radii[order++] ?? 0) : 0;
    if (!shape || radius <= 0.01) continue;
    const { corner, before, after, theta, halfEdge } = shape;
    const cut = Math.min(radius / Math.tan(theta / 2), halfEdge);
    const handle = (4 / 3) * Math.tan((Math.PI - theta) / 4) * cut * Math.tan(theta / 2);
    const start = vecAdd(corner, vecScale(before, cut));
    const end = vecAdd(corner, vecScale(after, cut));
    rounded.set(path.contours[contour].nodes[node], [
      { ...toPercent(start), out: toPercent(vecSub(start, vecScale(before, handle))) },
      { ...toPercent(end), in: toPercent(vecSub(end, vecScale(after, handle))) },
    ]);
  }
  const contours = path.contours.map(
    (contour): Contour => ({ ...contour, nodes: contour.nodes.flatMap((node) => rounded.get(node) ?? node) }),
  );
  return { ...path, contours };
}

/** What a layer becomes with these radii, one for each handle. */
export function applyLiveCorners(
  artboard: Artboard,
  layer: Layer,
  handles: readonly LiveCornerHandle[],
  radii: readonly number[],
): LayerPatch | null {
  const source = liveCornerSource(layer);
  if (!source) return null;
  const { box } = layerPointMapping(artboard, layer);
  const [radius = 0] = radii;
  if (source.mode === "radius") {
    const percent = clamp(roundTo((radius / (Math.min(box.w, box.h) / 2)) * 100, 1), 0, 100);
    // A shape of no kind counts as an ellipse once it is fully round.
    return layer.kind === "shape" ? { radius: percent, shape: "rect" } : { radius: percent };
  }
  if (source.mode === "gen") {
    const [handle] = handles;
    const gen = layer.gen!;
    const round = handle ? clamp(Math.round((radius / handle.maxRadius) * 100), 0, 100) : 0;
    const params = { ...gen.params, round };
    const path = makeLibraryShape(findLibraryShape(gen.kind)!, params);
    return { path, gen: { ...gen, params } };
  }
  if (!radii.some((value) => value > 0.01)) return { path: source.path, liveCorners: undefined };
  const path = roundCorners(source.path, radii, box.w, box.h);
  return { path, liveCorners: { base: source.path, radii: [...radii], sig: pathSignature(path) } };
}
