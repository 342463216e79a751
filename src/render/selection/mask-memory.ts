/** A byte for each pixel, row by row: 1 where it is selected. */
export type ByteMask = Uint8Array<ArrayBuffer>;

/** Getting memory for a large picture takes longer than most work on it, so masks hand theirs on. */
const free: ArrayBuffer[] = [];

/** An empty mask */
export function takeMask(length: number): ByteMask {
  const place = free.findIndex(({ byteLength }) => byteLength >= length);
  if (place < 0) return new Uint8Array(length);
  const [buffer] = free.splice(place, 1);
  return new Uint8Array(buffer!, 0, length).fill(0);
}

export function copyMask(mask: ByteMask): ByteMask {
  const copy = takeMask(mask.length);
  copy.set(mask);
  return copy;
}

/** Nobody may read them any more. */
export function releaseMasks(...masks: readonly ByteMask[]): void {
  for (const { buffer } of masks) if (!free.includes(buffer)) free.push(buffer);
}
