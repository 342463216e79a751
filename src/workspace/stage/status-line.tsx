import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { toolHint } from "../../canvas/tools/hints.ts";

export function StatusLine() {
  const board = useEditorState((state) => {
    const { name, width, height, print } = activeBoard(state);
    return `${name} · ${width} × ${height}${print ? " · print" : ""}`;
  });
  const count = useEditorState((state) => {
    const selected = selectedLayers(state).length;
    const boards = state.doc.artboards.length;
    if (selected) return `${selected} selected`;
    return boards === 1 ? "1 artboard" : `${boards} artboards`;
  });
  const hint = useEditorState(toolHint);
  return (
    <footer className="vemble-status">
      <span>{board}</span>
      <span>{count}</span>
      <span>{hint}</span>
    </footer>
  );
}
