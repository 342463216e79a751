import { clamp, lerp } from "./maths.ts";

/** Channels 0..255, fractions allowed */
export interface Rgb {
  readonly r: number;
  readonly g: number;
  readonly b: number;
}

/** Hue in degrees 0..360, saturation and brightness 0..1 */
export interface Hsv {
  readonly h: number;
  readonly s: number;
  readonly v: number;
}

/** Whole percents, as the colour panel shows them; print works with fractions and a paper of its own. */
export interface Cmyk {
  readonly c: number;
  readonly m: number;
  readonly y: number;
  readonly k: number;
}

/** What people type: three or six digits, "#" or not, any case. Gives "#rrggbb" in lower case, or null. */
export function normalizeHex(text: string): string | null {
  const digits = text.trim().replace(/^#/, "").toLowerCase();
  if (/^[0-9a-f]{6}$/.test(digits)) return `#${digits}`;
  return /^[0-9a-f]{3}$/.test(digits) ? `#${doubleDigits(digits)}` : null;
}

/** What records hold: "#rgb", "#rrggbb" or "#rrggbbaa" (the alpha is dropped); names and functions give null. */
export function parseHexColour(value: unknown): string | null {
  if (typeof value !== "string") return null;
  const text = value.trim().toLowerCase();
  if (!text.startsWith("#")) return null;
  return normalizeHex(text.length === 9 && /^#[0-9a-f]{8}$/.test(text) ? text.slice(0, 7) : text);
}

/** What people paste: any hex form, or "rgb(…)" with commas, blanks, percents and alpha. */
export function readColourText(text: string): string | null {
  const hex = normalizeHex(text) ?? parseHexColour(text);
  if (hex) return hex;
  const channels = text.trim().match(/^rgba?\(\s*([^)]+)\)?;?$/i)?.[1];
  const numbers = channels?.split(/[\s,/]+/).filter(Boolean) ?? [];
  if (numbers.length !== 3 && numbers.length !== 4) return null;
  const [r, g, b] = numbers.map((part) =>
    part.endsWith("%") ? (Number(part.slice(0, -1)) * 255) / 100 : Number(part),
  );
  return [r, g, b].every(Number.isFinite) ? rgbToHex(r!, g!, b!) : null;
}

/** Never fails: other lengths are filled up with "0" and cut to six digits, unreadable text is black. */
export function hexToRgb(hex: string): Rgb {
  const digits = hex.trim().replace(/^#/, "");
  const six = digits.length === 3 ? doubleDigits(digits) : digits.padEnd(6, "0").slice(0, 6);
  const value = /^[0-9a-f]{6}$/i.test(six) ? Number.parseInt(six, 16) : 0;
  return { r: value >> 16, g: (value >> 8) & 255, b: value & 255 };
}

export function hexToRgbBytes(hex: string): [r: number, g: number, b: number] {
  const { r, g, b } = hexToRgb(hex);
  return [r, g, b];
}

export function rgbToHex(r: number, g: number, b: number): string {
  const value = (byte(r) << 16) | (byte(g) << 8) | byte(b);
  return `#${value.toString(16).padStart(6, "0")}`;
}

/** "#rrggbb", with two more digits where something shines through */
export function hexWithAlpha(colour: string, alpha: number): string {
  const opacity = byte(255 * alpha);
  return opacity === 255 ? colour : colour + opacity.toString(16).padStart(2, "0");
}

/** Each channel on its own, the fraction of the way from one to the other; one that can't be read counts as 0. */
export function mixHexColours(from: string, to: string, fraction: number): string {
  const target = hexChannels(to);
  const [r, g, b] = hexChannels(from).map((channel, index) => lerp(channel, target[index], fraction));
  return rgbToHex(r!, g!, b!);
}

function hexChannels(hex: string): number[] {
  const digits = hex.replace("#", "");
  const six = digits.length === 3 ? doubleDigits(digits) : digits;
  return [0, 2, 4].map((start) => Number.parseInt(six.slice(start, start + 2), 16) || 0);
}

/** Greys have hue 0; use `keepHue` where a hue is shown. */
export function rgbToHsv(r: number, g: number, b: number): Hsv {
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  return { h: hueOf(r, g, b), s: max === 0 ? 0 : range / max, v: max / 255 };
}

export function hsvToRgb({ h, s, v }: Hsv): Rgb {
  const channel = (offset: number) => {
    const sector = (offset + h / 60) % 6;
    return 255 * (v - v * s * clamp(Math.min(sector, 4 - sector), 0, 1));
  };
  return { r: channel(5), g: channel(3), b: channel(1) };
}

export function hexToHsv(hex: string): Hsv {
  const { r, g, b } = hexToRgb(hex);
  return rgbToHsv(r, g, b);
}

export function hsvToHex(hsv: Hsv): string {
  const { r, g, b } = hsvToRgb(hsv);
  return rgbToHex(r, g, b);
}

/** The colour with the hue (and on black the saturation) that was set before, where it has none of its own. */
export function keepHue(colour: Hsv, before: Hsv): Hsv {
  if (colour.v === 0) return { h: before.h, s: before.s, v: 0 };
  return colour.s === 0 ? { ...colour, h: before.h } : colour;
}

/** Hue in degrees, saturation and lightness 0..1 */
export function rgbToHsl(r: number, g: number, b: number): [h: number, s: number, l: number] {
  const max = Math.max(r, g, b) / 255;
  const min = Math.min(r, g, b) / 255;
  const l = (max + min) / 2;
  if (max === min) return [0, 0, l];
  return [hueOf(r, g, b), (max - min) / (l > 0.5 ? 2 - max - min : max + min), l];
}

/** Channels 0..255, not rounded */
export function hslToRgb(h: number, s: number, l: number): [r: number, g: number, b: number] {
  const chroma = s * Math.min(l, 1 - l);
  const channel = (offset: number) => {
    const sector = (offset + (((h % 360) + 360) % 360) / 30) % 12;
    return 255 * (l - chroma * clamp(Math.min(sector - 3, 9 - sector), -1, 1));
  };
  return [channel(0), channel(8), channel(4)];
}

export const hexToHsl = (hex: string): [h: number, s: number, l: number] => rgbToHsl(...hexToRgbBytes(hex));

export const hslToHex = (h: number, s: number, l: number): string => rgbToHex(...hslToRgb(h, s, l));

export function rgbToCmyk(r: number, g: number, b: number): Cmyk {
  const light = Math.max(r, g, b) / 255;
  if (light === 0) return { c: 0, m: 0, y: 0, k: 100 };
  const ink = (channel: number) => Math.round((1 - channel / 255 / light) * 100);
  return { c: ink(r), m: ink(g), y: ink(b), k: Math.round((1 - light) * 100) };
}

export function cmykToHex(c: number, m: number, y: number, k: number): string {
  const channel = (ink: number) => 255 * (1 - ink / 100) * (1 - k / 100);
  return rgbToHex(channel(c), channel(m), channel(y));
}

/** One channel, 0..1 to 0..1 */
export const srgbToLinear = (value: number): number =>
  value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;

export const linearToSrgb = (value: number): number =>
  value <= 0.0031308 ? value * 12.92 : 1.055 * value ** (1 / 2.4) - 0.055;

/** CIE L*a*b* of linear light, channels 0..1 */
export function linearToLab(r: number, g: number, b: number): [l: number, a: number, b: number] {
  const fx = labCurve((0.4124 * r + 0.3576 * g + 0.1805 * b) / 0.9505);
  const fy = labCurve(0.2126 * r + 0.7152 * g + 0.0722 * b);
  const fz = labCurve((0.0193 * r + 0.1192 * g + 0.9505 * b) / 1.089);
  return [116 * fy - 16, 500 * (fx - fy), 200 * (fy - fz)];
}

export function rgbToLab(r: number, g: number, b: number): [l: number, a: number, b: number] {
  return linearToLab(srgbToLinear(r / 255), srgbToLinear(g / 255), srgbToLinear(b / 255));
}

/** How far apart two colours look, from their bytes: cheap, weighted by what the eye sees of each channel. */
export function colourDistance(one: Rgb, other: Rgb): number {
  return 0.3 * (one.r - other.r) ** 2 + 0.59 * (one.g - other.g) ** 2 + 0.11 * (one.b - other.b) ** 2;
}

const labCurve = (t: number): number => (t > 0.008856 ? Math.cbrt(t) : 7.787 * t + 16 / 116);

const byte = (value: number): number => clamp(Math.round(value) || 0, 0, 255);

const doubleDigits = (digits: string): string => digits.replace(/./g, "$&$&");

function hueOf(r: number, g: number, b: number): number {
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  if (range === 0) return 0;
  const sector = max === r ? (g - b) / range : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
  return (sector * 60 + 360) % 360;
}

/** 0 for black to 1 for white, as the eye weighs the channels */
export function relativeLuminance(colour: string): number {
  const [red, green, blue] = hexToRgbBytes(colour).map((byte) => srgbToLinear(byte / 255));
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** 1 for equal colours to 21 for black on white */
export function contrastRatio(one: string, other: string): number {
  const [dark, light] = [relativeLuminance(one), relativeLuminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}
