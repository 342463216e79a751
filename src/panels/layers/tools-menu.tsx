/*
 * Builds the menu behind the "more" button. A docked panel puts commands for the selection, with
 * the colour labels, above the list that is otherwise shown alone. Both lists are built from the
 * editor's selection on render, so what is disabled or ticked follows it. Most entries hand over a
 * function of the LayerActions passed in; rasterizing and the layer style go through the editor
 * instead.
 */
import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { type MenuItem, MenuList, Popover } from "../../kit/index.ts";
import { openLayerStyle } from "../layer-style.ts";
import { ColourLabels } from "./colour-labels.tsx";
import type { LayerActions } from "./layer-actions.ts";

interface LayerToolsProps {
  readonly actions: LayerActions;
  readonly docked: boolean;
}

/** What is done less often than the buttons of the panel */
export const LayerTools = (props: LayerToolsProps) => (
  <Popover label="Layer tools" icon="more" iconOnly className="right">
    {(close) => <Tools {...props} close={close} />}
  </Popover>
);

/**
 * Just one list asks for the focus: the one for the selection when docked, as it then stands on
 * top, otherwise this one.
 */
function Tools({ actions, docked, close }: LayerToolsProps & { readonly close: () => void }) {
  const items = useBoardItems(actions);
  return (
    <>
      {docked && <SelectionTools actions={actions} close={close} />}
      <MenuList items={items} close={close} focusFirst={!docked} />
    </>
  );
}

function SelectionTools({ actions, close }: { readonly actions: LayerActions; readonly close: () => void }) {
  // With nothing selected the colour labels are left out, while the entries of the list stay and
  // are disabled.
  const some = useEditorState((state) => selectedLayers(state).length > 0);
  const items = useSelectionItems(actions);
  return (
    <>
      <MenuList items={items} close={close} focusFirst />
      {some && <ColourLabels actions={actions} onDone={close} />}
      <hr />
    </>
  );
}

function useSelectionItems(actions: LayerActions): MenuItem[] {
  const editor = useEditor();
  const layers = useEditorState(selectedLayers);
  const none = layers.length === 0;
  // Undefined when nothing is selected. In a mixed selection the tick for clipping shows the state
  // of this first layer alone.
  const [key] = layers;
  // An editor without this request gets no such entry at all. With it, one selected layer that is
  // neither an adjustment nor painted is enough to enable the entry, so text together with a
  // painted layer can be merged.
  const { rasterize } = editor.requests;
  return [
    { label: "New layer", action: actions.newLayer },
    ...(rasterize
      ? [
          {
            label: layers.length > 1 ? "Merge into one pixel layer" : "Rasterize layer",
            disabled: !layers.some((layer) => layer.kind !== "adjust" && !layer.paint),
            action: rasterize,
          },
        ]
      : []),
    { label: "Duplicate layer", disabled: none, action: actions.duplicate },
    { label: "Ungroup", disabled: !layers.some(({ kind }) => kind === "group"), action: actions.ungroup },
    { label: "Clip to the layer below", checked: key?.clip === true, disabled: none, action: actions.clip },
    { label: "Bring forward", disabled: none, action: actions.forward },
    {
      label: "Layer style…",
      disabled: layers.length !== 1,
      // The assertion on key relies on the entry being disabled unless exactly one layer is
      // selected.
      action: () => openLayerStyle(editor, key!.id),
    },
  ];
}

function useBoardItems(actions: LayerActions): MenuItem[] {
  // Undefined stands for an empty selection. Only the first layer counts: text followed by a shape
  // still enables the choice by font.
  const kind = useEditorState((state) => selectedLayers(state)[0]?.kind);
  const none = kind === undefined;
  return [
    { label: "Name every layer", action: actions.nameAll },
    { label: "Select same kind", disabled: none, action: () => actions.selectSimilar("kind") },
    { label: "Select same colour", disabled: none, action: () => actions.selectSimilar("fill") },
    { label: "Select same font", disabled: kind !== "text", action: () => actions.selectSimilar("font") },
    { label: "Select same blend mode", disabled: none, action: () => actions.selectSimilar("blend") },
    "divider",
    { label: "Delete hidden layers", danger: true, action: actions.removeHidden },
    { label: "Close all groups", action: actions.closeGroups },
    { label: "Show and unlock all", action: actions.showAndUnlock },
  ];
}
