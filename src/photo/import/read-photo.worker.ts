import { blobToDataURL } from "../../base/data-url.ts";
import { answerRequests } from "../../base/worker-pool.ts";
import { type CameraFacts, readCameraFacts } from "../../formats/camera-raw/camera-facts.ts";

export interface PhotoTask {
  readonly file: Blob;
  /** A JPEG whose end is missing */
  readonly endless: boolean;
  /** Pixels of a JPEG as they are stored, which may lie on their side */
  readonly stored: { readonly width: number; readonly height: number } | null;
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
  const shrunk = task.stored && (await decodeSmall(task.file, task.stored).catch(() => null));
  if (shrunk) return { ...shrunk, exif, kept: null, isCut: false };
  return { ...(await measured(await decode(task.file))), exif, kept: null, isCut: false };
});

const decode = (file: Blob): Promise<ImageBitmap> =>
  createImageBitmap(file).catch(() => {
    throw new Error("That photo couldn't be decoded.");
  });

async function measured(picture: ImageBitmap) {
  const { width, height } = picture;
  return { width, height, thumb: await thumbOf(picture, width, height) };
}

/** A JPEG can be decoded at an eighth of its size, which takes a fraction of the time. */
async function decodeSmall(file: Blob, { width, height }: NonNullable<PhotoTask["stored"]>) {
  const eighths = Math.min(8, Math.ceil((8 * 2 * thumbSide) / Math.max(width, height)));
  const decoder = new ImageDecoder({
    type: "image/jpeg",
    data: file.stream(),
    desiredWidth: Math.ceil((width * eighths) / 8),
    desiredHeight: Math.ceil((height * eighths) / 8),
  });
  try {
    const { image } = await decoder.decode();
    // The camera's tag may have turned it.
    const turned = width !== height && width > height !== image.displayWidth > image.displayHeight;
    const upright = turned ? { width: height, height: width } : { width, height };
    const thumb = await thumbOf(image, upright.width, upright.height);
    image.close();
    return { ...upright, thumb };
  } finally {
    decoder.close();
  }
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
