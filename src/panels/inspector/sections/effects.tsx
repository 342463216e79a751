import { selectedLayers, singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Layer } from "../../../design/records/index.ts";
import { Button, IconButton } from "../../../kit/index.ts";
import { layerEffectKinds } from "../../effects/effect-kinds.ts";
import { hasLayerStyle, openLayerStyle } from "../../layer-style.ts";
import { type InspectorSection, isAdjustment } from "../section.ts";
import { selectionHasEffects } from "../tables.ts";
import { useLayers } from "../use-layers.ts";

export const effectsSection: InspectorSection = {
  id: "effects",
  title: "Effects",
  shows: ({ lead, asIs }) =>
    lead !== undefined && lead.kind !== "adjust" && !asIs && (hasLayerStyle() || lead.effects !== undefined),
  Body: Effects,
  Actions: RemoveAll,
};

const takesEffects = (layer: Layer) => !isAdjustment(layer);
const usual = { effects: undefined } as const;

/** What the layer has, each to be switched off and on; the rest is in the layer style. */
function Effects() {
  const editor = useEditor();
  const { values, set } = useLayers(takesEffects, usual);
  const single = useEditorState((state) => singleLayer(state)?.id);
  const there = layerEffectKinds.filter(({ key }) => values.effects?.[key]);
  return (
    <div className="vm3-two vm3-effects-section">
      {there.map(({ key, label }) => {
        const on = values.effects?.[key]?.enabled === true;
        return (
          <div className="vm3-effect-line" key={key}>
            <IconButton
              small
              icon={on ? "eye" : "eye-off"}
              label={`${on ? "Hide" : "Show"} ${label}`}
              onClick={() =>
                set(({ effects }) =>
                  effects?.[key] ? { effects: { ...effects, [key]: { ...effects[key], enabled: !on } } } : {},
                )
              }
            />
            <button type="button" onClick={() => single && openLayerStyle(editor, single, key)}>
              {label}
            </button>
          </div>
        );
      })}
      {hasLayerStyle() && single && (
        <div className="vm3-chips">
          <Button kind="quiet" icon="fx" onClick={() => openLayerStyle(editor, single)}>
            Layer style…
          </Button>
        </div>
      )}
    </div>
  );
}

function RemoveAll() {
  const { set } = useLayers(takesEffects, usual);
  const some = useEditorState((state) => selectionHasEffects(selectedLayers(state)));
  if (!some) return null;
  return (
    <IconButton small icon="close" label="Remove all effects" onClick={() => set({ effects: undefined })} />
  );
}
