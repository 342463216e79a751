import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { unlocked } from "../../canvas/editor/unlocked.ts";
import { combineShapes } from "../../design/operations/shapes.ts";

export type Combination = Parameters<typeof combineShapes>[3];

/** Makes one path of the selected shapes and selects it. */
export function combineSelection(editor: Editor, operation: Combination): void {
  const state = editor.state.get();
  const boardID = activeBoard(state).id;
  const ids = unlocked(editor, state.sel.ids, "combine it");
  if (ids.length < state.sel.ids.length) return;
  const { doc, id, error } = combineShapes(state.doc, boardID, ids, operation);
  if (error) editor.notify(error);
  if (doc === state.doc) return;
  editor.commit(doc);
  editor.setSel({ boardID, ids: id ? [id] : [], board: false });
}
