import { updateLayers } from "../../../design/operations/layers.ts";
import type { Point } from "../../../design/records/index.ts";
import { smoothBrushPath } from "../../../design/vector-tools/smooth-brush.ts";
import { hitContext } from "../../board/hit-context.ts";
import { hitTestBoard } from "../../board/hit-tests.ts";
import type { CanvasTool } from "../../board/types.ts";

/** Screen pixels */
const radius = 26;

/** Irons out the bumps of a path under the pointer. */
export const smoothTool: CanvasTool = {
  id: "smooth",
  hint: "Brush over a selected path to smooth it",
  press: (board, press) => {
    const { editor } = board;
    const selected = board.editable();
    if (selected?.kind !== "vector") {
      const under = press.boardUnder;
      const hit = under && hitTestBoard(under, press.point, hitContext(board), editor.state.get().scope);
      if (hit?.target.kind === "vector") {
        editor.setSel({ boardID: under!.id, ids: [hit.target.id], board: false });
      } else editor.notify("Smooth tool: select a path, then brush over the bumpy part.");
      return null;
    }
    const touch = (point: Point) => {
      const layer = board.single();
      const artboard = board.activeBoard();
      const patch = layer && smoothBrushPath(artboard, layer, point, radius / editor.state.get().view.zoom);
      if (patch) editor.live(updateLayers(board.doc(), artboard.id, [layer.id], patch));
    };
    editor.checkpoint();
    touch(press.point);
    return {
      kind: "smooth",
      move: ({ samples }) => {
        for (const { point } of samples) touch(point);
      },
      release: () => editor.commit(board.doc()),
    };
  },
};
