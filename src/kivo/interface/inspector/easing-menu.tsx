/*
 * Offers a single easing for several properties of one clip. The menu shows the easing of the
 * first keyframe of the first property that has any, even if others differ, and a choice goes to
 * all keyframes of those properties in one change.
 */
import { Select } from "../../../kit/index.ts";
import { easings } from "../../model/evaluation/easing.ts";
import { updateClip } from "../../model/operations/changes.ts";
import type { EaseName } from "../../model/records/keyframe.ts";
import { useKivo, useProject } from "../editor/context.ts";

interface KeyframeEasingMenuProps {
  readonly id: string;
  readonly paths: readonly string[];
}

/** The easing of all keyframes of these properties; absent while none of them moves */
export function KeyframeEasingMenu({ id, paths }: KeyframeEasingMenuProps) {
  const { change } = useKivo();
  const keys = useProject((project) => project.clips.find((clip) => clip.id === id)?.keys);
  // An empty list counts as not moving, so the first keyframe read below is there.
  const keyed = paths.filter((path) => keys?.[path]?.length);
  if (!keyed.length) return null;
  const shown = keys![keyed[0]!]![0]!.ease;
  const set = (ease: string) =>
    change(
      (project) =>
        updateClip(project, id, (clip) => ({
          ...clip,
          keys: {
            ...clip.keys,
            ...Object.fromEntries(
              keyed.map((path) => [
                path,
                (clip.keys[path] ?? []).map((key) => ({ ...key, ease: ease as EaseName })),
              ]),
            ),
          },
        })),
      "Easing",
    );
  // "Own curve" is listed only while it is the one shown, and choosing it writes nothing, as this
  // menu has no curve to give.
  return (
    <div className="vm3-rows">
      <Select
        label="Easing"
        showLabel
        value={shown}
        options={[
          ...easings.map((easing) => ({ value: easing.id as string, label: easing.label })),
          ...(shown === "bezier" ? [{ value: "bezier", label: "Own curve" }] : []),
        ]}
        onChange={(ease) => ease !== "bezier" && set(ease)}
      />
    </div>
  );
}
