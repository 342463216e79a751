import { type KernelPlane, kernel, planeRoom } from "./plane-kernel.ts";

/** Distance in a plane without any set pixel. */
export const nowhere = 1e10;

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
  const seeds = new Float32Array(w * h);
  for (let i = 0; i < seeds.length; i++) if (!mask[i]) seeds[i] = nowhere;
  return spreadSeeds(seeds, w, h, limit);
}

/**
 * Gives every pixel, in place, the least of each seed plus the distance to it; `nowhere` marks pixels without a
 * seed.
 */
export function spreadSeeds(
  plane: Float32Array,
  w: number,
  h: number,
  limit = Number.POSITIVE_INFINITY,
): Float32Array {
  const [work, room] = planeRoom(w * h, 6 * w + 8);
  work.values.set(plane);
  spreadInKernel(work, room, w, h, limit);
  plane.set(work.values);
  return plane;
}

/** The same for a plane in the kernel's memory; `room` holds 6 × w + 8 floats. */
export function spreadInKernel(
  plane: KernelPlane,
  room: KernelPlane,
  w: number,
  h: number,
  limit: number,
): void {
  kernel.spreadColumns(plane.address, w, h);
  kernel.spreadRows(plane.address, w, h, limit, room.address);
}
