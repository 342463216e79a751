import { isThereAt } from "../../model/operations/edges.ts";
import { type ClipKind, clipEnd, type KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { useEditorState, usePlayhead, useProject } from "./context.ts";

const gradable: ReadonlySet<ClipKind> = new Set(["video", "image", "adjustment"]);

/** The clips that can have a grade, as they follow one another in the film */
export const gradableClips = (project: KivoProject): readonly KivoClip[] =>
  project.clips.filter(({ kind }) => gradable.has(kind)).sort((a, b) => a.start - b.start);

/** The frame that shows best what a clip is */
export const middleOf = (clip: KivoClip): number => Math.floor((clip.start + clipEnd(clip)) / 2);

/** The clip that the Color page works on: the first selected one, else the topmost that is seen at the playhead */
export function clipToGrade(
  project: KivoProject,
  selection: ReadonlySet<string>,
  frame: number,
): KivoClip | undefined {
  const clips = gradableClips(project);
  const selected = clips.find(({ id }) => selection.has(id));
  if (selected) return selected;
  const under = clips.filter((clip) => isThereAt(clip, frame));
  for (const { id, hidden } of project.tracks) {
    // Of two that overlap on a track, the later one is on top.
    const top = !hidden && under.findLast(({ track, enabled }) => track === id && enabled);
    if (top) return top;
  }
  return undefined;
}

export function useClipToGrade(): KivoClip | undefined {
  const selection = useEditorState((state) => state.selection);
  const project = useProject((film) => film);
  const id = usePlayhead((frame) => clipToGrade(project, selection, frame)?.id);
  return project.clips.find((clip) => clip.id === id);
}
