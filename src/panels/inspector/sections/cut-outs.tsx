import { createStore } from "../../../base/store.ts";
import { activeBoard, singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor } from "../../../canvas/editor/use-editor.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { Button, CheckBox, ColourField, IconButton, Slider, useSlice } from "../../../kit/index.ts";
import { readLayerPixels, sampleLayerColour } from "../../../render/selection/layer-pixels.ts";
import { MaskTools } from "../../mask/mask-tools.tsx";
import { type ColourKey, withoutColour } from "../remove-colour.ts";
import type { InspectorSection } from "../section.ts";
import { ToolChips } from "./tool-chips.tsx";

export const cutOutsSection: InspectorSection = {
  id: "mask",
  title: "Cut-outs & masks",
  shows: ({ single, asIs }) => single?.kind === "image" && !single.paint && !asIs,
  opens: ({ single }) => single?.mask !== undefined,
  Body: CutOuts,
};

const tools = [
  { id: "mask-erase", icon: "eraser", label: "Erase" },
  { id: "mask-restore", icon: "restore", label: "Restore" },
  { id: "smart-erase", icon: "smart", label: "Colour eraser" },
  { id: "lasso", icon: "lasso", label: "Lasso" },
  { id: "wand", icon: "wand", label: "Magic wand" },
] as const;

/** Pixels of the longest side that a background is removed at */
const workSide = 1400;

/** Kept from one picture to the next */
const colourKey = createStore<ColourKey>({
  colour: "#ffffff",
  tolerance: 18,
  softness: 8,
  contiguous: true,
});

function CutOuts() {
  const editor = useEditor();
  const key = useSlice(colourKey, (all) => all);
  const change = colourKey.patch;

  const seen = () => {
    const state = editor.state.get();
    return { doc: state.doc, board: activeBoard(state), layer: singleLayer(state) };
  };
  const pickCorner = () => {
    const { doc, board, layer } = seen();
    const colour = layer && sampleLayerColour(board, layer, doc, editor.images, { x: 2, y: 2 });
    if (colour) change({ colour });
  };
  const remove = () => {
    const { doc, board, layer } = seen();
    const picture = layer && readLayerPixels(board, layer, doc, editor.images, workSide);
    if (!picture) return editor.notify("The picture is still loading.");
    editor.commit(updateLayers(doc, board.id, [layer.id], { mask: withoutColour(layer.mask, picture, key) }));
    editor.notify("Background removed. It's a mask, so Undo last cut brings it back.");
  };

  return (
    <>
      <ToolChips tools={tools} />
      <MaskTools />
      <span className="vm3-label">Remove a solid background</span>
      <div className="vm3-two">
        <ColourField label="Colour" value={key.colour} onChange={(colour) => change({ colour })} />
        <IconButton small icon="eyedropper" label="Pick the corner colour" onClick={pickCorner} />
      </div>
      <div className="vm3-two">
        <Slider
          label="Tolerance"
          min={1}
          max={100}
          value={key.tolerance}
          onChange={(tolerance) => change({ tolerance })}
        />
        <Slider
          label="Edge softness"
          min={0}
          max={50}
          value={key.softness}
          onChange={(softness) => change({ softness })}
        />
      </div>
      <CheckBox
        label="Only from the edges"
        checked={key.contiguous}
        onChange={(contiguous) => change({ contiguous })}
      />
      <div className="vm3-chips">
        <Button kind="quiet" icon="remove" onClick={remove}>
          Remove colour
        </Button>
      </div>
    </>
  );
}
