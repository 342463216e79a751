import { clamp } from "../../../base/maths.ts";
import { effectById } from "../catalogs/effects.ts";
import type { KivoClip } from "../records/clip.ts";
import { effectPath } from "../records/keyframe.ts";
import type { EffectInstance } from "../records/look.ts";
import { countedRate, type MediaItem } from "../records/media.ts";
import { clipValueAt } from "./keyframes.ts";

export function effectParamAt(clip: KivoClip, effect: EffectInstance, key: string, frame: number): number {
  const still =
    effect.params[key] ?? effectById(effect.type)?.params.find((param) => param.k === key)?.def ?? 0;
  return clipValueAt(clip, effectPath(effect.id, key), still, frame);
}

/** Seconds into the media that a clip shows or plays at a frame of the timeline */
export function sourceTimeAt(clip: KivoClip, frame: number, fps: number, media?: MediaItem): number {
  if (clip.freeze) return clip.in;
  const done = ((frame - clip.start) / fps) * clip.speed;
  const time = clip.reverse ? clip.in + (clip.length / fps) * clip.speed - done : clip.in + done;
  if (!media || media.kind === "image") return Math.max(0, time);
  // Half a picture before the end: a player that is asked for the very end shows nothing.
  return clamp(time, 0, Math.max(0, media.duration - 0.5 / countedRate(media, fps)));
}

/**
 * The moment of the media whose picture a frame shows: where its stretch of the media begins, also in a clip that runs
 * through it backwards. Or a reversed shot would open with the first picture of the next one, and never end with its own.
 */
export const shownTimeAt = (clip: KivoClip, frame: number, fps: number, media?: MediaItem): number =>
  sourceTimeAt(clip, clip.reverse ? frame + 1 : frame, fps, media);

/** Of a picture of the media */
const late = 0.15;

/**
 * The time for which a frame's picture is asked. Film at 23.976 in a project at 24 falls a little further behind with
 * each frame: asked for the very moment, the second or third frame behind each cut would show the one before again. So
 * the first seconds of a clip run evenly.
 */
export const pictureTimeAt = (clip: KivoClip, frame: number, fps: number, media: MediaItem): number =>
  shownTimeAt(clip, frame, fps, media) + late / countedRate(media, fps);

/** What the fades leave of picture and sound at a frame, 0..1 */
export function fadeGainAt(clip: KivoClip, frame: number): number {
  const done = frame - clip.start;
  const left = clip.length - done;
  const fadeIn = clip.fadeIn > 0 ? clamp(done / clip.fadeIn, 0, 1) : 1;
  const fadeOut = clip.fadeOut > 0 ? clamp(left / clip.fadeOut, 0, 1) : 1;
  return fadeIn * fadeOut;
}
