import { add, dot, mul, sub, type Vector } from "../../../model/mesh/vectors.ts";

/** From the eye through the pointer; the direction has length 1. */
export interface Sight {
  readonly origin: Vector;
  readonly direction: Vector;
}

/** Where on an axis (of length 1) the pointer is nearest; nothing when one looks along it */
export function placeOnAxis({ origin, direction }: Sight, start: Vector, axis: Vector): number | undefined {
  const way = sub(start, origin);
  const cosine = dot(axis, direction);
  const spread = 1 - cosine * cosine;
  return spread < 0.002 ? undefined : (cosine * dot(direction, way) - dot(axis, way)) / spread;
}

/** Where the pointer meets a plane; nothing when it lies behind the eye or is seen from its edge */
export function placeOnPlane(
  { origin, direction }: Sight,
  start: Vector,
  normal: Vector,
): Vector | undefined {
  const slope = dot(direction, normal);
  if (Math.abs(slope) < 0.02) return undefined;
  const distance = dot(sub(start, origin), normal) / slope;
  return distance > 0 ? add(origin, mul(direction, distance)) : undefined;
}
