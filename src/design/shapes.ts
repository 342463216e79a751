/*
 * Gives the outline for each kind of shape layer as one contour in the 0 to 100 space of its box.
 * `shapePath` chooses by the layer's `shape` and supplies defaults; the single functions can also
 * be called directly and hold their own inputs within range. Whoever draws the path stretches it
 * to the real box, so circles become ellipses. Only the rounded rectangle takes the pixel size
 * into account, to undo that stretching at its corners.
 */
import { clamp, radians } from "../base/maths.ts";
import type { Layer, PathNode, VectorPath } from "./records/index.ts";

/** A quarter circle as one curve: its handles are this part of the radius. */
const quarter = 0.5522847498;

/** The outline of a shape layer in the 0 to 100 space of its box; the size in pixels keeps round corners round. */
export function shapePath(
  layer: Pick<Layer, "shape" | "radius" | "sides" | "innerRatio">,
  width = 100,
  height = 100,
): VectorPath {
  switch (layer.shape) {
    case "ellipse":
      return ellipsePath();
    case "polygon":
      // `||` treats 0 sides as unset. The inner ratio of a star uses `??` instead, so a 0 there is
      // kept and raised to the least ratio by `starPath`.
      return polygonPath(layer.sides || 6);
    case "star":
      return starPath(layer.sides || 5, layer.innerRatio ?? 0.45);
    case "heart":
      return heartPath();
    case "arrow":
      return arrowPath();
    case "bubble":
      return speechBubblePath();
    case "line":
      return linePath();
    default:
      return roundedRectPath(layer.radius ?? 0, width, height);
  }
}

/** `radius` in percent of half the shorter side: 100 rounds the short sides fully. */
export function roundedRectPath(radius = 0, width = 100, height = 100): VectorPath {
  // Half the radius, as a percentage of the shorter side. The cap of 50 keeps two corners on one
  // side from overlapping.
  const percent = clamp(radius / 2, 0, 50);
  const shorter = Math.min(width, height);
  // The same pixel length as a share of each side: radius 40 in a box of 200 by 100 gives rx 10
  // and ry 20, which are 20 px both ways.
  const rx = (percent * shorter) / width;
  const ry = (percent * shorter) / height;
  // Written as a negation so that NaN, as from 0 / 0 in a box without size, ends in the plain
  // rectangle too.
  if (!(rx > 0 && ry > 0)) return closedPath(corners([0, 0], [100, 0], [100, 100], [0, 100]));
  const hx = rx * quarter;
  const hy = ry * quarter;
  // Two nodes for each corner, clockwise. Each has a handle only on the side of the curve, so the
  // stretches between corners stay straight.
  return closedPath([
    { x: rx, y: 0, in: { x: rx - hx, y: 0 } },
    { x: 100 - rx, y: 0, out: { x: 100 - rx + hx, y: 0 } },
    { x: 100, y: ry, in: { x: 100, y: ry - hy } },
    { x: 100, y: 100 - ry, out: { x: 100, y: 100 - ry + hy } },
    { x: 100 - rx, y: 100, in: { x: 100 - rx + hx, y: 100 } },
    { x: rx, y: 100, out: { x: rx - hx, y: 100 } },
    { x: 0, y: 100 - ry, in: { x: 0, y: 100 - ry + hy } },
    { x: 0, y: ry, out: { x: 0, y: ry - hy } },
  ]);
}

export function ellipsePath(): VectorPath {
  // Handle positions before and after the middle of a side, about 22.4 and 77.6.
  const near = 50 - 50 * quarter;
  const far = 50 + 50 * quarter;
  return closedPath([
    { x: 50, y: 0, in: { x: near, y: 0 }, out: { x: far, y: 0 }, smooth: true },
    { x: 100, y: 50, in: { x: 100, y: near }, out: { x: 100, y: far }, smooth: true },
    { x: 50, y: 100, in: { x: far, y: 100 }, out: { x: near, y: 100 }, smooth: true },
    { x: 0, y: 50, in: { x: 0, y: far }, out: { x: 0, y: near }, smooth: true },
  ]);
}

export function polygonPath(sides = 6): VectorPath {
  // Rounds first, then limits: 2.4 becomes 2 and then 3.
  const count = clamp(Math.round(sides), 3, 64);
  return closedPath(Array.from({ length: count }, (_, index) => onCircle((index * 360) / count, 50)));
}

export function starPath(points = 5, innerRatio = 0.45): VectorPath {
  const count = clamp(Math.round(points), 3, 48);
  // The limits keep the inner corners off the centre and just inside the outer circle.
  const inner = 50 * clamp(innerRatio, 0.05, 0.98);
  return closedPath(
    Array.from({ length: 2 * count }, (_, index) =>
      onCircle((index * 180) / count, index % 2 === 0 ? 50 : inner),
    ),
  );
}

export function heartPath(): VectorPath {
  // The notch at the top and the tip at the bottom are not marked smooth, because their handles
  // meet at an angle.
  return closedPath([
    { x: 50, y: 24, in: { x: 40, y: 2 }, out: { x: 60, y: 2 } },
    { x: 100, y: 32, in: { x: 100, y: 8 }, out: { x: 100, y: 58 }, smooth: true },
    { x: 50, y: 100, in: { x: 78, y: 78 }, out: { x: 22, y: 78 } },
    { x: 0, y: 32, in: { x: 0, y: 58 }, out: { x: 0, y: 8 }, smooth: true },
  ]);
}

export function arrowPath(): VectorPath {
  return closedPath(corners([0, 32], [62, 32], [62, 0], [100, 50], [62, 100], [62, 68], [0, 68]));
}

export function speechBubblePath(): VectorPath {
  // The corner radius of 14 is in units of the box, not pixels, so these corners stretch with the
  // layer. The body ends at y 76; the three nodes without handles form the tail down to (18, 100).
  const handle = 14 * quarter;
  return closedPath([
    { x: 14, y: 0, in: { x: 14 - handle, y: 0 } },
    { x: 86, y: 0, out: { x: 86 + handle, y: 0 } },
    { x: 100, y: 14, in: { x: 100, y: 14 - handle } },
    { x: 100, y: 62, out: { x: 100, y: 62 + handle } },
    { x: 86, y: 76, in: { x: 86 + handle, y: 76 } },
    { x: 40, y: 76 },
    { x: 18, y: 100 },
    { x: 22, y: 76 },
    { x: 14, y: 76, out: { x: 14 - handle, y: 76 } },
    { x: 0, y: 62, in: { x: 0, y: 62 + handle } },
    { x: 0, y: 14, out: { x: 0, y: 14 - handle } },
  ]);
}

export function linePath(): VectorPath {
  // An open contour of two points has no area, so it shows only when stroked.
  return { contours: [{ closed: false, nodes: corners([0, 50], [100, 50]) }] };
}

/**
 * Declared below its users, which works because they run after the module has loaded; a call
 * further up while loading would fail.
 */
const closedPath = (nodes: readonly PathNode[]): VectorPath => ({ contours: [{ closed: true, nodes }] });

const corners = (...points: readonly (readonly [number, number])[]): PathNode[] =>
  points.map(([x, y]) => ({ x, y }));

/** Degrees, 0 at the top, clockwise */
function onCircle(angle: number, radius: number): PathNode {
  // Cosine and sine start at the right, so a quarter turn back puts 0 at the top: 0 gives (50, 0)
  // and 90 gives (100, 50) for radius 50.
  const turned = radians(angle - 90);
  return { x: 50 + radius * Math.cos(turned), y: 50 + radius * Math.sin(turned) };
}
