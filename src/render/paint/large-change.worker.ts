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

answerRequests<LargeChange, ImageBitmap | null>(
  async ({ id, before, patches }) => {
    const canvas = ready?.id === id ? ready.canvas : await canvasFrom(before);
    before.close();
    ready = patches ? null : { id, canvas };
    if (!patches) return null;
    const context = canvas.getContext("2d")!;
    for (const { x, y, w, h, data } of patches) context.putImageData(new ImageData(data, w, h), x, y);
    return canvas.transferToImageBitmap();
  },
  (changed) => (changed ? [changed] : []),
);
