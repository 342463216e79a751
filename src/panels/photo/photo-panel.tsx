import { keysText } from "../../base/platform.ts";
import { singleLayer } from "../../canvas/editor/selectors.ts";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { Icon } from "../../kit/index.ts";
import { isPicture } from "../inspector/section.ts";
import { LayerAdjustments } from "./layer-adjustments.tsx";
import { LocalAdjustments } from "./local-adjustments.tsx";
import "./photo.css";

/** The darkroom of the photo workspace: everything for the selected picture */
export function PhotoPanel() {
  const photo = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer?.kind === "image" && !layer.licenceLocked ? layer.id : null;
  });
  if (photo)
    return (
      <div className="vm3-photo" key={photo}>
        <LocalAdjustments />
        <LayerAdjustments fits={isPicture} finer />
      </div>
    );
  return (
    <div className="vm3-photo empty">
      <Icon name="persona-photo" size={28} />
      <b>Pick a photo to edit</b>
      <p>
        {`Select a picture on the canvas, or open one with ${keysText("⌘O")}. Hold \\ to compare with the original.`}
      </p>
    </div>
  );
}
