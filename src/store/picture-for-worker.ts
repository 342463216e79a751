/** Smaller pictures are copied before anybody notices. */
const largePixels = 2_000_000;
/** Pixels that are read at a time: fresh memory takes longer than the rest. */
const stripPixels = 1_000_000;

/** A picture on its way to a worker, which reads it by `canvasFrom` */
export type PictureForWorker = ImageBitmap | VideoFrame;

/**
 * What a worker gets of a picture that the page keeps. What is on a canvas goes as a bitmap, which costs nothing; a
 * bitmap itself would be copied, which holds up the page when it is large, so it goes as a frame.
 */
export const pictureForWorker = async (
  picture: HTMLCanvasElement | OffscreenCanvas | ImageBitmap | HTMLImageElement,
): Promise<PictureForWorker> =>
  picture instanceof ImageBitmap && picture.width * picture.height > largePixels
    ? new VideoFrame(picture, { timestamp: 0 })
    : createImageBitmap(picture);

/** The picture on a canvas of its own, for workers */
export async function canvasFrom(picture: PictureForWorker): Promise<OffscreenCanvas> {
  const isFrame = picture instanceof VideoFrame;
  const width = isFrame ? picture.displayWidth : picture.width;
  const height = isFrame ? picture.displayHeight : picture.height;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) throw new Error("There is not enough memory to draw this.");
  if (isFrame) await layFrame(picture, context);
  else context.drawImage(picture, 0, 0);
  picture.close();
  return canvas;
}

/** Drawn as it is, the see-through pixels of a frame would come out darker. */
async function layFrame(frame: VideoFrame, context: OffscreenCanvasRenderingContext2D): Promise<void> {
  const { width, height } = context.canvas;
  const rows = Math.min(height, Math.max(1, Math.floor(stripPixels / width)));
  const strip = new Uint8ClampedArray(4 * width * rows);
  for (let top = 0; top < height; top += rows) {
    const high = Math.min(rows, height - top);
    const pixels = strip.subarray(0, 4 * width * high);
    await frame.copyTo(pixels, { format: "RGBA", rect: { x: 0, y: top, width, height: high } });
    unweigh(pixels);
    context.putImageData(new ImageData(pixels, width, high), 0, top);
  }
}

/** Frames hold colours multiplied by their alpha. */
function unweigh(pixels: Uint8ClampedArray): void {
  for (let at = 3; at < pixels.length; at += 4) {
    const alpha = pixels[at];
    if (alpha === 255 || alpha === 0) continue;
    for (let channel = at - 3; channel < at; channel++) pixels[channel] = (pixels[channel] * 255) / alpha;
  }
}
