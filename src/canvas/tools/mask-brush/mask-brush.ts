import { newID } from "../../../base/id.ts";
import { layerRectPx, smallestSide } from "../../../design/geometry.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { MaskMode, MaskOp, Point } from "../../../design/records/index.ts";
import { strokeWithin } from "../../../render/selection/selection-mask-op.ts";
import type { PickedLayer } from "../../board/hit-tests.ts";
import { pointToLayerUnits } from "../../board/layer-units.ts";
import type { Board, CanvasTool, Gesture, Press } from "../../board/types.ts";
import { BrushedLine, brushLine } from "../brushed-line.tsx";
import { takeLayer, takePicture } from "../paint-target.ts";

const maskBrush = (id: "mask-erase" | "mask-restore", mode: MaskMode, hint: string): CanvasTool => ({
  id,
  hint,
  press: (board, press) => {
    const picked = takeLayer(board, press, "Click the layer you want to mask first.");
    return picked && brushMask(board, press, picked, mode);
  },
  Overlay: BrushedLine,
});

export const maskEraseTool = maskBrush(
  "mask-erase",
  "erase",
  "Paint to hide part of any layer · Shift+E restores",
);
export const maskRestoreTool = maskBrush("mask-restore", "restore", "Paint to bring it back");

/** Hides what has the colour that the line began on. */
export const smartEraseTool: CanvasTool = {
  id: "smart-erase",
  hint: "Start on the colour to remove",
  press: (board, press) => {
    const picked = takePicture(board, press);
    if (!picked) return null;
    const { requests, state } = board.editor;
    return brushLine(board, press, (line) => {
      const { points, size } = inLayer(board, picked, line);
      const { tolerance } = state.get().options;
      const cut = { kind: "stroke", points, size, tolerance } as const;
      const [boardID, layerID] = [picked.board.id, picked.item.id];
      void requests.hideColour?.({ boardID, layerID, mode: "erase", cut });
    });
  },
  Overlay: BrushedLine,
};

/** Brushes over a layer's mask, inside the pixel selection; nothing of the layer itself is lost. */
export function brushMask(
  board: Board,
  press: Press,
  picked: PickedLayer,
  mode: MaskMode,
  opacity = 1,
): Gesture {
  return brushLine(board, press, (line) => {
    const { options, pixelSel } = board.editor.state.get();
    const stroke = { ...inLayer(board, picked, line), mode, opacity, hardness: options.brushHardness };
    addMaskOp(
      board,
      picked,
      pixelSel?.boardID === picked.board.id
        ? strokeWithin(board.doc(), picked.board, picked.item, stroke, pixelSel)
        : { type: "stroke", id: newID(), ...stroke },
    );
  });
}

/** Adds to the layer's mask, which counts from then on. */
function addMaskOp(board: Board, { board: artboard, item }: PickedLayer, op: MaskOp): void {
  const { editor } = board;
  editor.commit(
    updateLayers(board.doc(), artboard.id, [item.id], ({ mask }) => ({
      mask: { ...mask, enabled: true, strokes: mask?.strokes ?? [], ops: [...(mask?.ops ?? []), op] },
    })),
  );
}

/** Points and brush in percent of the layer's box. */
function inLayer(
  board: Board,
  { board: artboard, item }: PickedLayer,
  points: readonly Point[],
): { points: Point[]; size: number } {
  const { brushSize } = board.editor.state.get().options;
  return {
    points: points.map((point) => pointToLayerUnits(artboard, item, point)),
    size: (brushSize / Math.max(smallestSide, layerRectPx(artboard, item).w)) * 100,
  };
}
