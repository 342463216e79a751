/*
 * Lists and edits the effects of the selected layers, with a button in the section's actions that
 * removes them all. Both parts use the same predicate and defaults, so they address the same
 * layers. Adjustment layers are left out.
 */
import { selectedLayers, singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Layer } from "../../../design/records/index.ts";
import { IconButton } from "../../../kit/index.ts";
import { EffectsList } from "../../effects/effects-list.tsx";
import { openLayerStyle } from "../../layer-style.ts";
import { type InspectorSection, isAdjustment } from "../section.ts";
import { selectionHasEffects } from "../tables.ts";
import { useLayers } from "../use-layers.ts";

export const effectsSection: InspectorSection = {
  id: "effects",
  title: "Effects",
  shows: ({ lead, asIs }) => lead !== undefined && lead.kind !== "adjust" && !asIs,
  Body: Effects,
  Actions: RemoveAll,
};

const takesEffects = (layer: Layer) => !isAdjustment(layer);
const usual = { effects: undefined } as const;

/**
 * An edit reaches set as a function, so it starts from the effects of the layer it is given, not
 * from the values on display.
 */
function Effects() {
  const editor = useEditor();
  const { values, set, gesture } = useLayers(takesEffects, usual);
  // The layer style window is opened for one layer id, so with several layers selected the list
  // receives no handler for it.
  const single = useEditorState((state) => singleLayer(state)?.id);
  return (
    <div className="vm3-effects-section">
      <EffectsList
        effects={values.effects}
        onEdit={(edit) => set(({ effects }) => ({ effects: edit(effects) }))}
        onHalftoneTool={() => editor.setTool("halftone")}
        onOpenStyle={single ? (page) => openLayerStyle(editor, single, page) : undefined}
        {...gesture}
      />
    </div>
  );
}

function RemoveAll() {
  const { set } = useLayers(takesEffects, usual);
  // Checks the selection itself rather than the values from the hook, and the button disappears
  // once no effects are left.
  const some = useEditorState((state) => selectionHasEffects(selectedLayers(state)));
  if (!some) return null;
  return (
    <IconButton small icon="close" label="Remove all effects" onClick={() => set({ effects: undefined })} />
  );
}
