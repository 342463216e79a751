import { clamp } from "../../../base/maths.ts";
import { type ClipKind, clipEnd, type KivoClip, newClip } from "../records/clip.ts";
import { newKivoId } from "../records/ids.ts";
import { type MediaItem, nameWithoutEnding } from "../records/media.ts";
import type { KivoProject, KivoTrack, TrackKind } from "../records/project.ts";
import { addTrack, findFreeTrack, type Ids, sideOf, tracksOf, withClips } from "./changes.ts";
import { overlaps, touches } from "./edges.ts";
import { unparentChildren } from "./parenting.ts";
import { newPieceId, without } from "./pieces.ts";
import { clearUnder, insertSpace, tracksMovingWith } from "./space.ts";

export interface Placed {
  readonly project: KivoProject;
  /** The new clips */
  readonly ids: readonly string[];
}

/** Lays clips down: over what is there, or by insert, which moves later clips on. */
function layDown(
  project: KivoProject,
  others: readonly KivoClip[],
  laid: readonly KivoClip[],
  insert: boolean,
): KivoProject {
  const { fps } = project;
  if (!insert)
    return withClips(project, freeOrphans(project, others, [...clearUnder(others, laid, fps), ...laid]));
  const at = Math.min(...laid.map((clip) => clip.start));
  const amount = Math.max(...laid.map(clipEnd)) - at;
  const tracks = tracksMovingWith(
    project,
    others,
    laid.map((clip) => clip.track),
    at,
  );
  return withClips(project, [...insertSpace(others, tracks, at, amount, fps), ...laid]);
}

/** What followed a clip that is gone stays where it was. */
function freeOrphans(
  project: KivoProject,
  before: readonly KivoClip[],
  clips: readonly KivoClip[],
): readonly KivoClip[] {
  if (clips.every(({ parent }) => parent === undefined)) return clips;
  const left = new Set(clips.map(({ id }) => id));
  const gone = before.filter(({ id }) => !left.has(id));
  const whole = { ...project, clips: [...clips, ...gone] };
  return unparentChildren(whole, new Set(gone.map(({ id }) => id))).clips.slice(0, clips.length);
}

export const addClip = (project: KivoProject, clip: KivoClip, insert = false): KivoProject =>
  layDown(project, project.clips, [clip], insert);

export interface MediaPlace {
  /** The used part of the media, seconds */
  readonly inSec?: number;
  readonly outSec?: number;
  /** Where its sound goes */
  readonly audioTrack?: string;
  readonly insert?: boolean;
}

const secondsOfStill = 5;

/** A film with sound becomes two linked clips. Locked tracks take nothing. */
export function placeMedia(
  project: KivoProject,
  media: MediaItem,
  track: string | undefined,
  frame: number,
  { inSec = 0, outSec = media.duration, audioTrack = track, insert = false }: MediaPlace = {},
): Placed {
  const { fps } = project;
  const still = media.kind === "image";
  const length = still ? secondsOfStill * fps : Math.max(1, Math.round((outSec - inSec) * fps));
  const kinds: ClipKind[] = still ? ["image"] : media.kind === "audio" ? ["audio"] : ["video"];
  if (media.kind === "video" && media.hasAudio) kinds.push("audio");
  const link = kinds.length > 1 ? { link: newKivoId("l") } : {};
  let extended = project;
  let picture: string | undefined;
  const clips = kinds.map((kind) => {
    const wanted = kind === "audio" ? audioTrack : track;
    let found = openTrack(extended, sideOf({ kind }), wanted);
    if (kind !== "audio") picture = found.track;
    else if (!insert && found.track !== wanted && isVoiceSeen(extended, found.track, picture, frame, length))
      found = findFreeTrack(extended, "audio", frame, length);
    extended = found.project;
    const name = nameWithoutEnding(media.name);
    return newClip(kind, found.track, frame, length, { name, media: media.id, in: inSec, ...link });
  });
  return {
    project: layDown(extended, extended.clips, clips, insert),
    ids: clips.map((clip) => clip.id),
  };
}

/**
 * Whether a track holds the voice of a picture that stays, on any track but the covered one: somebody speaks on while
 * something else is shown or heard. Sound that nobody sent to the track leaves it alone.
 */
function isVoiceSeen(
  { clips }: KivoProject,
  track: string,
  covered: string | undefined,
  start: number,
  length: number,
): boolean {
  const there = clips.filter((clip) => clip.link !== undefined && overlaps(clip, start, start + length));
  const voices = new Set(there.filter((clip) => clip.track === track).map(({ link }) => link));
  return there.some((clip) => sideOf(clip) === "video" && clip.track !== covered && voices.has(clip.link));
}

/** The wanted track, else the one next to the line between picture and sound, else a new one */
function openTrack(project: KivoProject, side: TrackKind, wanted: string | undefined) {
  const open = tracksOf(project, side).filter((track) => !track.locked);
  const found = open.find((track) => track.id === wanted) ?? open.at(side === "video" ? -1 : 0);
  if (found) return { project, track: found.id };
  const extended = addTrack(project, side);
  return { project: extended, track: extended.tracks.at(side === "video" ? 0 : -1)!.id };
}

/**
 * Moves clips by frames and by tracks, downwards for a positive number. The sound of a moved picture goes the other
 * way: both move away from the line between picture and sound, or towards it. At the edges the selection stops as a
 * whole, and it never lands on a locked track.
 */
export function moveClips(
  project: KivoProject,
  ids: Ids,
  frames: number,
  tracks: number,
  insert = false,
): KivoProject {
  const moving = project.clips.filter((clip) => ids.has(clip.id));
  const moved = movedClips(project, moving, frames, tracks);
  if (!moved) return project;
  const others = project.clips.filter((clip) => !ids.has(clip.id));
  return layDown(project, others, moved, insert);
}

/** Lays copies down where `moveClips` would move the clips to. */
export function copyClips(project: KivoProject, ids: Ids, frames: number, tracks: number): Placed {
  const sources = project.clips.filter((clip) => ids.has(clip.id));
  const moved = movedClips(project, sources, frames, tracks);
  if (!moved) return { project, ids: [] };
  const copies = copiesOf(moved);
  return { project: layDown(project, project.clips, copies, false), ids: copies.map((clip) => clip.id) };
}

/** Nothing when they stay where they are. */
function movedClips(
  project: KivoProject,
  moving: readonly KivoClip[],
  frames: number,
  tracks: number,
): readonly KivoClip[] | undefined {
  if (!moving.length) return undefined;
  const by = Math.max(frames, -Math.min(...moving.map((clip) => clip.start)));
  const newTracks = trackMoves(project, moving, tracks);
  if (by === 0 && !newTracks.size) return undefined;
  return moving.map((clip) => {
    // A transition comes along when both its clips do.
    const alone = clip.transIn && !moving.some((other) => touches(other, clip));
    return {
      ...(alone ? without(clip, "transIn") : clip),
      start: clip.start + by,
      track: newTracks.get(clip.track) ?? clip.track,
    };
  });
}

/** Where the tracks of the clips go, empty when they stay */
function trackMoves(
  project: KivoProject,
  moving: readonly KivoClip[],
  by: number,
): ReadonlyMap<string, string> {
  const moves = new Map<string, string>();
  if (by === 0) return moves;
  const pictures = moving.filter((clip) => sideOf(clip) === "video");
  const sounds = moving.filter((clip) => sideOf(clip) === "audio");
  const links = new Set(pictures.map((clip) => clip.link));
  links.delete(undefined);
  const follow = sounds.some((clip) => links.has(clip.link));
  const picturesBy = addMoves(moves, tracksOf(project, "video"), pictures, by);
  addMoves(moves, tracksOf(project, "audio"), sounds, follow ? -picturesBy : by);
  return moves;
}

/** Answers how far they go: as far as all find an open track. */
function addMoves(
  moves: Map<string, string>,
  tracks: readonly KivoTrack[],
  clips: readonly KivoClip[],
  wanted: number,
): number {
  const used = new Set(clips.map((clip) => clip.track));
  const from = tracks.flatMap((track, index) => (used.has(track.id) ? [index] : []));
  let by = clamp(wanted, -tracks.length, tracks.length);
  while (by !== 0 && from.some((index) => tracks[index + by]?.locked ?? true)) by -= Math.sign(by);
  if (by !== 0) for (const index of from) moves.set(tracks[index]!.id, tracks[index + by]!.id);
  return by;
}

/** Copies that are linked and parented among themselves as the clips are */
function copiesOf(clips: readonly KivoClip[]): readonly KivoClip[] {
  const links = new Map<string, string>();
  const ids = new Map(clips.map((clip) => [clip.id, newPieceId(clip)]));
  return clips.map((clip) => {
    const parent = clip.parent !== undefined && ids.get(clip.parent);
    const copy = { ...without(clip, "transIn"), id: ids.get(clip.id)!, ...(parent && { parent }) };
    if (clip.link === undefined) return copy;
    const link = links.get(clip.link) ?? newKivoId("l");
    links.set(clip.link, link);
    return { ...copy, link };
  });
}

export const pasteClips = (project: KivoProject, ids: Ids, frame: number): Placed =>
  pasteCopies(
    project,
    project.clips.filter((clip) => ids.has(clip.id)),
    frame,
  );

/**
 * Lays copies down from the frame on, with the distances that the clips have. They needn't be in the project: what
 * comes from a track that is gone or locked finds another one.
 */
export function pasteCopies(project: KivoProject, clips: readonly KivoClip[], frame: number): Placed {
  if (!clips.length) return { project, ids: [] };
  const by = frame - Math.min(...clips.map((clip) => clip.start));
  const copies = copiesOf(clips).map((clip) => ({ ...clip, start: clip.start + by }));
  const open = new Set(project.tracks.filter((track) => !track.locked).map((track) => track.id));
  let pasted = layDown(
    project,
    project.clips,
    copies.filter((clip) => open.has(clip.track)),
    false,
  );
  for (const track of new Set(copies.map((clip) => clip.track))) {
    if (open.has(track)) continue;
    const homeless = copies.filter((clip) => clip.track === track);
    const start = Math.min(...homeless.map((clip) => clip.start));
    const length = Math.max(...homeless.map(clipEnd)) - start;
    const found = findFreeTrack(pasted, sideOf(homeless[0]!), start, length);
    const housed = homeless.map((clip) => ({ ...clip, track: found.track }));
    pasted = layDown(found.project, found.project.clips, housed, false);
  }
  return { project: pasted, ids: copies.map((clip) => clip.id) };
}
