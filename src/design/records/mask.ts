import type { PictureRef } from "./picture.ts";
import type { Point } from "./vector.ts";

/** Hides with "erase", reveals with anything else. */
export type MaskMode = "erase" | "restore";

/** Points in percent of the layer box; `size` is the diameter in percent of the box width. */
export interface MaskStroke {
  readonly points: readonly Point[];
  readonly size: number;
  /** 0..1 */
  readonly opacity: number;
  /** 0..100 */
  readonly hardness: number;
  readonly mode: MaskMode;
}

export type MaskOp =
  | {
      readonly type: "gradient";
      readonly id?: string;
      readonly from: Point;
      readonly to: Point;
      readonly mode: MaskMode;
    }
  | {
      readonly type: "lasso";
      readonly id?: string;
      readonly points: readonly Point[];
      readonly feather: number;
      readonly mode: MaskMode;
    }
  | ({ readonly type: "stroke"; readonly id?: string } & MaskStroke)
  | {
      readonly type: "bitmap";
      readonly id?: string;
      readonly src: PictureRef;
      readonly mode: MaskMode;
      /** Where the picture's first and last corner lie; it fills the layer's box without them */
      readonly from?: Point;
      readonly to?: Point;
      /** Degrees by which it is turned about its middle, clockwise */
      readonly angle?: number;
    };

/** Ops are applied after strokes. A mask without `enabled` is active; writers always write the field. */
export interface LayerMask {
  readonly enabled?: boolean;
  readonly strokes: readonly MaskStroke[];
  readonly ops: readonly MaskOp[];
  readonly invert?: boolean;
}

/** A shape of a pixel selection, in artboard pixels from the artboard's corner. */
export type SelectionShape =
  | {
      readonly kind: "rect" | "ellipse";
      readonly op: "add" | "subtract";
      readonly x: number;
      readonly y: number;
      readonly w: number;
      readonly h: number;
    }
  | { readonly kind: "poly"; readonly op: "add" | "subtract"; readonly points: readonly Point[] };

export interface SelectedArea {
  readonly shapes: readonly SelectionShape[];
  readonly inverse?: boolean;
}

export interface PixelSelection extends SelectedArea {
  readonly boardID: string;
}
