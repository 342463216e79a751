import { hasActiveAdjustments } from "../../design/adjustments.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import { contextScale } from "../canvas.ts";
import { applyAdjustments } from "../photo/adjustments.ts";
import { applyFilters } from "../photo/apply-filters.ts";
import { hasActiveFilters } from "../photo/filter-catalogue.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import { layerBox } from "./layer-box.ts";

/**
 * Changes what was drawn below an adjustment layer, in the same context. The picture that is graded is always the
 * layer's whole box, whatever part of it is on the canvas: vignettes, local masks and filters keep their place.
 */
export function applyAdjustLayer(context: CanvasRenderingContext2D, layer: Layer, board: Artboard): void {
  const adjusts = hasActiveAdjustments(layer.adjustments);
  const filters = hasActiveFilters(layer.filters);
  const opacity = Math.min(1, layer.opacity);
  if ((!adjusts && !filters) || !(opacity > 0)) return;
  const whole = deviceBounds(context, layerBox(layer, board));
  const part = visiblePart(context, whole);
  if (!part) return;
  const seen = context.getImageData(part.x, part.y, part.w, part.h);
  const left = part.x - whole.x;
  const top = part.y - whole.y;
  const partial = part.w < whole.w || part.h < whole.h;
  const picture = partial && whole.w * whole.h <= largest ? new ImageData(whole.w, whole.h) : null;
  if (picture) copyRows(seen, 0, 0, picture, left, top, part.w, part.h);
  const graded = picture ?? new ImageData(new Uint8ClampedArray(seen.data), part.w, part.h);
  const scale = contextScale(context);
  if (adjusts) applyAdjustments(graded, layer.adjustments!, scale);
  if (filters) applyFilters(graded, layer.filters!, scale);
  const result = picture ? new ImageData(part.w, part.h) : graded;
  if (picture) copyRows(picture, left, top, result, 0, 0, part.w, part.h);
  if (opacity < 1) {
    const [from, to] = [seen.data, result.data];
    for (let i = 0; i < to.length; i++) to[i] = from[i] + (to[i] - from[i]) * opacity;
  }
  context.putImageData(result, part.x, part.y);
}

/** Pixels; a box beyond that is graded by its visible part. */
const largest = 40_000_000;

function copyRows(
  from: ImageData,
  fromX: number,
  fromY: number,
  to: ImageData,
  toX: number,
  toY: number,
  w: number,
  h: number,
): void {
  for (let y = 0; y < h; y++) {
    const start = 4 * ((fromY + y) * from.width + fromX);
    to.data.set(from.data.subarray(start, start + 4 * w), 4 * ((toY + y) * to.width + toX));
  }
}
