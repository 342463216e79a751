/** What a text clip says and how; sizes in pixels of the project. */
export interface TextContent {
  readonly text: string;
  readonly font: string;
  readonly weight: number;
  readonly size: number;
  readonly color: string;
  readonly align: "left" | "center" | "right";
  /** Times the size */
  readonly lineHeight: number;
  /** Thousandths of the size */
  readonly tracking: number;
  readonly italic: boolean;
  readonly upper: boolean;
  readonly strokeColor: string;
  readonly strokeWidth: number;
  readonly shadowColor: string;
  readonly shadowBlur: number;
  readonly shadowX: number;
  readonly shadowY: number;
  /** Empty for no plate behind the text */
  readonly bgColor: string;
  readonly bgPad: number;
  readonly bgRadius: number;
  /** 0 for no wrapping */
  readonly boxWidth: number;
  readonly animIn: string;
  readonly animOut: string;
  /** Frames */
  readonly animInLen: number;
  readonly animOutLen: number;
  /** The other end of a gradient */
  readonly color2?: string;
}

export function defaultText(text = "Your title"): TextContent {
  return {
    text,
    font: "Inter",
    weight: 800,
    size: 120,
    color: "#ffffff",
    align: "center",
    lineHeight: 1.1,
    tracking: 0,
    italic: false,
    upper: false,
    strokeColor: "#000000",
    strokeWidth: 0,
    shadowColor: "rgba(0,0,0,.45)",
    shadowBlur: 0,
    shadowX: 0,
    shadowY: 0,
    bgColor: "",
    bgPad: 24,
    bgRadius: 14,
    boxWidth: 0,
    animIn: "none",
    animOut: "none",
    animInLen: 18,
    animOutLen: 12,
  };
}

export type ShapeKind =
  "rect" | "ellipse" | "line" | "arrow" | "star" | "polygon" | "ring" | "burst" | "scribble" | "underline";

/** Sizes in pixels of the project; an empty colour paints nothing. */
export interface ShapeContent {
  readonly shape: ShapeKind;
  readonly w: number;
  readonly h: number;
  readonly fill: string;
  readonly stroke: string;
  readonly strokeWidth: number;
  readonly radius: number;
  /** Points of a star or polygon, half the rays of a burst */
  readonly sides: number;
  /** Frames in which the outline draws itself, and goes again */
  readonly drawIn: number;
  readonly drawOut: number;
  /** The part of the outline that is drawn, 0..1 */
  readonly trimStart: number;
  readonly trimEnd: number;
  readonly dash: number;
  readonly cap: "round" | "butt";
  readonly fill2?: string;
}

const strokeShapes: readonly ShapeKind[] = ["line", "arrow", "scribble", "underline", "ring", "burst"];

export function defaultShape(shape: ShapeKind = "rect"): ShapeContent {
  const drawn = strokeShapes.includes(shape);
  return {
    shape,
    w: 600,
    h: 360,
    fill: drawn ? "" : "#b9a2ff",
    stroke: drawn ? "#ff9ec7" : "",
    strokeWidth: 14,
    radius: 24,
    sides: 5,
    drawIn: 0,
    drawOut: 0,
    trimStart: 0,
    trimEnd: 1,
    dash: 0,
    cap: "round",
  };
}

/** A colour or gradient over the whole frame */
export interface SolidContent {
  readonly color: string;
  readonly color2: string;
  readonly gradient: "none" | "linear" | "radial";
  /** Degrees */
  readonly angle: number;
}

export function defaultSolid(color = "#1a1426"): SolidContent {
  return { color, color2: "#3b2a5c", gradient: "none", angle: 90 };
}

export type Title3DFont = "display" | "serif" | "rounded" | "impact";
export type Title3DMaterial = "gold" | "chrome" | "rose" | "plastic" | "neon" | "glass";

export const title3DFonts: readonly { readonly id: Title3DFont; readonly label: string }[] = [
  { id: "display", label: "Grotesk" },
  { id: "serif", label: "Serif" },
  { id: "rounded", label: "Rounded" },
  { id: "impact", label: "Condensed" },
];

export const title3DMaterials: readonly { readonly id: Title3DMaterial; readonly label: string }[] = [
  { id: "gold", label: "Gold" },
  { id: "chrome", label: "Chrome" },
  { id: "rose", label: "Rose gold" },
  { id: "plastic", label: "Gloss" },
  { id: "neon", label: "Neon" },
  { id: "glass", label: "Glass" },
];

export interface Title3DSpec {
  readonly text: string;
  readonly font: Title3DFont;
  readonly depth: number;
  readonly bevel: number;
  readonly material: Title3DMaterial;
  readonly color: string;
  /** Degrees a second */
  readonly spin: number;
  /** Degrees */
  readonly tilt: number;
  /** 0..1, where the light comes from */
  readonly light: number;
}

export function createTitle3D(text = "KIVO"): Title3DSpec {
  return {
    text,
    font: "display",
    depth: 0.35,
    bevel: 0.04,
    material: "gold",
    color: "#f0b542",
    spin: 0,
    tilt: 8,
    light: 0.6,
  };
}
