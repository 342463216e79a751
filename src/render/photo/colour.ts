import type { PixelPicture } from "../../design/records/index.ts";

export type Rgb = readonly [number, number, number];

export const luminance = (r: number, g: number, b: number): number => 0.2126 * r + 0.7152 * g + 0.0722 * b;

/** Three or six digits, with or without "#"; a pair that is no number counts as 0. */
export function hexColourToRgb(text: string): Rgb {
  const digits = text.replace("#", "");
  const full = digits.length === 3 ? digits.replace(/./g, "$&$&") : digits;
  const channel = (at: number) => Number.parseInt(full.slice(at, at + 2), 16) || 0;
  return [channel(0), channel(2), channel(4)];
}

/** 0..1 */
export function colourLuminance(text: string): number {
  return luminance(...hexColourToRgb(text)) / 255;
}

/** White, with the mask as its alpha. */
export function maskToImageData(mask: ArrayLike<number>, width: number, height: number): PixelPicture {
  const data = new Uint8ClampedArray(width * height * 4).fill(255);
  for (let pixel = 0; pixel < width * height; pixel++) data[pixel * 4 + 3] = mask[pixel]!;
  return { data, width, height };
}

/**
 * Even noise 0..1 for a cell. The second product is rounded to a double before it wraps: exact 32-bit
 * multiplication would give other noise, and every grain and dither hangs on it.
 */
export function cellHash(x: number, y: number, salt = 0): number {
  let hash = (x * 374761393 + y * 668265263 + salt * 2246822519) | 0;
  hash = (hash ^ (hash >>> 13)) * 1274126177;
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967295;
}

/** Hue 0..360 degrees, saturation and lightness 0..1, of channels 0..255. */
export function rgbToHsl(r: number, g: number, b: number): [number, number, number] {
  const high = Math.max(r, g, b) / 255;
  const low = Math.min(r, g, b) / 255;
  const lightness = (high + low) / 2;
  const spread = high - low;
  if (spread === 0) return [0, 0, lightness];
  const saturation = spread / (lightness > 0.5 ? 2 - high - low : high + low);
  return [hueOf(r / 255, g / 255, b / 255, high, spread), saturation, lightness];
}

/** Degrees 0..360 from channels whose largest is `high`, `spread` above the smallest. */
export function hueOf(r: number, g: number, b: number, high: number, spread: number): number {
  if (high === r) return 60 * ((g - b) / spread + (g < b ? 6 : 0));
  if (high === g) return 60 * ((b - r) / spread + 2);
  return 60 * ((r - g) / spread + 4);
}

/** Channels 0..255; any hue in degrees. */
export function hslToRgb(hue: number, saturation: number, lightness: number): [number, number, number] {
  if (saturation === 0) return [lightness * 255, lightness * 255, lightness * 255];
  const turn = (((hue % 360) + 360) % 360) / 30;
  const reach = saturation * Math.min(lightness, 1 - lightness);
  const channel = (offset: number) => {
    const at = (offset + turn) % 12;
    return 255 * (lightness - reach * Math.max(-1, Math.min(at - 3, 9 - at, 1)));
  };
  return [channel(0), channel(8), channel(4)];
}
