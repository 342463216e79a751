/*
 * Makes a single layer, or a group or clipping set, into one picture that can be laid on the
 * artboard. The entry points describe the subject to `finishedPicture`, which may answer with a
 * kept canvas or call back with the region to draw. For a single layer that callback paints
 * content, mask and filters, and ends with the effects. The steps share `drawing.progress`: what
 * is put off or handed to a worker marks the drawing unfinished there, so that the incomplete
 * canvas isn't kept.
 */
import { hasActiveEffects, hasActiveMask } from "../../design/layer-effects.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import type { Layer, LayerRect, Rect } from "../../design/records/index.ts";
import { context2D, contextScale, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import { effectsAside } from "../effects/effects-aside.ts";
import { effectsReach } from "../effects/effects-margin.ts";
import { applyLayerEffects } from "../effects/layer-effects.ts";
import { objectStamp } from "../object-stamp.ts";
import { hasActiveFilters } from "../photo/filter-catalogue.ts";
import { adjustMargin, developInPlace } from "./adjust-layer.ts";
import { contentKey } from "./content-key.ts";
import { drawLayerContent } from "./draw-content.ts";
import { type Drawing, leavesEffects, showsPreview } from "./drawing.ts";
import { type FinishedPicture, finishedPicture } from "./finished-picture.ts";
import { paintedBox } from "./ink-bounds.ts";
import { enterLayerBox, layerBox } from "./layer-box.ts";
import { applyLayerMask } from "./layer-mask.ts";
import { type LayerUnit, withOverrides } from "./layer-units.ts";
import { paintedChanges } from "./live-canvas.ts";
import { surroundingsKey } from "./surroundings.ts";

type Context = CanvasRenderingContext2D;

/** A layer with its mask, filters and effects. */
export function finishedLayer(
  context: Context,
  { layer, board, bounds }: LayerUnit,
  drawing: Drawing,
): FinishedPicture | null {
  const box = layerBox(layer, board);
  // `drawFinished` leaves out the filters of images as well; both have to agree, or filters would
  // look past the edge of what was drawn.
  const isFiltered = layer.kind !== "image" && hasActiveFilters(layer.filters);
  return finishedPicture(
    context,
    {
      name: `layer|${board.id}|${layer.id}`,
      // A function, since `finishedPicture` asks for it only when it draws for the screen. Of the
      // box only the size goes in; where it lies is told by `corner`.
      content: () =>
        [
          contentKey(layer),
          `${box.w.toFixed(3)}x${box.h.toFixed(3)}`,
          surroundingsKey(layer, drawing),
          paintedChanges(layer, drawing),
        ].join("|"),
      corner: box,
      bounds,
      reach: effectsReach(layer.effects) + (isFiltered ? adjustMargin(layer, box, contextScale(context)) : 0),
      // Filters are measured on the whole layer; everything else can be drawn as far as it is seen.
      undivided: isFiltered,
      hasEffects: isFiltered || hasActiveEffects(layer),
      draw: (region) => drawFinished(context, { layer, board, bounds }, box, region, drawing),
    },
    drawing,
  );
}

/** Adjustments inside a unit look around themselves there. */
const reachWithin = (unit: LayerUnit, context: Context): number =>
  membersOf(unit)
    .filter(({ kind, hidden }) => kind === "adjust" && !hidden)
    .reduce((sum, layer) => sum + adjustMargin(layer, layerBox(layer, unit.board), contextScale(context)), 0);

const membersOf = ({ layer, clips, board }: LayerUnit): readonly Layer[] =>
  [layer, ...clips].flatMap((member) => [
    member,
    ...(member.kind === "group" ? descendantLayers(board.layers, member.id) : []),
  ]);

/** A group or a clipping set, which `draw` puts together. */
export function finishedUnit(
  context: Context,
  unit: LayerUnit,
  drawing: Drawing,
  draw: (region: Rect) => HTMLCanvasElement,
): FinishedPicture | null {
  const { layer, board, bounds } = unit;
  const subject = {
    name: `unit|${board.id}|${layer.id}`,
    content: () => unitContent(unit, drawing),
    corner: layerBox(layer, board),
    bounds,
    reach: effectsReach(layer.effects) + reachWithin(unit, context),
    patient: true,
    hasEffects: hasActiveEffects(layer),
    draw,
  };
  return finishedPicture(context, subject, drawing);
}

/**
 * Counts the first layer, its clips and all descendants: a unit of 300 still gets a key, one of
 * 301 is drawn anew each time.
 */
const mostMembers = 300;
/** Effects on fewer pixels are done before a worker has heard of them. */
const fewPixels = 60_000;

/** Everything inside, with its place from the first layer's corner; eighths of a pixel outlast rounding. */
function unitContent(unit: LayerUnit, drawing: Drawing): string | null {
  const { layer, board, shapeOnly } = unit;
  const origin = layerBox(layer, board);
  const members = membersOf(unit);
  if (members.length > mostMembers) return null;
  const contents = members.map((bare) => {
    const member = withOverrides(bare, drawing.overrides);
    const { x, y, w, h } = layerBox(member, board);
    // Moving the whole unit leaves these numbers alone: a member at 112.5 in a unit at 100 gives
    // 12.5 * 8 = 100, and so does one at 152.5 in a unit at 140.
    const place = [x - origin.x, y - origin.y, w, h].map((value) => Math.round(value * 8));
    const { opacity, blendMode, blendIf, hidden, clip, maskOnly, z, parent, id } = member;
    // The unit's own opacity and blending are applied when it is laid down.
    const manner =
      member === layer ? [maskOnly] : [opacity, blendMode, objectStamp(blendIf), hidden, clip, maskOnly, z];
    const passing = [drawing.skip?.has(id), paintedChanges(member, drawing)];
    return [contentKey(member), place, manner, parent, passing, surroundingsKey(member, drawing)].join("|");
  });
  return `${shapeOnly}|${contents.join("\n")}`;
}

function drawFinished(
  context: Context,
  { layer, board, bounds }: Pick<LayerUnit, "layer" | "board" | "bounds">,
  box: LayerRect,
  region: Rect,
  drawing: Drawing,
): HTMLCanvasElement {
  const canvas = takeScratchCanvas(region.w, region.h);
  const inner = context2D(canvas);
  const { a, b, c, d, e, f } = context.getTransform();
  // The same transform, shifted to the region's corner: what would land at 340 on the context
  // lands at 40 here when `region.x` is 300.
  inner.setTransform(a, b, c, d, e - region.x, f - region.y);
  inner.imageSmoothingQuality = "high";
  inner.save();
  enterLayerBox(inner, layer, box);
  drawLayerContent(inner, layer, box.w, box.h, drawing);
  // The layer's box has to be left before the effects, since `deviceBox` reads this context's
  // transform as that of the artboard.
  inner.restore();
  if (layer.kind !== "image") {
    if (hasActiveMask(layer)) {
      const shownIn = { design: drawing.doc, now: drawing.now };
      applyLayerMask(inner, layer, board, paintedBox(layer, board, shownIn), drawing);
    }
    // `leavesEffects` marks the progress as unfinished when it says yes, so it is asked last, only
    // for layers that do have filters.
    if (hasActiveFilters(layer.filters) && !leavesEffects(drawing, canvas)) {
      // Photos alone have adjustments.
      const { adjustments: _, ...filtered } = layer;
      developInPlace(inner, filtered, bounds);
    }
  }
  return withEffects(inner, layer, box, drawing);
}

/** What is drawn under the context with the layer's effects; gives back the context's canvas when it has been used. */
export function withEffects(
  context: Context,
  layer: Layer,
  box: LayerRect,
  drawing: Drawing,
): HTMLCanvasElement {
  const { canvas } = context;
  // A first pass only gathers pictures to grade.
  if (drawing.collect || (!hasActiveEffects(layer) && (layer.fillOpacity ?? 1) >= 1)) return canvas;
  if (leavesEffects(drawing, canvas)) return canvas;
  const preview = showsPreview(drawing);
  const place = deviceBox(context, box);
  const { progress } = drawing;
  if (progress.help && canvas.width * canvas.height > fewPixels) {
    // Read before the flag is set below: effects on something unfinished would be kept with its
    // gaps. Otherwise `finishedPicture` takes up `coming` and keeps that canvas once it is there.
    // A canvas of 300 by 200 has exactly 60,000 pixels and is still done at once.
    if (progress.unfinished) progress.isPostponed = true;
    else progress.coming = effectsAside(canvas, layer, contextScale(context), place);
    progress.unfinished = true;
    return canvas;
  }
  const finished = applyLayerEffects(canvas, layer, contextScale(context), place, preview);
  // The bare canvas goes back to the scratch pool, so callers have to go on with the returned one
  // and leave the context alone.
  releaseScratchCanvas(canvas);
  return finished;
}

/** The layer's box in pixels of the context's canvas. */
function deviceBox(context: Context, box: LayerRect) {
  const { a, b, c, d, e, f } = context.getTransform();
  // One scale serves both sides, so the context has to be scaled evenly. With a = d = 2, e = 10
  // and no turn, a box 100 wide around 50 becomes 200 wide around 110.
  const scale = Math.hypot(a, b);
  return {
    cx: a * box.cx + c * box.cy + e,
    cy: b * box.cx + d * box.cy + f,
    w: box.w * scale,
    h: box.h * scale,
    rotation: box.rotation,
  };
}
