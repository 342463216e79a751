import { paintsAs } from "../editor/selectors.ts";
import { isInText } from "../text-editor/press.ts";
import { toolCursors } from "./cursors.ts";
import type { Board, CanvasTool } from "./types.ts";

export function canvasCursor(board: Board, tool: CanvasTool | undefined): string {
  const editor = board.editor.state.get();
  const { tool: id, cropID, editing } = editor;
  const { space, panning, guideHover, pointer } = board.state.get();
  if (space || id === "hand") return panning ? "grabbing" : "grab";
  if (panning) return "grabbing";
  if (editing && pointer && isInText(board, pointer)) return "text";
  if (guideHover) return guideHover === "x" ? "col-resize" : "row-resize";
  if (paintsAs(editor, "circle")) return "none";
  if (id === "crop" && cropID) return "move";
  return tool?.cursor?.(board) ?? toolCursors[id] ?? (cropID ? "move" : "default");
}
