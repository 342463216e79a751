import { newID } from "../../../base/id.ts";
import { wandMask } from "../../../render/selection/mask-picture.ts";
import { pointToLayerUnits } from "../../board/layer-units.ts";
import type { CanvasTool } from "../../board/types.ts";
import { addMaskOp } from "../mask-brush/mask-brush.ts";
import { takePicture, tellUnreadable } from "../paint-target.ts";

/** A click hides the colour under it; with Shift or Alt it comes back. */
export const wandTool: CanvasTool = {
  id: "wand",
  hint: "Click a colour to remove it · Shift-click to restore",
  press: (board, press) => {
    const picked = takePicture(board, press);
    if (!picked) return null;
    const { editor } = board;
    const { options, doc } = editor.state.get();
    const { board: artboard, item } = picked;
    const at = pointToLayerUnits(artboard, item, press.point);
    const src = wandMask(artboard, item, doc, editor.images, at, options.tolerance, options.contiguous);
    const mode = press.shift || press.alt ? "restore" : "erase";
    if (src) addMaskOp(board, picked, { type: "bitmap", id: newID(), mode, src });
    else tellUnreadable(editor, item);
    return null;
  },
};
