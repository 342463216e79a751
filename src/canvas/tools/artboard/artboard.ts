import { addArtboard, shortestDrawnSide } from "../../../design/operations/artboards.ts";
import type { CanvasTool } from "../../board/types.ts";
import { drawBox } from "../drawn-box.ts";
import { moveBoard } from "./handles.ts";

export const artboardTool: CanvasTool = {
  id: "artboard",
  hint: "Drag an artboard to move it · drag empty space to draw a new one · + buttons add one beside",
  press: (board, press) => {
    const { editor } = board;
    if (press.boardUnder && !press.shift) return moveBoard(board, press, press.boardUnder);
    return drawBox(board, press, {
      what: "board",
      make: (rect, { click, from }) => {
        const beside = board.activeBoard();
        const drawn = {
          width: Math.max(shortestDrawnSide, rect.w),
          height: Math.max(shortestDrawnSide, rect.h),
        };
        const { width, height } = click ? beside : drawn;
        const added = addArtboard(
          editor.state.get().doc,
          null,
          { width, height },
          "right",
          click ? from : rect,
        );
        editor.commit(added.doc);
        editor.setSel({ boardID: added.id, ids: [], board: true });
      },
    });
  },
};
