import { errorText } from "../../../base/error-text.ts";
import { blobBrush } from "../../../design/vector-tools/blob-brush.ts";
import { vectorErase } from "../../../design/vector-tools/vector-eraser.ts";
import type { CanvasTool } from "../../board/types.ts";
import type { ToolOptionSet } from "../../editor/tool-options.ts";
import { drawStroke, StrokePreview } from "../drawn-stroke.tsx";
import { pageDrawnOn } from "../page-drawn-on.ts";

/** Paints filled shapes; with Alt it cuts every blob under it, and other shapes that are selected. */
export const blobTool: CanvasTool = {
  id: "blob",
  hint: "Paint filled shapes · same-colour strokes merge · Alt erases",
  press: (board, press) => {
    const { editor } = board;
    const erase = press.alt;
    return drawStroke(board, press, (points) => {
      const { options, sel, scope } = editor.state.get();
      const doc = board.doc();
      const artboard = pageDrawnOn(board, points);
      const radius = Math.max(1, options.brushSize / 2);
      try {
        if (erase) {
          const cut = artboard.layers.filter(({ id, blob }) => blob || sel.ids.includes(id));
          const ids = cut.map(({ id }) => id);
          editor.commit(vectorErase(doc, artboard, points, radius, ids));
          return;
        }
        const parent = artboard.layers.some((layer) => layer.id === scope) ? scope : null;
        const painted = blobBrush(doc, artboard, points, radius, blobColour(options), parent);
        if (!painted.id) return;
        editor.commit(painted.doc);
        editor.setSel({ boardID: artboard.id, ids: [painted.id], board: false });
      } catch (error) {
        editor.notify(errorText(error, "That stroke couldn't be joined, so nothing changed."));
      }
    });
  },
  Overlay: ({ board }) => {
    const { options } = board.editor.state.get();
    const look = board.state.get().preview?.alt ? erasing : { colour: blobColour(options) };
    return <StrokePreview board={board} width={options.brushSize} {...look} />;
  },
};

const erasing = { colour: "var(--danger)", opacity: 0.4 };

const blobColour = ({ fill, stroke }: ToolOptionSet): string =>
  [fill, stroke].find((colour) => colour !== "none") ?? "#2a222d";
