/*
 * Describes the sliders of each colour mode as data, so one slider component can draw them all.
 * channelsOf turns an HSV colour into channels that carry a reading, the ends of a track and a
 * function that makes the whole colour anew from one changed value. HSB channels change the HSV
 * parts directly, while RGB and CMYK go through hex and back. The channels hold on to the colour
 * they were built from, so they have to be built again after each change.
 */
import {
  cmykToHex,
  type Hsv,
  hexToHsv,
  hexToRgb,
  hsvToHex,
  keepHue,
  rgbToCmyk,
  rgbToHex,
} from "../../base/colour.ts";

export const colourModes = ["hsb", "rgb", "cmyk"] as const;
export type ColourMode = (typeof colourModes)[number];

/** One slider of the colour panel */
export interface ColourChannel {
  readonly caption: string;
  readonly max: number;
  readonly unit: string;
  readonly value: number;
  /** Colours of the track from left to right */
  readonly track: string;
  /** The colour that a value of this channel makes */
  readonly make: (value: number) => Hsv;
}

export function channelsOf(mode: ColourMode, colour: Hsv): readonly ColourChannel[] {
  if (mode === "hsb") return hsbChannels(colour);
  const { r, g, b } = hexToRgb(hsvToHex(colour));
  // A grey in hex carries no hue, so the colour before the change goes along for keepHue.
  const fromHex = (hex: string) => keepHue(hexToHsv(hex), colour);
  if (mode === "rgb") {
    // The track shows what this channel alone would do: for 51, 102, 153 the R track runs from 0,
    // 102, 153 to 255, 102, 153.
    const channel = (caption: string, value: number, hex: (value: number) => string): ColourChannel => ({
      caption,
      max: 255,
      unit: "",
      value,
      track: `${hex(0)}, ${hex(255)}`,
      make: (next) => fromHex(hex(next)),
    });
    return [
      channel("R", r, (value) => rgbToHex(value, g, b)),
      channel("G", g, (value) => rgbToHex(r, value, b)),
      channel("B", b, (value) => rgbToHex(r, g, value)),
    ];
  }
  const { c, m, y, k } = rgbToCmyk(r, g, b);
  const ink = (
    caption: string,
    value: number,
    full: string,
    hex: (value: number) => string,
  ): ColourChannel => ({
    caption,
    max: 100,
    unit: "%",
    value,
    track: `#ffffff, ${full}`,
    make: (next) => fromHex(hex(next)),
  });
  return [
    ink("C", c, "#00aeef", (value) => cmykToHex(value, m, y, k)),
    ink("M", m, "#ec008c", (value) => cmykToHex(c, value, y, k)),
    ink("Y", y, "#fff200", (value) => cmykToHex(c, m, value, k)),
    ink("K", k, "#000000", (value) => cmykToHex(c, m, y, value)),
  ];
}

function hsbChannels({ h, s, v }: Hsv): readonly ColourChannel[] {
  return [
    {
      caption: "H",
      max: 360,
      unit: "°",
      value: h,
      track: "var(--spectrum)",
      // 360 would be the same hue as 0. Kept at 359.9, it still rounds to 360, so the thumb stays
      // at the right end.
      make: (value) => ({ h: Math.min(359.9, value), s, v }),
    },
    {
      caption: "S",
      max: 100,
      unit: "%",
      value: s * 100,
      track: `${hsvToHex({ h, s: 0, v })}, ${hsvToHex({ h, s: 1, v })}`,
      // Saturation is held as 0 to 1 and shown in percent: 45 becomes 0.45.
      make: (value) => ({ h, s: value / 100, v }),
    },
    {
      caption: "B",
      max: 100,
      unit: "%",
      value: v * 100,
      track: `#000000, ${hsvToHex({ h, s, v: 1 })}`,
      make: (value) => ({ h, s, v: value / 100 }),
    },
  ];
}
