import { clipEnd, type KivoClip } from "../records/clip.ts";
import type { TransitionSpec } from "../records/look.ts";
import { createTrack, type KivoProject, type KivoTrack, type TrackKind } from "../records/project.ts";
import { isBefore, overlaps, touches } from "./edges.ts";
import { without } from "./pieces.ts";
import { lockedTracks } from "./space.ts";

export type Ids = ReadonlySet<string>;

/** The project with other clips. Transitions go where their cut has opened. */
export function withClips(project: KivoProject, clips: readonly KivoClip[]): KivoProject {
  return { ...project, clips: settleTransitions(clips) };
}

function settleTransitions(clips: readonly KivoClip[]): readonly KivoClip[] {
  if (!clips.some((clip) => clip.transIn)) return clips;
  const place = (track: string, frame: number) => `${track} ${Math.round(frame)}`;
  const ending = new Map<string, KivoClip[]>();
  for (const clip of clips) {
    const key = place(clip.track, clipEnd(clip));
    const others = ending.get(key);
    if (others) others.push(clip);
    else ending.set(key, [clip]);
  }
  const outgoing = new Map<KivoClip, KivoClip>();
  /** Frames of each clip that its transitions take: half of each */
  const taken = new Map<KivoClip, number>();
  for (const clip of clips) {
    if (!clip.transIn) continue;
    // Two places that count as one may round to different frames.
    const near = [clip.start - 0.01, clip.start + 0.01].flatMap(
      (frame) => ending.get(place(clip.track, frame)) ?? [],
    );
    const from = near.find((other) => touches(other, clip));
    if (!from) continue;
    outgoing.set(clip, from);
    for (const one of [from, clip]) taken.set(one, (taken.get(one) ?? 0) + clip.transIn.length / 2);
  }
  // Sounds rise and fall over the whole length, not over half of it.
  const hasRoom = (clip: KivoClip) => clip.kind !== "audio" && !isBefore(clip.length, taken.get(clip)!);
  return clips.map((clip) => {
    if (!clip.transIn) return clip;
    const from = outgoing.get(clip);
    if (!from) return without(clip, "transIn");
    // Beside a cut it stays as long as it was, or the picture would change there.
    if (hasRoom(from) && hasRoom(clip)) return clip;
    const length = transitionLength(clip.transIn, from, clip);
    return length === clip.transIn.length ? clip : { ...clip, transIn: { ...clip.transIn, length } };
  });
}

/** Even, and no longer than either clip */
function transitionLength(spec: TransitionSpec, outgoing: KivoClip, incoming: KivoClip): number {
  const most = Math.min(spec.length, outgoing.length, incoming.length);
  return Math.max(2, Math.floor(most / 2) * 2);
}

/** The clip that a transition into this one would come from */
export const outgoingClip = (project: KivoProject, clip: KivoClip): KivoClip | undefined =>
  project.clips.find((other) => touches(other, clip));

/** Undefined takes the transition away. */
export function setTransition(
  project: KivoProject,
  clipId: string,
  spec: TransitionSpec | undefined,
): KivoProject {
  const clip = project.clips.find(({ id }) => id === clipId);
  if (!spec) return clip?.transIn ? updateClip(project, clipId, { transIn: undefined }) : project;
  const from = clip && outgoingClip(project, clip);
  if (!from) return project;
  return updateClip(project, clipId, { transIn: { ...spec, length: transitionLength(spec, from, clip) } });
}

export type ClipChange = (clip: KivoClip) => KivoClip;

/** A field that the patch gives as undefined is taken away. */
export function updateClip(
  project: KivoProject,
  clipId: string,
  change: Partial<KivoClip> | ClipChange,
): KivoProject {
  return updateClips(
    project,
    new Set([clipId]),
    typeof change === "function" ? change : (clip) => patched(clip, change),
  );
}

function patched(clip: KivoClip, patch: Partial<KivoClip>): KivoClip {
  const given = Object.entries({ ...clip, ...patch }).filter(([, value]) => value !== undefined);
  return Object.fromEntries(given) as unknown as KivoClip;
}

export function updateClips(project: KivoProject, ids: Ids, change: ClipChange): KivoProject {
  return withClips(
    project,
    project.clips.map((clip) => (ids.has(clip.id) ? change(clip) : clip)),
  );
}

export function updateTrack(project: KivoProject, trackId: string, patch: Partial<KivoTrack>): KivoProject {
  return {
    ...project,
    tracks: project.tracks.map((track) => (track.id === trackId ? { ...track, ...patch } : track)),
  };
}

/** The clips and all that are linked with one of them */
export function withLinkedClips(project: KivoProject, ids: Ids): Ids {
  const links = new Set<string | undefined>();
  for (const clip of project.clips) if (ids.has(clip.id)) links.add(clip.link);
  links.delete(undefined);
  const widened = new Set(ids);
  for (const clip of project.clips) if (links.has(clip.link)) widened.add(clip.id);
  return widened;
}

/** As `withLinkedClips`, but partners on locked tracks stay as they are. */
export function withFreePartners(project: KivoProject, ids: Ids): Ids {
  const locked = lockedTracks(project);
  const widened = withLinkedClips(project, ids);
  if (!locked.size) return widened;
  const free = project.clips.filter((clip) => ids.has(clip.id) || !locked.has(clip.track));
  return new Set(free.map((clip) => clip.id).filter((id) => widened.has(id)));
}

export const tracksOf = (project: KivoProject, kind: TrackKind): readonly KivoTrack[] =>
  project.tracks.filter((track) => track.kind === kind);

export const sideOf = (clip: Pick<KivoClip, "kind">): TrackKind =>
  clip.kind === "audio" ? "audio" : "video";

/** New video tracks come on top, new audio tracks at the bottom. */
export function addTrack(project: KivoProject, kind: TrackKind): KivoProject {
  const names = new Set(project.tracks.map((track) => track.name));
  let number = tracksOf(project, kind).length + 1;
  let track = createTrack(kind, number);
  while (names.has(track.name)) track = createTrack(kind, ++number);
  return { ...project, tracks: kind === "video" ? [track, ...project.tracks] : [...project.tracks, track] };
}

export interface FreeTrack {
  /** With a new track where none was free */
  readonly project: KivoProject;
  readonly track: string;
}

export const isTrackFree = (project: KivoProject, track: string, start: number, length: number): boolean =>
  !project.clips.some((clip) => clip.track === track && overlaps(clip, start, start + length));

/**
 * Where something new finds room: on the wanted track, else on the lowest free video track above all that it would
 * be hidden by, or the first free audio track. Locked tracks take nothing. `above` is a video track to stay above.
 */
export function findFreeTrack(
  project: KivoProject,
  kind: TrackKind,
  start: number,
  length: number,
  wanted?: string,
  above?: string,
): FreeTrack {
  const tracks = tracksOf(project, kind);
  const isFree = (track: KivoTrack) => isTrackFree(project, track.id, start, length);
  const open = tracks.filter((track) => !track.locked);
  const preferred = open.find((track) => track.id === wanted);
  if (preferred && isFree(preferred)) return { project, track: preferred.id };
  const found = kind === "video" ? lowestOnTop(tracks, isFree, above) : open.find(isFree);
  if (found) return { project, track: found.id };
  const extended = addTrack(project, kind);
  return { project: extended, track: extended.tracks.at(kind === "video" ? 0 : -1)!.id };
}

/** Tracks stand from top to bottom. */
function lowestOnTop(
  tracks: readonly KivoTrack[],
  isFree: (track: KivoTrack) => boolean,
  above: string | undefined,
): KivoTrack | undefined {
  const taken = tracks.findIndex((track) => (above === undefined ? !isFree(track) : track.id === above));
  const onTop = taken < 0 ? tracks : tracks.slice(0, taken);
  return onTop.findLast((track) => !track.locked && isFree(track));
}
