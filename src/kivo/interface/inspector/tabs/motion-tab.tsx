import { useDeferredValue } from "react";
import { Button, Icon, type IconName, PanelSection } from "../../../../kit/index.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { MOTION, type MotionPreset } from "../../../model/templates/motion.ts";
import { groupsOf } from "../../bins/tiles.tsx";
import { useKivo } from "../../editor/context.ts";
import { EasingLibrary } from "../easing/easing-library.tsx";
import "./motion-tab.css";

const presets = groupsOf(MOTION);

/** Whole animations by one click, and the curves that shape them */
export function MotionTab({ clip }: { readonly clip: KivoClip }) {
  const { change, state } = useKivo();
  const moves = Object.keys(clip.keys).length > 0;
  // The curves lie below the presets. All in one go would stop the page when a design with forty layers arrives.
  const showsCurves = useDeferredValue(true, false);
  const animate = ({ name, apply }: MotionPreset) =>
    change(
      (project) =>
        updateClip(project, clip.id, (now) => apply(now, project.fps, project.width, project.height)),
      name,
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
            onClick={() => change((project) => updateClip(project, clip.id, { keys: {} }), "Clear animation")}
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
