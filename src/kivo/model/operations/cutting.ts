import { shownTimeAt } from "../evaluation/clip-values.ts";
import { withoutMotion } from "../evaluation/still-values.ts";
import { clipEnd, type KivoClip } from "../records/clip.ts";
import { newKivoId } from "../records/ids.ts";
import { type KivoProject, mediaOf } from "../records/project.ts";
import { type Ids, withClips } from "./changes.ts";
import { crosses, isBefore } from "./edges.ts";
import { cutClips, without, withoutEntrance, withoutExit } from "./pieces.ts";
import { insertSpace, moveLaterClips } from "./space.ts";

/** Cuts the clips that have frames on both sides. The pieces of a linked pair stay linked, left with left. */
export const splitClips = (project: KivoProject, ids: Ids, frame: number): KivoProject =>
  withClips(
    project,
    cutClips(project.clips, (clip) => ids.has(clip.id), frame, project.fps),
  );

/** With `ripple`, later clips of the same track move up by as much as went before them. */
export function deleteClips(project: KivoProject, ids: Ids, ripple = false): KivoProject {
  const left = project.clips.filter((clip) => !ids.has(clip.id));
  if (!ripple) return withClips(project, left);
  const removed = project.clips.filter((clip) => ids.has(clip.id));
  const closed = left.map((clip) => {
    let gone = 0;
    for (const other of removed)
      if (other.track === clip.track && !isBefore(clip.start, clipEnd(other))) gone += other.length;
    return gone ? { ...clip, start: clip.start - gone } : clip;
  });
  return withClips(project, closed);
}

/** Moves later clips of the track up to the one before the gap. There is none inside a clip. */
export function closeGap(project: KivoProject, track: string, frame: number): KivoProject {
  const clips = project.clips.filter((clip) => clip.track === track);
  if (clips.some((clip) => crosses(clip, frame))) return project;
  const before = clips.map(clipEnd).filter((end) => !isBefore(frame, end));
  const after = clips.map((clip) => clip.start).filter((start) => !isBefore(start, frame));
  const left = Math.max(0, ...before);
  const right = Math.min(...after);
  if (!after.length || !isBefore(left, right)) return project;
  return withClips(project, moveLaterClips(project.clips, new Set([track]), right, left - right));
}

const secondsOfFreeze = 2;

/** Puts the picture of a frame into the film there, standing still. Only its own track makes room. */
export function freezeFrame(project: KivoProject, clipId: string, frame: number): KivoProject {
  const { clips, fps } = project;
  const clip = clips.find(({ id }) => id === clipId);
  if (clip?.kind !== "video" || isBefore(frame, clip.start) || !isBefore(frame, clipEnd(clip)))
    return project;
  const length = Math.round(secondsOfFreeze * fps);
  const still: KivoClip = {
    ...withoutEntrance(withoutExit(without(withoutMotion(clip, frame), "link", "transIn", "reverse"))),
    id: newKivoId("c"),
    name: `${clip.name} (freeze)`,
    start: frame,
    length,
    in: shownTimeAt(clip, frame, fps, mediaOf(project, clip)),
    freeze: true,
    fadeIn: 0,
    fadeOut: 0,
  };
  return withClips(project, [...insertSpace(clips, new Set([clip.track]), frame, length, fps), still]);
}
