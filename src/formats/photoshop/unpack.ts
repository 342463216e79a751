/** The number of this packing in files */
export const packedAsRuns = 1;

/** Photoshop's and TIFF's packing of runs. What is missing stays zero, what is too much is dropped. */
export function unpackBits(
  source: Uint8Array,
  start: number,
  length: number,
  target: Uint8Array,
  targetStart: number,
  targetLength: number,
): void {
  const end = Math.min(source.length, start + length);
  const targetEnd = Math.min(target.length, targetStart + targetLength);
  let from = start;
  let to = targetStart;
  while (from < end && to < targetEnd) {
    const head = source[from++]!;
    if (head < 128) {
      const stop = Math.min(head + 1, end - from, targetEnd - to);
      for (let count = 0; count < stop; count++) target[to++] = source[from++]!;
    } else if (head > 128) {
      const value = source[from++]!;
      const stop = Math.min(targetEnd, to + 257 - head);
      while (to < stop) target[to++] = value;
    }
  }
}

/** The same packed again, as runs and plain stretches; gives the place behind the last byte written. */
export function packBits(
  source: Uint8Array,
  start: number,
  length: number,
  target: Uint8Array,
  targetStart: number,
): number {
  const end = start + length;
  let from = start;
  let to = targetStart;
  while (from < end) {
    const value = source[from]!;
    let run = from + 1;
    while (run < end && run - from < 128 && source[run] === value) run++;
    if (run - from > 1) {
      target[to++] = 257 - (run - from);
      target[to++] = value;
      from = run;
      continue;
    }
    const head = to++;
    const most = Math.min(end, from + 128);
    // A stretch ends before the next three equal bytes: for two, a new one would cost what they save.
    do target[to++] = source[from++]!;
    while (
      from < most &&
      !(from + 2 < end && source[from] === source[from + 1] && source[from] === source[from + 2])
    );
    target[head] = to - head - 2;
  }
  return to;
}

/** Bytes that `packBits` may need for so many */
export const mostPacked = (length: number): number => length + Math.ceil(length / 128) + 1;
