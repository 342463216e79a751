import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { chipStyle } from "../../kit/index.ts";
import type { LayerActions } from "./layer-actions.ts";

/** Stored with the layers; the first is none. */
const labelColours = ["", "#e66b7c", "#f0a54a", "#e8cf4f", "#7cc68a", "#5aa7e6", "#a98be6", "#9a9aa3"];

interface ColourLabelsProps {
  readonly actions: LayerActions;
  readonly onDone?: () => void;
}

export function ColourLabels({ actions, onDone }: ColourLabelsProps) {
  const ids = useEditorState((state) => state.sel.ids);
  const current = useEditorState((state) => selectedLayers(state)[0]?.label ?? "");
  return (
    <div className="vm3-label-colours" role="group" aria-label="Colour label" data-arrows>
      {labelColours.map((colour) => (
        <button
          type="button"
          key={colour}
          className={colour ? "" : "none"}
          title={colour ? "Colour label" : "No label"}
          aria-label={colour ? `Colour label ${colour}` : "No label"}
          aria-pressed={colour === current}
          style={chipStyle(colour || "transparent")}
          onClick={() => {
            actions.update(ids, { label: colour || undefined });
            onDone?.();
          }}
        />
      ))}
    </div>
  );
}
