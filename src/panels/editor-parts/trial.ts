import { useLayoutEffect, useMemo } from "react";
import type { Editor } from "../../canvas/editor/editor.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { Design } from "../../design/records/index.ts";

/** For dialogs whose changes show on the board at once: one undo step when they are kept, none when dropped. */
export function useTrial() {
  const editor = useEditor();
  const trial = useMemo(() => createTrial(editor), [editor]);
  useTryingOut();
  useLayoutEffect(() => editor.checkpoint(), [editor]);
  return trial;
}

/** For every dialog that shows on the board what it would do */
export function useTryingOut(): void {
  const editor = useEditor();
  useLayoutEffect(() => {
    editor.patch({ tryingOut: true });
    return () => editor.patch({ tryingOut: false });
  }, [editor]);
}

function createTrial(editor: Editor) {
  const start = editor.history.doc;
  return {
    /** The design before any of it */
    start,
    show: (edit: (doc: Design) => Design) => editor.live(edit(editor.history.doc)),
    keep: () => editor.commit(editor.history.doc),
    drop() {
      editor.live(start);
      editor.commit(start);
    },
  };
}
