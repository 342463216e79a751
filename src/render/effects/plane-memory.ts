import { giveMemory, takeMemory } from "../../base/spare-memory.ts";

let lent: ArrayBuffer[] | null = null;

/** Takes back all memory that the work takes by `lentMemory`: nothing of it may be used afterwards. */
export function withLentMemory<Result>(work: () => Result): Result {
  const outer = lent;
  const mine: ArrayBuffer[] = (lent = []);
  try {
    return work();
  } finally {
    lent = outer;
    giveMemory(...mine);
  }
}

/** Zeros, for as long as the work around it lasts; outside of any for good. */
export function lentMemory(bytes: number): ArrayBuffer {
  if (!lent) return new ArrayBuffer(bytes);
  const buffer = takeMemory(bytes, true);
  lent.push(buffer);
  return buffer;
}

export const lentPlane = (size: number): Float32Array => new Float32Array(lentMemory(4 * size), 0, size);

export function copiedPlane(values: Float32Array): Float32Array {
  const plane = lentPlane(values.length);
  plane.set(values);
  return plane;
}
