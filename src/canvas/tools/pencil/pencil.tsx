import { clamp } from "../../../base/maths.ts";
import { rectToPercent } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance } from "../../../design/points.ts";
import { fitPencilPath, pencilJoinPath, pencilTolerances } from "../../../design/vector-tools/pencil.ts";
import type { Board, CanvasTool } from "../../board/types.ts";
import type { ToolOptionSet } from "../../editor/tool-options.ts";
import { drawStroke, StrokePreview, type StrokeSample } from "../drawn-stroke.tsx";
import { drawnWidth } from "../drawn-width.ts";
import { pageDrawnOn } from "../page-drawn-on.ts";

/** Screen pixels */
const joinReach = 12;
const closeReach = 14;

/** Draws a line of few nodes; begun on the selected path it draws that part of it anew. */
export const pencilTool: CanvasTool = {
  id: "pencil",
  hint: "Draw freely · end where you began to close the shape",
  press: (board, press) =>
    drawStroke(board, press, (points, { alt }) => {
      if (points.length > 1 && !redraw(board, points)) draw(board, points, alt);
    }),
  Overlay: ({ board }) => {
    const { options } = board.editor.state.get();
    return <StrokePreview board={board} width={options.strokeWidth} colour={lineColour(options)} />;
  },
};

const lineColour = ({ stroke }: ToolOptionSet): string => (stroke === "none" ? "#302435" : stroke);

function tolerance(board: Board): number {
  const { options, view } = board.editor.state.get();
  return pencilTolerances[clamp(Math.round(options.pencilFidelity || 3), 1, 5) - 1] / view.zoom;
}

function redraw(board: Board, points: readonly StrokeSample[]): boolean {
  const { editor } = board;
  const { options, view } = editor.state.get();
  const layer = board.editable();
  const artboard = board.activeBoard();
  if (options.pencilEdit === false || layer?.kind !== "vector") return false;
  const patch = pencilJoinPath(artboard, layer, points, joinReach / view.zoom, tolerance(board));
  if (patch) editor.commit(updateLayers(board.doc(), artboard.id, [layer.id], patch));
  return patch !== null;
}

function draw(board: Board, points: readonly StrokeSample[], alt: boolean): void {
  const { editor } = board;
  const { options, view } = editor.state.get();
  const artboard = pageDrawnOn(board, points);
  const meets = pointDistance(points[0], points.at(-1)!) * view.zoom <= closeReach;
  const closed = points.length > 4 && (alt || (options.pencilClose !== false && meets));
  const { path, box } = fitPencilPath(points, tolerance(board), closed);
  const layer = createLayer("vector", {
    name: closed ? "Pencil shape" : "Pencil line",
    ...rectToPercent(artboard, box),
    path,
    stroke: lineColour(options),
    strokeWidth: drawnWidth(options, closed),
    fill: closed ? options.fill : "none",
    lineCap: "round",
    lineJoin: "round",
  });
  editor.commit(insertLayers(board.doc(), artboard.id, [layer]));
  editor.setSel({ boardID: artboard.id, ids: [layer.id], board: false });
}
