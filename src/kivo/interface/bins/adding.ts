import { isTrackFree, tracksOf } from "../../model/operations/changes.ts";
import { addClip, type Placed } from "../../model/operations/placing.ts";
import { clipEnd, type KivoClip } from "../../model/records/clip.ts";
import { type KivoProject, timelineEnd } from "../../model/records/project.ts";
import { editedTrack, playheadOf } from "../commands/reach.ts";
import type { KivoEditor } from "../editor/context.ts";
import { returnWithUndo } from "../editor/return-with-undo.ts";

export const secondsOf = (project: KivoProject, seconds: number): number => Math.round(seconds * project.fps);

/** As long as a title, and as long as there is film below it */
export const toEndOfFilm = (project: KivoProject, frame: number): number =>
  Math.max(secondsOf(project, 5), timelineEnd(project) - frame);

/** The track that was chosen for edits, unless what is put there would lie unseen below other clips */
export function openTarget(editor: KivoEditor, frame: number, length: number): string | undefined {
  const project = editor.history.doc;
  const target = editedTrack(editor);
  const tracks = tracksOf(project, "video").map(({ id }) => id);
  const above = tracks.slice(0, Math.max(0, tracks.indexOf(target ?? "")));
  return above.every((track) => isTrackFree(project, track, frame, length)) ? target : undefined;
}

/** One undo step; what is new is selected, and its inspector opens. */
export function addToFilm(
  editor: KivoEditor,
  name: string,
  inspectorTab: string | null,
  work: (project: KivoProject) => Placed,
): void {
  let placed: Placed | undefined;
  const [before, from] = [editor.history.doc, playheadOf(editor)];
  editor.change((project) => {
    placed = work(project);
    return placed.project;
  }, `Add ${name}`);
  if (!placed?.ids.length) return;
  const ids = new Set(placed.ids);
  editor.selectNew(ids);
  if (inspectorTab) editor.state.patch({ inspectorTab });
  showArrived(
    editor,
    placed.project.clips.filter(({ id }) => ids.has(id)),
  );
  returnWithUndo(editor, before, from);
}

export const placeClip = (project: KivoProject, clip: KivoClip): Placed => ({
  project: addClip(project, clip),
  ids: [clip.id],
});

/**
 * What flies or fades in is nothing yet at its first frame: the playhead goes to where it has arrived, so that one sees
 * what was added.
 */
function showArrived({ player, history }: KivoEditor, clips: readonly KivoClip[]): void {
  if (player.playing) return;
  const start = Math.min(...clips.map((clip) => clip.start));
  const end = Math.min(...clips.filter((clip) => clip.start === start).map(clipEnd));
  const arrived = clips
    .filter((clip) => clip.start < end)
    .map((clip) => clip.start + entranceOf(clip, history.doc.fps));
  const frame = Math.min(end - 1, Math.max(...arrived));
  if (frame > start) player.seek(frame);
}

/** Frames until the clip stands as it was meant */
function entranceOf({ text, shape, anim, particles, keys, fadeIn, length }: KivoClip, fps: number): number {
  const moves = Object.values(keys).flatMap((list) => list.map(({ f }) => f));
  return Math.ceil(
    Math.max(
      fadeIn,
      text && text.animIn !== "none" ? text.animInLen : 0,
      shape?.drawIn ?? 0,
      anim && anim.in !== "none" ? anim.inLen : 0,
      particles ? fps : 0,
      // What crosses the frame all the time is seen at half its way.
      Math.min(length / 2, Math.max(0, ...moves)),
    ),
  );
}
