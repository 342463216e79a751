import { Color } from "three";
import { linearToSrgb, srgbToLinear } from "../../../base/colour.ts";
import { clamp } from "../../../base/maths.ts";

/** What stands for a text that is no colour */
const fallback = "B9A58C";

export type Rgb = readonly [red: number, green: number, blue: number];

const digitsOf = (hex: string): string => {
  const digits = hex.replace(/^#/, "");
  return /^[0-9a-f]{6}$/i.test(digits) ? digits : fallback;
};

/** The channels as shown, 0 to 1 */
export function hexDisplayValues(hex: string): Rgb {
  const value = Number.parseInt(digitsOf(hex), 16);
  return [(value >> 16) / 255, ((value >> 8) & 255) / 255, (value & 255) / 255];
}

/** As linear light, which lights and materials take */
export function colourFromHex(hex: string): Color {
  const [r, g, b] = hexDisplayValues(hex);
  return new Color().setRGB(srgbToLinear(r), srgbToLinear(g), srgbToLinear(b));
}

export function hexFromDisplayValues(values: readonly number[]): string {
  const byte = (value: number) =>
    Math.round(clamp(value, 0, 1) * 255)
      .toString(16)
      .padStart(2, "0");
  return values.map(byte).join("").toUpperCase();
}

/**
 * A second tone for patterns and stems. The product is encoded once more, so factors below 1 lighten middle
 * colours; scenes were coloured with it.
 */
export function shadeHex(hex: string, factor: number): string {
  return hexFromDisplayValues(
    hexDisplayValues(hex).map((value) => linearToSrgb(clamp(value * factor, 0, 1))),
  );
}

/** Redder and darker than the skin */
export function lipHex(skin: string): string {
  const [r, g, b] = hexDisplayValues(skin);
  return hexFromDisplayValues([0.92 * r + 0.06, 0.72 * g, 0.74 * b]);
}

/** Skin that blood shines through; with less light, the inside of a mouth */
export function blushHex(skin: string, light = 1): string {
  const [r, g, b] = hexDisplayValues(skin);
  return hexFromDisplayValues([
    (0.9 * r + 0.08) * light,
    (0.58 * g + 0.04) * light,
    (0.54 * b + 0.05) * light,
  ]);
}

/** The light of a glowing body, by its temperature */
export function kelvinColour(kelvin: number): Color {
  const t = kelvin / 100;
  const warm = t <= 66;
  const red = warm ? 255 : 329.698727446 * (t - 60) ** -0.1332047592;
  const green = warm
    ? 99.4708025861 * Math.log(t) - 161.1195681661
    : 288.1221695283 * (t - 60) ** -0.0755148492;
  const blue = !warm ? 255 : t <= 19 ? 0 : 138.5177312231 * Math.log(t - 10) - 305.0447927307;
  const [r, g, b] = [red, green, blue].map((value) => srgbToLinear(clamp(value, 0, 255) / 255));
  return new Color().setRGB(r!, g!, b!);
}
