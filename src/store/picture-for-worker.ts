/** Smaller pictures are copied before anybody notices. */
const largePixels = 2_000_000;

/** A picture on its way to a worker, which reads it by `canvasFrom` */
export type PictureForWorker = ImageBitmap | VideoFrame;

/**
 * Large pictures that workers have made with nothing see-through in them. Browsers note that only of pictures that lie
 * with the graphics card, and the page stands still when it reads one of those.
 */
const solidPictures = new WeakSet<ImageBitmap>();

export function knowAsSolid(picture: ImageBitmap): ImageBitmap {
  solidPictures.add(picture);
  return picture;
}

/**
 * What a worker gets of a picture that the page keeps. What is on a canvas goes as a bitmap, which costs nothing. A
 * bitmap itself would be copied, which holds up the page when it is large, so that it goes as a frame. Only see-through
 * ones are copied all the same: some computers keep the colours of their frames multiplied by alpha, others don't.
 */
export async function pictureForWorker(
  picture: HTMLCanvasElement | OffscreenCanvas | ImageBitmap | HTMLImageElement,
): Promise<PictureForWorker> {
  if (picture instanceof ImageBitmap && picture.width * picture.height > largePixels) {
    const frame = new VideoFrame(picture, { timestamp: 0 });
    if (solidPictures.has(picture) || isOpaqueFrame(frame)) return frame;
    frame.close();
  }
  return createImageBitmap(picture);
}

/** Large enough to go to workers as a frame, and nothing in it is see-through */
export function isLargePhoto(picture: unknown): picture is ImageBitmap {
  if (!(picture instanceof ImageBitmap) || picture.width * picture.height <= largePixels) return false;
  if (solidPictures.has(picture)) return true;
  const frame = new VideoFrame(picture, { timestamp: 0 });
  const isOpaque = isOpaqueFrame(frame);
  frame.close();
  return isOpaque;
}

const isOpaqueFrame = ({ format }: VideoFrame): boolean => format === "RGBX" || format === "BGRX";

/** The picture on a canvas of its own, for workers */
export function canvasFrom(picture: PictureForWorker): OffscreenCanvas {
  const isFrame = picture instanceof VideoFrame;
  const width = isFrame ? picture.displayWidth : picture.width;
  const height = isFrame ? picture.displayHeight : picture.height;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) throw new Error("There is not enough memory to draw this.");
  context.drawImage(picture, 0, 0);
  picture.close();
  return canvas;
}
