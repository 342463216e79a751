import { useMemo } from "react";
import type { Editor } from "../../canvas/editor/editor.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { Design } from "../../design/records/index.ts";
import type { GestureCalls } from "../../kit/index.ts";

export interface Steps {
  /**
   * Inside a gesture shown live, outside of one an undo step of its own. A gesture hands over the design that it
   * began with each time, so what it gives must be all that the gesture changes.
   */
  change(edit: (doc: Design) => Design): void;
  /** For the control that makes the changes */
  readonly gesture: Required<GestureCalls>;
}

/** Turns the changes of controls into undo steps: one for each gesture, none when it ends where it began. */
export function useSteps(): Steps {
  const editor = useEditor();
  return useMemo(() => createSteps(editor), [editor]);
}

function createSteps(editor: Editor): Steps {
  let start: Design | null = null;
  return {
    change(edit) {
      if (start) editor.live(edit(start));
      else editor.commit(edit(editor.history.doc));
    },
    gesture: {
      onStart() {
        editor.checkpoint();
        start = editor.history.doc;
      },
      onEnd() {
        start = null;
        editor.commit(editor.history.doc);
      },
    },
  };
}
