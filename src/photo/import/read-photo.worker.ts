import { blobToDataURL } from "../../base/data-url.ts";
import { answerRequests } from "../../base/worker-pool.ts";
import { type CameraFacts, readCameraFacts } from "../../formats/camera-raw/camera-facts.ts";
import type { PixelSize } from "../../store/part-drawn.ts";
import { decodeSmallJpeg } from "../../store/small-jpeg.ts";
import { notDecoded } from "./photo-files.ts";

export interface PhotoTask {
  readonly file: Blob;
  /** A JPEG whose end is missing */
  readonly endless: boolean;
  /** Pixels of a JPEG as they are stored, which may lie on their side */
  readonly stored: PixelSize | null;
}

export interface PhotoReading {
  /** Upright */
  readonly width: number;
  readonly height: number;
  readonly thumb: string;
  readonly exif: CameraFacts;
  /** What to keep in place of the file, where no view could show that */
  readonly kept: Blob | null;
  /** Some of the picture is missing. */
  readonly isCut: boolean;
}

/** What cameras write stands near the beginning of a file. */
const headBytes = 2 ** 20;

const thumbSide = 360;
const thumbQuality = 0.8;

answerRequests(async (task: PhotoTask): Promise<PhotoReading> => {
  const exif = readCameraFacts(new Uint8Array(await task.file.slice(0, headBytes).arrayBuffer()));
  if (task.endless) {
    // Without its end mark no JPEG is decoded; with it, what is there shows, and flat grey below.
    const kept = new Blob([task.file, new Uint8Array([0xff, 0xd9])], { type: "image/jpeg" });
    const picture = await decode(kept);
    return { ...(await measured(picture)), exif, kept, isCut: isGreyBelow(picture) };
  }
  const shrunk = task.stored && (await readSmall(task.file, task.stored).catch(() => null));
  if (shrunk) return { ...shrunk, exif, kept: null, isCut: false };
  return { ...(await measured(await decode(task.file))), exif, kept: null, isCut: false };
});

const decode = (file: Blob): Promise<ImageBitmap> =>
  createImageBitmap(file).catch(() => {
    throw new Error(notDecoded);
  });

async function measured(picture: ImageBitmap) {
  const { width, height } = picture;
  return { width, height, thumb: await thumbOf(picture, width, height) };
}

async function readSmall(file: Blob, stored: PixelSize) {
  const { frame, size } = await decodeSmallJpeg(file, stored, 2 * thumbSide);
  const thumb = await thumbOf(frame, size.w, size.h);
  frame.close();
  return { width: size.w, height: size.h, thumb };
}

async function thumbOf(picture: CanvasImageSource, width: number, height: number): Promise<string> {
  const scale = Math.min(1, thumbSide / Math.max(width, height));
  const canvas = draw(picture, Math.round(width * scale), Math.round(height * scale));
  return blobToDataURL(await canvas.convertToBlob({ type: "image/jpeg", quality: thumbQuality }));
}

function draw(picture: CanvasImageSource, width: number, height: number): OffscreenCanvas {
  const canvas = new OffscreenCanvas(Math.max(1, width), Math.max(1, height));
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.imageSmoothingQuality = "high";
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** Decoders fill what they lack with the middle of all colours. */
function isGreyBelow(picture: ImageBitmap): boolean {
  const canvas = new OffscreenCanvas(picture.width, 1);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(picture, 0, 1 - picture.height);
  const { data } = context.getImageData(0, 0, picture.width, 1);
  return data.every((value, index) => index % 4 === 3 || Math.abs(value - 128) < 3);
}
