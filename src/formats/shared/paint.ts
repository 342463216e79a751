import type { GradientStop } from "../../design/records/index.ts";
import type { Matrix } from "./affine.ts";

interface GradientPaint {
  readonly stops: readonly GradientStop[];
  readonly alpha: number;
}

/** What a shape is filled or stroked with. */
export type Paint =
  | { readonly kind: "color"; readonly color: string; readonly alpha: number }
  | (GradientPaint & {
      readonly kind: "linear";
      readonly x1: number;
      readonly y1: number;
      readonly x2: number;
      readonly y2: number;
    })
  | (GradientPaint & {
      readonly kind: "radial";
      readonly cx: number;
      readonly cy: number;
      readonly r: number;
      /** Where the rings begin */
      readonly fx: number;
      readonly fy: number;
      /** From the space of its circles to the page */
      readonly matrix: Matrix;
    });
