/*
 * Defines undo and redo, the clipboard commands, deleting and selecting all. Cut copies before it
 * removes, while paste and duplicate both go through place, which selects what it has laid. Copied
 * clips are kept for each editor beside the project, so undoing a cut does not empty the
 * clipboard.
 */
import { counted } from "../../../base/counted.ts";
import type { Command, Submenu } from "../../../commands/command.ts";
import { notify } from "../../../kit/index.ts";
import { setTransition } from "../../model/operations/changes.ts";
import { closeGap, removeClips } from "../../model/operations/cutting.ts";
import { type Placed, pasteClips, pasteCopies } from "../../model/operations/placing.ts";
import { clipEnd, type KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";
import { selectedClips } from "../editor/selection.ts";
import { onEdit } from "./on-pages.ts";
import { editedClips, editedTrack, idsOf, landingOf, playheadOf } from "./reach.ts";

type KivoCommand = Command<KivoEditor>;

/**
 * The way is both the method called on the history and the choice of the flag that enables the
 * command.
 */
const step = (label: string, shortcut: string, way: "undo" | "redo", told: string): KivoCommand => ({
  label,
  shortcut,
  enabled: ({ history }) => (way === "undo" ? history.canUndo : history.canRedo),
  run(editor) {
    // While the hand drags something, that is what is taken back.
    if (editor.cancelGesture()) return;
    // The history answers with the name of the edit, so undoing "Split" tells "Undid split".
    // Without a name nothing is told.
    const name = editor.history[way]();
    if (name) notify(`${told} ${name.toLowerCase()}`, undefined, "history");
  },
});

export const undo = step("Undo", "⌘Z", "undo", "Undid");
export const redo = step("Redo", "⇧⌘Z", "redo", "Redid");

/** The records themselves, which never change. They go with the editor. */
const clipboards = new WeakMap<KivoEditor, readonly KivoClip[]>();

/**
 * An empty list leaves the earlier clipboard as it was. Cut goes by the answer and removes nothing
 * that it has not copied.
 */
function copyClips(editor: KivoEditor, clips: readonly KivoClip[]): boolean {
  if (clips.length) clipboards.set(editor, clips);
  return clips.length > 0;
}

/** Lays clips into the film, and selects them. */
function place(editor: KivoEditor, name: string, work: (project: KivoProject) => Placed): void {
  // The ids are known only once the work has run inside the change, so they are carried out of it.
  // If none come, the selection stays.
  let ids: readonly string[] = [];
  editor.change((project) => {
    const placed = work(project);
    ids = placed.ids;
    return placed.project;
  }, name);
  if (ids.length) editor.selectNew(ids);
}

const cut = onEdit({
  label: "Cut",
  shortcut: "⌘X",
  run(editor) {
    const clips = editedClips(editor);
    if (copyClips(editor, clips)) remove(editor, clips, false, "Cut");
  },
});

const copy = onEdit({
  label: "Copy",
  shortcut: "⌘C",
  run(editor) {
    const clips = selectedClips(editor.history.doc, editor.state.get().selection);
    if (copyClips(editor, clips)) notify(`Copied ${counted(clips.length, "clip")}`);
  },
});

const paste = onEdit({
  label: "Paste",
  shortcut: "⌘V",
  run(editor) {
    const clips = clipboards.get(editor) ?? [];
    place(editor, "Paste", (project) => pasteCopies(project, clips, landingOf(editor)));
  },
});

export const duplicate = onEdit({
  label: "Duplicate",
  shortcut: "⌘D",
  run(editor) {
    const clips = editedClips(editor);
    // The copies start where the last clip ends: ends at 90 and 100 give 100. Without clips this
    // is minus infinity, so the check below must come before its use.
    const end = Math.max(...clips.map(clipEnd));
    if (clips.length) place(editor, "Duplicate", (project) => pasteClips(project, idsOf(clips), end));
  },
});

/**
 * No clips means no edit, so nothing is left to undo. Only a ripple delete passes true for ripple.
 */
function remove(editor: KivoEditor, clips: readonly KivoClip[], ripple: boolean, name: string): void {
  const ids = idsOf(clips);
  const frame = playheadOf(editor);
  if (ids.size) editor.change((project) => removeClips(project, ids, frame, ripple), name);
}

export const deleteSelected = onEdit({
  label: "Delete",
  shortcut: "⌫",
  run(editor) {
    const { selectedTransition } = editor.state.get();
    // A selected transition goes first, and the clips stay even if some are selected.
    if (selectedTransition === null) return remove(editor, editedClips(editor), false, "Delete");
    editor.change((project) => setTransition(project, selectedTransition, undefined), "Remove transition");
    // The transition is gone, so the next Delete is about clips again.
    editor.state.patch({ selectedTransition: null });
  },
});

export const rippleDelete = onEdit({
  label: "Ripple delete",
  shortcut: "⇧⌫",
  run(editor) {
    const track = editedTrack(editor);
    // With nothing selected, the gap at the playhead is closed instead, provided there is a track
    // to work on.
    if (editor.state.get().selection.size) remove(editor, editedClips(editor), true, "Ripple delete");
    else if (track) editor.change((project) => closeGap(project, track, playheadOf(editor)), "Close gap");
  },
});

export const selectAll = onEdit({
  label: "Select all",
  shortcut: "⌘A",
  // Takes clips on locked tracks, too. Delete still leaves those where they are.
  run: ({ history, select }) => select(idsOf(history.doc.clips)),
});

export const editMenu: Submenu<KivoEditor> = {
  label: "Edit",
  items: [
    undo,
    redo,
    "divider",
    cut,
    copy,
    paste,
    duplicate,
    "divider",
    deleteSelected,
    rippleDelete,
    "divider",
    selectAll,
  ],
};
