import { useEffect, useRef, useState } from "react";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { Design } from "../../design/records/index.ts";
import { useTryingOut } from "../editor-parts/trial.ts";

/**
 * For a dialog that shows on the board what it would do to the selection: what is there when it opens, and `keep` to make
 * one undo step of a result. Without it all is as it was once the dialog closes.
 */
export function useTrial() {
  const editor = useEditor();
  const [start] = useState(() => {
    const state = editor.state.get();
    return { doc: editor.history.doc, board: activeBoard(state), sel: state.sel, ids: state.sel.ids };
  });
  const kept = useRef(false);
  useTryingOut();
  useEffect(() => {
    editor.checkpoint();
    // Its frame would cover the very line that is being changed.
    editor.setSel({ ...start.sel, ids: [] });
    return () => {
      if (kept.current) return;
      editor.history.cancel();
      editor.setSel(start.sel);
    };
  }, [editor, start]);
  const keep = ({ doc, ids }: { readonly doc: Design; readonly ids: readonly string[] }) => {
    kept.current = true;
    editor.commit(doc);
    editor.setSel({ boardID: start.board.id, ids, board: false });
  };
  return { start, keep };
}
