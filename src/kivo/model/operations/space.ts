import { clipEnd, type KivoClip } from "../records/clip.ts";
import type { KivoProject } from "../records/project.ts";
import { crosses, isBefore, trimHead, trimTail } from "./edges.ts";
import { cutClips, takeOut } from "./pieces.ts";

export const lockedTracks = (project: KivoProject): ReadonlySet<string> =>
  new Set(project.tracks.filter((track) => track.locked).map((track) => track.id));

/** Makes room for clips that will be laid there. Goes through the others once, however many are laid. */
export function clearUnder(
  clips: readonly KivoClip[],
  laid: readonly KivoClip[],
  fps: number,
): readonly KivoClip[] {
  const ranges = rangesByTrack(laid);
  const left: KivoClip[] = [];
  for (const clip of clips) {
    const onTrack = ranges.get(clip.track);
    if (onTrack) takeOutAll(clip, onTrack, fps, left);
    else left.push(clip);
  }
  return left;
}

interface Range {
  readonly from: number;
  to: number;
}

/** What the clips cover, from left to right; clips that touch make one range. */
function rangesByTrack(clips: readonly KivoClip[]): ReadonlyMap<string, readonly Range[]> {
  const ranges = new Map<string, Range[]>();
  for (const clip of [...clips].sort((a, b) => a.start - b.start)) {
    const onTrack = ranges.get(clip.track) ?? [];
    const last = onTrack.at(-1);
    if (last && !isBefore(last.to, clip.start)) last.to = Math.max(last.to, clipEnd(clip));
    else onTrack.push({ from: clip.start, to: clipEnd(clip) });
    ranges.set(clip.track, onTrack);
  }
  return ranges;
}

/** From left to right, so that the first piece left keeps the clip's id */
function takeOutAll(clip: KivoClip, ranges: readonly Range[], fps: number, left: KivoClip[]): void {
  let next = firstEndingAfter(ranges, clip.start);
  let rest = clip;
  for (; next < ranges.length && ranges[next]!.from < clipEnd(rest); next++) {
    const { from, to } = ranges[next]!;
    const pieces = takeOut(rest, from, to, fps);
    const last = pieces.at(-1);
    if (!last) return;
    if (pieces.length > 1) left.push(pieces[0]!);
    rest = last;
  }
  left.push(rest);
}

function firstEndingAfter(ranges: readonly Range[], frame: number): number {
  let [low, high] = [0, ranges.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (ranges[middle]!.to > frame) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** Makes room on tracks by cutting them open: all that lies behind the frame moves later. */
export function insertSpace(
  clips: readonly KivoClip[],
  tracks: ReadonlySet<string>,
  at: number,
  amount: number,
  fps: number,
): readonly KivoClip[] {
  const isOpened = (clip: KivoClip) => tracks.has(clip.track);
  const cut = cutClips(clips, isOpened, at, fps).map((clip) => {
    if (!isOpened(clip) || !crosses(clip, at)) return clip;
    // It has less than a frame on one side, which goes.
    return at - clip.start < 1
      ? trimHead(clip, at - clip.start, fps)
      : trimTail(clip, at - clipEnd(clip), fps);
  });
  return moveLaterClips(cut, tracks, at, amount);
}

/** Moves every clip that starts at the frame or behind it. */
export function moveLaterClips(
  clips: readonly KivoClip[],
  tracks: ReadonlySet<string>,
  from: number,
  by: number,
): readonly KivoClip[] {
  return clips.map((clip) =>
    tracks.has(clip.track) && !isBefore(clip.start, from)
      ? { ...clip, start: Math.max(0, clip.start + by) }
      : clip,
  );
}

/**
 * The tracks that move together when some are opened at a frame: pictures take the tracks of their voices along, so
 * that lips stay in step. Locked tracks stay.
 */
export function tracksMovingWith(
  project: KivoProject,
  clips: readonly KivoClip[],
  tracks: Iterable<string>,
  at: number,
): ReadonlySet<string> {
  const moving = new Set(tracks);
  const locked = lockedTracks(project);
  const linked = clips.filter((clip) => clip.link !== undefined && isBefore(at, clipEnd(clip)));
  const links = new Set<string>();
  let known: number;
  do {
    known = moving.size;
    for (const clip of linked) if (moving.has(clip.track)) links.add(clip.link!);
    for (const clip of linked) if (links.has(clip.link!) && !locked.has(clip.track)) moving.add(clip.track);
  } while (moving.size > known);
  return moving;
}
