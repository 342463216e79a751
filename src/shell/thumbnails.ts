import { idlePauses } from "../base/idle.ts";
import type { Design } from "../design/records/index.ts";
import { renderThumbnail } from "../render/artboard/ready-renders.ts";
import { ImageCache } from "../render/image-cache.ts";
import { pictures } from "../store/pictures.ts";

/** For pictures of designs that no workspace shows */
export const shellImages = new ImageCache(pictures, { standIns: false });

/** A small picture of the active artboard as a data URL, or null when it can't be drawn. The page answers meanwhile. */
export const thumbnailOf = (
  design: Design,
  longestSide: number,
  pause: () => Promise<void> = idlePauses(),
): Promise<string | null> =>
  renderThumbnail(design, shellImages, longestSide, undefined, pause).catch(() => null);
