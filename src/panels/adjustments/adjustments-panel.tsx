import { useState } from "react";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { addAdjustmentLayer } from "../../design/operations/adjustment-layers.ts";
import { type AdjustmentPreset, adjustmentPresets } from "./adjustment-presets.ts";
import "./adjustments-panel.css";

/** One press adds a layer that changes everything beneath it. */
export function AdjustmentsPanel() {
  const editor = useEditor();
  const [hovered, setHovered] = useState<string | null>(null);
  const add = ({ name, values }: AdjustmentPreset) => {
    const state = editor.state.get();
    const boardID = activeBoard(state).id;
    const { doc, id } = addAdjustmentLayer(state.doc, boardID, selectedLayers(state)[0]?.id, name, values);
    editor.commit(doc);
    editor.setSel({ boardID, ids: [id], board: false });
    editor.patch({ panel: "design" });
  };
  return (
    <section className="vm3-adjustments">
      <b>{hovered ?? "Add an adjustment"}</b>
      <div onPointerLeave={() => setHovered(null)} data-arrows>
        {adjustmentPresets.map((preset) => (
          <button
            type="button"
            key={preset.name}
            title={preset.name}
            aria-label={preset.name}
            onPointerEnter={() => setHovered(preset.name)}
            onFocus={() => setHovered(preset.name)}
            onClick={() => add(preset)}
          >
            <svg viewBox="0 0 20 20" aria-hidden="true">
              <path d={preset.lines} />
              {preset.solid && <path className="solid" d={preset.solid} />}
            </svg>
          </button>
        ))}
      </div>
      <p>
        Each one adds an adjustment layer that changes everything beneath it. Its settings open in Properties.
      </p>
    </section>
  );
}
