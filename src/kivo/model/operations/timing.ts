import { clamp } from "../../../base/maths.ts";
import { stretchKeys } from "../evaluation/keyframes.ts";
import type { KivoClip } from "../records/clip.ts";
import { newKivoId } from "../records/ids.ts";
import { type KivoProject, mediaOf } from "../records/project.ts";
import { type Ids, updateClips, withFreePartners, withLinkedClips } from "./changes.ts";
import { trimHead, trimTail } from "./edges.ts";
import { without } from "./pieces.ts";

/** Shows another part of the media in the same place, later for a positive number. Linked clips go as far. */
export function slipClip(project: KivoProject, clipId: string, frames: number): KivoProject {
  const group = withFreePartners(project, new Set([clipId]));
  const slipped = project.clips.filter((clip) => {
    const media = group.has(clip.id) && mediaOf(project, clip);
    return media && media.kind !== "image";
  });
  let by = frames;
  for (const clip of slipped) {
    const perSecond = project.fps / clip.speed;
    by = Math.max(by, -clip.in * perSecond);
    by = Math.min(by, Math.max(0, latestIn(project, clip) - clip.in) * perSecond);
  }
  const ids = new Set(slipped.map((clip) => clip.id));
  return updateClips(project, ids, (clip) => ({
    ...clip,
    in: Math.max(0, clip.in + (by / project.fps) * clip.speed),
  }));
}

/** The last `in` with which the media still fills the clip; a freeze needs one frame. */
function latestIn(project: KivoProject, clip: KivoClip): number {
  const frames = clip.freeze ? 1 : clip.length * clip.speed;
  return mediaOf(project, clip)!.duration - frames / project.fps;
}

export const [slowest, fastest] = [0.05, 16] as const;

/**
 * Plays clips and their partners at another speed, from their start on. A clip that grows may come to lie over the
 * next one. What isn't given stays as each clip has it.
 */
export function setClipSpeed(
  project: KivoProject,
  ids: Ids,
  speed: number | undefined,
  reverse?: boolean,
): KivoProject {
  const changed = withFreePartners(project, ids);
  const clips = project.clips.filter((clip) => changed.has(clip.id));
  const target = speed === undefined ? undefined : clamp(speed, slowest, fastest);
  return updateClips(project, changed, (clip) => {
    const turned =
      reverse === undefined ? clip : { ...without(clip, "reverse"), ...(reverse && { reverse }) };
    if (target === undefined || clip.speed === target) return turned;
    return insideMedia(project, respeed(turned, anchorOf(clip, clips, target), target, project.fps));
  });
}

/** Rounded lengths of a fast clip are many frames of its media, which add up from change to change. */
function insideMedia(project: KivoProject, clip: KivoClip): KivoClip {
  const media = mediaOf(project, clip);
  if (!media || media.kind === "image" || clip.freeze) return clip;
  const most = Math.max(1, Math.round(((media.duration - clip.in) / clip.speed) * project.fps));
  return most < clip.length ? { ...clip, length: most } : clip;
}

/**
 * The frame that stays in place. Partners of the same media that start at different frames have it in common, or
 * they would get out of step. It is chosen so that no clip comes to lie over an earlier one.
 */
function anchorOf(clip: KivoClip, clips: readonly KivoClip[], speed: number): number {
  if (clip.link === undefined) return clip.start;
  const starts = clips
    .filter((other) => other.link === clip.link && other.media === clip.media && other.speed === clip.speed)
    .map((other) => other.start);
  return speed > clip.speed ? Math.max(...starts) : Math.min(...starts);
}

function respeed(clip: KivoClip, anchor: number, speed: number, fps: number): KivoClip {
  const ratio = clip.speed / speed;
  const start = anchor + (clip.start - anchor) * ratio;
  const length = clip.length * ratio;
  // A mask stays on its face, and a move as long as its clip.
  const exact = { ...clip, speed, start, length, keys: stretchKeys(clip.keys, ratio) };
  // Both edges go to whole frames, by a trim: what the other frames show stays in step with the partners.
  const begun = start === clip.start ? exact : trimHead(exact, Math.round(start) - start, fps);
  const whole = Math.max(1, Math.round(begun.length));
  const ended = trimTail(begun, whole - begun.length, fps);
  return { ...ended, fadeIn: Math.min(clip.fadeIn, whole), fadeOut: Math.min(clip.fadeOut, whole) };
}

export function linkClips(project: KivoProject, ids: Ids): KivoProject {
  const link = newKivoId("l");
  return updateClips(project, ids, (clip) => ({ ...clip, link }));
}

export const unlinkClips = (project: KivoProject, ids: Ids): KivoProject =>
  updateClips(project, withLinkedClips(project, ids), (clip) => without(clip, "link"));
