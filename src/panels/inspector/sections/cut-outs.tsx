/*
 * Offers the masking tools for a single picture, and a quick way to remove a solid background. The
 * colour and its tolerances live in a store outside the component, which the controls patch and
 * the remove button reads. Both actions look up document, board and layer at the moment of the
 * click. Removal itself is a request to the editor, carried out as an erasing cut in the mask.
 */
import { createStore } from "../../../base/store.ts";
import { activeBoard, singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor } from "../../../canvas/editor/use-editor.ts";
import { Button, CheckBox, ColourField, IconButton, Slider, useSlice } from "../../../kit/index.ts";
import type { ColourKey } from "../../../photo/cut-out/colour-cut.ts";
import { sampleLayerColour } from "../../../render/selection/layer-pixels.ts";
import { MaskTools } from "../../mask/mask-tools.tsx";
import type { InspectorSection } from "../section.ts";
import { ToolChips } from "./tool-chips.tsx";

/**
 * Paint layers are also images by kind, so they have to be excluded separately. The opens test
 * looks for an existing mask.
 */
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

/** Kept from one picture to the next */
const colourKey = createStore<ColourKey>({
  colour: "#ffffff",
  tolerance: 18,
  softness: 8,
  contiguous: true,
});

function CutOuts() {
  const editor = useEditor();
  // Subscribes to the whole record, since the controls below use every part of it.
  const key = useSlice(colourKey, (all) => all);
  const change = colourKey.patch;

  // A function rather than values taken while rendering: the component does not subscribe to the
  // document, so captured values could be out of date by the time of a click.
  const seen = () => {
    const state = editor.state.get();
    return { doc: state.doc, board: activeBoard(state), layer: singleLayer(state) };
  };
  // Samples the point at x 2, y 2 rather than the very first pixel. If there is no single layer,
  // or sampling yields no colour, the stored colour stays as it was.
  const pickCorner = () => {
    const { doc, board, layer } = seen();
    const colour = layer && sampleLayerColour(board, layer, doc, editor.images, { x: 2, y: 2 });
    if (colour) change({ colour });
  };
  const remove = async () => {
    const { board, layer } = seen();
    // The tolerances are copied into the cut, so moving a slider while the request runs does not
    // alter it.
    const cut = { kind: "colour", ...key } as const;
    // Without a single layer this is falsy and nothing is requested. Board and layer are fixed by
    // id before the wait, so selecting something else meanwhile does not redirect the cut.
    const hiding = layer && ({ boardID: board.id, layerID: layer.id, mode: "erase", cut } as const);
    // The request is optional and its result counts: the message appears only after it resolves to
    // something truthy, not when it is absent or reports no cut.
    if (hiding && (await editor.requests.hideColour?.(hiding)))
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
