export const clamp = (value: number, low: number, high: number): number =>
  Math.max(low, Math.min(high, value));

export const lerp = (from: number, to: number, t: number): number => from + (to - from) * t;

export const radians = (degrees: number): number => (degrees * Math.PI) / 180;

export const degrees = (angle: number): number => (angle * 180) / Math.PI;

/** The same direction, above −180 and up to 180: 270 is −90. */
export const shortAngle = (angle: number): number => 180 - ((((180 - angle) % 360) + 360) % 360);

/** Nearest, halves up, at the given number of decimals. */
export function roundTo(value: number, decimals = 0): number {
  const scale = 10 ** decimals;
  return Math.round(value * scale) / scale;
}

/** For loops over pixels: `Math.hypot` also guards against overflow, which makes it many times slower. */
export const hypotenuse = (x: number, y: number): number => Math.sqrt(x * x + y * y);

/** From 0 at the first edge to 1 at the second, with a soft start and end; the edges may be the wrong way round. */
export function smoothstep(from: number, to: number, value: number): number {
  const t = clamp((value - from) / (to - from), 0, 1);
  return t * t * (3 - 2 * t);
}
