import type { Quad } from "../../../design/homography.ts";
import type { Context } from "./painting.ts";

/** Where artwork goes */
export interface MockupSlot {
  readonly name: string;
  /** Scene pixels */
  readonly quad: Quad;
  readonly blend?: "multiply";
  /** Seen straight on, with paper or a screen around the artwork: nothing hides that it was stretched. */
  readonly straight?: boolean;
  /** Dark glass, lit behind dark logos */
  readonly screen?: boolean;
}

/** Paints over the whole scene, in its pixels; `colour` is the backdrop's. */
export type ScenePainter = (context: Context, colour: string) => void;

export interface SmartMockupScene {
  readonly id: string;
  readonly name: string;
  readonly note: string;
  /** Pixels */
  readonly width: number;
  readonly height: number;
  /** Lowest first */
  readonly slots: readonly MockupSlot[];
  /** The backs of books, below the slots: they follow the artwork's spine or left edge. */
  readonly spines?: readonly Quad[];
  readonly back: ScenePainter;
  /** Light, shadow and what lies before the artwork, the same on any backdrop */
  readonly over?: (context: Context) => void;
}
