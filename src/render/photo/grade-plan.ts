import { hslToRgb } from "../../base/colour.ts";
import type { Adjustments, ColourBand, GradeWheel } from "../../design/records/index.ts";
import type { Rgb } from "./colour.ts";
import { joinedCurves } from "./curve-table.ts";
import { expandLook } from "./looks.ts";

/** Where a band of rows stands in the whole picture: its first row, and the whole height. */
export interface Frame {
  readonly top: number;
  readonly height: number;
  /** The band's rows that are wanted, else all: the others are only there for what looks around itself. */
  readonly wanted?: Rows;
}

export interface Rows {
  readonly from: number;
  /** The first one after them */
  readonly to: number;
}

/** The frame for a step after which others look so many rows around themselves */
export const framedFor = (frame: Frame, reach: number): Frame => {
  const { wanted } = frame;
  const rows = Math.ceil(reach);
  return wanted ? { ...frame, wanted: { from: wanted.from - rows, to: wanted.to + rows } } : frame;
};

/** Hue centres in degrees, in the order in which the bands act. */
export const hueCentres: Readonly<Record<ColourBand, number>> = {
  red: 0,
  orange: 30,
  yellow: 60,
  green: 120,
  aqua: 180,
  blue: 225,
  purple: 275,
  magenta: 320,
};

export interface ActiveBand {
  readonly centre: number;
  readonly h: number;
  readonly s: number;
  readonly l: number;
}

/** An `Adjustments` record worked out to the numbers that the pixel pass multiplies with. */
export interface GradePlan {
  readonly gain: number;
  readonly contrast: number;
  readonly highlights: number;
  readonly shadows: number;
  readonly black: number;
  /** Distance of black and white point, or 0 when neither moves */
  readonly span: number;
  readonly warmth: number;
  readonly tint: number;
  readonly dehaze: number;
  readonly wheels: { readonly [Key in "shadows" | "mids" | "highlights" | "global"]: Rgb | null };
  readonly balance: number;
  readonly power: number;
  readonly saturation: number;
  readonly vibrance: number;
  readonly hue: number;
  readonly bands: readonly ActiveBand[];
  readonly curves: readonly Uint8ClampedArray[] | null;
  readonly wash: readonly [number, number, number, number] | null;
  readonly grayscale: number;
  readonly sepia: number;
  readonly fade: number;
  readonly vignette: number;
  readonly grain: number;
  /** Side of a grain cell in picture pixels */
  readonly grainCell: number;
  /** Strength and blur radius of the four steps that compare with a blurred copy */
  readonly detail: { readonly [Key in "denoise" | "texture" | "clarity" | "sharpen"]: Detail };
  /** Radius of the final blur, or 0 */
  readonly blur: number;
}

export interface Detail {
  readonly amount: number;
  readonly radius: number;
}

export function gradePlan(adjustments: Adjustments, width: number, height: number, scale: number): GradePlan {
  const record = expandLook(adjustments);
  const part = (value: number | undefined, neutral = 0) => (value ?? neutral) / 100;
  const black = part(record.blackPoint) * 60;
  const whites = part(record.whites);
  const side = Math.min(width, height);
  const { grade } = record;
  return {
    gain: 2 ** (part(record.exposure) * 1.5) * part(record.brightness, 100),
    contrast: part(record.contrast, 100),
    highlights: part(record.highlights),
    shadows: part(record.shadows),
    black,
    span: black || whites ? Math.max(20, 255 - whites * 70 - black) : 0,
    warmth: (record.temperature ?? 0) * 0.32,
    tint: (record.tint ?? 0) * 0.25,
    dehaze: part(record.dehaze),
    wheels: {
      shadows: wheelOffset(grade?.shadows),
      mids: wheelOffset(grade?.mids),
      highlights: wheelOffset(grade?.highlights),
      global: wheelOffset(grade?.global),
    },
    balance: part(grade?.balance) * 0.35,
    power: 1 + (100 - (grade?.blending ?? 50)) / 50,
    saturation: part(record.saturation, 100),
    vibrance: part(record.vibrance),
    hue: record.hue ?? 0,
    bands: activeBands(record.hsl),
    curves: joinedCurves(record.curves),
    wash: record.wash?.[3] ? record.wash : null,
    grayscale: part(record.grayscale),
    sepia: part(record.sepia),
    fade: part(record.fade) * 0.32,
    vignette: part(record.vignette) * 0.75,
    grain: (record.grain ?? 0) * 0.55,
    grainCell: Math.max(1, scale),
    detail: {
      denoise: { amount: Math.max(0, part(record.denoise)), radius: Math.max(1, 1.6 * scale) },
      texture: { amount: part(record.texture) * 1.1, radius: Math.max(1, 0.004 * side) },
      clarity: { amount: part(record.clarity) * 0.7, radius: Math.max(2, 0.02 * side) },
      sharpen: { amount: part(record.sharpen) * 1.4, radius: Math.max(1, scale) },
    },
    blur: (record.blur ?? 0) > 0 ? record.blur! * scale * 1.6 : 0,
  };
}

function wheelOffset(wheel: GradeWheel | undefined): Rgb | null {
  const { h = 0, s = 0, l = 0 } = wheel ?? {};
  if (!s && !l) return null;
  const offset = (channel: number) => ((channel - 127.5) / 127.5) * (s / 100) * 60 + (l / 100) * 55;
  const [r, g, b] = hslToRgb(h, 1, 0.5);
  return [offset(r), offset(g), offset(b)];
}

function activeBands(shifts: Adjustments["hsl"]): ActiveBand[] {
  return Object.entries(hueCentres).flatMap(([band, centre]) => {
    const { h = 0, s = 0, l = 0 } = shifts?.[band as ColourBand] ?? {};
    return h || s || l ? [{ centre, h, s, l }] : [];
  });
}
