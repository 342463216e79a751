import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { withEarlierPicture } from "../../../design/operations/paint-layers.ts";
import { movePixelSelection, pixelSelectionContains } from "../../../design/pixel-selection.ts";
import { vecAdd } from "../../../design/points.ts";
import type { Design, Layer, PixelSelection, Point } from "../../../design/records/index.ts";
import { LiftedPixels } from "../../../render/paint/lifted-pixels.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";
import { tellUnreadable } from "../paint-target.ts";

/** Where pixels were taken up, and how far from there they lie now. */
interface Lifting {
  readonly doc: Design;
  readonly layer: Layer;
  readonly pixelSel: PixelSelection;
  readonly offset: Point;
}

/**
 * By the layer that they were laid into. They float over what lies there for as long as that layer and their outline
 * stay as they are: the next drag takes them up again, and nothing else.
 */
const floating = new WeakMap<Layer, Lifting & { readonly outline: PixelSelection | null }>();

/** The Select tool takes up the selected pixels of a pixel layer and lays them down elsewhere. */
export function liftPixels(board: Board, press: Press): PressResult {
  const { editor } = board;
  const { tool, pixelSel, doc } = editor.state.get();
  const artboard = board.activeBoard();
  const layer = board.single();
  if (tool !== "select" || pixelSel?.boardID !== artboard.id || !layer?.paint) return undefined;
  if (layer.lockPixels || isEffectivelyLocked(artboard.layers, layer)) return undefined;
  const at = { x: press.point.x - artboard.x, y: press.point.y - artboard.y };
  if (!press.command && !pixelSelectionContains(pixelSel, at)) return undefined;
  const take = (from: Lifting) =>
    LiftedPixels.take(artboard, from.layer, from.doc, editor.images, from.pixelSel);
  const known = floating.get(layer);
  let start: Lifting = { doc, layer, pixelSel, offset: { x: 0, y: 0 } };
  // The picture from before may have gone with its undo step.
  const again = known?.outline === pixelSel ? take(known) : null;
  if (again) start = known!;
  const lifted = again ?? take(start);
  if (!lifted) {
    tellUnreadable(editor, layer);
    return null;
  }
  let moved = false;
  let { offset } = start;
  const show = () => {
    const grown = lifted.moveTo(offset.x, offset.y);
    if (grown) editor.live(updateLayers(board.doc(), artboard.id, [layer.id], grown));
    board.redraw(artboard.id);
  };
  editor.tiePixelSel();
  editor.checkpoint();
  if (again) {
    editor.live(withEarlierPicture(doc, artboard.id, layer, start.layer, start.doc));
    show();
  }
  return {
    kind: "lift",
    move: ({ point, shift }) => {
      const { x, y } = { x: point.x - press.point.x, y: point.y - press.point.y };
      const way = !shift ? { x, y } : Math.abs(x) >= Math.abs(y) ? { x, y: 0 } : { x: 0, y };
      moved = way.x !== 0 || way.y !== 0;
      offset = vecAdd(start.offset, way);
      show();
      // The outline goes with the pixels.
      editor.patch({ pixelSel: movePixelSelection(start.pixelSel, offset.x, offset.y) });
    },
    release: () => {
      if (moved) {
        editor.commit(lifted.end(board.doc()));
        editor.tiePixelSel();
        const laid = board.single();
        if (laid) floating.set(laid, { ...start, offset, outline: editor.state.get().pixelSel });
      } else {
        lifted.cancel();
        editor.commit(doc);
        editor.patch({ pixelSel });
      }
      board.redraw(artboard.id);
    },
    cancel: () => {
      lifted.cancel();
      editor.patch({ pixelSel });
      board.redraw(artboard.id);
    },
  };
}
