import { answerRequests } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import { findSubject } from "./find-subject.ts";
import { type BackgroundRefine, refineMatte } from "./matte.ts";

export interface CutOutTask {
  readonly picture: ImageBitmap;
  /** Where the picture lies on the mask */
  readonly place: Rect;
  readonly width: number;
  readonly height: number;
  readonly refine: BackgroundRefine;
  /** From an earlier task for the same picture at the same place */
  readonly subject?: Subject | undefined;
}

/** The coarse cut: 1 for each pixel of the subject */
export interface Subject {
  readonly labels: Uint8Array;
  readonly w: number;
  readonly h: number;
}

export interface CutOut {
  /** A PNG, black where the background is to be hidden */
  readonly mask: Blob;
  readonly decoded: ImageBitmap;
  readonly subject: Subject;
}

/** Pixels on the long side of the copy in which the subject is looked for */
const searchSide = 380;

answerRequests<CutOutTask, CutOut>(
  async ({ picture, place, width, height, refine, subject }) => {
    const canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.imageSmoothingQuality = "high";
    context.drawImage(picture, place.x, place.y, place.w, place.h);
    picture.close();
    const pixels = context.getImageData(0, 0, width, height);
    const found = subject ?? searchSmall(canvas);
    const matte = refineMatte(pixels, found.labels, found.w, found.h, refine);
    const mask = new ImageData(width, height);
    for (let i = 0; i < matte.length; i++) mask.data[4 * i + 3] = Math.round((1 - matte[i]) * 255);
    context.putImageData(mask, 0, 0);
    const file = await canvas.convertToBlob();
    return { mask: file, decoded: canvas.transferToImageBitmap(), subject: found };
  },
  ({ decoded }) => [decoded],
);

function searchSmall(picture: OffscreenCanvas): Subject {
  const scale = Math.min(1, searchSide / Math.max(picture.width, picture.height));
  const w = Math.max(8, Math.round(picture.width * scale));
  const h = Math.max(8, Math.round(picture.height * scale));
  const context = new OffscreenCanvas(w, h).getContext("2d", { willReadFrequently: true })!;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, w, h);
  const { data } = context.getImageData(0, 0, w, h);
  return { labels: findSubject(data, w, h), w, h };
}
