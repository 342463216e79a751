export type EaseName =
  "linear" | "hold" | "in" | "out" | "inout" | "smooth" | "back" | "bounce" | "elastic" | "bezier";

/** Two handles of a curve from (0, 0) to (1, 1): x1, y1, x2, y2. The y may leave 0..1 to overshoot. */
export type BezierHandles = readonly [number, number, number, number];

/** A value at a frame; its easing shapes the stretch from here to the next keyframe. */
export interface KivoKeyframe {
  /** Whole frames from the clip's start; may lie outside the clip after a trim, and still shapes the curve then */
  readonly f: number;
  readonly v: number;
  readonly ease: EaseName;
  /** Only with `ease` "bezier" */
  readonly bz?: BezierHandles;
}

/**
 * Keyframes by property path, each list sorted by frame and never empty. A path is a field of the transform, "volume",
 * "fx.EFFECT.PARAMETER" or "mask.MASK.FIELD".
 */
export type KeyframeMap = { readonly [path: string]: readonly KivoKeyframe[] };

export const effectPath = (effectId: string, parameter: string): string => `fx.${effectId}.${parameter}`;

export const maskPath = (maskId: string, field: string): string => `mask.${maskId}.${field}`;
