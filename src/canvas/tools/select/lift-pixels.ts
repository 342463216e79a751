import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { movePixelSelection, pixelSelectionContains } from "../../../design/pixel-selection.ts";
import { LiftedPixels } from "../../../render/paint/lifted-pixels.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";
import { tellUnreadable } from "../paint-target.ts";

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
  const lifted = LiftedPixels.take(artboard, layer, doc, editor.images, pixelSel);
  if (!lifted) {
    tellUnreadable(editor, layer);
    return null;
  }
  let offset = { x: 0, y: 0 };
  editor.tiePixelSel();
  editor.checkpoint();
  return {
    kind: "lift",
    move: ({ point, shift }) => {
      const { x, y } = { x: point.x - press.point.x, y: point.y - press.point.y };
      offset = !shift ? { x, y } : Math.abs(x) >= Math.abs(y) ? { x, y: 0 } : { x: 0, y };
      const grown = lifted.moveTo(offset.x, offset.y);
      if (grown) editor.live(updateLayers(board.doc(), artboard.id, [layer.id], grown));
      // The outline goes with the pixels.
      editor.patch({ pixelSel: movePixelSelection(pixelSel, offset.x, offset.y) });
      board.redraw(artboard.id);
    },
    release: () => {
      if (offset.x || offset.y) {
        editor.commit(lifted.end(board.doc()));
        editor.tiePixelSel();
      } else {
        lifted.cancel();
        editor.commit(doc);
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
