import { distanceToShape } from "./distance-transform.ts";
import { lentPlane } from "./plane-memory.ts";

/** Coverage of each pixel, 0..1 */
export type Plane = Float32Array;

export interface Shape {
  readonly w: number;
  readonly h: number;
  readonly alpha: Plane;
  /** Whether it has half-transparent areas, beyond the pixels along its edges */
  readonly faint: boolean;
  /** The farthest that it will be grown, in pixels */
  readonly farthest: number;
  /** Device pixels per artboard pixel */
  readonly scale: number;
  /** The distance fields of its slices, made when first needed */
  fields: Plane[] | null;
}

/** Half-transparent areas are grown in so many slices of their alpha. */
const slices = 8;

export function shapeOf(alpha: Plane, w: number, h: number, farthest: number, scale = 1): Shape {
  return { w, h, alpha, faint: isFaint(alpha, w, scale), farthest, scale, fields: null };
}

export function invertedShape({ alpha, w, h, farthest, scale }: Shape): Shape {
  const inverted = lentPlane(alpha.length);
  for (let i = 0; i < inverted.length; i++) inverted[i] = 1 - alpha[i];
  return shapeOf(inverted, w, h, farthest, scale);
}

/**
 * The shape grown by a distance in pixels, in one pass over its distance field. Every pixel grows with its own
 * alpha: a faint picture gets a faint outline.
 */
export function grownShape(shape: Shape, distance: number): Plane {
  shape.fields ??= distanceFields(shape);
  const reach = Math.max(0, distance) + 0.5;
  const grown = lentPlane(shape.alpha.length);
  const share = 1 / shape.fields.length;
  for (const field of shape.fields) {
    for (let i = 0; i < grown.length; i++) {
      const inside = reach - field[i];
      if (inside > 0) grown[i] += inside < 1 ? inside * share : share;
    }
  }
  return grown;
}

function distanceFields({ alpha, w, h, faint, farthest }: Shape): Plane[] {
  if (!faint) return [distanceToShape(alpha, w, h, farthest + 2)];
  return Array.from({ length: slices }, (_, slice) => {
    const cut = new Float32Array(alpha.length);
    for (let i = 0; i < cut.length; i++) cut[i] = alpha[i] * slices - slice >= 0.5 ? 1 : 0;
    return distanceToShape(cut, w, h, farthest + 2);
  });
}

/**
 * Edges have one or two partly covered pixels for each step across them; anything more is a faint area. A soft edge is
 * as many pixels wide as the layer is enlarged, or files would have another outline than the screen.
 */
function isFaint(alpha: Plane, w: number, scale: number): boolean {
  // Seen from afar, fine letters are nearly all edge.
  const enlarged = Math.max(1, scale);
  let partial = 0;
  let crossings = 0;
  for (let i = w; i < alpha.length; i++) {
    const a = alpha[i];
    if (a > 0.03 && a < 0.97) partial += 1;
    const inside = a >= 0.5;
    if (inside !== alpha[i - 1] >= 0.5) crossings += 1;
    if (inside !== alpha[i - w] >= 0.5) crossings += 1;
  }
  return partial > 3 * enlarged * crossings + 16 * enlarged * enlarged;
}
