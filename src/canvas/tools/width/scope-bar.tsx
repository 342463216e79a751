import { altKey } from "../../../base/platform.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { Button } from "../../../kit/index.ts";
import { activeBoard, selectedLayers } from "../../editor/selectors.ts";
import { useEditor, useEditorState } from "../../editor/use-editor.ts";
import { BarHint, ToolTitle } from "../bar-parts.tsx";

export function WidthBar() {
  const editor = useEditor();
  const varied = useEditorState((state) => {
    const [layer] = selectedLayers(state);
    return layer?.widthProfile?.length ? layer.id : null;
  });
  const reset = (id: string) => {
    const state = editor.state.get();
    editor.commit(updateLayers(state.doc, activeBoard(state).id, [id], { widthProfile: undefined }));
  };
  return (
    <>
      <ToolTitle />
      {varied && (
        <Button kind="quiet" onClick={() => reset(varied)}>
          Reset width
        </Button>
      )}
      <BarHint>{`Drag out from a stroke to swell it, in to taper · ${altKey}-click a point to remove it`}</BarHint>
    </>
  );
}
