import { type KernelPlane, kernel, planeRoom } from "./plane-kernel.ts";

/** Blurs a plane in place by moving averages, values beyond the border taken as the border's own. */
export function boxBlur(plane: Float32Array, w: number, h: number, radius: number, passes = 2): Float32Array {
  const [work, spare, sums] = planeRoom(w * h, w * h, w);
  work.values.set(plane);
  blurInKernel(work, spare, sums, w, h, radius, passes);
  plane.set(work.values);
  return plane;
}

/** The same for a plane in the kernel's memory; `spare` is as large, `sums` as wide. */
export function blurInKernel(
  plane: KernelPlane,
  spare: KernelPlane,
  sums: KernelPlane,
  w: number,
  h: number,
  radius: number,
  passes: number,
): void {
  const reach = Math.max(0, Math.round(radius));
  if (!reach || !w || !h) return;
  for (let pass = 0; pass < passes; pass++) {
    kernel.blurRows(plane.address, spare.address, w, h, reach);
    kernel.blurColumns(spare.address, plane.address, w, h, reach, sums.address);
  }
}
