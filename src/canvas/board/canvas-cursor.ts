import { brushTools, toolCursors } from "./cursors.ts";
import type { Board, CanvasTool } from "./types.ts";

export function canvasCursor(board: Board, tool: CanvasTool | undefined): string {
  const { tool: id, cropID, localKind } = board.editor.state.get();
  const { space, panning, guideHover } = board.state.get();
  if (space || id === "hand") return panning ? "grabbing" : "grab";
  if (panning) return "grabbing";
  if (guideHover) return guideHover === "x" ? "col-resize" : "row-resize";
  if (brushTools.has(id) || (id === "local" && localKind === "brush")) return "none";
  if (id === "crop" && cropID) return "move";
  return tool?.cursor?.(board) ?? toolCursors[id] ?? (cropID ? "move" : "default");
}
