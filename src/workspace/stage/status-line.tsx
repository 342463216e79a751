import { counted } from "../../base/counted.ts";
import { keysText } from "../../base/platform.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { toolHint } from "../../canvas/tools/hints.ts";
import { printConditionById } from "../../formats/print-colour/index.ts";
import { proofColours } from "../commands/menus/view.ts";
import { useShortcuts } from "../frame/use-command.ts";

export function StatusLine() {
  const board = useEditorState((state) => {
    const { name, width, height, print } = activeBoard(state);
    return `${name} · ${width} × ${height}${print ? " · print" : ""}`;
  });
  const count = useEditorState((state) => {
    const selected = selectedLayers(state).length;
    return selected ? `${selected} selected` : counted(state.doc.artboards.length, "artboard");
  });
  const clauses = useEditorState(toolHint).split(" · ");
  return (
    <footer className="vemble-status">
      <span>{board}</span>
      <span>{count}</span>
      <ProofChip />
      <span className="hint">
        {clauses.map((clause, place) => (
          <span key={clause}>{place ? ` · ${clause}` : clause}</span>
        ))}
      </span>
    </footer>
  );
}

/** While the board shows the colours of a press */
function ProofChip() {
  const editor = useEditor();
  const { proof, gamutWarning } = useEditorState((state) => state.options);
  const keys = useShortcuts()(proofColours);
  if (!proof) return null;
  const paper = printConditionById(proof).name.toLowerCase();
  return (
    <button
      type="button"
      title={`Proofing for ${paper} · ${keys ? keysText(keys) : "press"} to turn off`}
      onClick={() => editor.setOption("proof", undefined)}
    >
      CMYK proof{gamutWarning && " · gamut"}
    </button>
  );
}
