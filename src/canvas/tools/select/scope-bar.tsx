import { isMac, keysText } from "../../../base/platform.ts";
import { useEditorState } from "../../editor/use-editor.ts";
import { BarHint, BarTitle, OptionBox } from "../bar-parts.tsx";

export function MoveBar() {
  const hint = useEditorState((state) => {
    if (state.options.autoSelect === false)
      return `${isMac ? "⌘-" : "Ctrl+"}click picks the layer under the pointer`;
    if (state.pixelSel) return "Drag inside the selection to move its pixels";
    return `Alt-drag duplicates · ${keysText("⇧⌘T")} repeats the last move`;
  });
  return (
    <>
      <BarTitle icon="select">Move</BarTitle>
      <OptionBox option="autoSelect" label="Auto-select" />
      <OptionBox option="showTransform" label="Show transform controls" />
      <OptionBox option="smartGuides" label="Smart guides" />
      <BarHint>{hint}</BarHint>
    </>
  );
}
