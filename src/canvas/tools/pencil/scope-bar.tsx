import { altKey } from "../../../base/platform.ts";
import { useEditorState } from "../../editor/use-editor.ts";
import { BarHint, OptionBox, OptionSlider, ToolTitle } from "../bar-parts.tsx";

/** For the pencil and for what smooths its lines. */
export function PencilBar() {
  const pencil = useEditorState((state) => state.tool === "pencil");
  return (
    <>
      <ToolTitle />
      <OptionSlider
        option="pencilFidelity"
        label="Accurate"
        format={() => "Smooth"}
        min={1}
        max={5}
        title="Accurate follows your hand closely; Smooth irons out wobbles"
      />
      {pencil && <OptionBox option="pencilEdit" label="Redraw selected paths" />}
      {pencil && <OptionBox option="pencilClose" label="Close near the start" />}
      <BarHint>{pencil ? `${altKey} closes the shape` : "Brush over a selected path"}</BarHint>
    </>
  );
}
