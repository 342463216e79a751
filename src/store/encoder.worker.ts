import { answerRequests } from "../base/worker-pool.ts";
import { canvasFrom, type PictureForWorker } from "./picture-for-worker.ts";

export interface EncodingOptions {
  readonly type?: string;
  /** 0..1, for JPEG and WebP */
  readonly quality?: number;
  /** In place of a type: JPEG when nothing of it is see-through, else PNG */
  readonly photo?: boolean;
  /** Pixels, when the file gets another size than the picture */
  readonly size?: { readonly width: number; readonly height: number };
}

/** A place of a picture that has changed since */
export interface PictureOver {
  readonly x: number;
  readonly y: number;
  readonly picture: ImageBitmap;
}

export interface EncodingTask extends EncodingOptions {
  readonly picture: PictureForWorker;
  /** What takes the place of its own pixels there */
  readonly over: readonly PictureOver[];
}

/** Of photos that were worked on: nobody sees the difference, also after many edits. */
const photoQuality = 0.95;

answerRequests(async ({ picture, over, photo, size, ...asked }: EncodingTask) => {
  const isReady = picture instanceof ImageBitmap && !over.length;
  const bitmap = isReady ? picture : await putTogether(picture, over);
  const isOpaque = photo && !hasTransparency(bitmap);
  const { type, quality } = isOpaque ? { type: "image/jpeg", quality: photoQuality } : asked;
  const { width, height } = size ?? bitmap;
  const canvas = new OffscreenCanvas(width, height);
  const whole = size ? null : canvas.getContext("bitmaprenderer")!;
  // Memory for a second picture of this size would take longer to get than the file takes to write.
  whole?.transferFromImageBitmap(bitmap);
  if (!whole) {
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.imageSmoothingQuality = "high";
    context.drawImage(bitmap, 0, 0, width, height);
    bitmap.close();
  }
  const file = await canvas.convertToBlob({ type, quality });
  // The next collection of garbage may be far away: another picture drives the large one out, none would not.
  whole?.transferFromImageBitmap(await createImageBitmap(new ImageData(1, 1)));
  canvas.width = canvas.height = 0;
  return file;
});

async function putTogether(picture: PictureForWorker, over: readonly PictureOver[]): Promise<ImageBitmap> {
  const canvas = picture instanceof VideoFrame ? await canvasOf(picture) : canvasFrom(picture);
  const context = canvas.getContext("2d")!;
  for (const { x, y, picture: place } of over) {
    context.clearRect(x, y, place.width, place.height);
    context.drawImage(place, x, y);
    place.close();
  }
  const whole = canvas.transferToImageBitmap();
  canvas.width = canvas.height = 0;
  return whole;
}

/** Strip by strip: drawn as a whole, a frame takes memory for two more pictures of its size, and keeps it for long. */
async function canvasOf(frame: VideoFrame): Promise<OffscreenCanvas> {
  const { displayWidth: width, displayHeight: height } = frame;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  const strip = new ImageData(width, stripRows);
  for (let y = 0; y < height; y += stripRows) {
    const rect = { x: 0, y, width, height: Math.min(stripRows, height - y) };
    await frame.copyTo(strip.data, { format: "RGBA", rect });
    context.putImageData(strip, 0, y, 0, 0, width, rect.height);
  }
  frame.close();
  return canvas;
}

/** Rows that are read at a time: a whole picture would take fresh memory. */
const stripRows = 64;

function hasTransparency(bitmap: ImageBitmap): boolean {
  const { width, height } = bitmap;
  const context = new OffscreenCanvas(width, stripRows).getContext("2d", { willReadFrequently: true })!;
  for (let top = 0; top < height; top += stripRows) {
    context.clearRect(0, 0, width, stripRows);
    context.drawImage(bitmap, 0, -top);
    const { data } = context.getImageData(0, 0, width, Math.min(stripRows, height - top));
    for (let at = 3; at < data.length; at += 4) if (data[at] < 255) return true;
  }
  return false;
}
