/*
 * Writes ready-made animations into clips, and offers the easing library and the way to the graph
 * editor. A click on a preset runs from animate through changeAll, which gathers the edited clips,
 * leaves out audio and gives updateClips one function to apply to them. The clip passed in is used
 * for the easing library and to tell whether there are keyframes to clear or to open in the graph.
 * The library is missing from the first render and follows in a deferred one.
 */
import { useDeferredValue } from "react";
import { Button, Icon, type IconName, PanelSection } from "../../../../kit/index.ts";
import { type ClipChange, updateClips } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import { MOTION, type MotionPreset } from "../../../model/templates/motion.ts";
import { groupsOf } from "../../bins/tiles.tsx";
import { editedClips, idsOf } from "../../commands/reach.ts";
import { useKivo } from "../../editor/context.ts";
import { EasingLibrary } from "../easing/easing-library.tsx";
import "./motion-tab.css";

const presets = groupsOf(MOTION);

/** Whole animations by one click, and the curves that shape them */
export function MotionTab({ clip }: { readonly clip: KivoClip }) {
  const editor = useKivo();
  const { change, state } = editor;
  // Looks at the shown clip only, though clearing then acts on the whole selection.
  const moves = Object.keys(clip.keys).length > 0;
  // The curves lie below the presets. All in one go would stop the page when a design with forty layers arrives.
  const showsCurves = useDeferredValue(true, false);
  /** Whole animations are for all that is selected, such as the layers of a design that has just come in. */
  const changeAll = (step: string, way: (project: KivoProject) => ClipChange) =>
    change((project) => {
      // The selection is read when the change runs, not when the tab was drawn. The function way
      // is called once with the project, and what it returns does the work on the clips.
      const pictures = editedClips(editor).filter(({ kind }) => kind !== "audio");
      return updateClips(project, idsOf(pictures), way(project));
    }, step);
  // The preset's name becomes the name of the step. Frame rate and frame size come from the
  // project being changed, so the preset is worked out for its current settings.
  const animate = ({ name, apply }: MotionPreset) =>
    changeAll(
      name,
      ({ fps, width, height }) =>
        (now) =>
          apply(now, fps, width, height),
    );
  return (
    <>
      <PanelSection title="Motion presets" icon="sparkle">
        <p className="vm3-hint">
          One click writes real keyframes — tweak them in the graph editor afterwards.
        </p>
        {presets.map(([group, list]) => (
          <div key={group} className="kv-motions" data-arrows>
            <h4>{group}</h4>
            {list.map((preset) => (
              <button type="button" key={preset.id} title={preset.name} onClick={() => animate(preset)}>
                <Icon name={preset.icon as IconName} size={14} />
                <span>{preset.name}</span>
              </button>
            ))}
          </div>
        ))}
        {moves && (
          <Button
            kind="quiet"
            icon="trash"
            onClick={() => changeAll("Clear animation", () => (now) => ({ ...now, keys: {} }))}
          >
            Clear all keyframes
          </Button>
        )}
      </PanelSection>
      <PanelSection title="Flow · easing" icon="wave">
        {showsCurves && <EasingLibrary clip={clip} />}
      </PanelSection>
      <div className="kv-open-graph">
        <Button icon="scopes" disabled={!moves} onClick={() => state.patch({ graphOpen: true })}>
          Open the graph editor
        </Button>
      </div>
    </>
  );
}
