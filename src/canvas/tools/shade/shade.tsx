import { errorText } from "../../../base/error-text.ts";
import type { Layer } from "../../../design/records/index.ts";
import { isClosedShape } from "../../../design/vector-tools/pieces.ts";
import { shadeBrush } from "../../../design/vector-tools/shade-brush.ts";
import { hitContext } from "../../board/hit-context.ts";
import { hitTestBoard } from "../../board/hit-tests.ts";
import type { Board, CanvasTool, Press } from "../../board/types.ts";
import type { ToolOptionSet } from "../../editor/tool-options.ts";
import { drawStroke, StrokePreview } from "../drawn-stroke.tsx";
import { refusesPaint } from "../paint-target.ts";

/** Paints shadow or light inside the selected shape. */
export const shadeTool: CanvasTool = {
  id: "shade",
  hint: "Paint shadow or light inside the selected shape",
  press: (board, press) => {
    const { editor } = board;
    const target = board.single();
    if (!target || !isClosedShape(target)) {
      takeShape(board, press);
      return null;
    }
    if (refusesPaint(editor, board.activeBoard(), target)) return null;
    return drawStroke(board, press, (points) => {
      const { options } = editor.state.get();
      const { mode, colour, opacity } = shading(options);
      const radius = Math.max(1, options.brushSize / 2);
      try {
        const artboard = board.activeBoard();
        const shaded = shadeBrush(board.doc(), artboard, target, points, radius, mode, colour, opacity);
        if (shaded.id) editor.commit(shaded.doc);
      } catch (error) {
        editor.notify(errorText(error, "That stroke couldn't be joined, so nothing changed."));
      }
    });
  },
  Overlay: ({ board }) => {
    const { options } = board.editor.state.get();
    const { colour, opacity } = shading(options);
    return <StrokePreview board={board} width={options.brushSize} colour={colour} opacity={opacity} />;
  },
};

const shading = ({ shadeMode, shadeColour, lightColour, shadeOpacity }: ToolOptionSet) => ({
  mode: shadeMode,
  colour: shadeMode === "light" ? lightColour : shadeColour,
  opacity: shadeOpacity / 100,
});

function takeShape(board: Board, press: Press): void {
  const { editor } = board;
  const under = press.boardUnder;
  const hit = under && hitTestBoard(under, press.point, hitContext(board), editor.state.get().scope);
  const isShape = (layer: Layer) => layer.kind === "vector" || layer.kind === "shape";
  if (hit && isShape(hit.target)) editor.setSel({ boardID: under.id, ids: [hit.target.id], board: false });
  else editor.notify("Shade: select the shape to shade first, then paint inside it.");
}
