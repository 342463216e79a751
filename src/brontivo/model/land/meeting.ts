import { clamp, lerp } from "../../../base/maths.ts";
import type { Vector } from "../mesh/vectors.ts";
import type { HeightField } from "./height-field.ts";

/** Metres above and below which there is no land */
const farthest = 2000;

/**
 * How many times the way has to be gone from a point until the ground is met, in the landscape's own space: steps of
 * half a cell along the heights, then closer and closer. A picture of it has 130,000 triangles to ask instead.
 */
export function meetGround(field: HeightField, from: Vector, way: Vector): number | undefined {
  const { size, cell } = field;
  let [start, end] = [0, Number.POSITIVE_INFINITY];
  for (const [at, along, reach] of [
    [from.x, way.x, size / 2],
    [from.z, way.z, size / 2],
    [from.y, way.y, farthest],
  ] as const) {
    if (Math.abs(along) < 1e-9) {
      if (Math.abs(at) > reach) return undefined;
      continue;
    }
    const [one, other] = [(-reach - at) / along, (reach - at) / along];
    start = Math.max(start, Math.min(one, other));
    end = Math.min(end, Math.max(one, other));
  }
  if (start > end) return undefined;
  const above = (t: number): number =>
    from.y + way.y * t - field.sample((from.x + way.x * t) / size + 0.5, (from.z + way.z * t) / size + 0.5);
  const steps = Math.max(1, Math.ceil((Math.hypot(way.x, way.z) * (end - start)) / (cell / 2)));
  let [last, before] = [start, above(start)];
  for (let step = 1; step <= steps; step++) {
    const next = lerp(start, end, step / steps);
    const now = above(next);
    if (before > 0 !== now > 0) return between(last, next, before > 0, above);
    [last, before] = [next, now];
  }
  return undefined;
}

function between(from: number, to: number, startsAbove: boolean, above: (t: number) => number): number {
  let [low, high] = [from, to];
  for (let turn = 0; turn < 40; turn++) {
    const middle = (low + high) / 2;
    if (above(middle) > 0 === startsAbove) low = middle;
    else high = middle;
  }
  return high;
}

/** Up from the ground at a place of the landscape */
export function groundNormal(field: HeightField, x: number, z: number): Vector {
  const { size } = field;
  return field.normalUV(clamp(x / size + 0.5, 0, 1), clamp(z / size + 0.5, 0, 1));
}
