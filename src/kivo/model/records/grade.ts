import { newKivoId } from "./ids.ts";

/** Red, green, blue and master */
export type ColourBalance = readonly [number, number, number, number];

/** Points (x, y) of a curve, each 0..1 */
export type CurvePoints = readonly (readonly [number, number])[];

export interface GradeCurves {
  readonly y: CurvePoints;
  readonly r: CurvePoints;
  readonly g: CurvePoints;
  readonly b: CurvePoints;
  /** From here on y = 0.5 changes nothing; the first three go round the circle of hues. */
  readonly hueSat: CurvePoints;
  readonly hueHue: CurvePoints;
  readonly hueLum: CurvePoints;
  readonly lumSat: CurvePoints;
}

/** Limits a node to a range of colours. */
export interface GradeQualifier {
  readonly enabled: boolean;
  /** Degrees */
  readonly hue: number;
  readonly hueWidth: number;
  readonly hueSoft: number;
  readonly satLo: number;
  readonly satHi: number;
  readonly lumLo: number;
  readonly lumHi: number;
  readonly soft: number;
  readonly invert: boolean;
  readonly blur: number;
  /** Shows what is picked in place of the picture */
  readonly show: boolean;
}

export type GradeWindowType = "none" | "circle" | "rect" | "linear" | "gradient";

/** Limits a node to a shape, in fractions of the clip's own picture from its top-left corner. */
export interface GradeWindow {
  readonly type: GradeWindowType;
  readonly cx: number;
  readonly cy: number;
  readonly w: number;
  readonly h: number;
  /** Degrees */
  readonly rot: number;
  readonly soft: number;
  readonly invert: boolean;
}

export interface GradeLutRef {
  readonly name: string;
  readonly path: string;
  /** Colours along an edge of the table */
  readonly size: number;
  readonly strength: number;
}

export interface GradeColourSpace {
  /** Id of a log colour space, as decimal text */
  readonly from: string;
  readonly strength: number;
}

export type GradeNodeKind = "corrector" | "parallel" | "layer";

export interface GradeNode {
  readonly id: string;
  readonly label: string;
  /** The last two mix the results of their inputs. */
  readonly kind: GradeNodeKind;
  readonly enabled: boolean;
  /** Place in the node graph, pixels */
  readonly x: number;
  readonly y: number;
  readonly inputs: readonly string[];
  readonly lift: ColourBalance;
  readonly gamma: ColourBalance;
  readonly gain: ColourBalance;
  readonly offset: ColourBalance;
  readonly contrast: number;
  readonly pivot: number;
  readonly saturation: number;
  /** Degrees */
  readonly hue: number;
  readonly temperature: number;
  readonly tint: number;
  /** Stops */
  readonly exposure: number;
  readonly highlights: number;
  readonly shadows: number;
  readonly vibrance: number;
  readonly midDetail: number;
  readonly curves: GradeCurves;
  readonly qualifier: GradeQualifier;
  readonly window: GradeWindow;
  readonly blur: number;
  readonly sharpen: number;
  /** How much of the node's change counts */
  readonly keyGain: number;
  readonly lut?: GradeLutRef;
  readonly csc?: GradeColourSpace;
}

export interface ClipGrade {
  readonly nodes: readonly GradeNode[];
  /** The node whose result leaves the grade */
  readonly output: string;
  readonly bypass?: boolean;
}

export interface GalleryStill {
  readonly id: string;
  readonly name: string;
  readonly grade: ClipGrade;
  /** A small JPEG as data URL */
  readonly thumb: string;
}

const identityCurve = (): CurvePoints => [
  [0, 0],
  [1, 1],
];

const flatCurve = (): CurvePoints => [
  [0, 0.5],
  [1, 0.5],
];

export function createGradeCurves(): GradeCurves {
  return {
    y: identityCurve(),
    r: identityCurve(),
    g: identityCurve(),
    b: identityCurve(),
    hueSat: flatCurve(),
    hueHue: flatCurve(),
    hueLum: flatCurve(),
    lumSat: flatCurve(),
  };
}

export function createGradeQualifier(): GradeQualifier {
  return {
    enabled: false,
    hue: 30,
    hueWidth: 40,
    hueSoft: 20,
    satLo: 0.1,
    satHi: 1,
    lumLo: 0.05,
    lumHi: 1,
    soft: 0.1,
    invert: false,
    blur: 0,
    show: false,
  };
}

export function createGradeWindow(): GradeWindow {
  return { type: "none", cx: 0.5, cy: 0.5, w: 0.5, h: 0.5, rot: 0, soft: 0.25, invert: false };
}

/** A node that changes nothing yet */
export function createGradeNode(label = "Node", x = 0, y = 0, kind: GradeNodeKind = "corrector"): GradeNode {
  return {
    id: newKivoId("n"),
    label,
    kind,
    enabled: true,
    x,
    y,
    inputs: [],
    lift: [0, 0, 0, 0],
    gamma: [0, 0, 0, 0],
    gain: [0, 0, 0, 0],
    offset: [0, 0, 0, 0],
    contrast: 1,
    pivot: 0.435,
    saturation: 1,
    hue: 0,
    temperature: 0,
    tint: 0,
    exposure: 0,
    highlights: 0,
    shadows: 0,
    vibrance: 0,
    midDetail: 0,
    curves: createGradeCurves(),
    qualifier: createGradeQualifier(),
    window: createGradeWindow(),
    blur: 0,
    sharpen: 0,
    keyGain: 1,
  };
}

export function createGrade(): ClipGrade {
  const primary = createGradeNode("Primary", 86, 90);
  return { nodes: [primary], output: primary.id };
}
