import type { LicenceCode, PictureRef } from "./picture.ts";

export type BrushTipShape =
  "round" | "square" | "chalk" | "spatter" | "bristle" | "star" | "sparkle" | "heart" | "leaf" | "image";

export type BrushGrainKind = "none" | "paper" | "canvas" | "noise" | "pencil" | "image";

export interface BrushTip {
  readonly shape: BrushTipShape;
  readonly src?: PictureRef;
  readonly hardness: number;
  /** The dab's height in percent of its width */
  readonly roundness: number;
  readonly angle: number;
}

export interface BrushGrain {
  readonly kind: BrushGrainKind;
  readonly src?: PictureRef;
  readonly scale: number;
  readonly depth: number;
}

export interface BrushCredit {
  readonly commonsID: string;
  readonly title: string;
  readonly name?: string;
  readonly handle: string;
  readonly licence: LicenceCode;
}

/** Every number is a percentage unless its name says otherwise; `spacing` is percent of the current dab size. */
export interface BrushPreset {
  readonly version: 1;
  readonly id: string;
  readonly name: string;
  readonly tip: BrushTip;
  readonly spacing: number;
  readonly flow: number;
  readonly opacity: number;
  readonly sizeJitter: number;
  readonly angleJitter: number;
  readonly roundnessJitter: number;
  readonly scatter: number;
  /** Dabs per step, 1..8 */
  readonly count: number;
  readonly countJitter: number;
  readonly opacityJitter: number;
  readonly hueJitter: number;
  readonly brightnessJitter: number;
  readonly pressureSize: number;
  readonly pressureOpacity: number;
  readonly taperStart: number;
  readonly taperEnd: number;
  readonly followStroke: boolean;
  readonly grain: BrushGrain;
  readonly wetEdges: number;
  readonly smoothing: number;
  readonly blend?: "normal" | "multiply";
  readonly credit?: BrushCredit;
  readonly locked?: boolean;
}

/** Percent of the layer box; pressure 0..1, 0.5 when absent */
export interface BrushPoint {
  readonly x: number;
  readonly y: number;
  readonly pressure?: number;
}
