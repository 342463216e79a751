import { pointToLayerUnits } from "../../board/layer-units.ts";
import type { CanvasTool } from "../../board/types.ts";
import { takePicture } from "../paint-target.ts";

/** A click hides the colour under it; with Shift or Alt it comes back. */
export const wandTool: CanvasTool = {
  id: "wand",
  hint: "Click a colour to remove it · Shift-click to restore",
  press: (board, press) => {
    const picked = takePicture(board, press);
    if (!picked) return null;
    const { requests, state } = board.editor;
    const { tolerance, contiguous } = state.get().options;
    const at = pointToLayerUnits(picked.board, picked.item, press.point);
    void requests.hideColour?.({
      boardID: picked.board.id,
      layerID: picked.item.id,
      mode: press.shift || press.alt ? "restore" : "erase",
      cut: { kind: "wand", at, tolerance, contiguous },
    });
    return null;
  },
};
