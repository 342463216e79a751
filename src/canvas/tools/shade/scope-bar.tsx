import { layerDisplayName } from "../../../design/design-summary.ts";
import { ColourField, SegmentedControl } from "../../../kit/index.ts";
import { singleLayer } from "../../editor/selectors.ts";
import { useEditorState } from "../../editor/use-editor.ts";
import { BarHint, BrushSize, OptionSlider, ToolTitle, useOption } from "../bar-parts.tsx";

const modes = [
  { value: "shade", label: "Shadow" },
  { value: "light", label: "Light" },
] as const;

export function ShadeBar() {
  const [mode, setMode] = useOption("shadeMode");
  const [colour, setColour] = useOption(mode === "light" ? "lightColour" : "shadeColour");
  const inside = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer && layerDisplayName(layer, state.doc.assets);
  });
  return (
    <>
      <ToolTitle />
      <BrushSize />
      <SegmentedControl label="Paints" value={mode} options={modes} onChange={setMode} />
      <ColourField label="Colour" value={colour} onChange={setColour} />
      <OptionSlider
        option="shadeOpacity"
        label="Strength"
        min={5}
        max={100}
        format={(value) => `${value}%`}
      />
      <BarHint>{inside ? `Painting inside ${inside}` : "Select a shape, then paint"}</BarHint>
    </>
  );
}
