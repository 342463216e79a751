import { shownTimeAt } from "../evaluation/clip-values.ts";
import { withoutMotion } from "../evaluation/still-values.ts";
import { clipEnd, type KivoClip } from "../records/clip.ts";
import { newKivoId } from "../records/ids.ts";
import { type KivoProject, mediaOf } from "../records/project.ts";
import { type Ids, tracksOf, withClips } from "./changes.ts";
import { crosses, isBefore, isLongEnough, isSameFrame, overlaps, trimHead, trimTail } from "./edges.ts";
import { unparentChildren } from "./parenting.ts";
import { cutClips, without, withoutEntrance, withoutExit } from "./pieces.ts";
import { insertSpace, moveLaterClips } from "./space.ts";

/** Cuts the clips that have frames on both sides. The pieces of a linked pair stay linked, left with left. */
export const splitClips = (project: KivoProject, ids: Ids, frame: number): KivoProject =>
  withClips(
    project,
    cutClips(project.clips, (clip) => ids.has(clip.id), frame, project.fps),
  );

/** With `ripple`, later clips of the same track move up by as much as went before them, voices with their pictures. */
export function deleteClips(project: KivoProject, ids: Ids, ripple = false): KivoProject {
  const left = project.clips.filter((clip) => !ids.has(clip.id));
  const removed = project.clips.filter((clip) => ids.has(clip.id));
  if (!ripple) return withClips(project, left);
  const tracks = new Set(removed.map(({ track }) => track));
  return withClips(project, takeVoicesAlong(project, left, closeUp(left, removed, project.fps), tracks));
}

/** What was parented to the clips stays where it is seen at the frame. */
export const removeClips = (project: KivoProject, ids: Ids, frame: number, ripple = false): KivoProject =>
  deleteClips(unparentChildren(project, ids, frame), ids, ripple);

/** With its clips, as `removeClips` does. The only track of its kind stays. */
export function deleteTrack(project: KivoProject, trackId: string, frame: number): KivoProject {
  const track = project.tracks.find(({ id }) => id === trackId);
  if (!track || tracksOf(project, track.kind).length === 1) return project;
  const clips = project.clips.filter((clip) => clip.track === trackId).map(({ id }) => id);
  return {
    ...removeClips(project, new Set(clips), frame),
    tracks: project.tracks.filter((other) => other !== track),
  };
}

/**
 * Pictures say how far: where a voice began or ended apart from its picture, or has others beside it on its track, the
 * two tracks would close by different lengths, and all lips behind them were out of step.
 */
function closeUp(clips: readonly KivoClip[], removed: readonly KivoClip[], fps: number): readonly KivoClip[] {
  const [gone, left] = [picturesOf(removed), picturesOf(clips)];
  const wayOf = (clip: KivoClip): number => {
    let way = 0;
    for (const other of removed) {
      if (other.track !== clip.track || isBefore(clip.start, clipEnd(other))) continue;
      const picture = gone(other);
      way += isBefore(clip.start, clipEnd(picture)) ? other.length : picture.length;
    }
    return way;
  };
  const moved = new Map<KivoClip, KivoClip>();
  for (const track of new Set(removed.map((clip) => clip.track))) {
    /** Where the clips so far end, before and after */
    let [end, free] = [0, 0];
    for (const clip of clips.filter((one) => one.track === track).sort((a, b) => a.start - b.start)) {
      const picture = left(clip);
      const start = clip.start - wayOf(picture);
      const over = free - Math.max(0, end - clip.start) - start;
      let next = start === clip.start ? clip : { ...clip, start };
      if (isBefore(0, over)) {
        // What was heard of a voice before its picture finds no room any more.
        const isCut = picture !== clip && isLongEnough(clip.length - over);
        next = isCut ? trimHead(next, over, fps) : { ...clip, start: start + over };
      }
      moved.set(clip, next);
      end = Math.max(end, clipEnd(clip));
      free = Math.max(free, clipEnd(next));
    }
  }
  return clips.map((clip) => moved.get(clip) ?? clip);
}

/**
 * Lets voices follow pictures that have moved up, on all but these tracks, together with what lies behind them: a still
 * that was inserted between two people who speak goes without a trace. `after` holds the clips in the order of `before`.
 */
function takeVoicesAlong(
  project: KivoProject,
  before: readonly KivoClip[],
  after: readonly KivoClip[],
  done: Ids,
): readonly KivoClip[] {
  const ways = new Map(before.map((clip, index) => [clip, after[index]!.start - clip.start]));
  const pictureOf = picturesOf(before);
  const moved = new Map<KivoClip, KivoClip>();
  for (const { id, locked } of tracksOf(project, "audio")) {
    if (locked || done.has(id)) continue;
    const clips = before.filter(({ track }) => track === id).sort((a, b) => a.start - b.start);
    let way = 0;
    const wayOf = (clip: KivoClip): number => {
      const picture = pictureOf(clip);
      if (picture !== clip) way = ways.get(picture)!;
      return way;
    };
    for (const [clip, next] of shifted(clips, wayOf, project.fps)) moved.set(clip, next);
  }
  return after.map((clip, index) => moved.get(before[index]!) ?? clip);
}

/** Each clip with itself in its new place. One may take the end of the clip before it, but never all: then all stay. */
function shifted(
  clips: readonly KivoClip[],
  wayOf: (clip: KivoClip) => number,
  fps: number,
): readonly (readonly [KivoClip, KivoClip])[] {
  const placed: [KivoClip, KivoClip][] = [];
  for (const clip of clips) {
    const start = clip.start + wayOf(clip);
    if (isBefore(start, 0)) return [];
    const last = placed.at(-1);
    const over = last ? clipEnd(last[1]) - start - Math.max(0, clipEnd(last[0]) - clip.start) : 0;
    if (last && isBefore(0, over)) {
      if (!isLongEnough(last[1].length - over)) return [];
      last[1] = trimTail(last[1], -over, fps);
    }
    placed.push([clip, start === clip.start ? clip : { ...clip, start }]);
  }
  return placed;
}

/** Answers with the picture that a voice is heard with, the first piece of it; other clips stand for themselves. */
function picturesOf(clips: readonly KivoClip[]): (clip: KivoClip) => KivoClip {
  const pictures = clips
    .filter(({ kind, link }) => kind === "video" && link !== undefined)
    .sort((a, b) => a.start - b.start);
  return (clip) => {
    if (clip.kind !== "audio" || clip.link === undefined) return clip;
    const isWith = ({ link, media, start, length }: KivoClip) =>
      link === clip.link && media === clip.media && overlaps(clip, start, start + length);
    return pictures.find(isWith) ?? clip;
  };
}

/** Moves later clips of the track up to the one before the gap, with their voices. There is none inside a clip. */
export function closeGap(project: KivoProject, track: string, frame: number): KivoProject {
  const clips = project.clips.filter((clip) => clip.track === track);
  if (clips.some((clip) => crosses(clip, frame))) return project;
  const before = clips.map(clipEnd).filter((end) => !isBefore(frame, end));
  const after = clips.map((clip) => clip.start).filter((start) => !isBefore(start, frame));
  const left = Math.max(0, ...before);
  const right = Math.min(...after);
  if (!after.length || !isBefore(left, right)) return project;
  const tracks = new Set([track]);
  const closed = moveLaterClips(project.clips, tracks, right, left - right);
  return withClips(project, takeVoicesAlong(project, project.clips, closed, tracks));
}

const secondsOfFreeze = 2;

/**
 * Puts the picture of a frame into the film there, standing still. Only its own track makes room. Before a clip's first
 * frame it comes in as the clip did, which goes on from it.
 */
export function freezeFrame(project: KivoProject, clipId: string, frame: number): KivoProject {
  const { clips, fps } = project;
  const clip = clips.find(({ id }) => id === clipId);
  if (clip?.kind !== "video" || isBefore(frame, clip.start) || !isBefore(frame, clipEnd(clip)))
    return project;
  const length = Math.round(secondsOfFreeze * fps);
  const entered: KivoClip = { ...withoutEntrance(without(clip, "transIn")), fadeIn: 0 };
  const comesIn = isSameFrame(frame, clip.start);
  const still: KivoClip = {
    ...withoutExit(without(withoutMotion(comesIn ? clip : entered, frame), "link", "reverse")),
    id: newKivoId("c"),
    name: `${clip.name} (freeze)`,
    start: frame,
    length,
    in: shownTimeAt(clip, frame, fps, mediaOf(project, clip)),
    freeze: true,
    fadeIn: comesIn ? Math.min(clip.fadeIn, length) : 0,
    fadeOut: 0,
  };
  const others = comesIn ? clips.map((other) => (other === clip ? entered : other)) : clips;
  return withClips(project, [...insertSpace(others, new Set([clip.track]), frame, length, fps), still]);
}
