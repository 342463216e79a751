import { unlocked } from "../../canvas/editor/unlocked.ts";
import type { Workspace } from "../workspace.ts";
import { selectionOf } from "./selection.ts";

/** Begins typing in the selected text. */
export function editText({ editor }: Workspace): void {
  const [id] = unlocked(editor, selectionOf(editor).ids, "edit it");
  if (id) editor.setEditing(id);
}
