/**
 * A generator of numbers from 0 to below 1 that gives the same row for the same seed (mulberry32). Stored brush
 * strokes hang on it: it may never change.
 */
export function seededRandom(seed: number): () => number {
  let state = Math.trunc(seed) || 1;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296;
  };
}

/** A whole number above 0 for a text (FNV-1a); stored strokes without a seed hang on it too. */
export function seedFromString(text: string): number {
  let hash = 0x811c9dc5;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193);
  }
  return hash >>> 0 || 1;
}
