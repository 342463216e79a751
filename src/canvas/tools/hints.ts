import type { EditorState } from "../editor/editor.ts";
import { canvasTools } from "./registry.ts";

/** What the status line says of the current tool. */
export function toolHint(state: EditorState): string {
  if (state.editing) return "Type away · select words to style them alone · Esc or a click outside when done";
  const hint = canvasTools.find(({ id }) => id === state.tool)?.hint ?? "";
  return typeof hint === "function" ? hint(state) : hint;
}
