import { hasActiveEffects, hasActiveMask } from "../../design/layer-effects.ts";
import { layerBlend } from "../../design/layer-look.ts";
import type { Artboard, Layer, LayerEffects } from "../../design/records/index.ts";
import { blendToComposite, context2D, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import { hasActiveFilters } from "../photo/filter-catalogue.ts";
import { canvasBounds, clearSheet, closeSheet, layDown, openSheet, type Sheet, sheetOver } from "../sheet.ts";
import { applyAdjustLayer } from "./adjust-layer.ts";
import { applyBlendIf, blendIfActive } from "./blending.ts";
import { drawLayerContent } from "./draw-content.ts";
import { type Drawing, reportProblem } from "./drawing.ts";
import { finishedLayer, finishedUnit, withEffects } from "./finished-layer.ts";
import type { FinishedPicture } from "./finished-picture.ts";
import { enterLayerBox, layerBox } from "./layer-box.ts";
import { applyLayerMask } from "./layer-mask.ts";
import { fadesThrough, groupNeedsIsolation, type LayerUnit, layerUnits, unitBounds } from "./layer-units.ts";
import { shownSquares } from "./live-canvas.ts";

type Context = CanvasRenderingContext2D;

/** Draws the units that touch the canvas in their order; one that fails is reported and leaves the others alone. */
export function drawUnits(context: Context, units: readonly LayerUnit[], drawing: Drawing): void {
  const seen = canvasBounds(context);
  for (const unit of units) {
    const { x, y, w, h } = unit.bounds;
    if (x >= seen.x + seen.w || y >= seen.y + seen.h || x + w <= seen.x || y + h <= seen.y) continue;
    context.save();
    try {
      drawUnit(context, unit, drawing);
    } catch (error) {
      drawing.progress.unfinished = true;
      reportProblem(drawing, unit.layer, "error", error instanceof Error ? error.message : String(error));
    }
    context.restore();
  }
}

function drawUnit(context: Context, unit: LayerUnit, drawing: Drawing): void {
  const { layer, board } = unit;
  if (unit.clips.length) layDownFinished(context, finishedSet(context, unit, drawing), layer, false);
  else if (layer.kind === "adjust") adjustBelow(context, layer, board, drawing);
  else if (layer.kind === "group") drawGroup(context, unit, drawing);
  else drawLayer(context, unit, drawing);
}

/** A first pass only gathers pictures to grade: it needs no adjusted ground. */
function adjustBelow(context: Context, layer: Layer, board: Artboard, drawing: Drawing): void {
  if (!drawing.collect) applyAdjustLayer(context, layer, board, !drawing.apart && !drawing.beyond);
}

/** Draws one layer of any kind but groups. As the base of a clipping set it brings no opacity and no blending. */
function drawLayer(context: Context, unit: LayerUnit, drawing: Drawing, asBase = false): void {
  const { layer, board, bounds } = unit;
  if (needsSheet(layer) || (!asBase && drawing.carried?.has(layer.id))) {
    layDownFinished(context, finishedLayer(context, unit, drawing), layer, asBase);
    return;
  }
  const plain = asBase || (layer.opacity >= 1 && layerBlend(layer) === "normal");
  const draw = (target: Context) => {
    const box = layerBox(layer, board);
    enterLayerBox(target, layer, box);
    drawLayerContent(target, layer, box.w, box.h, drawing);
  };
  // Changes that lie over a photo are faded and blended together with it.
  if (plain || !(paintsOverItself(layer) || shownSquares(layer, drawing))) {
    if (!asBase) {
      context.globalAlpha *= layer.opacity;
      context.globalCompositeOperation = blendToComposite(layerBlend(layer));
    }
    draw(context);
    return;
  }
  const sheet = openSheet(context, bounds);
  if (!sheet) return;
  draw(sheet.context);
  layDownLayer(context, sheet, layer, asBase);
  closeSheet(sheet);
}

/** Whether the layer is put together off-screen, and kept as a finished picture. */
export const needsSheet = (layer: Layer): boolean =>
  hasActiveEffects(layer) ||
  (layer.fillOpacity ?? 1) < 1 ||
  blendIfActive(layer.blendIf) ||
  // A picture brings its own mask and filters.
  (layer.kind !== "image" && (hasActiveFilters(layer.filters) || hasActiveMask(layer)));

/** Opacity belongs to the layer as a whole: its fill must not show through its border. */
function paintsOverItself(layer: Layer): boolean {
  if (layer.appearance?.some((item) => item.on !== false)) return true;
  switch (layer.kind) {
    case "shape":
      return !!layer.borderWidth && layer.shape !== "line" && layer.background !== "transparent";
    case "vector":
      return (
        !!layer.stroke &&
        layer.stroke !== "none" &&
        (!!layer.fillGradient || !!layer.fill) &&
        layer.fill !== "none"
      );
    case "text":
      // Joined letters of scripts lie on one another.
      return true;
    case "brush":
      return !layer.brush;
    default:
      return false;
  }
}

function layDownFinished(
  context: Context,
  finished: FinishedPicture | null,
  layer: Layer,
  asBase: boolean,
): void {
  if (!finished) return;
  layDownLayer(context, finished, layer, asBase);
  if (!finished.kept) releaseScratchCanvas(finished.canvas);
}

function layDownLayer(
  context: Context,
  finished: FinishedPicture | Sheet,
  layer: Layer,
  asBase: boolean,
): void {
  if (asBase) {
    layDown(context, finished);
    return;
  }
  const composite = blendToComposite(layerBlend(layer));
  if (!blendIfActive(layer.blendIf)) {
    layDown(context, finished, layer.opacity, composite);
    return;
  }
  const { canvas, x, y } = finished;
  const faded = takeScratchCanvas(canvas.width, canvas.height);
  const inner = context2D(faded);
  inner.drawImage(canvas, 0, 0);
  applyBlendIf(inner, layer.blendIf, context, x, y);
  layDown(context, { canvas: faded, x, y }, layer.opacity, composite);
  releaseScratchCanvas(faded);
}

/** A group's contents put together on their own, then masked, given effects and laid down as one. */
function drawGroup(context: Context, unit: LayerUnit, drawing: Drawing, asBase = false): void {
  const { layer, board, depth } = unit;
  const children = layerUnits(board, layer.id, drawing, depth + 1);
  const passes = asBase ? !hasActiveEffects(layer) && !hasActiveMask(layer) : !groupNeedsIsolation(layer);
  if (passes) {
    drawUnits(context, children, drawing);
    return;
  }
  if (!asBase && fadesThrough(layer)) {
    drawThrough(context, unit, children, drawing);
    return;
  }
  layDownFinished(context, finishedGroup(context, unit, children, drawing), layer, asBase);
}

const finishedGroup = (
  context: Context,
  unit: LayerUnit,
  children: readonly LayerUnit[],
  drawing: Drawing,
): FinishedPicture | null =>
  finishedUnit(context, unit, drawing, (region) => {
    const { layer, board, bounds } = unit;
    const sheet = sheetOver(context, region);
    drawUnits(sheet.context, children, { ...drawing, apart: true });
    if (hasActiveMask(layer)) applyLayerMask(sheet.context, layer, board, bounds, drawing);
    return withEffects(sheet.context, layer, layerBox(layer, board), drawing);
  });

/** The unit beside the canvas, to be laid down with its own opacity and blend mode; for none that reads the ground. */
export function finishUnit(context: Context, unit: LayerUnit, drawing: Drawing): FinishedPicture | null {
  const { layer, board, depth, clips } = unit;
  if (clips.length) return finishedSet(context, unit, drawing);
  if (layer.kind !== "group") return finishedLayer(context, unit, drawing);
  return finishedGroup(context, unit, layerUnits(board, layer.id, drawing, depth + 1), drawing);
}

/** The layers are laid on a copy of the ground, which then takes the ground's place as far as the group shows. */
function drawThrough(
  context: Context,
  { layer, board, bounds }: LayerUnit,
  children: readonly LayerUnit[],
  drawing: Drawing,
): void {
  const changed = openSheet(context, bounds);
  const shown = openSheet(context, bounds);
  if (!changed || !shown) return;
  layDown(changed.context, { canvas: context.canvas, x: -changed.x, y: -changed.y });
  drawUnits(changed.context, children, drawing);
  shown.context.globalAlpha = layer.opacity * (layer.fillOpacity ?? 1);
  shown.context.fillRect(bounds.x, bounds.y, bounds.w, bounds.h);
  shown.context.globalAlpha = 1;
  if (hasActiveMask(layer)) applyLayerMask(shown.context, layer, board, bounds, drawing);
  layDown(changed.context, { canvas: shown.canvas, x: 0, y: 0 }, 1, "destination-in");
  layDown(context, shown, 1, "destination-out");
  layDown(context, changed, 1, "lighter");
  closeSheet(changed);
  closeSheet(shown);
}

const finishedSet = (context: Context, unit: LayerUnit, drawing: Drawing): FinishedPicture | null =>
  finishedUnit(context, unit, drawing, (region) =>
    drawSet(sheetOver(context, region), unit, { ...drawing, apart: true }),
  );

/**
 * The layers of a clipping set show only inside the base's own paint. What the base's effects draw around and over
 * its edge belongs to the whole set: a frame with a border and a shadow keeps both around the picture in it. So does
 * its Fill, which fades what lies in the frame and leaves the border alone.
 */
function drawSet(set: Sheet, unit: LayerUnit, drawing: Drawing): HTMLCanvasElement {
  const { layer: base, board, clips } = unit;
  const hidden = unit.shapeOnly || !!base.maskOnly;
  const [surface, frame] = splitEffects(base);
  drawMember(set.context, { ...unit, layer: surface, clips: [] }, drawing);
  const shape = takeScratchCanvas(set.canvas.width, set.canvas.height);
  context2D(shape).drawImage(set.canvas, 0, 0);
  if (hidden) clearSheet(set);
  for (const clip of clips) drawClipped(set, clip, hidden ? null : shape, unit, drawing);
  if (hidden) layDown(set.context, { canvas: shape, x: 0, y: 0 }, frame.fillOpacity, "destination-in");
  releaseScratchCanvas(shape);
  return hidden ? set.canvas : withEffects(set.context, frame, layerBox(base, board), drawing);
}

/** Without a shape the whole set is cut at the end: one cut keeps its edge as soft as the base's. */
function drawClipped(
  set: Sheet,
  layer: Layer,
  shape: HTMLCanvasElement | null,
  { board, depth }: LayerUnit,
  drawing: Drawing,
): void {
  if (layer.kind === "adjust") {
    adjustBelow(set.context, layer, board, drawing);
    return;
  }
  const bounds = unitBounds(layer, board, drawing);
  const own = openSheet(set.context, bounds);
  if (!own) return;
  drawMember(own.context, { board, layer, clips: [], shapeOnly: false, depth, bounds }, drawing);
  if (blendIfActive(layer.blendIf)) applyBlendIf(own.context, layer.blendIf, set.context, own.x, own.y);
  const blend = blendToComposite(layerBlend(layer));
  const plain = blend === "source-over";
  // Lying atop the base needs no cut; blending does, or it would paint beside the shape.
  if (shape && !plain) layDown(own.context, { canvas: shape, x: -own.x, y: -own.y }, 1, "destination-in");
  layDown(set.context, own, layer.opacity, shape && plain ? "source-atop" : blend);
  closeSheet(own);
}

/** Without opacity and blending, which the set applies. */
function drawMember(context: Context, unit: LayerUnit, drawing: Drawing): void {
  context.save();
  if (unit.layer.kind === "group") drawGroup(context, unit, drawing, true);
  else drawLayer(context, unit, drawing, true);
  context.restore();
}

const parts = new WeakMap<Layer, readonly [surface: Layer, frame: Layer]>();

/**
 * The layer with the effects that colour its surface, and with those that draw its edge and what falls from it. Its
 * Fill goes with the latter, unless there are effects on the surface, which it has to leave alone.
 */
function splitEffects(layer: Layer): readonly [surface: Layer, frame: Layer] {
  if (!hasActiveEffects(layer) && (layer.fillOpacity ?? 1) >= 1) return [layer, layer];
  let split = parts.get(layer);
  if (!split) {
    const { colorOverlay, gradientOverlay, halftone, ...around } = layer.effects ?? {};
    const within = { colorOverlay, gradientOverlay, halftone } as LayerEffects;
    const { fillOpacity: _fillOpacity, ...solid } = layer;
    const isPainted = hasActiveEffects({ ...layer, effects: within });
    split = [
      { ...(isPainted ? layer : solid), effects: within },
      { ...(isPainted ? solid : layer), effects: around },
    ];
    parts.set(layer, split);
  }
  return split;
}
