/*
 * Describes how a layer is painted beyond its plain fill and outline: effects, extra fills and
 * strokes, and blending with what is below. There is no behaviour here, only read-only records
 * that a `Layer` carries in `effects`, `appearance`, `blendMode` and `blendIf`. Colours sit either
 * in a `color` string or in the stops of a `Gradient`, and the recolouring code finds them by
 * these field names, so renaming one means changing that code too.
 */
import type { Gradient, Point } from "./vector.ts";

/**
 * These are the blend mode names of CSS, spelled the same way. A canvas context knows them as
 * well, except "normal", which it calls "source-over".
 */
export type BlendMode =
  | "normal"
  | "darken"
  | "multiply"
  | "color-burn"
  | "lighten"
  | "screen"
  | "color-dodge"
  | "overlay"
  | "soft-light"
  | "hard-light"
  | "difference"
  | "exclusion"
  | "hue"
  | "saturation"
  | "color"
  | "luminosity";

/** Distances, blurs and sizes of all effects are artboard pixels, angles degrees, opacities 0..1. */
export interface ShadowEffect {
  readonly enabled: boolean;
  readonly color: string;
  readonly opacity: number;
  readonly angle: number;
  readonly distance: number;
  readonly blur: number;
  readonly spread: number;
  /**
   * Optional here, while the overlays and the halftone must name a mode; a reader has to handle
   * its absence.
   */
  readonly blend?: BlendMode;
}

export interface GlowEffect {
  readonly enabled: boolean;
  readonly color: string;
  readonly opacity: number;
  readonly size: number;
  readonly spread: number;
  readonly blend?: BlendMode;
}

export interface StrokeEffect {
  readonly enabled: boolean;
  readonly color: string;
  readonly size: number;
  readonly position: "outside" | "center" | "inside";
  readonly opacity: number;
  readonly blend?: BlendMode;
}

export interface ColorOverlayEffect {
  readonly enabled: boolean;
  readonly color: string;
  readonly opacity: number;
  readonly blend: BlendMode;
}

/**
 * Has no colour of its own: recolouring goes through the gradient's stops and builds a new overlay
 * only if one of them changed.
 */
export interface GradientOverlayEffect {
  readonly enabled: boolean;
  readonly gradient: Gradient;
  readonly opacity: number;
  readonly blend: BlendMode;
}

/**
 * One set of profiles serves both `contour` and `gloss` of a bevel, so a new name has to work for
 * either.
 */
export type BevelContour = "linear" | "rounded" | "cove" | "cone" | "ring" | "steps";

export interface BevelPaint {
  readonly color: string;
  readonly opacity: number;
  readonly blend: BlendMode;
}

export interface BevelTexture {
  readonly kind: "none" | "paper" | "linen" | "leather" | "canvas" | "noise";
  /** percent */
  readonly scale: number;
  /** percent; negative values sink the relief */
  readonly depth: number;
  readonly invert?: boolean;
}

export interface BevelEffect {
  readonly enabled: boolean;
  readonly style: "inner" | "outer" | "emboss" | "pillow" | "stroke";
  readonly technique: "smooth" | "chiselHard" | "chiselSoft";
  /** percent */
  readonly depth: number;
  readonly direction: "up" | "down";
  readonly size: number;
  readonly soften: number;
  /** Where the light comes from: counter-clockwise from the right, upwards positive. */
  readonly angle: number;
  readonly altitude: number;
  readonly contour: BevelContour;
  readonly gloss: BevelContour;
  readonly highlight: BevelPaint;
  readonly shadow: BevelPaint;
  readonly texture?: BevelTexture;
}

/** `from` and `to` are fractions 0..1 of the layer box; `start`, `end` and `soft` are percent. */
export interface HalftoneShading {
  readonly enabled: boolean;
  readonly mode: "linear" | "radial" | "edges" | "tone" | "flat";
  readonly shape: "dot" | "line" | "square" | "diamond" | "cross";
  readonly size: number;
  readonly angle: number;
  readonly start: number;
  readonly end: number;
  /**
   * A fraction, so the middle of the box is 0.5 on each axis. A layer's `quad` uses the same
   * `Point` type in percent, where the middle is 50.
   */
  readonly from: Point;
  readonly to: Point;
  readonly reach?: number;
  readonly soft?: number;
  readonly color: string;
  readonly opacity: number;
  readonly blend: BlendMode;
  /**
   * Null and absent are alike to the recolouring code, which skips both and leaves the field as it
   * was.
   */
  readonly paper?: string | null;
}

/**
 * An effect is recoloured only if `mapEffects` names its key, so a new effect that holds a colour
 * needs an entry there as well.
 */
export interface LayerEffects {
  readonly dropShadow?: ShadowEffect;
  readonly innerShadow?: ShadowEffect;
  readonly outerGlow?: GlowEffect;
  readonly innerGlow?: GlowEffect;
  /**
   * A record, unlike the layer's own `stroke`, which is a plain colour string; a layer can have
   * both.
   */
  readonly stroke?: StrokeEffect;
  readonly colorOverlay?: ColorOverlayEffect;
  readonly gradientOverlay?: GradientOverlayEffect;
  readonly bevel?: BevelEffect;
  readonly halftone?: HalftoneShading;
}

/** One more fill or stroke of a layer, below or above its own paint. */
export interface AppearanceItem {
  readonly id?: string;
  /**
   * Optional, unlike the `enabled` of the effects, so absence must be told apart from false.
   * Recolouring does not look at it.
   */
  readonly on?: boolean;
  readonly position: "below" | "above";
  readonly kind: "fill" | "stroke";
  readonly color?: string;
  /**
   * May stand beside `color`; recolouring then changes both, and a null stays null.
   */
  readonly gradient?: Gradient | null;
  readonly opacity?: number;
  readonly blend?: BlendMode;
  /** artboard pixels */
  readonly offset?: Point;
  readonly width?: number;
  readonly align?: "inside" | "center" | "outside";
  readonly dash?: readonly number[];
}

/**
 * The type fixes only the length. Rising order and the range 0..255 are up to whoever builds the
 * value: in [0, 64, 192, 255] the shadow pair is 0 and 64, the highlight pair 192 and 255.
 */
export type FourStops = readonly [number, number, number, number];

/** Four rising values 0..255 each: shadow pair, highlight pair. */
export interface BlendIf {
  readonly channel: "gray" | "red" | "green" | "blue";
  readonly self: FourStops;
  readonly under: FourStops;
}
