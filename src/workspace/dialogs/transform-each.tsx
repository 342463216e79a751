/*
 * Transforms each selected layer, with a live preview. Every preview and the final commit start
 * from the document kept at opening, so trying several settings never adds them up. A missing
 * spec, or the defaults object itself, previews that document unchanged.
 */
import { useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { isEffectivelyLocked } from "../../design/layer-tree.ts";
import { duplicateLayers } from "../../design/operations/layers.ts";
import { transformEach, transformEachDefaults } from "../../design/operations/transform-each.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { useTryingOut } from "../../panels/editor-parts/trial.ts";
import { TransformEachDialog } from "../../panels/transform-each/transform-each-dialog.tsx";
import { selectionOf, selectLayers } from "../commands/selection.ts";
import { useWorkspace } from "../workspace.ts";

export function TransformEach({ onClose }: DialogProps) {
  const editor = useEditor();
  const { memory } = useWorkspace();
  useTryingOut();
  /** What was selected when the dialog opened, as it was then, without what is locked */
  const [{ doc, boardID, ids }] = useState(() => {
    const { doc, board, boardID, layers } = selectionOf(editor);
    // A layer drops out through its own position lock or through isEffectivelyLocked, which is
    // given the board's whole tree to judge by.
    const free = layers.filter((layer) => !layer.lockPosition && !isEffectivelyLocked(board.layers, layer));
    return { doc, boardID, ids: free.map(({ id }) => id) };
  });
  return (
    <TransformEachDialog
      onClose={onClose}
      onPreview={(spec) =>
        editor.live(!spec || spec === transformEachDefaults ? doc : transformEach(doc, boardID, ids, spec))
      }
      onApply={(spec, copy) => {
        // With `copy`, the duplicates are transformed and the originals stay put; from here on
        // `start.ids` means the duplicates.
        const start = copy ? duplicateLayers(doc, boardID, ids, 0) : { doc, ids };
        editor.commit(transformEach(start.doc, boardID, start.ids, spec));
        // Follows the commit, since duplicates are not in the design before it.
        selectLayers(editor, boardID, start.ids);
        // Keeps the settings as the last transform, including whether a copy was made.
        memory.patch({ lastTransform: { kind: "each", spec, copy } });
        onClose();
      }}
    />
  );
}
