import { hasActiveAdjustments } from "../../design/adjustments.ts";
import type { Adjustments, Filter, PixelPicture } from "../../design/records/index.ts";
import { adjustmentReach, applyAdjustments } from "./adjustments.ts";
import { applyFilters, filterReach } from "./apply-filters.ts";
import { hasActiveFilters } from "./filter-catalogue.ts";
import { type Frame, framedFor } from "./grade-plan.ts";
import { expandLook } from "./looks.ts";

/** All that is done to a picture's pixels, first the adjustments, then the filters. */
export interface GradeRecipe {
  readonly adjustments?: Adjustments;
  readonly filters?: readonly Filter[];
  /** Picture pixels per artboard pixel */
  readonly scale: number;
}

/** Only what changes something, so that workers are not sent for nothing. */
export function gradeRecipe(
  { adjustments, filters }: { adjustments?: Adjustments; filters?: readonly Filter[] },
  scale: number,
): GradeRecipe {
  return {
    ...(adjustments && hasActiveAdjustments(adjustments) && { adjustments }),
    ...(filters && hasActiveFilters(filters) && { filters }),
    scale,
  };
}

/** The one way from ungraded to graded pixels, on the page and in its workers alike. */
export function applyRecipe(
  picture: PixelPicture,
  { adjustments, filters, scale }: GradeRecipe,
  frame: Frame = { top: 0, height: picture.height },
): void {
  const later = filtersReach(filters, picture.width, frame.height, scale);
  if (adjustments) applyAdjustments(picture, adjustments, scale, framedFor(frame, later));
  if (filters?.length) applyFilters(picture, filters, scale, frame);
}

/**
 * How many rows above and below a band change what the band becomes, or columns beside a part; infinite when all of
 * them do.
 */
export function recipeReach(
  { adjustments, filters, scale }: GradeRecipe,
  width: number,
  height: number,
  along: "rows" | "columns" = "rows",
): number {
  const adjusted = adjustments ? adjustmentReach(adjustments, width, height, scale) : 0;
  return adjusted + filtersReach(filters, width, height, scale, along);
}

const filtersReach = (
  filters: readonly Filter[] = [],
  width: number,
  height: number,
  scale: number,
  along: "rows" | "columns" = "rows",
): number => filters.reduce((sum, filter) => sum + filterReach(filter, width, height, scale, along), 0);

/** Whether some setting is meant in artboard pixels, so that the same pixels come out otherwise at another scale. */
export function followsScale({ adjustments, filters = [] }: GradeRecipe): boolean {
  const { denoise, sharpen, grain, blur } = expandLook(adjustments ?? {});
  const inLocals = adjustments?.locals?.some(({ adj }) => adj?.sharpen);
  return Boolean(
    denoise || sharpen || grain || blur || inLocals || filters.some(({ kind }) => kind !== "lut"),
  );
}
