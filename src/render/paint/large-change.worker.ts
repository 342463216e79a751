import { answerRequests } from "../../base/worker-pool.ts";
import { canvasFrom, type PictureForWorker } from "../../store/picture-for-worker.ts";
import { isSolid, type Patch } from "./patch.ts";

export interface LargeChange {
  /** Equal for both tasks of a change: the first one has no patches or pieces and readies the canvas. */
  readonly id: string;
  /** The picture before the change */
  readonly before: PictureForWorker;
  readonly patches?: readonly Patch[];
  /** In place of patches where nothing is see-through, neither in them nor in the picture */
  readonly pieces?: readonly { readonly x: number; readonly y: number; readonly picture: ImageBitmap }[];
  /** Pieces will come, or are there. */
  readonly solid?: boolean;
}

/** Of the newest change that was announced */
let ready: { readonly id: string; readonly solid: boolean; readonly canvas: OffscreenCanvas } | null = null;

/** A picture that says of itself that nothing in it is see-through: the page can send it on without a copy. */
function solidPicture(canvas: OffscreenCanvas): ImageBitmap {
  const solid = new OffscreenCanvas(canvas.width, canvas.height);
  solid.getContext("2d", { alpha: false })!.drawImage(canvas, 0, 0);
  return solid.transferToImageBitmap();
}

answerRequests<LargeChange, ImageBitmap | null>(
  ({ id, before, patches, pieces, solid = false }) => {
    const isReady = ready?.id === id && ready.solid === solid;
    const canvas = isReady ? ready!.canvas : canvasFrom(before, solid);
    before.close();
    ready = patches || pieces ? null : { id, solid, canvas };
    const context = canvas.getContext("2d")!;
    if (pieces) {
      for (const { x, y, picture } of pieces) {
        context.drawImage(picture, x, y);
        picture.close();
      }
      return canvas.transferToImageBitmap();
    }
    if (!patches) return null;
    for (const { x, y, w, h, data } of patches) context.putImageData(new ImageData(data, w, h), x, y);
    // Only pictures without alpha come as frames.
    return before instanceof VideoFrame && patches.every(isSolid)
      ? solidPicture(canvas)
      : canvas.transferToImageBitmap();
  },
  (changed) => (changed ? [changed] : []),
);
