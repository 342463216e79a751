import { brushOf } from "../../../store/brush-library.ts";
import { useEditorState } from "../../editor/use-editor.ts";
import { BrushSize, OptionSlider, ToolTitle } from "../bar-parts.tsx";

/** What a painter changes between two strokes */
export function BrushBar() {
  const { opacity } = useEditorState((state) => brushOf(state.options.brushID));
  const percent = (value: number) => `${value}%`;
  return (
    <>
      <ToolTitle />
      <BrushSize />
      <OptionSlider
        option="brushOpacity"
        label="Opacity"
        unset={opacity}
        min={1}
        max={100}
        format={percent}
      />
    </>
  );
}
