import { clamp } from "../../base/maths.ts";
import { commonBounds } from "../../design/geometry.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";
import { contextScale } from "../canvas.ts";
import { applyRecipe, type GradeRecipe, gradeRecipe, recipeReach } from "../photo/grade-recipe.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import { largestSide } from "./finished-picture.ts";
import { layerBox } from "./layer-box.ts";

/** Pixels; a strip beyond that is graded by its visible part alone. */
const largestStrip = 60_000_000;

/**
 * Changes what was drawn below an adjustment layer, in the same context. `onPage`: that is the page itself, which ends
 * at its edges, however large the canvas is.
 */
export function applyAdjustLayer(
  context: CanvasRenderingContext2D,
  layer: Layer,
  board: Artboard,
  onPage: boolean,
): void {
  const page = onPage ? { x: 0, y: 0, w: board.width, h: board.height } : undefined;
  developInPlace(context, layer, layerBox(layer, board), { opacity: clamp(layer.opacity, 0, 1), page });
}

/**
 * Gives the layer's adjustments and filters to what the context shows within a box. They are measured on the whole
 * box, whatever part of it is on the canvas: vignettes, local masks and filters keep their place at every zoom.
 */
export function developInPlace(
  context: CanvasRenderingContext2D,
  layer: Layer,
  box: Rect,
  { opacity = 1, page }: { readonly opacity?: number; readonly page?: Rect | undefined } = {},
): void {
  const recipe = gradeRecipe(layer, contextScale(context));
  if (!changes(recipe) || !opacity) return;
  const whole = deviceBounds(context, box);
  const seen = visiblePart(context, whole);
  const part = seen && page ? commonBounds(seen, deviceBounds(context, page)) : seen;
  if (!part) return;
  const before = context.getImageData(part.x, part.y, part.w, part.h);
  const framed = whole.w * part.h <= largestStrip;
  const left = framed ? part.x - whole.x : 0;
  const strip = new ImageData(framed ? whole.w : part.w, part.h);
  copyColumns(before, 0, strip, left, part.w);
  repeatEdges(strip, left, left + part.w);
  applyRecipe(strip, recipe, framed ? { top: part.y - whole.y, height: whole.h } : undefined);
  const result = strip.width === part.w ? strip : new ImageData(part.w, part.h);
  if (result !== strip) copyColumns(strip, left, result, 0, part.w);
  if (opacity < 1) {
    const [from, to] = [before.data, result.data];
    for (let i = 0; i < to.length; i++) to[i] = from[i] + (to[i] - from[i]) * opacity;
  }
  context.putImageData(result, part.x, part.y);
}

const changes = ({ adjustments, filters }: GradeRecipe): boolean => !!(adjustments || filters);

/** How far around a pixel, in device pixels, others change what the layer makes of it. */
export function adjustReach(layer: Layer, box: Pick<Rect, "w" | "h">, scale: number) {
  const recipe = gradeRecipe(layer, scale);
  const reach = (along: "rows" | "columns"): number =>
    changes(recipe) ? Math.ceil(recipeReach(recipe, box.w * scale, box.h * scale, along)) : 0;
  return { rows: reach("rows"), columns: reach("columns") };
}

/** The same in artboard pixels, and in any direction */
export function adjustMargin(layer: Layer, box: Pick<Rect, "w" | "h">, scale: number): number {
  const { rows, columns } = adjustReach(layer, box, scale);
  return Math.max(rows, columns) / scale;
}

/**
 * How far around a part of the page, in artboard pixels, things change what its adjustments make of that part; infinite
 * when no part can be drawn alone, as with a mirror.
 */
export function surroundingsReach(board: Artboard, scale: number): number {
  let sum = 0;
  for (const layer of board.layers) {
    if (layer.hidden || (layer.kind !== "adjust" && !layer.filters?.length)) continue;
    const box = layerBox(layer, board);
    const isDivided = layer.kind === "image" ? layer.paint : Math.max(box.w, box.h) * scale > largestSide;
    if (layer.kind !== "adjust" && !isDivided) continue;
    sum += adjustMargin(layer, box, scale);
  }
  return sum;
}

function copyColumns(from: ImageData, fromX: number, to: ImageData, toX: number, width: number): void {
  for (let y = 0; y < to.height; y++) {
    const start = 4 * (y * from.width + fromX);
    to.data.set(from.data.subarray(start, start + 4 * width), 4 * (y * to.width + toX));
  }
}

/** What lies beyond the canvas or the page goes on as it ends there: nothing would shine in through a blur. */
function repeatEdges({ data, width, height }: ImageData, from: number, to: number): void {
  const pixels = new Uint32Array(data.buffer);
  for (let start = 0; start < width * height; start += width) {
    pixels.fill(pixels[start + from], start, start + from);
    pixels.fill(pixels[start + to - 1], start + to, start + width);
  }
}
