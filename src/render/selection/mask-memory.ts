import { giveMemory, takeMemory } from "../../base/spare-memory.ts";

/** A byte for each pixel, row by row: 1 where it is selected. */
export type ByteMask = Uint8Array<ArrayBuffer>;

/** An empty mask */
export const takeMask = (length: number): ByteMask => new Uint8Array(takeMemory(length, true), 0, length);

export function copyMask(mask: ByteMask): ByteMask {
  const copy = takeMask(mask.length);
  copy.set(mask);
  return copy;
}

/** Nobody may read them any more. */
export const releaseMasks = (...masks: readonly ByteMask[]): void =>
  giveMemory(...masks.map(({ buffer }) => buffer));
