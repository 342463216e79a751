import { answerRequests } from "../../base/worker-pool.ts";
import { type Frame, lookAt, paintPiece, thumbnailOf } from "./paint-piece.ts";

/** A piece to paint; without a frame it is only looked at. */
export interface ArtOrder {
  readonly id: string;
  readonly frame?: Frame;
  /** As many times as large as the copy that comes with the studio */
  readonly times?: number;
  /** Of the encoded picture, 0 to 1 */
  readonly quality?: number;
  /** Bytes. What weighs more is full of dots and grain, which hide that it is packed tighter. */
  readonly most?: number;
  readonly withThumbnail?: boolean;
}

export interface ArtAnswer {
  readonly look?: ReturnType<typeof lookAt>;
  readonly width: number;
  readonly height: number;
  readonly picture?: Blob;
  readonly thumbnail?: Blob;
}

const encoded = (from: OffscreenCanvas, quality: number): Promise<Blob> =>
  from.convertToBlob({ type: "image/webp", quality });

async function encodedWithin(from: OffscreenCanvas, quality: number, most: number): Promise<Blob> {
  const picture = await encoded(from, quality);
  return picture.size > most && quality > 0.4 ? encodedWithin(from, quality - 0.09, most) : picture;
}

answerRequests(async (order: ArtOrder): Promise<ArtAnswer> => {
  const { id, frame, times, quality = 0.9, most = Number.POSITIVE_INFINITY, withThumbnail } = order;
  if (!frame) return { look: lookAt(id), width: 0, height: 0 };
  const canvas = await paintPiece(id, frame, times);
  const thumbnail = withThumbnail ? { thumbnail: await encoded(thumbnailOf(canvas), 0.72) } : {};
  const picture = await encodedWithin(canvas, quality, most);
  return { width: canvas.width, height: canvas.height, picture, ...thumbnail };
});
