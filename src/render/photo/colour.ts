export type Rgb = readonly [number, number, number];

export const luminance = (r: number, g: number, b: number): number => 0.2126 * r + 0.7152 * g + 0.0722 * b;

/**
 * Even noise 0..1 for a cell. The second product is rounded to a double before it wraps: exact 32-bit
 * multiplication would give other noise, and every grain and dither hangs on it.
 */
export function cellHash(x: number, y: number, salt = 0): number {
  let hash = (x * 374761393 + y * 668265263 + salt * 2246822519) | 0;
  hash = (hash ^ (hash >>> 13)) * 1274126177;
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967295;
}
