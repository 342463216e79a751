import { type ColourSlot, layerColour, layerColourPatch } from "../../design/fill-and-stroke.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Design, Layer, LayerPatch } from "../../design/records/index.ts";
import type { Editor, EditorState } from "./editor.ts";
import { activeBoard, selectedLayers } from "./selectors.ts";
import type { ToolID } from "./tool-list.ts";

const painting: readonly ToolID[] = ["brush", "bucket", "blob", "fill"];

/** With these a colour is for the next stroke or click, whatever the last one left selected. */
export const paintsWithColour = ({ tool }: EditorState): boolean => painting.includes(tool);

/** The selected layers that a colour goes to; without any it is the one of what comes next. */
export const layersToColour = (state: EditorState): readonly Layer[] =>
  paintsWithColour(state) ? [] : selectedLayers(state).filter((layer) => layerColour(layer, "fill") !== null);

/** What the fill and stroke swatches show */
export function shownColour(state: EditorState, slot: ColourSlot): string {
  const [layer] = layersToColour(state);
  return (layer && layerColour(layer, slot)) ?? state.options[slot];
}

export function applyColour(editor: Editor, slot: ColourSlot, colour: string): void {
  const { ids } = editor.state.get().sel;
  const recolours = layersToColour(editor.state.get()).length > 0;
  // What is drawn next has the colour that was chosen last.
  editor.setOption(slot, colour);
  if (recolours) editor.commit(coloured(editor, slot, colour), `colour-${slot}-${ids.join()}`);
}

/** The design with the selected layers in that colour. */
export const coloured = (editor: Editor, slot: ColourSlot, colour: string): Design =>
  patched(editor, (layer) => layerColourPatch(layer, slot, colour));

export function swapColours(editor: Editor): void {
  const state = editor.state.get();
  if (layersToColour(state).length) {
    editor.commit(
      patched(editor, (layer) =>
        bothColours(layer, layerColour(layer, "stroke"), layerColour(layer, "fill")),
      ),
    );
    return;
  }
  const { fill, stroke } = state.options;
  editor.setOption("fill", stroke);
  editor.setOption("stroke", fill);
}

export function defaultColours(editor: Editor): void {
  if (layersToColour(editor.state.get()).length) {
    editor.commit(patched(editor, (layer) => bothColours(layer, "#ffffff", "#000000")));
    return;
  }
  editor.setOption("fill", "#ffffff");
  editor.setOption("stroke", "#000000");
}

const bothColours = (layer: Layer, fill: string | null, stroke: string | null): LayerPatch => ({
  ...(fill && layerColourPatch(layer, "fill", fill)),
  ...(stroke && layerColourPatch(layer, "stroke", stroke)),
});

function patched(editor: Editor, patch: (layer: Layer) => LayerPatch): Design {
  const state = editor.state.get();
  return updateLayers(state.doc, activeBoard(state).id, state.sel.ids, patch);
}
