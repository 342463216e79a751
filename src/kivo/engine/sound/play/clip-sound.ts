import { clamp } from "../../../../base/maths.ts";
import { dbToGain } from "../../../model/decibels.ts";
import { fadeGainAt } from "../../../model/evaluation/clip-values.ts";
import { clipValueAt } from "../../../model/evaluation/keyframes.ts";
import { isBefore, touches } from "../../../model/operations/edges.ts";
import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";

export const isHeard = (clip: KivoClip): boolean => clip.kind === "audio" && clip.enabled && !clip.freeze;

/** What a clip sounds like at its place on the timeline */
export interface ClipSound {
  /** The first frame without it: where the clip ends, or a later one on its track begins and covers it. */
  readonly end: number;
  /** What its samples are multiplied by at a frame */
  gainAt(frame: number): number;
  /** Changes when anything of this does. */
  readonly marks: readonly unknown[];
}

export function clipSound(project: KivoProject, clip: KivoClip): ClipSound {
  let end = clipEnd(clip);
  let into = 0;
  let outOf = 0;
  for (const other of project.clips) {
    if (other.track !== clip.track || other === clip || !isHeard(other)) continue;
    if (touches(other, clip)) into = clip.transIn?.length ?? 0;
    if (touches(clip, other)) outOf = other.transIn?.length ?? 0;
    else if (isBefore(clip.start, other.start)) end = Math.min(end, other.start);
  }
  const { id, start, length, speed, reverse, volume, fadeIn, fadeOut, media, track } = clip;
  return {
    end,
    gainAt: (frame) =>
      dbToGain(clipValueAt(clip, "volume", volume, frame)) *
      fadeGainAt(clip, frame) *
      rise(frame - start, into) *
      rise(clipEnd(clip) - frame, outOf),
    marks: [
      ...[id, start, length, clip.in, speed, reverse, volume, fadeIn, fadeOut, media, track],
      ...[clip.keys["volume"], end, into, outOf],
    ],
  };
}

/**
 * A quarter of a sine wave over the frames of a transition. Without one nothing rises, also where a sample counts as
 * lying a trace outside the clip: the frame beside the cut would dip.
 */
const rise = (done: number, length: number): number =>
  length > 0 && done < length ? Math.sin((clamp(done / length, 0, 1) * Math.PI) / 2) : 1;
