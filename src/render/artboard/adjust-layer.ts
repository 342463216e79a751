import { clamp } from "../../base/maths.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";
import { contextScale } from "../canvas.ts";
import { applyRecipe, type GradeRecipe, gradeRecipe, recipeReach } from "../photo/grade-recipe.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import { layerBox } from "./layer-box.ts";

/** Pixels; a strip beyond that is graded by its visible part alone. */
const largestStrip = 60_000_000;

/** Changes what was drawn below an adjustment layer, in the same context. */
export function applyAdjustLayer(context: CanvasRenderingContext2D, layer: Layer, board: Artboard): void {
  developInPlace(context, layer, layerBox(layer, board), clamp(layer.opacity, 0, 1));
}

/**
 * Gives the layer's adjustments and filters to what the context shows within a box. They are measured on the whole
 * box, whatever part of it is on the canvas: vignettes, local masks and filters keep their place at every zoom.
 */
export function developInPlace(
  context: CanvasRenderingContext2D,
  layer: Layer,
  box: Rect,
  opacity = 1,
): void {
  const recipe = gradeRecipe(layer, contextScale(context));
  if (!changes(recipe) || !opacity) return;
  const whole = deviceBounds(context, box);
  const part = visiblePart(context, whole);
  if (!part) return;
  const seen = context.getImageData(part.x, part.y, part.w, part.h);
  const framed = whole.w * part.h <= largestStrip;
  const left = framed ? part.x - whole.x : 0;
  const strip = new ImageData(framed ? whole.w : part.w, part.h);
  copyColumns(seen, 0, strip, left, part.w);
  applyRecipe(strip, recipe, framed ? { top: part.y - whole.y, height: whole.h } : undefined);
  const result = strip.width === part.w ? strip : new ImageData(part.w, part.h);
  if (result !== strip) copyColumns(strip, left, result, 0, part.w);
  if (opacity < 1) {
    const [from, to] = [seen.data, result.data];
    for (let i = 0; i < to.length; i++) to[i] = from[i] + (to[i] - from[i]) * opacity;
  }
  context.putImageData(result, part.x, part.y);
}

const changes = ({ adjustments, filters }: GradeRecipe): boolean => !!(adjustments || filters);

/** How far around a pixel, in device pixels, others change what the layer makes of it. */
export function adjustReach(layer: Layer, board: Artboard, scale: number) {
  const recipe = gradeRecipe(layer, scale);
  const box = layerBox(layer, board);
  const reach = (along: "rows" | "columns"): number =>
    changes(recipe) ? Math.ceil(recipeReach(recipe, box.w * scale, box.h * scale, along)) : 0;
  return { rows: reach("rows"), columns: reach("columns") };
}

function copyColumns(from: ImageData, fromX: number, to: ImageData, toX: number, width: number): void {
  for (let y = 0; y < to.height; y++) {
    const start = 4 * (y * from.width + fromX);
    to.data.set(from.data.subarray(start, start + 4 * width), 4 * (y * to.width + toX));
  }
}
