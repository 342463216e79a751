/*
 * Translates a photo's adjustments and crop into the named text values that other photo programs
 * keep in a sidecar, and back again. One table serves both directions for the sliders: writing
 * sends a number through its row's conversion and formats it, reading parses the text and sends it
 * through the opposite one. Curves, band shifts, grading wheels and the crop don't fit one number
 * to one name and have code of their own. Rounding and clamping lose a little on the way, so two
 * sets of values compare fairly only after both took the same way.
 */
import { clamp, roundTo } from "../../base/maths.ts";
import { defaultAdjustments, hslBands } from "../../design/adjustments.ts";
import type { Adjustments, ColourBand, ColourGrade, Curves, Point } from "../../design/records/index.ts";
import { identityCrop, isCropped, type PhotoCrop } from "../edits/crop.ts";

/** Values of a sidecar by their names there */
export type SidecarValues = ReadonlyMap<string, string>;

/**
 * One row ties a name in the file to a field of the adjustments. Without `write` or `read` the
 * number passes unchanged; where both stand they must undo each other, or a value would drift each
 * time it is written and read.
 */
interface Setting {
  readonly name: string;
  readonly key: keyof Adjustments;
  readonly write?: (value: number) => number;
  readonly read?: (value: number) => number;
  /**
   * Without it, the value is rounded to a whole number.
   */
  readonly decimals?: number;
  /** Written without a sign, as the other programs do */
  readonly plain?: boolean;
  /** What older or RAW files have in its place */
  readonly other?: { readonly name: string; readonly read: (value: number) => number };
}

const same = (value: number): number => value;
/**
 * Keeps what is read within -100 to 100, however far the other program's scale goes.
 */
const aroundZero = (value: number): number => clamp(value, -100, 100);

/** Sliders that have a counterpart in other photo programs, in the order of the file */
const settings: readonly Setting[] = [
  {
    name: "Exposure2012",
    key: "exposure",
    // 100 is one and a half stops.
    write: (value) => (value / 100) * 1.5,
    // "+0.75" gives 0.75 / 1.5 * 100 = 50, while 3 stops would be 200 and end at 100.
    read: (value) => aroundZero((value / 1.5) * 100),
    decimals: 2,
  },
  {
    name: "Contrast2012",
    key: "contrast",
    write: (value) => value - 100,
    // Neutral is 100 here and 0 in the file: 92 is written as -8, and +20 is read as 120.
    read: (value) => clamp(100 + value, 0, 200),
  },
  { name: "Highlights2012", key: "highlights" },
  { name: "Shadows2012", key: "shadows" },
  { name: "Whites2012", key: "whites" },
  {
    name: "Blacks2012",
    key: "blackPoint",
    write: (value) => -value,
    // The direction is reversed and only one half has a counterpart: -10 is read as 10, but +10
    // ends at 0.
    read: (value) => clamp(-value, 0, 100),
  },
  {
    name: "IncrementalTemperature",
    key: "temperature",
    other: { name: "Temperature", read: (kelvin) => aroundZero((kelvin - 5500) / 40) },
  },
  { name: "IncrementalTint", key: "tint", other: { name: "Tint", read: same } },
  { name: "Vibrance", key: "vibrance" },
  {
    name: "Saturation",
    key: "saturation",
    write: (value) => value - 100,
    read: (value) => clamp(100 + value, 0, 200),
  },
  { name: "Texture", key: "texture" },
  { name: "Clarity2012", key: "clarity" },
  { name: "Dehaze", key: "dehaze" },
  {
    name: "Sharpness",
    key: "sharpen",
    write: (value) => value * 1.5,
    // 40 in the file becomes about 26.67; from 150 on it is 100.
    read: (value) => clamp(value / 1.5, 0, 100),
    plain: true,
  },
  { name: "LuminanceSmoothing", key: "denoise", plain: true },
  {
    name: "PostCropVignetteAmount",
    key: "vignette",
    write: (value) => -value,
    read: (value) => aroundZero(-value),
  },
  { name: "GrainAmount", key: "grain", plain: true },
];

const curveNames: readonly (readonly [name: string, channel: keyof Curves])[] = [
  ["ToneCurvePV2012", "rgb"],
  ["ToneCurvePV2012Red", "r"],
  ["ToneCurvePV2012Green", "g"],
  ["ToneCurvePV2012Blue", "b"],
];

type GradeRegion = "shadows" | "mids" | "highlights" | "global";

/**
 * The names are parts of longer ones: "Midtone" and "mids" meet in ColorGradeMidtoneHue,
 * ColorGradeMidtoneSat and ColorGradeMidtoneLum.
 */
const gradeNames: readonly (readonly [name: string, region: GradeRegion])[] = [
  ["Shadow", "shadows"],
  ["Midtone", "mids"],
  ["Highlight", "highlights"],
  ["Global", "global"],
];

/**
 * The file's names need a capital, so "aqua" gives "Aqua" as in HueAdjustmentAqua.
 */
const bandName = (band: ColourBand): string => band[0].toUpperCase() + band.slice(1);

/** Rounded, without a zero that has a sign */
const plain = (value: number, decimals = 0): string => String(roundTo(value, decimals) || 0);
/**
 * The sign is judged on the rounded text, not the value: 0.3 without decimals is "0" and gets no
 * plus.
 */
const signed = (value: number, decimals = 0): string => {
  const text = plain(value, decimals);
  return text === "0" || text.startsWith("-") ? text : `+${text}`;
};

/** What other photo programs can read of a photo's edits, in the order of the file */
export function writeCameraRawSettings(
  edited: Adjustments | undefined,
  crop: PhotoCrop | undefined,
): (readonly [name: string, value: string])[] {
  // The defaults lie beneath the edits, so a photo without edits still writes a full set of
  // neutral values.
  const adjustments: Adjustments = { ...defaultAdjustments(), ...edited };
  const { hsl, grade } = adjustments;
  const rows: [string, string][] = [
    ["Version", "15.0"],
    ["ProcessVersion", "11.0"],
    ["HasSettings", "True"],
  ];
  for (const setting of settings) {
    const value = (setting.write ?? same)((adjustments[setting.key] as number | undefined) ?? 0);
    rows.push([setting.name, (setting.plain ? plain : signed)(value, setting.decimals)]);
  }
  // The file knows only on and off. A strength of 60 is written as True and comes back as 100.
  rows.push(["ConvertToGrayscale", (adjustments.grayscale ?? 0) >= 50 ? "True" : "False"]);
  for (const band of hslBands) {
    const shift = hsl?.[band];
    rows.push([`HueAdjustment${bandName(band)}`, signed(shift?.h ?? 0)]);
    rows.push([`SaturationAdjustment${bandName(band)}`, signed(shift?.s ?? 0)]);
    rows.push([`LuminanceAdjustment${bandName(band)}`, signed(shift?.l ?? 0)]);
  }
  for (const [name, region] of gradeNames) {
    const wheel = grade?.[region];
    rows.push([`ColorGrade${name}Hue`, plain(wheel?.h ?? 0)]);
    rows.push([`ColorGrade${name}Sat`, plain(wheel?.s ?? 0)]);
    rows.push([`ColorGrade${name}Lum`, signed(wheel?.l ?? 0)]);
  }
  // Without a grade, the neutral blending is 50, not 0 as for the balance below.
  rows.push(["ColorGradeBlending", plain(grade?.blending ?? 50)]);
  rows.push(["SplitToningBalance", signed(grade?.balance ?? 0)]);
  return [...rows, ...writeCrop(crop)];
}

/**
 * The crop is held as centre and size, the file wants edges as shares of the picture: centre 0.5
 * with width 0.5 gives left 0.25 and right 0.75.
 */
function writeCrop(crop: PhotoCrop | undefined): (readonly [string, string])[] {
  if (!isCropped(crop)) return [["HasCrop", "False"]];
  // Six decimals, as whole numbers would leave only 0 and 1 of a share.
  const edge = (value: number): string => plain(clamp(value, 0, 1), 6);
  return [
    ["HasCrop", "True"],
    ["CropLeft", edge(crop.cx - crop.w / 2)],
    ["CropTop", edge(crop.cy - crop.h / 2)],
    ["CropRight", edge(crop.cx + crop.w / 2)],
    ["CropBottom", edge(crop.cy + crop.h / 2)],
    ["CropAngle", plain(crop.angle, 2)],
    ["CropConstrainToWarp", "0"],
  ];
}

/** The curves that hold anything, each as points "x, y" from left to right */
export function writeCurves(curves: Curves | undefined): (readonly [name: string, points: string[]])[] {
  return curveNames.flatMap(([name, channel]) => {
    const points = curves?.[channel] ?? [];
    // One point makes no curve, so a channel with fewer than two is left out altogether.
    if (points.length < 2) return [];
    const ordered = points.toSorted((a, b) => a.x - b.x);
    return [[name, ordered.map(({ x, y }) => `${Math.round(x)}, ${Math.round(y)}`)] as const];
  });
}

/**
 * Edits made of another program's settings: undefined when the file has none, else complete, also when all is neutral.
 */
export function readCameraRawSettings(
  values: SidecarValues,
  listOf: (name: string) => readonly string[],
): { readonly adjustments: Adjustments; readonly crop?: PhotoCrop } | undefined {
  const text = (name: string) => values.get(`crs:${name}`);
  // Any one of these marks the file as holding settings. The writer puts out all three even for an
  // untouched photo, so what it wrote is always recognised.
  if (!["Exposure2012", "Contrast2012", "HasCrop"].some((name) => text(name) !== undefined)) return undefined;
  const number = (name: string): number | undefined => readNumber(text(name));
  /** Then the colour temperature is the camera's own, which the picture has already. */
  const isAsShot = text("WhiteBalance") === "As Shot";
  // Starting from the defaults keeps the result complete: a name that is missing or holds no
  // number leaves its field neutral.
  const adjustments: Record<string, unknown> = { ...defaultAdjustments() };
  for (const { name, key, read = same, other } of settings) {
    const value = number(name);
    // The absolute value only stands in when the relative one is missing. 5900 kelvin becomes
    // (5900 - 5500) / 40 = 10.
    const instead = other && !isAsShot ? number(other.name) : undefined;
    if (value !== undefined) adjustments[key] = read(value);
    else if (other && instead !== undefined) adjustments[key] = other.read(instead);
  }
  if (text("ConvertToGrayscale") === "True") adjustments.grayscale = 100;

  const shifts = hslBands.flatMap((band) => {
    const [h, s, l] = ["Hue", "Saturation", "Luminance"].map(
      (part) => number(`${part}Adjustment${bandName(band)}`) ?? 0,
    );
    // Bands without a shift are left out, and with none left there is no `hsl` at all.
    return h || s || l ? [[band, { h, s, l }] as const] : [];
  });
  if (shifts.length) adjustments.hsl = Object.fromEntries(shifts);

  const wheels = gradeNames.flatMap(([name, region]) => {
    const [h, s, l] = ["Hue", "Sat", "Lum"].map((part) => number(`ColorGrade${name}${part}`) ?? 0);
    // A hue alone doesn't count as a grade: it needs saturation or luminance beside it.
    return s || l ? [[region, { h, s, l }] as const] : [];
  });
  // Blending and balance are read only along with a wheel that holds something; by themselves they
  // make no grade.
  if (wheels.length) {
    const grade: Record<string, unknown> = Object.fromEntries(wheels);
    const blending = number("ColorGradeBlending");
    const balance = number("SplitToningBalance");
    if (blending !== undefined) grade.blending = blending;
    if (balance !== undefined) grade.balance = balance;
    adjustments.grade = grade as ColourGrade;
  }

  const curves = curveNames.flatMap(([name, channel]) => {
    const points = listOf(`crs:${name}`).flatMap(readPoint);
    // Points that all lie within 1 of the diagonal, such as 0, 0 and 255, 255, change nothing and
    // count as no curve.
    const isStraight = points.every(({ x, y }) => Math.abs(x - y) < 1);
    return points.length < 2 || isStraight ? [] : [[channel, points] as const];
  });
  if (curves.length) adjustments.curves = Object.fromEntries(curves);

  if (text("HasCrop") !== "True") return { adjustments };
  const [left, top, right, bottom] = ["Left", "Top", "Right", "Bottom"].map((side) => number(`Crop${side}`));
  // An edge that is missing or unreadable falls back to the picture's own border.
  const edges = { left: left ?? 0, top: top ?? 0, right: right ?? 1, bottom: bottom ?? 1 };
  // Edges of 0.25 and 0.75 give centre 0.5 and width 0.5. Edges that meet or are swapped still
  // leave a size of 0.01, so it never becomes zero or negative.
  const crop: PhotoCrop = {
    ...identityCrop,
    cx: (edges.left + edges.right) / 2,
    cy: (edges.top + edges.bottom) / 2,
    w: Math.max(0.01, edges.right - edges.left),
    h: Math.max(0.01, edges.bottom - edges.top),
    angle: number("CropAngle") ?? 0,
  };
  return { adjustments, crop };
}

/**
 * Blank text is caught first because Number would make 0 of it. A leading plus is accepted, so
 * "+0.75" is 0.75; words and infinite values give undefined.
 */
export function readNumber(text: string | undefined): number | undefined {
  const value = text?.trim() ? Number(text) : Number.NaN;
  return Number.isFinite(value) ? value : undefined;
}

/**
 * Gives a list of one point or none, so that flatMap drops odd entries: "0, 20" is a point, "5"
 * and "1, 2, 3" are not.
 */
function readPoint(text: string): Point[] {
  const [x, y, more] = text.split(",").map(readNumber);
  return x === undefined || y === undefined || more !== undefined ? [] : [{ x, y }];
}
