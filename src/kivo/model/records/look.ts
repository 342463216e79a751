import { newKivoId } from "./ids.ts";

export const clipAnimations = [
  { id: "none", label: "None" },
  { id: "fade", label: "Fade" },
  { id: "slideLeft", label: "Slide from left" },
  { id: "slideRight", label: "Slide from right" },
  { id: "slideUp", label: "Slide up" },
  { id: "slideDown", label: "Slide down" },
  { id: "zoomIn", label: "Zoom in" },
  { id: "zoomOut", label: "Zoom out" },
  { id: "pop", label: "Pop" },
  { id: "spin", label: "Spin" },
  { id: "blur", label: "Blur" },
  { id: "drop", label: "Drop" },
] as const;

export type ClipAnimationId = (typeof clipAnimations)[number]["id"];

/** A ready-made move at the clip's start and end */
export interface ClipAnimation {
  readonly in: ClipAnimationId;
  readonly out: ClipAnimationId;
  /** Frames */
  readonly inLen: number;
  readonly outLen: number;
}

/** From the clip that ends where this one starts. Half of `length` lies on each side of the cut. */
export interface TransitionSpec {
  readonly type: string;
  /** Frames, even and at least 2 */
  readonly length: number;
  readonly params?: { readonly [key: string]: number };
}

export interface EffectInstance {
  readonly id: string;
  /** An id of `EFFECTS` */
  readonly type: string;
  readonly enabled: boolean;
  readonly params: { readonly [key: string]: number };
}

export type MaskType = "rect" | "ellipse" | "bezier";
export type MaskMode = "add" | "subtract" | "intersect";

/** Places and sizes are fractions of the layer, from its top-left corner. */
export interface ClipMask {
  readonly id: string;
  readonly type: MaskType;
  /** Middle */
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /** Degrees */
  readonly rot: number;
  readonly radius: number;
  /** Of a pen path */
  readonly points: readonly (readonly [number, number])[];
  /** Pixels */
  readonly feather: number;
  /** Pixels, negative to shrink */
  readonly expand: number;
  readonly opacity: number;
  /** Keeps the outside */
  readonly invert: boolean;
  readonly mode: MaskMode;
}

export function createMask(type: MaskType): ClipMask {
  return {
    id: newKivoId("m"),
    type,
    x: 0.5,
    y: 0.5,
    w: 0.5,
    h: 0.5,
    rot: 0,
    radius: 0,
    points: [],
    feather: 20,
    expand: 0,
    opacity: 1,
    invert: false,
    mode: "add",
  };
}

/** Red, green and blue, 0..1 */
export type UnitColour = readonly [number, number, number];

/** Makes one colour, or what is dark, transparent. All numbers are 0..1 but `edgeSoft`, up to 3. */
export interface ClipKey {
  readonly enabled: boolean;
  readonly mode: "chroma" | "luma";
  readonly color: UnitColour;
  readonly tolerance: number;
  readonly softness: number;
  readonly spill: number;
  readonly choke: number;
  readonly edgeSoft: number;
  readonly lumaLo: number;
  readonly lumaHi: number;
  /** Shows the matte in place of the picture */
  readonly viewMatte: boolean;
  readonly lightWrap: number;
}

export function createKey(): ClipKey {
  return {
    enabled: true,
    mode: "chroma",
    color: [0.1, 0.75, 0.2],
    tolerance: 0.32,
    softness: 0.14,
    spill: 0.6,
    choke: 0,
    edgeSoft: 0.5,
    lumaLo: 0,
    lumaHi: 0.15,
    viewMatte: false,
    lightWrap: 0,
  };
}
