import { answerRequests } from "../../base/worker-pool.ts";
import { canvasFrom, type PictureForWorker } from "../../store/picture-for-worker.ts";
import type { Patch } from "./patch.ts";

export interface LargeChange {
  /** Equal for both tasks of a change: the first one has no patches and readies the canvas. */
  readonly id: string;
  /** The picture before the change */
  readonly before: PictureForWorker;
  readonly patches?: readonly Patch[];
}

/** Of the newest change that was announced */
let ready: { readonly id: string; readonly canvas: OffscreenCanvas } | null = null;

const isSolid = ({ data }: Patch): boolean => {
  for (let at = 3; at < data.length; at += 4) if (data[at]! < 255) return false;
  return true;
};

/** A picture that says of itself that nothing in it is see-through: the page can send it on without a copy. */
function solidPicture(canvas: OffscreenCanvas): ImageBitmap {
  const solid = new OffscreenCanvas(canvas.width, canvas.height);
  solid.getContext("2d", { alpha: false })!.drawImage(canvas, 0, 0);
  return solid.transferToImageBitmap();
}

answerRequests<LargeChange, ImageBitmap | null>(
  ({ id, before, patches }) => {
    const canvas = ready?.id === id ? ready.canvas : canvasFrom(before);
    before.close();
    ready = patches ? null : { id, canvas };
    if (!patches) return null;
    const context = canvas.getContext("2d")!;
    for (const { x, y, w, h, data } of patches) context.putImageData(new ImageData(data, w, h), x, y);
    // Only pictures without alpha come as frames.
    return before instanceof VideoFrame && patches.every(isSolid)
      ? solidPicture(canvas)
      : canvas.transferToImageBitmap();
  },
  (changed) => (changed ? [changed] : []),
);
