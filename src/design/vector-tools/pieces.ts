/*
 * Cuts overlapping closed shapes into areas that do not overlap, finds the one under a point and
 * joins chosen ones again. `shapeBuilderPieces` adds the shapes from the bottom up to a list of
 * regions, splits these into single polygons and merges slivers into their neighbours. The indexes
 * that `pieceAt` returns and `unionPieces` takes are places in that list, so they hold just for
 * the array that they came from.
 */
import { pointInRect, rectsOverlap } from "../geometry.ts";
import { layerRings } from "../layer-outline.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { polygonSetBounds } from "../polygons.ts";
import type { Artboard, Layer, Point, Polygon, PolygonSet, Rect, Ring } from "../records/index.ts";

/** One of the areas into which overlapping shapes cut the plane. Board pixels. */
export interface ShapeBuilderPiece {
  /**
   * The first ring is the outline, the others are holes.
   */
  readonly poly: Polygon;
  /** The top-most layer that covers it */
  readonly owner: Layer;
  /**
   * Without the holes; `pieceAt` prefers the smaller of two pieces by it.
   */
  readonly area: number;
  /** Of the outline */
  readonly box: Rect;
}

/**
 * One closed contour is enough for a vector layer, even if others are open.
 */
export const isClosedShape = (layer: Layer): boolean =>
  layer.kind === "vector"
    ? Boolean(layer.path?.contours.some((contour) => contour.closed))
    : layer.kind === "shape" && layer.shape !== "line";

/**
 * The result follows the paint order, whatever the order of the ids, and an id given twice counts
 * once.
 */
export function closedShapes(artboard: Artboard, ids: Iterable<string>): Layer[] {
  const given = new Set(ids);
  return layersInPaintOrder(artboard.layers).filter((layer) => given.has(layer.id) && isClosedShape(layer));
}

export const closedShapeIds = (artboard: Artboard, ids: Iterable<string>): string[] =>
  closedShapes(artboard, ids).map((layer) => layer.id);

/** Pixels. Where shapes just touch, they cut off slivers that nobody sees or hits. */
const thinnestPiece = 0.5;

/**
 * The order matters: a later shape takes over what it covers, so the owner of a piece is the
 * top-most shape there.
 */
export function shapeBuilderPieces(artboard: Artboard, ids: Iterable<string>): ShapeBuilderPiece[] {
  let regions: Region[] = [];
  for (const owner of closedShapes(artboard, ids)) {
    const area = layerRings(artboard, owner);
    if (area.length > 0) regions = addShape(regions, owner, area);
  }
  // A region can consist of several separate polygons, and each becomes a piece of its own with
  // the same owner.
  const pieces = regions.flatMap(({ owner, area }) => area.map((poly) => readPiece(poly, owner)));
  // Twice the area over the outline is about the width of a long strip: 100 by 0.4 gives 80 /
  // 200.8, about 0.4, a sliver; a square of 10 gives 200 / 40 = 5.
  const isSliver = (piece: ShapeBuilderPiece) => (2 * piece.area) / outlineLength(piece.poly) < thinnestPiece;
  return pieces.filter(isSliver).reduce(
    addSliver,
    pieces.filter((piece) => !isSliver(piece)),
  );
}

/** To the neighbour that it lies along, so that no gap is left. */
function addSliver(pieces: ShapeBuilderPiece[], sliver: ShapeBuilderPiece): ShapeBuilderPiece[] {
  // `shared` starts at 0, so a neighbour must have some border in common with the sliver to be
  // chosen.
  let [best, shared] = [-1, 0];
  let joined: ShapeBuilderPiece | null = null;
  pieces.forEach((piece, index) => {
    if (!rectsOverlap(piece.box, sliver.box)) return;
    const both = polygonBooleanOps.union([piece.poly, sliver.poly]);
    if (both.length !== 1) return;
    // A common border counts in both outlines and vanishes from the union, so this is twice its
    // length. Two squares of 10 side by side give 40 + 40 - 60 = 20.
    const length = outlineLength(piece.poly) + outlineLength(sliver.poly) - outlineLength(both[0]);
    if (length > shared) [best, shared, joined] = [index, length, readPiece(both[0], piece.owner)];
  });
  // The joined piece keeps its index and the neighbour's owner. A sliver without a neighbour is
  // dropped.
  return joined ? pieces.with(best, joined) : pieces;
}

const outlineLength = (polygon: Polygon): number => polygon.reduce((sum, ring) => sum + ringLength(ring), 0);

const ringLength = (ring: Ring): number =>
  ring.reduce((sum, [x, y], index) => {
    // For the first point this is the last one, so a ring that repeats its first point at the end
    // adds 0 here.
    const [fromX, fromY] = ring.at(index - 1)!;
    return sum + Math.hypot(x - fromX, y - fromY);
  }, 0);

interface Region {
  readonly owner: Layer;
  readonly area: PolygonSet;
  readonly box: Rect;
}

const regionOf = (owner: Layer, area: PolygonSet): Region => ({ owner, area, box: polygonSetBounds(area) });

/** Every region that the new shape covers in part falls into the part below it and the part outside. */
function addShape(regions: readonly Region[], owner: Layer, area: PolygonSet): Region[] {
  // The regions never overlap, before or after: covered parts go to the new owner, the rest stays
  // with the old one, and just what lay in no region is added.
  const { union, intersection, difference } = polygonBooleanOps;
  const box = polygonSetBounds(area);
  const met: PolygonSet[] = [];
  const next = regions.flatMap((region) => {
    const covered = rectsOverlap(region.box, box) ? intersection(region.area, area) : [];
    if (covered.length === 0) return region;
    met.push(region.area);
    return [regionOf(owner, covered), regionOf(region.owner, difference(region.area, area))];
  });
  // The whole regions are taken off, not their covered parts alone; the result is the same, as the
  // rest of them lies outside the new shape.
  const fresh = met.length > 0 ? difference(area, union(met.flat())) : area;
  return [...next, regionOf(owner, fresh)].filter((region) => region.area.length > 0);
}

const readPiece = (poly: Polygon, owner: Layer): ShapeBuilderPiece => ({
  poly,
  owner,
  area: polygonArea(poly),
  box: polygonSetBounds([poly]),
});

/** Without the holes */
export function polygonArea(polygon: Polygon): number {
  const [outline, ...holes] = polygon.map(ringArea);
  return holes.reduce((left, hole) => left - hole, outline);
}

/**
 * Sums cross products along the sides, so the ring must repeat its first point at the end. The
 * direction of the ring does not matter.
 */
function ringArea(ring: Ring): number {
  let twice = 0;
  for (let index = 1; index < ring.length; index++) {
    const [x, y] = ring[index];
    const [previousX, previousY] = ring[index - 1];
    twice += previousX * y - x * previousY;
  }
  return Math.abs(twice) / 2;
}

/** The index of the piece under the point, the smallest first; -1 for none. */
export function pieceAt(pieces: readonly ShapeBuilderPiece[], point: Point): number {
  let found = -1;
  pieces.forEach((piece, index) => {
    // With equal areas the earlier piece stays.
    if (found >= 0 && pieces[found].area <= piece.area) return;
    if (pointInRect(piece.box, point) && polygonHolds(piece.poly, point)) found = index;
  });
  return found;
}

export const polygonHolds = ([outline, ...holes]: Polygon, point: Point): boolean =>
  ringHolds(outline, point) && !holes.some((hole) => ringHolds(hole, point));

function ringHolds(ring: Ring, { x, y }: Point): boolean {
  let inside = false;
  for (let index = 1; index < ring.length; index++) {
    const [ax, ay] = ring[index - 1];
    const [bx, by] = ring[index];
    // Counts the sides that a ray to the right crosses; an odd number means inside. A level side
    // fails the first test, so nothing is divided by zero, and a corner shared by two sides is not
    // counted twice.
    if (ay > y !== by > y && x < ax + ((y - ay) / (by - ay)) * (bx - ax)) inside = !inside;
  }
  return inside;
}

/**
 * An index given twice counts once, and one without a piece, such as the -1 of `pieceAt`, is
 * passed over.
 */
export function unionPieces(pieces: readonly ShapeBuilderPiece[], indexes: Iterable<number>): PolygonSet {
  const polygons = [...new Set(indexes)].flatMap((index) => (pieces[index] ? [pieces[index].poly] : []));
  return polygons.length > 0 ? polygonBooleanOps.union(polygons) : [];
}
