/**
 * How four inks look together: RGBA bytes on a grid, the first ink running fastest. All inks are told as what they leave
 * of the paper, 0..255.
 */
export type InkColours = Uint8ClampedArray;

/** Points per side of the grid; their bytes lie a whole number apart. */
export const points = 16;
export const apart = 17;

/** For each byte the point below it, and above that how far it is on the way to the next */
const places = Int32Array.from({ length: 256 }, (_, byte) => {
  const point = Math.min(points - 2, Math.floor(byte / apart));
  return ((byte - apart * point) << 16) | point;
});

/** Gives the colour of four inks as `0xbbggrr`, on the way between the nearest points of the grid. */
export function createInkReader(colours: InkColours) {
  const words = new Int32Array(colours.buffer, colours.byteOffset, colours.length / 4);
  return (cyan: number, magenta: number, yellow: number, black: number): number => {
    const c = places[cyan]!;
    const m = places[magenta]!;
    const y = places[yellow]!;
    const k = places[black]!;
    // The way along each side of the grid, and below it how many points a step there is. The longest is gone first.
    const ways = [(c & -65536) | 1, (m & -65536) | 16, (y & -65536) | 256, (k & -65536) | 4096] as const;
    const [long, short] = [Math.max(ways[0], ways[1]), Math.min(ways[0], ways[1])];
    const [far, near] = [Math.max(ways[2], ways[3]), Math.min(ways[2], ways[3])];
    const [one, other] = [Math.min(long, far), Math.max(short, near)];
    const first = Math.max(long, far);
    const second = Math.max(one, other);
    const third = Math.min(one, other);
    const last = Math.min(short, near);
    const start = (c & 15) | ((m & 15) << 4) | ((y & 15) << 8) | ((k & 15) << 12);
    const then = start + (first & 0xffff);
    const half = then + (second & 0xffff);
    const late = half + (third & 0xffff);
    const end = late + (last & 0xffff);
    const byte = (shift: number): number =>
      (((apart - (first >> 16)) * ((words[start]! >> shift) & 255) +
        ((first >> 16) - (second >> 16)) * ((words[then]! >> shift) & 255) +
        ((second >> 16) - (third >> 16)) * ((words[half]! >> shift) & 255) +
        ((third >> 16) - (last >> 16)) * ((words[late]! >> shift) & 255) +
        (last >> 16) * ((words[end]! >> shift) & 255) +
        (apart >> 1)) /
        apart) |
      0;
    return byte(0) | (byte(8) << 8) | (byte(16) << 16);
  };
}
