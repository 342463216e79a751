/*
 * Smooths a vector path where a round brush touches it and returns a patch, or null if no contour
 * changed. Distances to the brush are measured on the board, but nodes are moved in pixels of the
 * layer's box, so that a stretched box does not skew the result. Each contour is handled by itself
 * and comes back as the same object when nothing in it was touched, which is how the caller tells.
 */
import { layerPointMapping } from "../layer-space.ts";
import { smoothPoints } from "../path-editing.ts";
import { pointDistance } from "../points.ts";
import type { Artboard, Contour, Layer, LayerPatch, PathNode, Point } from "../records/index.ts";
import { mixPoints } from "../vector-path.ts";

/** One touch of the smooth brush: nodes under it draw together with their neighbours. Null when it meets none. */
export function smoothBrushPath(
  artboard: Artboard,
  layer: Layer,
  point: Point,
  radius: number,
  strength = 0.5,
): LayerPatch | null {
  const { path } = layer;
  if (layer.kind !== "vector" || !path) return null;
  const { box, toWorld } = layerPointMapping(artboard, layer);
  const distanceTo = (node: Point) => pointDistance(toWorld(node), point);
  // Path coordinates run from 0 to 100 across the box: at a width of 400, x 25 lies at 100 pixels.
  // The tiny minimum keeps the later division by `size` from dividing by zero.
  const size = { x: Math.max(0.000001, box.w) / 100, y: Math.max(0.000001, box.h) / 100 };
  const contours = path.contours.map((contour) => smoothContour(contour, distanceTo, radius, strength, size));
  if (contours.every((contour, index) => contour === path.contours[index])) return null;
  // Remembered corners and shape settings describe the path before the touch, so they are cleared
  // with it.
  return { path: { ...path, contours }, liveCorners: undefined, gen: undefined };
}

interface Touched {
  readonly node: PathNode;
  /** Where it lies after the touch; pixels of the layer's box */
  readonly at: Point;
  readonly touched: boolean;
}

function smoothContour(
  contour: Contour,
  distanceTo: (node: Point) => number,
  radius: number,
  strength: number,
  size: Point,
): Contour {
  const { nodes, closed } = contour;
  const last = nodes.length - 1;
  if (nodes.length < 3) return contour;
  const pixels = nodes.map(({ x, y }) => ({ x: x * size.x, y: y * size.y }));
  const moved = nodes.map((node, index): Touched => {
    const distance = distanceTo(node);
    const isEnd = !closed && (index === 0 || index === last);
    if (distance > radius || isEnd) return { node, at: pixels[index], touched: false };
    // Adding `last` steps one back and wraps round: of 5 nodes, index 0 gets 4. Neighbours are
    // read from `pixels`, not from moved nodes, so the direction of the path makes no difference.
    const middle = mixPoints(pixels[(index + last) % nodes.length], pixels[(index + 1) % nodes.length], 0.5);
    // At strength 0.5 the pull is 0.5 in the middle of the brush, 0.25 halfway out, and 0.1 from
    // four fifths of the radius to the rim.
    const pull = strength * Math.max(0.2, 1 - distance / radius);
    return { node, at: mixPoints(pixels[index], middle, pull), touched: true };
  });
  if (!moved.some((entry) => entry.touched)) return contour;

  const kept: Touched[] = [];
  moved.forEach((entry, index) => {
    const previous = kept.at(-1);
    // Only a touched node can be dropped, and only close to a touched one before it: within 18
    // pixels for a radius of 100.
    const crowded =
      entry.touched && previous?.touched && pointDistance(previous.at, entry.at) < 0.18 * radius;
    if (!crowded || index === last) kept.push(entry);
  });
  if (kept.length < (closed ? 3 : 2)) return contour;
  const smooth = smoothPoints(
    kept.map(({ at }) => ({ x: at.x / size.x, y: at.y / size.y })),
    closed,
  );
  // `smoothPoints` is given the untouched nodes too, as neighbours, but they go back into the path
  // unchanged.
  return { ...contour, nodes: kept.map(({ node, touched }, index) => (touched ? smooth[index] : node)) };
}
