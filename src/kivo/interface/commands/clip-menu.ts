/*
 * Defines the commands that split, link and trim clips and put a dissolve on a cut. Each finds its
 * targets from the selection, the playhead or the chosen track, then gives editor.change a
 * function from the old project to the new one, with a name for the edit. Where no clip fits, the
 * project stays as it is.
 */
import type { Submenu } from "../../../commands/command.ts";
import { notify } from "../../../kit/index.ts";
import { outgoingClip, setTransition } from "../../model/operations/changes.ts";
import { splitClips } from "../../model/operations/cutting.ts";
import { crosses, firstFrameFrom } from "../../model/operations/edges.ts";
import { linkClips, unlinkClips } from "../../model/operations/timing.ts";
import { trimToPlayhead } from "../../model/operations/trimming.ts";
import type { KivoEditor } from "../editor/context.ts";
import { returnWithUndo } from "../editor/return-with-undo.ts";
import { onEdit } from "./on-pages.ts";
import { editedClips, editedTrack, idsOf, openClips, placeOf, playheadOf } from "./reach.ts";

export const split = onEdit({
  label: "Split at playhead",
  shortcut: "⌘K",
  run(editor) {
    const frame = placeOf(editor);
    const targets = editor.state.get().selection.size ? editedClips(editor) : openClips(editor.history.doc);
    editor.change((project) => {
      const cut = idsOf(targets.filter((clip) => crosses(clip, frame)));
      // With no clip to cut, the same object goes back and not an equal copy, so the document
      // stays identical.
      return cut.size ? splitClips(project, cut, frame) : project;
    }, "Split");
  },
});

const addDissolve = onEdit({
  label: "Add cross dissolve",
  shortcut: "⌘T",
  run(editor) {
    const project = editor.history.doc;
    const { selection } = editor.state.get();
    const frame = playheadOf(editor);
    const afterCut = openClips(project).filter((clip) => outgoingClip(project, clip));
    // With the playhead at 90, a cut at 100 is 10 away and comes before one at 40, which is 50
    // away.
    const [nearest] = afterCut.toSorted((a, b) => Math.abs(a.start - frame) - Math.abs(b.start - frame));
    // A selected clip wins even where another cut is nearer.
    const target = afterCut.find(({ id }) => selection.has(id)) ?? nearest;
    if (!target) return notify("No cut to put a transition on.");
    // One second in whole frames: 29.97 frames a second give 30.
    const length = Math.round(project.fps);
    editor.change((now) => setTransition(now, target.id, { type: "cross", length }), "Add cross dissolve");
    // The new transition becomes the selected one, so Delete means it and not a clip.
    editor.state.patch({ selectedTransition: target.id });
  },
});

export const link = onEdit({
  label: "Link / unlink",
  shortcut: "⌘L",
  run(editor) {
    const clips = editedClips(editor);
    const ids = idsOf(clips);
    if (!ids.size) return;
    // One linked clip is enough to unlink them all. Linking needs every one of them to be free.
    if (clips.some((clip) => clip.link !== undefined))
      editor.change((project) => unlinkClips(project, ids), "Unlink");
    else editor.change((project) => linkClips(project, ids), "Link");
  },
});

const rippleTrim = (label: string, shortcut: string, side: "head" | "tail", name: string) =>
  onEdit({
    label,
    shortcut,
    run(editor) {
      const frame = placeOf(editor);
      const wanted = editedTrack(editor);
      const { selection } = editor.state.get();
      const under = openClips(editor.history.doc).filter((clip) => crosses(clip, frame));
      // A press beside all clips has chosen its track, too: where that is empty, and where none is chosen, it is the
      // picture that is cut, never the music that was laid first.
      const clip =
        under.find(({ track }) => track === wanted) ??
        under.find(({ id }) => selection.has(id)) ??
        under.find(({ kind }) => kind !== "audio") ??
        under[0];
      if (!clip) return;
      // Kept from before the edit, to see whether it changed anything and to know where the
      // playhead was.
      const [before, from] = [editor.history.doc, editor.player.playhead.frame];
      editor.change((project) => trimToPlayhead(project, clip.track, frame, side), name);
      // Only a trimmed start moves the playhead: a clip at 100-200 cut at 150 now lies at 100-150,
      // so the frame seen at 150 is found at 100.
      if (side === "tail" || editor.history.doc === before) return;
      // The picture under the playhead is the clip's first one now, and the work goes on from it.
      editor.player.seek(firstFrameFrom(clip.start));
      returnWithUndo(editor, before, from);
    },
  });

export const clipMenu: Submenu<KivoEditor> = {
  label: "Clip",
  items: [
    split,
    addDissolve,
    link,
    "divider",
    rippleTrim("Ripple trim start to playhead", "Q", "head", "Ripple trim start"),
    rippleTrim("Ripple trim end to playhead", "W", "tail", "Ripple trim end"),
  ],
};
