import type { ThumbnailCache } from "../../../engine/media/thumbnail-cache.ts";
import { sourceTimeAt } from "../../../model/evaluation/clip-values.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import type { Stretch } from "../view/strip.ts";

export interface StripScale {
  readonly ppf: number;
  readonly fps: number;
  /** Pixels of the clip's box */
  readonly height: number;
}

/** Under the name's line */
const top = 15;

/** Draws small pictures of the film or still, each of the time at its middle. Answers whether some are still on their way. */
export function drawFilm(
  context: CanvasRenderingContext2D,
  clip: KivoClip,
  media: MediaItem,
  { from, to }: Stretch,
  { ppf, fps, height }: StripScale,
  thumbnails: Pick<ThumbnailCache, "get">,
): boolean {
  const high = height - top;
  if (high < 10) return false;
  const wide = Math.max(24, Math.round((high * media.width) / Math.max(1, media.height)));
  let waits = false;
  for (let at = Math.floor(from / wide) * wide; at < to; at += wide) {
    const time = sourceTimeAt(clip, clip.start + (at + wide / 2) / ppf, fps, media);
    const picture = thumbnails.get(media, time);
    if (picture) context.drawImage(picture, at - from, top, wide, high);
    else {
      waits = true;
      context.fillStyle = "#0006";
      context.fillRect(at - from, top, wide - 1, high);
    }
  }
  context.fillStyle = "#0000002e";
  context.fillRect(0, top, to - from, high);
  return waits;
}
