import { keysText } from "../../base/platform.ts";
import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { IconButton, type IconName } from "../../kit/index.ts";
import { openLayerStyle } from "../layer-style.ts";
import { ColourLabels } from "./colour-labels.tsx";
import type { LayerActions } from "./layer-actions.ts";

interface FooterProps {
  readonly actions: LayerActions;
  readonly docked: boolean;
}

interface FooterButton {
  readonly icon: IconName;
  readonly label: string;
  readonly title?: string;
  /** As with ⌘ */
  readonly keys?: string;
  readonly active?: boolean;
  readonly disabled?: boolean;
  readonly onClick: () => void;
}

export function LayerFooter({ actions, docked }: FooterProps) {
  const editor = useEditor();
  const [count, grouped, clips, only] = useEditorState((state) => {
    const layers = selectedLayers(state);
    return [
      layers.length,
      layers.some(({ kind }) => kind === "group"),
      layers[0]?.clip === true,
      layers.length === 1 ? layers[0].id : null,
    ] as const;
  });
  const none = count === 0;
  const group = {
    icon: "folder",
    label: "Group",
    keys: "⌘G",
    disabled: none,
    onClick: actions.group,
  } as const;
  const adjustment = {
    icon: "adjust",
    label: "New adjustment layer",
    onClick: actions.addAdjustment,
  } as const;
  const remove = { icon: "trash", label: "Delete", disabled: none, onClick: actions.remove } as const;
  const style = () => {
    if (only) openLayerStyle(editor, only);
  };

  const short: readonly FooterButton[] = [
    { icon: "fx", label: "Layer style", title: "Layer style…", disabled: only === null, onClick: style },
    { icon: "persona-photo", label: "Add layer mask", disabled: none, onClick: actions.addMask },
    adjustment,
    group,
    { icon: "new-layer", label: "New layer", onClick: actions.newLayer },
    { ...remove, title: "Delete layer" },
  ];
  const long: readonly FooterButton[] = [
    {
      icon: "plus",
      label: "New layer",
      title: "New layer — new artwork goes into it",
      onClick: actions.newLayer,
    },
    group,
    { icon: "group", label: "Ungroup", keys: "⇧⌘G", disabled: !grouped, onClick: actions.ungroup },
    {
      icon: "clip",
      label: "Clipping mask",
      title: "Clip to the layer below",
      keys: "⌥⌘G",
      active: clips,
      disabled: none,
      onClick: actions.clip,
    },
    { icon: "fx", label: "Effects", disabled: none, onClick: actions.showEffects },
    {
      icon: "eraser",
      label: "Add layer mask",
      title: "Add a layer mask and paint it (E hides, Shift+E reveals)",
      disabled: none,
      onClick: actions.addMask,
    },
    { icon: "persona-paint", label: "Blending options", disabled: only === null, onClick: style },
    adjustment,
    { icon: "chevron", label: "Bring forward", keys: "⌘]", disabled: none, onClick: actions.forward },
    { icon: "copy", label: "Duplicate", keys: "⌘J", disabled: none, onClick: () => actions.duplicate() },
    remove,
  ];
  return (
    <>
      <footer className={`vm3-layer-actions ${docked ? "lean" : ""}`}>
        {(docked ? short : long).map(({ keys, ...button }) => (
          <IconButton small key={button.icon} keys={keys && keysText(keys)} {...button} />
        ))}
      </footer>
      {!docked && !none && <ColourLabels actions={actions} />}
    </>
  );
}
