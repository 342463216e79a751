import { clamp } from "../../../base/maths.ts";
import { zoomAt } from "../../../design/geometry.ts";
import { toolCursors } from "../../board/cursors.ts";
import type { CanvasTool } from "../../board/types.ts";

export const zoomTool: CanvasTool = {
  id: "zoom",
  hint: "Click to zoom in · Alt-click out · drag a box",
  cursor: (board) => toolCursors[board.state.get().alt ? "zoom-out" : "zoom"],
  press: (board, press) => {
    const { editor, state } = board;
    const from = press.viewport;
    return {
      kind: "zoom-rect",
      move: ({ viewport }) => state.patch({ preview: { kind: "zoom-rect", from, to: viewport } }),
      release: ({ viewport, alt }) => {
        const w = Math.abs(viewport.x - from.x);
        const h = Math.abs(viewport.y - from.y);
        const { view } = editor.state.get();
        if (w < 6 && h < 6) {
          editor.setView(zoomAt(view, from, view.zoom * (alt ? 0.5 : 2)));
          return;
        }
        const { size } = state.get();
        const zoom = clamp(
          view.zoom * Math.min(size.w / Math.max(1, w), size.h / Math.max(1, h)) * 0.9,
          0.02,
          32,
        );
        const x = ((from.x + viewport.x) / 2 - view.x) / view.zoom;
        const y = ((from.y + viewport.y) / 2 - view.y) / view.zoom;
        editor.setView({ x: size.w / 2 - x * zoom, y: size.h / 2 - y * zoom, zoom });
      },
    };
  },
};
