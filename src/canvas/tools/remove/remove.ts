import type { CanvasTool } from "../../board/types.ts";
import { BrushedLine, brushLine } from "../brushed-line.tsx";
import { takePicture } from "../paint-target.ts";

/** What is brushed over is taken out of the photo; rebuilding what lies behind takes a while. */
export const removeTool: CanvasTool = {
  id: "remove",
  hint: "Paint over anything to remove it · Vemble rebuilds what's behind · [ ] brush size",
  press: (board, press) => {
    const picked = takePicture(board, press);
    if (!picked) return null;
    const { editor } = board;
    return brushLine(board, press, (points) => {
      const { brushSize } = editor.state.get().options;
      editor.requests.removeStroke?.(picked.board.id, picked.item.id, points, brushSize);
    });
  },
  Overlay: BrushedLine,
};
