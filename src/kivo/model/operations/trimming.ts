import { clamp } from "../../../base/maths.ts";
import { clipEnd, type KivoClip } from "../records/clip.ts";
import type { KivoProject } from "../records/project.ts";
import { updateClips, withClips, withFreePartners } from "./changes.ts";
import {
  crosses,
  isBefore,
  isLongEnough,
  isSameFrame,
  mediaAround,
  overlaps,
  touches,
  trimHead,
  trimTail,
} from "./edges.ts";
import { lockedTracks } from "./space.ts";

export type ClipEdge = "start" | "end";

/**
 * Moves an edge of a clip by frames, later for a positive number, as far as media and neighbours allow. Linked clips
 * with the same edge go along, unless it is trimmed `alone`. A ripple trim leaves no gap and knows no neighbour: the
 * clip keeps its place, and later clips follow.
 */
export function trimClip(
  project: KivoProject,
  clipId: string,
  edge: ClipEdge,
  frames: number,
  ripple: boolean,
  alone = false,
): KivoProject {
  const clip = project.clips.find(({ id }) => id === clipId);
  if (!clip) return { ...project };
  const at = edgeOf(clip, edge);
  const group = alone ? new Set([clipId]) : withFreePartners(project, new Set([clipId]));
  const wanted = edge === "start" ? -frames : frames;
  const other = ripple ? otherHalf(project, clip, wanted) : undefined;
  const trimmed = project.clips.filter(
    (each) => group.has(each.id) && (each === other || isSameFrame(edgeOf(each, edge), at)),
  );
  const media = Math.min(...trimmed.map((other) => mediaRoom(project, other, edge)));
  const least = 1 - Math.min(...trimmed.map((other) => other.length));
  if (ripple) return rippleTrim(project, trimmed, edge, at, clamp(wanted, least, media));
  const free = Math.min(...trimmed.map((other) => roomBeside(project, other, edge)));
  const by = clamp(wanted, least, Math.min(media, free));
  const ids = new Set(trimmed.map((other) => other.id));
  return updateClips(project, ids, (other) => grow(other, edge, by, project.fps));
}

/**
 * The voice of a picture, or the picture of a voice. They lose or win the same stretch, though their edges lie apart:
 * else words that were cut away would come to lie over those before them.
 */
function otherHalf({ clips }: KivoProject, clip: KivoClip, by: number): KivoClip | undefined {
  if (clip.link === undefined || clip.media === undefined) return undefined;
  const halves = clips.filter((each) => each.link === clip.link && each.media === clip.media);
  const other = halves.find((each) => each.kind !== clip.kind);
  const isPair = halves.length === 2 && other && overlaps(other, clip.start, clipEnd(clip));
  return isPair && isLongEnough(other.length + by) ? other : undefined;
}

const edgeOf = (clip: KivoClip, edge: ClipEdge): number => (edge === "start" ? clip.start : clipEnd(clip));

/** Makes the clip longer at an edge, or shorter by a negative number. */
function grow(clip: KivoClip, edge: ClipEdge, by: number, fps: number): KivoClip {
  if (by === 0) return clip;
  const grown = edge === "start" ? trimHead(clip, -by, fps) : trimTail(clip, by, fps);
  const { length } = grown;
  return { ...grown, fadeIn: Math.min(clip.fadeIn, length), fadeOut: Math.min(clip.fadeOut, length) };
}

function mediaRoom(project: KivoProject, clip: KivoClip, edge: ClipEdge): number {
  const { before, after } = mediaAround(clip, project);
  return edge === "start" ? before : after;
}

/** Frames to the clip beside it, or to frame 0 */
function roomBeside(project: KivoProject, clip: KivoClip, edge: ClipEdge): number {
  let [previous, next] = [0, Number.POSITIVE_INFINITY];
  for (const other of project.clips) {
    if (other.track !== clip.track || other.id === clip.id) continue;
    if (isBefore(other.start, clip.start)) previous = Math.max(previous, clipEnd(other));
    else next = Math.min(next, other.start);
  }
  return Math.max(0, edge === "start" ? clip.start - previous : next - clipEnd(clip));
}

/**
 * Trims, and moves all behind the edge. Partners on other tracks follow with what lies behind them. They may take the
 * end of the clip before them there, but never all of it.
 */
function rippleTrim(
  project: KivoProject,
  trimmed: readonly KivoClip[],
  edge: ClipEdge,
  at: number,
  wanted: number,
): KivoProject {
  const { clips, fps } = project;
  const ownTracks = new Map(trimmed.map((clip) => [clip.track, edgeOf(clip, edge)]));
  const from = followersFrom(project, ownTracks, at);
  const follows = (clip: KivoClip) => startsBehind(clip, from);
  let room = Number.POSITIVE_INFINITY;
  for (const [track, start] of from) if (!ownTracks.has(track)) room = Math.min(room, start);
  for (const clip of clips)
    if (from.has(clip.track) && !ownTracks.has(clip.track) && !follows(clip))
      room = Math.min(room, from.get(clip.track)! - clip.start - 1);
  const by = Math.max(wanted, -Math.max(0, room));
  if (by === 0) return { ...project };
  const place = (clip: KivoClip): KivoClip => {
    const next = trimmed.includes(clip) ? grow(clip, edge, by, fps) : clip;
    if (follows(clip)) return { ...next, start: next.start + by };
    const end = ownTracks.has(clip.track) ? undefined : from.get(clip.track);
    const over = end === undefined ? 0 : clipEnd(clip) - (end + by);
    return by < 0 && over > 0 ? trimTail(clip, -over, fps) : next;
  };
  return withClips(project, clips.map(place));
}

const startsBehind = (clip: KivoClip, from: ReadonlyMap<string, number>): boolean =>
  !isBefore(clip.start, from.get(clip.track) ?? Number.POSITIVE_INFINITY);

/** The frame on each track from which on clips follow. Partners of what stays before the edge stay, too. */
function followersFrom(
  project: KivoProject,
  ownTracks: ReadonlyMap<string, number>,
  at: number,
): ReadonlyMap<string, number> {
  const from = new Map(ownTracks);
  const locked = lockedTracks(project);
  const linked = project.clips.filter((clip) => clip.link !== undefined && !locked.has(clip.track));
  const staying = new Set(linked.filter((clip) => !isBefore(at, clipEnd(clip))).map((clip) => clip.link));
  const movable = linked.filter((clip) => !staying.has(clip.link));
  for (let found = true; found; ) {
    found = false;
    const links = new Set(movable.filter((clip) => startsBehind(clip, from)).map((clip) => clip.link));
    for (const clip of movable) {
      if (!links.has(clip.link) || ownTracks.has(clip.track) || startsBehind(clip, from)) continue;
      from.set(clip.track, clip.start);
      found = true;
    }
  }
  return from;
}

/** Cuts the start or the end of the clip under the playhead away, and closes the gap. */
export function trimToPlayhead(
  project: KivoProject,
  track: string | undefined,
  frame: number,
  side: "head" | "tail",
): KivoProject {
  const clip = project.clips.find(
    (other) => (track === undefined || other.track === track) && crosses(other, frame),
  );
  if (!clip) return project;
  return side === "head"
    ? trimClip(project, clip.id, "start", frame - clip.start, true)
    : trimClip(project, clip.id, "end", frame - clipEnd(clip), true);
}

/** Moves the cut between two clips that touch. */
export function rollEdit(project: KivoProject, leftId: string, rightId: string, frames: number): KivoProject {
  const left = project.clips.find((clip) => clip.id === leftId);
  const right = project.clips.find((clip) => clip.id === rightId);
  if (!left || !right || !touches(left, right)) return project;
  const latest = Math.min(mediaRoom(project, left, "end"), right.length - 1);
  const earliest = Math.min(mediaRoom(project, right, "start"), left.length - 1);
  const by = clamp(frames, -earliest, latest);
  if (by === 0) return project;
  return updateClips(project, new Set([leftId, rightId]), (clip) =>
    clip.id === leftId ? grow(clip, "end", by, project.fps) : grow(clip, "start", -by, project.fps),
  );
}
