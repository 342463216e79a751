import { firstFrameFrom } from "../../model/operations/edges.ts";
import { editPoints } from "../../model/operations/snapping.ts";
import { lockedTracks } from "../../model/operations/space.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { type KivoProject, timelineEnd } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";

/** The frame that commands act at */
export const playheadOf = ({ player }: KivoEditor): number => Math.round(player.playhead.frame);

/**
 * The place between two frames at which the timeline is cut there. At 29.97 a still ends within a frame: the first one
 * behind that end stands for the end itself, or a splinter or a gap would lie at the cut, and no transition crosses it.
 */
export function placeOf(editor: KivoEditor, frame = playheadOf(editor)): number {
  return editPoints(editor.history.doc).findLast((point) => firstFrameFrom(point) === frame) ?? frame;
}

export const lastFrameOf = (project: KivoProject): number =>
  Math.max(0, firstFrameFrom(timelineEnd(project)) - 1);

/**
 * Where new clips go. On the last frame, where "Go to end" and a film that has played through stop, they follow the
 * film: from the playhead on they would lie over that one frame.
 */
export function landingOf(editor: KivoEditor): number {
  const frame = playheadOf(editor);
  return placeOf(editor, frame > 0 && frame === lastFrameOf(editor.history.doc) ? frame + 1 : frame);
}

/** Clips that an edit may touch: those of locked tracks are left alone. */
export function openClips(project: KivoProject): readonly KivoClip[] {
  const locked = lockedTracks(project);
  return locked.size ? project.clips.filter((clip) => !locked.has(clip.track)) : project.clips;
}

/** Whether its track isn't locked */
export const isOpen = ({ tracks }: KivoProject, { track }: KivoClip): boolean =>
  !tracks.some(({ id, locked }) => id === track && locked);

/** The selected ones among them */
export function editedClips({ history, state }: KivoEditor): readonly KivoClip[] {
  const { selection } = state.get();
  return selection.size ? openClips(history.doc).filter(({ id }) => selection.has(id)) : [];
}

export const idsOf = (clips: readonly KivoClip[]): ReadonlySet<string> => new Set(clips.map(({ id }) => id));

/** The track that edits of a whole track act on, unless it is locked or gone */
export function editedTrack({ history, state }: KivoEditor): string | undefined {
  const { targetTrack } = state.get();
  return history.doc.tracks.find((track) => track.id === targetTrack && !track.locked)?.id;
}
