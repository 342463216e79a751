import { rgbToHex } from "../../../base/colour.ts";
import type { CanvasTool } from "../../board/types.ts";

/** Takes the colour that is shown, from the artboard's drawn picture. */
export const eyedropperTool: CanvasTool = {
  id: "eyedropper",
  hint: "Click to pick a colour onto the selection · Alt for its outline",
  press: (board, { boardUnder, point, alt }) => {
    const picture = boardUnder && board.picture(boardUnder.id);
    const context = picture?.getContext("2d");
    if (!boardUnder || !picture || !context) return null;
    const x = Math.floor(((point.x - boardUnder.x) * picture.width) / boardUnder.width);
    const y = Math.floor(((point.y - boardUnder.y) * picture.height) / boardUnder.height);
    const [red, green, blue] = context.getImageData(Math.max(0, x), Math.max(0, y), 1, 1).data;
    const colour = rgbToHex(red!, green!, blue!);
    board.editor.requests.pickColour?.(colour, alt);
    return null;
  },
};
