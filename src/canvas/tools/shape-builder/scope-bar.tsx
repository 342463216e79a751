import { altKey, keysText } from "../../../base/platform.ts";
import { Button, SegmentedControl } from "../../../kit/index.ts";
import { useEditor, useEditorState } from "../../editor/use-editor.ts";
import { BarHint, ColourChip, ToolTitle, useOption } from "../bar-parts.tsx";
import { combinableLayers } from "./combinable.ts";

const colours = [
  { value: "artwork", label: "Artwork colour" },
  {
    value: "fill",
    label: (
      <>
        Fill <ColourChip />
      </>
    ),
  },
] as const;

export function ShapeBuilderBar() {
  const editor = useEditor();
  const ready = useEditorState((state) => combinableLayers(state).length > 1);
  const [colour, setColour] = useOption("builderColour");
  return (
    <>
      <ToolTitle />
      {ready && (
        <SegmentedControl
          label="Merged colour"
          value={colour ?? "artwork"}
          options={colours}
          onChange={setColour}
        />
      )}
      <BarHint>
        {ready ? (
          <>
            Drag across pieces to <b>merge</b> · {altKey} cuts away · {keysText("⇧")}-drag a box · click one
            to split it
          </>
        ) : (
          "Select two or more overlapping shapes (Shift-click), then drag across the pieces"
        )}
      </BarHint>
      <Button kind="quiet" onClick={() => editor.setTool("select")}>
        Done
      </Button>
    </>
  );
}
