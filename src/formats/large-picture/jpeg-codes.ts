/** A table as the file lists it: how many codes of each length, 1 to 16 bits, and what they stand for. */
interface HuffmanTable {
  /** The kind (0 for first values, 16 for all others) and the number that scans call it by */
  readonly place: number;
  readonly counts: readonly number[];
  readonly values: readonly number[];
}

/** Every run of up to 15 zeros with the size of the value after it, then the end of a block and sixteen zeros */
const runs = Array.from({ length: 16 }, (_, zeros) =>
  Array.from({ length: 10 }, (_, size) => 16 * zeros + size + 1),
).flat();

/** The frequent ones in the order of their frequency, all others as they come */
const withRest = (frequent: readonly number[]): readonly number[] => [
  ...frequent,
  ...runs.filter((value) => !frequent.includes(value)),
];

const sizes = Array.from({ length: 12 }, (_, size) => size);

/** The tables that the standard proposes for photographs: for brightness, then for colour */
export const huffmanTables: readonly HuffmanTable[] = [
  { place: 0x00, counts: [0, 1, 5, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0], values: sizes },
  {
    place: 0x10,
    counts: [0, 2, 1, 3, 3, 2, 4, 3, 5, 5, 4, 4, 0, 0, 1, 125],
    values: withRest([
      0x01, 0x02, 0x03, 0x00, 0x04, 0x11, 0x05, 0x12, 0x21, 0x31, 0x41, 0x06, 0x13, 0x51, 0x61, 0x07, 0x22,
      0x71, 0x14, 0x32, 0x81, 0x91, 0xa1, 0x08, 0x23, 0x42, 0xb1, 0xc1, 0x15, 0x52, 0xd1, 0xf0, 0x24, 0x33,
      0x62, 0x72, 0x82,
    ]),
  },
  { place: 0x01, counts: [0, 3, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0], values: sizes },
  {
    place: 0x11,
    counts: [0, 2, 1, 2, 4, 4, 3, 4, 7, 5, 4, 4, 0, 1, 2, 119],
    values: withRest([
      0x00, 0x01, 0x02, 0x03, 0x11, 0x04, 0x05, 0x21, 0x31, 0x06, 0x12, 0x41, 0x51, 0x07, 0x61, 0x71, 0x13,
      0x22, 0x32, 0x81, 0x08, 0x14, 0x42, 0x91, 0xa1, 0xb1, 0xc1, 0x09, 0x23, 0x33, 0x52, 0xf0, 0x15, 0x62,
      0x72, 0xd1, 0x0a, 0x16, 0x24, 0x34, 0xe1, 0x25, 0xf1,
    ]),
  },
];

/** For each value its code and, above it, the code's length in bits: `length << 16 | code` */
export function codesOf({ counts, values }: HuffmanTable): Uint32Array {
  const codes = new Uint32Array(256);
  let code = 0;
  let next = 0;
  counts.forEach((count, index) => {
    for (let each = 0; each < count; each++) codes[values[next++]] = ((index + 1) << 16) | code++;
    code <<= 1;
  });
  return codes;
}
