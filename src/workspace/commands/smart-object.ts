import type { Editor } from "../../canvas/editor/editor.ts";
import { artboardRect } from "../../design/geometry.ts";

/** Back to the layer whose contents were edited. */
export function finishSmartObject(editor: Editor): void {
  const { smartEdit, doc } = editor.state.get();
  editor.patch({ smartEdit: null });
  const board = doc.artboards.find(({ id }) => id === smartEdit?.boardID);
  if (!smartEdit || !board) return;
  editor.setSel({ boardID: board.id, ids: [smartEdit.layerID], board: false });
  editor.fitTo(artboardRect(board));
}
