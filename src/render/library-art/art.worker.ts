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
  readonly withThumbnail?: boolean;
}

export interface ArtAnswer {
  readonly look?: ReturnType<typeof lookAt>;
  readonly width: number;
  readonly height: number;
  readonly picture?: Blob;
  readonly thumbnail?: Blob;
}

answerRequests(async ({ id, frame, times, quality = 0.9, withThumbnail }: ArtOrder): Promise<ArtAnswer> => {
  if (!frame) return { look: lookAt(id), width: 0, height: 0 };
  const canvas = await paintPiece(id, frame, times);
  const encoded = (from: OffscreenCanvas, share: number) =>
    from.convertToBlob({ type: "image/webp", quality: share });
  const thumbnail = withThumbnail ? { thumbnail: await encoded(thumbnailOf(canvas), 0.8) } : {};
  return {
    width: canvas.width,
    height: canvas.height,
    picture: await encoded(canvas, quality),
    ...thumbnail,
  };
});
