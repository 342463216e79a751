import type { SelectedArea } from "./mask.ts";
import type { Point } from "./vector.ts";

export type ColourBand = "red" | "orange" | "yellow" | "green" | "aqua" | "blue" | "purple" | "magenta";

/** Points 0..255 on both axes. */
export interface Curves {
  readonly rgb?: readonly Point[];
  readonly r?: readonly Point[];
  readonly g?: readonly Point[];
  readonly b?: readonly Point[];
}

export interface BandShift {
  readonly h: number;
  readonly s: number;
  readonly l: number;
}

/** `h` 0..359 degrees, `s` 0..100, `l` -100..100 */
export interface GradeWheel {
  readonly h?: number;
  readonly s?: number;
  readonly l?: number;
}

export interface ColourGrade {
  readonly shadows?: GradeWheel;
  readonly mids?: GradeWheel;
  readonly highlights?: GradeWheel;
  readonly global?: GradeWheel;
  readonly balance?: number;
  readonly blending?: number;
}

export interface LocalSettings {
  readonly exposure?: number;
  readonly contrast?: number;
  readonly highlights?: number;
  readonly shadows?: number;
  readonly temperature?: number;
  readonly tint?: number;
  readonly saturation?: number;
  readonly clarity?: number;
  readonly texture?: number;
  readonly dehaze?: number;
  readonly sharpen?: number;
}

/** `size`: diameter as a fraction of the picture's width. */
export interface LocalStroke {
  readonly points: readonly Point[];
  readonly size: number;
  readonly erase?: boolean;
}

/** All geometry in fractions 0..1 of the picture. */
export interface LocalAdjustment {
  readonly id: string;
  readonly name?: string;
  readonly kind: "sky" | "linear" | "radial" | "brush";
  readonly on?: boolean;
  readonly invert?: boolean;
  readonly adj: LocalSettings;
  readonly from?: Point;
  readonly to?: Point;
  readonly centre?: Point;
  readonly radius?: Point;
  readonly feather?: number;
  readonly strokes?: readonly LocalStroke[];
}

/** Ranges and neutral values stand in `photoAdjustmentRanges`; an absent member is neutral. */
export interface Adjustments {
  readonly brightness?: number;
  readonly contrast?: number;
  readonly saturation?: number;
  readonly exposure?: number;
  readonly highlights?: number;
  readonly shadows?: number;
  readonly temperature?: number;
  readonly tint?: number;
  readonly vibrance?: number;
  readonly blackPoint?: number;
  readonly whites?: number;
  readonly blur?: number;
  readonly sharpen?: number;
  readonly grayscale?: number;
  readonly sepia?: number;
  readonly clarity?: number;
  readonly fade?: number;
  readonly vignette?: number;
  readonly grain?: number;
  readonly hue?: number;
  readonly texture?: number;
  readonly dehaze?: number;
  readonly denoise?: number;
  readonly curves?: Curves;
  readonly hsl?: Partial<Readonly<Record<ColourBand, BandShift>>>;
  readonly look?: string;
  readonly lookAmount?: number;
  readonly grade?: ColourGrade;
  readonly locals?: readonly LocalAdjustment[];
  /** Red, green, blue 0..255 and strength 0..1 */
  readonly wash?: readonly [number, number, number, number];
}

/** Points and offsets in percent of the picture; `size`: dab radius in percent of its width. */
export interface RetouchStroke {
  readonly id: string;
  readonly mode: "clone" | "heal";
  readonly points: readonly Point[];
  readonly size: number;
  readonly dx: number;
  readonly dy: number;
  /** 0..1 */
  readonly hardness?: number;
  /** What was selected, in percent of the picture, too: beyond it nothing is retouched. */
  readonly within?: SelectedArea;
}

export type FilterKind =
  | "halftone"
  | "risograph"
  | "threshold"
  | "dither"
  | "pixelate"
  | "glitch"
  | "chromatic"
  | "scanlines"
  | "oilPaint"
  | "watercolour"
  | "sketch"
  | "inkEdges"
  | "emboss"
  | "duotone"
  | "gradientMap"
  | "posterize"
  | "invert"
  | "motionBlur"
  | "tiltShift"
  | "lightLeak"
  | "dust"
  | "mirror"
  | "lut";

export interface Filter {
  readonly id: string;
  readonly kind: FilterKind;
  readonly on?: boolean;
  /** 0..100: how much of the result replaces the picture */
  readonly amount: number;
  readonly size?: number;
  readonly angle?: number;
  readonly mode?: string;
  readonly colours?: readonly string[];
  /** A stored colour table: its size, a colon, base64 of its bytes */
  readonly cube?: string;
  readonly lutName?: string;
}

/** RGBA bytes, rows from top to bottom. */
export interface PixelPicture {
  readonly data: Uint8ClampedArray;
  readonly width: number;
  readonly height: number;
}
