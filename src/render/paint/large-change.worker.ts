import { answerRequests } from "../../base/worker-pool.ts";
import type { PictureOver } from "../../store/encoder.worker.ts";
import { canvasFrom, type PictureForWorker } from "../../store/picture-for-worker.ts";
import type { ShrunkSize } from "../shrunk-picture.ts";
import { isSolid, type Patch } from "./patch.ts";

export interface LargeChange {
  /** Equal for both tasks of a change: the first one has no patches or pieces and readies the canvas. */
  readonly id: string;
  /** The picture before the change */
  readonly before: PictureForWorker;
  readonly patches?: readonly Patch[];
  readonly pieces?: readonly PictureOver[];
  /** Some of the pieces may be see-through. */
  readonly hasHoles?: boolean;
  /** The page will show the changed picture. Else it only reads pixels of it. */
  readonly isShown?: boolean;
  /** How small the page draws the picture, if it does: the changed one comes with a copy of that size. */
  readonly shrunk: ShrunkSize | null;
}

export interface LargeResult {
  readonly picture: ImageBitmap;
  /** Nothing in it is see-through. */
  readonly solid: boolean;
  readonly shrunk: ImageBitmap | null;
}

/** Of the newest change that was announced */
let ready: { readonly id: string; readonly canvas: OffscreenCanvas } | null = null;

/** A picture that says of itself that nothing in it is see-through: the page makes it smaller without standing still. */
function solidPicture(canvas: OffscreenCanvas): ImageBitmap {
  const solid = new OffscreenCanvas(canvas.width, canvas.height);
  solid.getContext("2d", { alpha: false })!.drawImage(canvas, 0, 0);
  return solid.transferToImageBitmap();
}

function shrunkCopy(canvas: OffscreenCanvas, { width, height }: ShrunkSize): ImageBitmap {
  const copy = new OffscreenCanvas(width, height);
  const context = copy.getContext("2d")!;
  context.imageSmoothingQuality = "high";
  context.drawImage(canvas, 0, 0, width, height);
  return copy.transferToImageBitmap();
}

answerRequests<LargeChange, LargeResult | null>(
  ({ id, before, patches, pieces, hasHoles, isShown, shrunk }) => {
    // Only pictures without alpha come as frames.
    const solid = before instanceof VideoFrame && !hasHoles && (patches ?? []).every(isSolid);
    const canvas = ready?.id === id ? ready.canvas : canvasFrom(before);
    before.close();
    ready = patches || pieces ? null : { id, canvas };
    if (ready) return null;
    const context = canvas.getContext("2d")!;
    for (const { x, y, picture } of pieces ?? []) {
      context.clearRect(x, y, picture.width, picture.height);
      context.drawImage(picture, x, y);
      picture.close();
    }
    for (const { x, y, w, h, data } of patches ?? []) context.putImageData(new ImageData(data, w, h), x, y);
    const copy = shrunk && shrunkCopy(canvas, shrunk);
    const picture = isShown && solid ? solidPicture(canvas) : canvas.transferToImageBitmap();
    return { picture, solid, shrunk: copy };
  },
  (changed) => (changed ? [changed.picture, ...(changed.shrunk ? [changed.shrunk] : [])] : []),
);
