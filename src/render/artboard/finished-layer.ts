import { hasActiveEffects, hasActiveMask } from "../../design/layer-effects.ts";
import type { Artboard, Layer, LayerRect, Rect } from "../../design/records/index.ts";
import { context2D, contextScale, createCanvas } from "../canvas.ts";
import { effectsMargin } from "../effects/effects-margin.ts";
import { applyLayerEffects } from "../effects/layer-effects.ts";
import { applyFilters } from "../photo/apply-filters.ts";
import { hasActiveFilters } from "../photo/filter-catalogue.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import { contentKey } from "./content-key.ts";
import { drawLayerContent } from "./draw-content.ts";
import { type Drawing, drawnWhole, showsPreview } from "./drawing.ts";
import { enterLayerBox, layerBox } from "./layer-box.ts";
import { applyLayerMask } from "./layer-mask.ts";
import { surroundingsKey } from "./surroundings.ts";

/** A layer with mask, filters and effects, and where its corner comes to lie on the canvas. */
export interface FinishedLayer {
  readonly canvas: HTMLCanvasElement;
  readonly x: number;
  readonly y: number;
}

/** Where the layer's corner was within its device pixel when the picture was made. */
interface Made {
  readonly phase: string;
  readonly dx: number;
  readonly dy: number;
}

const made = new WeakMap<HTMLCanvasElement, Made>();
const largestSide = 8192;

/**
 * Puts a layer together off-screen, on whole pixels of the context's canvas. The result is kept by what the layer
 * looks like, without its place, order and opacity, so that moving it draws a finished picture.
 */
export function finishedLayer(
  context: CanvasRenderingContext2D,
  layer: Layer,
  board: Artboard,
  bounds: Rect,
  drawing: Drawing,
): FinishedLayer | null {
  const whole = deviceBounds(context, bounds);
  const scale = contextScale(context);
  const seen = visiblePart(context, whole, effectsMargin(layer.effects) * scale);
  if (!seen) return null;
  const { width, height } = context.canvas;
  const filtered = layer.kind !== "image" && hasActiveFilters(layer.filters);
  const tooLarge = whole.w * whole.h > Math.max(4_000_000, 2 * width * height);
  // Filters are measured on the whole layer; everything else can be drawn as far as it is seen.
  const fits = Math.max(whole.w, whole.h) <= largestSide && (filtered || !tooLarge);
  const region = fits ? whole : seen;

  const box = layerBox(layer, board);
  const { a, b, c, d, e, f } = context.getTransform();
  const left = a * box.x + c * box.y + e;
  const top = b * box.x + d * box.y + f;
  const corner = { x: Math.floor(left + 1e-6), y: Math.floor(top + 1e-6) };
  const phase = `${(left - corner.x).toFixed(2)},${(top - corner.y).toFixed(2)}`;
  // Files are drawn once; only the screen asks for the same layer again and again.
  const kept = drawing.asyncGrade && region === whole;
  const key = kept ? finishedKey(layer, board, box, drawing, [a, b, c, d]) : null;
  const known = key && (drawing.images.peek(key) as HTMLCanvasElement | null);
  const about = known && made.get(known);
  if (about && (about.phase === phase || drawing.moving)) {
    return { canvas: known, x: corner.x + about.dx, y: corner.y + about.dy };
  }

  let canvas: HTMLCanvasElement | null = null;
  const final = drawnWhole(drawing, () => {
    canvas = drawFinished(context, layer, board, box, region, drawing);
  });
  if (key && final) {
    made.set(canvas!, { phase, dx: region.x - corner.x, dy: region.y - corner.y });
    drawing.images.replace(key, canvas!);
  }
  return { canvas: canvas!, x: region.x, y: region.y };
}

function drawFinished(
  context: CanvasRenderingContext2D,
  layer: Layer,
  board: Artboard,
  box: LayerRect,
  region: Rect,
  drawing: Drawing,
): HTMLCanvasElement {
  const canvas = createCanvas(region.w, region.h);
  const inner = context2D(canvas);
  const { a, b, c, d, e, f } = context.getTransform();
  inner.setTransform(a, b, c, d, e - region.x, f - region.y);
  inner.imageSmoothingQuality = "high";
  inner.save();
  enterLayerBox(inner, layer, box);
  drawLayerContent(inner, layer, box.w, box.h, drawing);
  inner.restore();
  const scale = contextScale(context);
  if (layer.kind !== "image") {
    if (hasActiveMask(layer)) applyLayerMask(inner, layer, board, drawing);
    if (hasActiveFilters(layer.filters)) {
      const picture = inner.getImageData(0, 0, canvas.width, canvas.height);
      applyFilters(picture, layer.filters!, scale);
      inner.putImageData(picture, 0, 0);
    }
  }
  // A first pass only gathers pictures to grade.
  if (drawing.collect || (!hasActiveEffects(layer) && (layer.fillOpacity ?? 1) >= 1)) return canvas;
  return applyLayerEffects(canvas, layer, scale, deviceBox(inner, box), showsPreview(drawing));
}

/** The layer's box in pixels of the context's canvas. */
export function deviceBox(context: CanvasRenderingContext2D, box: LayerRect) {
  const { a, b, c, d, e, f } = context.getTransform();
  const scale = Math.hypot(a, b);
  return {
    cx: a * box.cx + c * box.cy + e,
    cy: b * box.cx + d * box.cy + f,
    w: box.w * scale,
    h: box.h * scale,
    rotation: box.rotation,
  };
}

function finishedKey(
  layer: Layer,
  board: Artboard,
  box: LayerRect,
  drawing: Drawing,
  transform: readonly number[],
): string {
  return [
    "layer",
    board.id,
    layer.id,
    contentKey(layer),
    `${box.w.toFixed(3)}x${box.h.toFixed(3)}`,
    transform.map((value) => value.toFixed(5)).join(),
    surroundingsKey(layer, drawing),
  ].join("|");
}
