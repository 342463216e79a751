import { createAllowance } from "../../base/queue.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";
import type { StoredPicture } from "./lay-parts.ts";
import { type OwnJpegTask, smallCopy } from "./own-jpeg.ts";
import type { Picture } from "./parts.ts";
import { withSquares } from "./replay-pictures.ts";

/** Pixels that may wait for their encoding */
const waitingPixels = 100_000_000;

type CanvasImage = HTMLCanvasElement | ImageBitmap;

export interface PictureTaker {
  /** A picture of the file, once however often it is shown */
  takeOwn(part: Picture): Promise<StoredPicture>;
  /** Nobody may draw on the canvas afterwards. */
  takeDrawn(canvas: HTMLCanvasElement): Promise<StoredPicture>;
}

/** Puts a file's pictures into the store. They can be drawn at once, and become files unseen. */
export function createPictureTaker(file: Blob): PictureTaker {
  const jpegs = createWorkerPool<OwnJpegTask, Blob | null>(
    () => new Worker(new URL("./own-jpeg.worker.ts", import.meta.url), { type: "module" }),
    { restAfter: 3000 },
  );
  const allowance = createAllowance(waitingPixels);
  const taken = new Map<unknown, Promise<StoredPicture>>();

  async function findJpeg(reference: string, picture: CanvasImage): Promise<Blob | null> {
    // The whole picture would be copied on its way to the worker.
    const shown = await createImageBitmap(picture, smallCopy);
    const { width, height } = picture;
    return jpegs.run({ file, reference, width, height, shown }, [shown]);
  }

  async function take(picture: CanvasImage, reference?: string): Promise<StoredPicture> {
    const { width, height } = picture;
    await allowance.room(width * height);
    const source = pictures.addCanvas(picture, async () => {
      const jpeg = reference && (await findJpeg(reference, picture).catch(() => null));
      return jpeg || encodePicture(picture, { photo: true });
    });
    void allowance.hold(width * height, pictures.blob(source)).catch(() => undefined);
    return { source, width, height };
  }

  return {
    takeOwn({ pixels, matrix, reference }) {
      const shown = withSquares(pixels, matrix);
      if (shown !== pixels) return copyOf(shown).then((picture) => take(picture));
      const key = reference ?? pixels;
      // The reader closes its pictures with their page; a second bitmap shares the pixels.
      const own = taken.get(key) ?? copyOf(pixels).then((picture) => take(picture, reference));
      taken.set(key, own);
      return own;
    },
    takeDrawn: (canvas) => take(canvas),
  };
}

const copyOf = async (pixels: Picture["pixels"]): Promise<CanvasImage> =>
  pixels instanceof HTMLCanvasElement ? pixels : createImageBitmap(pixels);
