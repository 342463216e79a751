import type { Frame } from "./grade-plan.ts";
import type { GradeRecipe } from "./grade-recipe.ts";

/** A band of a picture on its way to a worker, its pixels moved and not copied. */
export interface GradeJob {
  readonly id: number;
  /** May be longer than the pixels */
  readonly data: ArrayBuffer;
  /** The whole picture, when the worker has to read the band's pixels from it */
  readonly picture?: VideoFrame | undefined;
  readonly width: number;
  readonly height: number;
  readonly recipe: GradeRecipe;
  readonly frame: Frame;
}

export type GradeAnswer =
  { readonly id: number; readonly data: ArrayBuffer } | { readonly id: number; readonly error: string };
