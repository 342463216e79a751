import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Layer } from "../../../design/records/index.ts";
import { Button } from "../../../kit/index.ts";
import { type EffectsEdit, withEffect } from "../../effects/effect-edits.ts";
import { HalftoneEditor, HalftoneLooks } from "../../effects/halftone-editor.tsx";
import type { InspectorSection } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const halftoneToolSection: InspectorSection = {
  id: "tool-halftone",
  title: "Halftone shading",
  shows: ({ tool }) => tool === "halftone",
  Body: HalftoneTool,
};

const canBeShaded = ({ kind }: Layer) => kind !== "group" && kind !== "adjust";

/** The shading that the tool aims */
function HalftoneTool() {
  const target = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer !== null && canBeShaded(layer);
  });
  const { values, set, gesture } = useLayers(canBeShaded, { effects: undefined });
  const edit = (change: EffectsEdit) => set(({ effects }) => ({ effects: change(effects) }));
  if (!target)
    return (
      <p className="vm3-hint">
        Select a shape, text, picture or drawing, then drag across it to shade it with halftone dots.
      </p>
    );
  return (
    <>
      {values.effects?.halftone?.enabled ? (
        <>
          <div className="vm3-effect on">
            <HalftoneEditor effects={values.effects} onEdit={edit} {...gesture} />
          </div>
          <div className="vm3-chips">
            <Button kind="quiet" onClick={() => edit(withEffect("halftone", { enabled: false }))}>
              Turn halftone off
            </Button>
          </div>
        </>
      ) : (
        <HalftoneLooks onEdit={edit} />
      )}
      <p className="vm3-hint">
        Drag across the layer to aim the shading: it runs from where you press to where you let go. Hold Alt
        for radial (from a centre), Shift to snap to 45°. Pick a look above, or fine-tune below.
      </p>
    </>
  );
}
