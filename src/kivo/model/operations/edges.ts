import { shiftKeys } from "../evaluation/keyframes.ts";
import { clipEnd, type KivoClip } from "../records/clip.ts";
import { type KivoProject, mediaOf } from "../records/project.ts";

/**
 * Frames by which edges may miss each other and still count as one place. Stills at 29.97 frames a second are 149.85
 * frames long, and sums of such lengths are never quite equal.
 */
const tolerance = 0.001;

export const isBefore = (frame: number, other: number): boolean => frame < other - tolerance;

export const isSameFrame = (frame: number, other: number): boolean => Math.abs(frame - other) < tolerance;

/** The first whole frame that shows what begins at a place */
export const firstFrameFrom = (place: number): number => Math.ceil(place - tolerance);

/** Whether one clip ends where the other starts, on the same track. */
export const touches = (left: KivoClip, right: KivoClip): boolean =>
  left.track === right.track && isSameFrame(clipEnd(left), right.start);

/** Whether the clip has frames on both sides of a cut there. */
export const crosses = (clip: KivoClip, frame: number): boolean =>
  isBefore(clip.start, frame) && isBefore(frame, clipEnd(clip));

/** `to` isn't included. Compared to the letter, a frame at a cut might belong to neither clip, and were black. */
export const isWithin = (frame: number, from: number, to: number): boolean =>
  !isBefore(frame, from) && isBefore(frame, to);

export const isThereAt = (clip: KivoClip, frame: number): boolean =>
  isWithin(frame, clip.start, clipEnd(clip));

export const overlaps = (clip: KivoClip, from: number, to: number): boolean =>
  isBefore(clip.start, to) && isBefore(from, clipEnd(clip));

/** Nothing is shorter than a frame. */
export const isLongEnough = (frames: number): boolean => !isBefore(frames, 1);

const movesThroughMedia = (clip: KivoClip): boolean =>
  (clip.kind === "video" || clip.kind === "audio") && !clip.freeze;

/** Seconds of media that the clip plays in so many frames */
const mediaTime = (clip: KivoClip, frames: number, fps: number): number => (frames / fps) * clip.speed;

/** Starts the clip later, or earlier by a negative number. What the other frames show stays. */
export function trimHead(clip: KivoClip, frames: number, fps: number): KivoClip {
  const length = clip.length - frames;
  const moves = movesThroughMedia(clip) && !clip.reverse;
  return {
    ...clip,
    start: clip.start + frames,
    length,
    in: moves ? Math.max(0, clip.in + mediaTime(clip, frames, fps)) : clip.in,
    keys: shiftKeys(clip.keys, -frames),
    fadeIn: Math.min(clip.fadeIn, length),
  };
}

/** Ends the clip later, or earlier by a negative number. What the other frames show stays. */
export function trimTail(clip: KivoClip, frames: number, fps: number): KivoClip {
  const length = clip.length + frames;
  const moves = movesThroughMedia(clip) && clip.reverse;
  return {
    ...clip,
    length,
    in: moves ? Math.max(0, clip.in - mediaTime(clip, frames, fps)) : clip.in,
    fadeOut: Math.min(clip.fadeOut, length),
  };
}

/** Whole frames, but for the little that sums of broken numbers miss */
const wholeFrames = (frames: number): number => Math.floor(frames + 0.000001);

/** Frames that the media holds from the clip's `in` on; a picture never ends. */
export function mediaFramesLeft(clip: KivoClip, project: KivoProject): number {
  const media = mediaOf(project, clip);
  if (!media || media.kind === "image" || clip.freeze) return Number.POSITIVE_INFINITY;
  return wholeFrames(((media.duration - clip.in) / clip.speed) * project.fps);
}

/** Frames of media before the clip's first one and after its last one */
export function mediaAround(clip: KivoClip, project: KivoProject): { before: number; after: number } {
  if (!movesThroughMedia(clip)) return { before: Number.POSITIVE_INFINITY, after: Number.POSITIVE_INFINITY };
  const earlier = wholeFrames((clip.in / clip.speed) * project.fps);
  const later = Math.max(0, wholeFrames(mediaFramesLeft(clip, project) - clip.length));
  return clip.reverse ? { before: later, after: earlier } : { before: earlier, after: later };
}
