import { useEditor } from "../../canvas/editor/use-editor.ts";
import { artboardRect, unionBounds } from "../../design/geometry.ts";
import { addSizedArtboards } from "../../design/operations/sized-artboards.ts";
import { NewDesignDialog } from "./new-design-dialog.tsx";

/** Adds artboards to the open design. */
export function NewArtboards({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  return (
    <NewDesignDialog
      onClose={onClose}
      onCreate={(spec) => {
        const { sel } = editor.state.get();
        const { doc, ids } = addSizedArtboards(editor.history.doc, sel.boardID, spec);
        editor.commit(doc);
        editor.setSel({ boardID: ids[0], ids: [], board: true });
        const added = doc.artboards.filter(({ id }) => ids.includes(id));
        editor.fitTo(unionBounds(added.map(artboardRect))!);
      }}
    />
  );
}
