import { isInText } from "../text-editor/press.ts";
import { brushTools, toolCursors } from "./cursors.ts";
import type { Board, CanvasTool } from "./types.ts";

export function canvasCursor(board: Board, tool: CanvasTool | undefined): string {
  const { tool: id, cropID, localKind, editing } = board.editor.state.get();
  const { space, panning, guideHover, pointer } = board.state.get();
  if (space || id === "hand") return panning ? "grabbing" : "grab";
  if (panning) return "grabbing";
  if (editing && pointer && isInText(board, pointer)) return "text";
  if (guideHover) return guideHover === "x" ? "col-resize" : "row-resize";
  if (brushTools.has(id) || (id === "local" && localKind === "brush")) return "none";
  if (id === "crop" && cropID) return "move";
  return tool?.cursor?.(board) ?? toolCursors[id] ?? (cropID ? "move" : "default");
}
