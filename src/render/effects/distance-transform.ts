import { type KernelPlane, kernel, planeRoom } from "./plane-kernel.ts";
import { copiedPlane } from "./plane-memory.ts";

/**
 * For every pixel the exact distance to the nearest set one, 0 on those themselves. Distances beyond `limit` may
 * come out larger than they are, which saves most of the work.
 */
export function distanceTransform(
  mask: ArrayLike<number>,
  w: number,
  h: number,
  limit = Number.POSITIVE_INFINITY,
): Float32Array {
  const [set, rows, offsets, distances, room] = planeRoom(w * h, w * h, w * h, w * h, 6 * w + 8);
  for (let i = 0; i < set.values.length; i++) set.values[i] = mask[i] ? 1 : 0;
  offsets.values.fill(0);
  kernel.nearestRows(set.address, rows.address, w, h, 0);
  measure(rows, offsets, distances, room, w, h, limit);
  return distances.values.slice();
}

/** Distances to the edge of a soft-edged shape from outside it, negative by up to half a pixel on the shape itself. */
export function distanceToShape(alpha: Float32Array, w: number, h: number, limit: number): Float32Array {
  const [shape, rows, offsets, distances, room] = planeRoom(w * h, w * h, w * h, w * h, 6 * w + 8);
  shape.values.set(alpha);
  kernel.edgeOffsets(shape.address, offsets.address, w, h);
  kernel.nearestRows(shape.address, rows.address, w, h, 0);
  measure(rows, offsets, distances, room, w, h, limit);
  return copiedPlane(distances.values);
}

/** For planes in the kernel's memory; `room` holds 6 × w + 8 floats. */
export function measure(
  rows: KernelPlane,
  offsets: KernelPlane,
  distances: KernelPlane,
  room: KernelPlane,
  w: number,
  h: number,
  limit: number,
): void {
  kernel.measureRows(rows.address, offsets.address, distances.address, w, h, limit, room.address);
}
