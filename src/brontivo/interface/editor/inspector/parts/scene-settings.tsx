import { Slider, useSlice } from "../../../../../kit/index.ts";
import { touchScene } from "../../../../model/operations/touch.ts";
import { useEditor, useScene } from "../../context.ts";
import { InspectorHeader } from "../inspector-header.tsx";
import { airRows, animationRows, dayGradient, filmRows, groundRows, skyRows } from "../tables/scene.ts";
import { clockText } from "./clock-text.ts";
import { PartSection } from "./part-section.tsx";
import { editPart } from "./part-source.ts";

/** Hour, air, ground and look of the scene: what shows while nothing is selected */
export const SceneSettings = () => (
  <>
    <PartSection part="environment" title="Sky & time" head={<HourSlider />} rows={skyRows} />
    <PartSection part="environment" title="Atmosphere" rows={airRows} />
    <PartSection part="environment" title="Ground & horizon" rows={groundRows} />
    <PartSection part="environment" title="Camera look" rows={filmRows} />
    <PartSection part="animation" title="Animation" rows={animationRows} />
  </>
);

export function SceneTitle() {
  const { history } = useEditor();
  const title = useScene((scene) => scene.title);
  const rename = (next: string) =>
    history.commit(touchScene({ ...history.doc, title: next }), "title", "Rename");
  return <InspectorHeader icon="globe" label="Scene title" name={title} kind="Scene" onRename={rename} />;
}

function HourSlider() {
  const editor = useEditor();
  const hour = useSlice(editor.shown, (scene) => scene.environment.timeOfDay);
  return (
    <Slider
      label={`Time · ${clockText(hour)}`}
      min={0}
      max={24}
      step={0.05}
      value={hour}
      format={(hours) => `${hours.toFixed(1)} h`}
      gradient={dayGradient}
      onChange={(timeOfDay) =>
        editPart(editor, "environment", undefined, (around) => ({ ...around, timeOfDay }), "Time of day")
      }
      {...editor.gesture}
    />
  );
}
