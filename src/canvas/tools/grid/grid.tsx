import { worldToScreen } from "../../../design/geometry.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import type { Rect } from "../../../design/records/index.ts";
import { gridLayers } from "../../../design/vector-tools/grid-layers.ts";
import type { Board, CanvasTool } from "../../board/types.ts";
import { drawBox, squared } from "../drawn-box.ts";

/** Draws a grid of lines or of cells. */
export const gridTool: CanvasTool = {
  id: "grid",
  hint: "Drag to draw a grid · Shift for a square · set columns, rows and cells in the bar above",
  press: (board, press) => {
    const { editor } = board;
    return drawBox(board, press, {
      what: "grid",
      box: (drawn) => {
        const { from, click, at, rect } = drawn;
        if (click) return { x: from.x - 200, y: from.y - 200, w: 400, h: 400 };
        return at.shift ? squared(drawn) : rect;
      },
      make: (rect, { page }) => {
        const { options, doc } = editor.state.get();
        const layers = gridLayers(page, rect, {
          rows: options.gridRows || 4,
          cols: options.gridCols || 4,
          cells: options.gridCells,
          gutter: options.gridGutter || 0,
          fill: options.fill,
          stroke: options.stroke,
          strokeWidth: options.strokeWidth,
        });
        if (!layers.length) return;
        editor.commit(insertLayers(doc, page.id, layers));
        editor.selectDrawn({ boardID: page.id, ids: [layers[0].id], board: false });
      },
    });
  },
  Overlay: GridPreview,
};

function GridPreview({ board }: { readonly board: Board }) {
  const { preview } = board.state.get();
  if (preview?.kind !== "create") return null;
  const { view, options } = board.editor.state.get();
  const { w, h, ...corner } = preview.rect as Rect;
  const { x, y } = worldToScreen(view, corner);
  const width = w * view.zoom;
  const height = h * view.zoom;
  const columns = options.gridCols || 4;
  const rows = options.gridRows || 4;
  const across = Array.from({ length: columns - 1 }, (_, index) => x + (width * (index + 1)) / columns);
  const down = Array.from({ length: rows - 1 }, (_, index) => y + (height * (index + 1)) / rows);
  const lines = [...across.map((at) => `M${at} ${y}v${height}`), ...down.map((at) => `M${x} ${at}h${width}`)];
  return (
    <g className="vm3-grid-preview">
      <path d={lines.join("")} />
      <text x={x} y={y - 6}>{`${columns} × ${rows}${options.gridCells ? " cells" : ""}`}</text>
    </g>
  );
}
