import { rgbToHex } from "../../../base/colour.ts";
import type { CanvasTool } from "../../board/types.ts";

/** Takes the colour that is seen under the pointer. */
export const eyedropperTool: CanvasTool = {
  id: "eyedropper",
  hint: "Click to pick a colour onto the selection · Alt for its outline",
  press: (board, { boardUnder, point, alt }) => {
    const pixel = boardUnder && board.pixelAt(boardUnder, point);
    if (pixel) board.editor.requests.pickColour?.(rgbToHex(pixel[0]!, pixel[1]!, pixel[2]!), alt);
    return null;
  },
};
