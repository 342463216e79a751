/*
 * Colours what livePaintTarget finds at a point: an existing shape is patched, while a region
 * becomes a new layer. Where it finds nothing, the topmost text hit there is tried, and failing
 * that the user gets a hint. Each change is committed before its layer is selected.
 */
import type { Editor } from "../../../canvas/editor/editor.ts";
import { hitTestLayer, layerRectPx } from "../../../design/geometry.ts";
import { isEffectivelyHidden, isEffectivelyLocked, layersInPaintOrder } from "../../../design/layer-tree.ts";
import { insertAbove, updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Layer, LayerPatch, Point } from "../../../design/records/index.ts";
import { livePaintTarget } from "../../../design/vector-tools/live-paint.ts";
import { selectLayers } from "../selection.ts";

export const noFillColour = "Pick a fill colour first (the swatch at the bottom of the tools).";

/** Colours the shape, text or region under the point (in pixels from the artboard's corner), or its outline. */
export function livePaint(
  editor: Editor,
  board: Artboard,
  point: Point,
  colour: string,
  outline: boolean,
): void {
  const target = livePaintTarget(board, point);
  if (!target) {
    // Text can't take "none", so such a click ends in the hint even when it lands on words.
    const text = colour !== "none" && textAt(board, point);
    if (text) recolour(editor, board, text, { color: colour, fillGradient: undefined });
    else {
      editor.notify(
        "Fill: click inside a shape, or where shapes overlap. For pictures and line art, use the Paint bucket (F).",
      );
    }
  } else if (target.kind === "shape") {
    recolour(editor, board, target.target, paintPatch(target.target, colour, outline));
  } else if (colour === "none") editor.notify(noFillColour);
  else {
    // A region has no layer in the document yet, so it is inserted with its fill already set;
    // `outline` has no effect here.
    const { above } = target;
    const layer = { ...target.layer, fill: colour };
    editor.commit(insertAbove(editor.history.doc, board.id, [layer], above));
    selectLayers(editor, board.id, [layer.id]);
  }
}

function recolour(editor: Editor, board: Artboard, { id }: Layer, patch: LayerPatch): void {
  editor.commit(updateLayers(editor.history.doc, board.id, [id], patch));
  selectLayers(editor, board.id, [id]);
}

/** An outline that wasn't there gets this width. */
const thinnest = 2;

function paintPatch(layer: Layer, colour: string, outline: boolean): LayerPatch {
  const none = colour === "none";
  // A missing width counts as 0 and becomes 2, a width of 5 stays 5, and "none" gives 0.
  const width = (old = 0) => (none ? 0 : Math.max(thinnest, old));
  if (layer.kind === "vector") {
    // A plain fill also clears the gradient, here and for other layers below.
    return outline
      ? { stroke: colour, strokeWidth: width(layer.strokeWidth) }
      : { fill: colour, fillGradient: undefined };
  }
  // Unlike vectors, which store "none" as it is, these layers lose their border colour or get a
  // transparent background.
  return outline
    ? { borderColor: none ? undefined : colour, borderWidth: width(layer.borderWidth) }
    : { background: none ? "transparent" : colour, fillGradient: undefined };
}

function textAt(board: Artboard, { x, y }: Point): Layer | undefined {
  const { layers } = board;
  // Paint order runs from bottom to top, so the last match is the one seen. The point is relative
  // to the artboard and is moved by the board's position before the hit test.
  return layersInPaintOrder(layers).findLast(
    (layer) =>
      layer.kind === "text" &&
      !isEffectivelyHidden(layers, layer) &&
      !isEffectivelyLocked(layers, layer) &&
      hitTestLayer(layerRectPx(board, layer), { x: board.x + x, y: board.y + y }),
  );
}
