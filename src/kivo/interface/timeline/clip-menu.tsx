/*
 * Builds the menu that opens on a clip in the timeline and closes over the editor to carry out
 * what is chosen. Its entries are of two sorts: shared commands, which bring their shortcut and
 * run on the editor, and named changes, which turn the project into a new one. What is possible
 * and how entries are worded is settled from the film and the playhead as the menu opens. Most
 * entries work on the whole editable selection, a few only on the clicked clip.
 */
import { useState } from "react";
import type { Command } from "../../../commands/command.ts";
import { useShortcuts } from "../../../commands/use-command.ts";
import { MenuAt, type MenuEntry, type MenuItem } from "../../../kit/index.ts";
import { outgoingClip, setTransition, updateClips } from "../../model/operations/changes.ts";
import { closeGap, freezeFrame } from "../../model/operations/cutting.ts";
import { crosses, firstFrameFrom, overlaps } from "../../model/operations/edges.ts";
import { without } from "../../model/operations/pieces.ts";
import { linkClips, setClipSpeed, unlinkClips } from "../../model/operations/timing.ts";
import { type ClipLabel, clipLabels, type KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { split } from "../commands/clip-menu.ts";
import { deleteSelected, duplicate, rippleDelete } from "../commands/edit-menu.ts";
import { kivoCommands } from "../commands/kivo-commands.ts";
import { editedClips, idsOf, playheadOf } from "../commands/reach.ts";
import { type KivoEditor, useKivo } from "../editor/context.ts";
import { labelHues } from "./clips/clip-looks.ts";

export interface OpenClipMenu {
  /** Pixels of the window */
  readonly x: number;
  readonly y: number;
  readonly clip: KivoClip;
}

/** What can be done with the selected clips; one of them was clicked. */
export function ClipMenu({ x, y, clip, close }: OpenClipMenu & { readonly close: () => void }) {
  const editor = useKivo();
  const keysOf = useShortcuts(kivoCommands, editor);
  // Worked out once, so entries don't change their wording or state under the pointer while the
  // menu is open.
  const [items] = useState(() => itemsFor(editor, clip, keysOf));
  return <MenuAt anchor={{ x, y }} items={items} close={close} />;
}

function itemsFor(
  editor: KivoEditor,
  clip: KivoClip,
  keysOf: (command: Command<KivoEditor>) => string | undefined,
): readonly MenuItem[] {
  const { doc: film } = editor.history;
  const shown = playheadOf(editor);
  // Its first picture may stand a little behind its start.
  const frame = firstFrameFrom(clip.start) === shown ? clip.start : shown;
  const ids = idsOf(editedClips(editor));
  // If the clicked clip isn't among those that may be edited, every entry is shown but disabled,
  // whatever else is selected.
  const isOpen = ids.has(clip.id);

  // The name goes with the change into the history and may differ from the label: both speeds are
  // called "Speed". The change gets the project when the entry is chosen, so it doesn't work on
  // the one from the opening.
  const entry = (
    label: string,
    name: string,
    change: (project: KivoProject) => KivoProject,
    isPossible = true,
  ): MenuEntry => ({ label, disabled: !isOpen || !isPossible, action: () => editor.change(change, name) });
  const command = (label: string, does: Command<KivoEditor>, isPossible = true): MenuEntry => ({
    label,
    shortcut: keysOf(does),
    disabled: !isOpen || !isPossible,
    action: () => void does.run(editor),
  });
  // Percent for the label, a factor for the clip: 50 becomes 0.5, which is half speed.
  const speed = (percent: number) =>
    entry(`Speed ${percent}%`, "Speed", (project) => setClipSpeed(project, ids, percent / 100));

  const moves = clip.kind === "video" || clip.kind === "audio";
  // Half a frame from the playhead on, so that a span is compared with the clip and not a bare
  // point. Only video can be frozen.
  const isUnderPlayhead = clip.kind === "video" && overlaps(clip, frame, frame + 0.5);
  // About a second, in whole frames: 29.97 fps gives 30.
  const dissolve = { type: "cross", length: Math.round(film.fps) };
  // Taken from the clicked clip and set on all of the selection, so a mixed selection ends up
  // alike instead of each clip being flipped.
  const isEnabled = !clip.enabled;
  return [
    command("Split at playhead", split, crosses(clip, frame)),
    speed(50),
    speed(200),
    entry(
      clip.reverse ? "Play forwards" : "Reverse",
      "Reverse",
      (project) => setClipSpeed(project, ids, undefined, !clip.reverse),
      moves,
    ),
    entry(
      "Freeze frame at playhead",
      "Freeze frame",
      (project) => freezeFrame(project, clip.id, frame),
      isUnderPlayhead,
    ),
    "divider",
    entry(
      "Add cross dissolve",
      "Add transition",
      (project) => setTransition(project, clip.id, dissolve),
      outgoingClip(film, clip) !== undefined,
    ),
    entry(clip.enabled ? "Disable clip" : "Enable clip", "Enable / disable", (project) =>
      updateClips(project, ids, (each) => ({ ...each, enabled: isEnabled })),
    ),
    clip.link === undefined
      ? entry("Link selected", "Link", (project) => linkClips(project, ids))
      : entry("Unlink audio and video", "Unlink", (project) => unlinkClips(project, ids)),
    command("Duplicate", duplicate),
    entry("Close gap before", "Close gap", (project) => closeGap(project, clip.track, clip.start)),
    "divider",
    ...clipLabels.map((label) => ({
      ...entry(`${label[0]!.toUpperCase()}${label.slice(1)}`, "Label", (project) =>
        updateClips(project, ids, (each) => withLabel(each, label)),
      ),
      swatch: `oklch(0.62 0.12 ${labelHues[label]})`,
    })),
    "divider",
    command("Delete", deleteSelected),
    command("Ripple delete", rippleDelete),
  ];
}

/** Choosing the label that a clip has takes it away. */
function withLabel(clip: KivoClip, label: ClipLabel): KivoClip {
  // Decided clip by clip: choosing red for a red and a blue clip takes the label from the first
  // and makes the second red.
  return clip.label === label ? without(clip, "label") : { ...clip, label };
}
