/*
 * Sets and clears the in and out points and adds markers. Commands take their frames from the
 * playhead or the clip under it, and each change of in or out goes through setMarks, which makes
 * one named edit of the project. The menu's commands run only on the pages that whereMarksShow
 * names, whereas clearMark has no such gate.
 */
import type { Submenu } from "../../../commands/command.ts";
import { isThereAt } from "../../model/operations/edges.ts";
import { clipEnd } from "../../model/records/clip.ts";
import { createMarker, type KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";
import { whereMarksShow } from "./on-pages.ts";
import { playheadOf } from "./reach.ts";

type Marks = Pick<KivoProject, "inPoint" | "outPoint">;

/** A range is never empty: the newer mark clears the one that it has overtaken. */
function setMarks(editor: KivoEditor, name: string, marksOf: (project: KivoProject) => Partial<Marks>): void {
  editor.change((project) => {
    const marks = marksOf(project);
    const { inPoint, outPoint } = { ...project, ...marks };
    // Equal marks count as crossed, because the out point is not part of the range: 100 to 100
    // would hold no frame.
    const crossed = inPoint !== null && outPoint !== null && inPoint >= outPoint;
    // The new marks are spread last, so they survive and the other falls. With in at 100, marking
    // out on frame 80 leaves in null and out 81.
    const kept = crossed ? { inPoint: null, outPoint: null, ...marks } : { inPoint, outPoint };
    const isSame = kept.inPoint === project.inPoint && kept.outPoint === project.outPoint;
    return isSame ? project : { ...project, ...kept };
  }, name);
}

const markIn = whereMarksShow({
  label: "Mark in",
  shortcut: "I",
  run: (editor) => setMarks(editor, "Mark in", () => ({ inPoint: playheadOf(editor) })),
});

const markOut = whereMarksShow({
  label: "Mark out",
  shortcut: "O",
  // The out point is the first frame outside the range, so one is added to keep the frame under
  // the playhead in it: on frame 40 it becomes 41.
  run: (editor) => setMarks(editor, "Mark out", () => ({ outPoint: playheadOf(editor) + 1 })),
});

const markClip = whereMarksShow({
  label: "Mark clip",
  shortcut: "X",
  run(editor) {
    const frame = playheadOf(editor);
    const under = editor.history.doc.clips.filter((clip) => isThereAt(clip, frame));
    // Where clips of several tracks lie under the playhead, the one that starts first is taken.
    // With none there, the marks stay as they are.
    const [clip] = under.toSorted((a, b) => a.start - b.start);
    if (clip) setMarks(editor, "Mark clip", () => ({ inPoint: clip.start, outPoint: clipEnd(clip) }));
  },
});

const clearBoth = whereMarksShow({
  label: "Clear in and out",
  shortcut: "⌥X",
  run: (editor) => setMarks(editor, "Clear in/out", () => ({ inPoint: null, outPoint: null })),
});

export const clearMark = {
  in: (editor: KivoEditor) => setMarks(editor, "Clear in", () => ({ inPoint: null })),
  out: (editor: KivoEditor) => setMarks(editor, "Clear out", () => ({ outPoint: null })),
};

export const addMarker = whereMarksShow({
  label: "Add marker",
  shortcut: "M",
  run: (editor) =>
    editor.change((project) => {
      // Markers stand in the order in which they were added, not by frame, so readers can't rely
      // on them being sorted.
      const marker = createMarker(playheadOf(editor), project.markers.length);
      return { ...project, markers: [...project.markers, marker] };
    }, "Add marker"),
});

export const markMenu: Submenu<KivoEditor> = {
  label: "Mark",
  items: [markIn, markOut, markClip, clearBoth, "divider", addMarker],
};
