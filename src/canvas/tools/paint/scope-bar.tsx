import { brushOf } from "../../../store/brush-library.ts";
import { useEditorState } from "../../editor/use-editor.ts";
import { OptionSlider, ToolTitle } from "../bar-parts.tsx";

/** What a painter changes between two strokes. Large pages need large brushes. */
export function BrushBar() {
  const { opacity } = useEditorState((state) => brushOf(state.options.brushID));
  const percent = (value: number) => `${value}%`;
  return (
    <>
      <ToolTitle />
      <OptionSlider option="brushSize" label="Size" min={1} max={1000} format={(value) => `${value} px`} />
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
