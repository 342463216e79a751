/*
 * Draws the waveform as one bar for each pixel column of the stretch. Each column is turned into a
 * span of source time, the span into its lowest and highest sample, and these are scaled by the
 * volume and fade at that column.
 */
import type { PeakData } from "../../../../media/sound/waveform.ts";
import { dbToGain } from "../../../model/decibels.ts";
import { fadeGainAt, sourceTimeAt } from "../../../model/evaluation/clip-values.ts";
import { clipValueAt } from "../../../model/evaluation/keyframes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import type { Stretch } from "../view/strip.ts";
import type { StripScale } from "./film.ts";
import { peaksBetween } from "./peak-pyramid.ts";

/** Pixels from the top of the clip, and above its bottom */
const [top, below] = [14, 4] as const;

/** What is heard of the clip: with its speed, direction, volume and fades, but without its track's volume */
export function drawWaveform(
  context: CanvasRenderingContext2D,
  clip: KivoClip,
  media: MediaItem,
  { from, to }: Stretch,
  { ppf, fps, height }: StripScale,
  peaks: PeakData,
): void {
  const centre = top + (height - top) / 2;
  const half = Math.max(0, (height - top - below) / 2);
  const frameAt = (x: number) => clip.start + x / ppf;
  let before = sourceTimeAt(clip, frameAt(from), fps, media);
  for (let x = from; x < to; x++) {
    const after = sourceTimeAt(clip, frameAt(x + 1), fps, media);
    // Played backwards, `after` is earlier than `before`, so the two are put in order. Rounding
    // outwards leaves no sample out between neighbouring columns.
    const first = Math.floor(Math.min(before, after) * peaks.rate);
    const [low, high] = peaksBetween(peaks, first, Math.ceil(Math.max(before, after) * peaks.rate));
    before = after;
    const frame = frameAt(x);
    const gain = dbToGain(clipValueAt(clip, "volume", clip.volume, frame)) * fadeGainAt(clip, frame);
    const above = Math.min(1, high * gain) * half;
    const under = Math.max(-1, low * gain) * half;
    // Silence still gets a line one pixel high.
    context.fillRect(x - from, centre - above, 1, Math.max(1, above - under));
  }
}
