import { answerRequests } from "../../base/worker-pool.ts";
import { isCopyableJpeg } from "../pdf/copyable-jpeg.ts";

export interface OwnJpegTask {
  /** The same one for as long as this worker lives */
  readonly file: Blob;
  /** The object of the file that holds the picture, such as "12R" */
  readonly reference: string;
  /** What the reader made of it */
  readonly shown: ImageBitmap;
}

let read: Promise<{ readonly bytes: ArrayBuffer; readonly text: string }> | undefined;

const readWhole = async (file: Blob) => {
  const bytes = await file.arrayBuffer();
  return { bytes, text: new TextDecoder("latin1").decode(bytes) };
};

/** The photo as it lies in the file, so that it comes in without being compressed once more */
answerRequests(async ({ file, reference, shown }: OwnJpegTask): Promise<Blob | null> => {
  const { bytes, text } = await (read ??= readWhole(file));
  const [, number, generation = "0"] = /^(\d+)R(\d*)$/.exec(reference) ?? [];
  const place = number && streamOf(text, `${number} ${generation || "0"} obj`);
  const data = place && new Uint8Array(bytes, place.start, place.length);
  const jpeg = data && isCopyableJpeg(data) ? new Blob([data], { type: "image/jpeg" }) : null;
  const decoded = jpeg && (await createImageBitmap(jpeg).catch(() => null));
  return decoded && looksAlike(decoded, shown) ? jpeg : null;
});

/** Where the object's bytes lie, when they are a JPEG and nothing around it changes what it shows */
function streamOf(text: string, head: string): { readonly start: number; readonly length: number } | null {
  // What was changed later stands further down.
  let place = text.lastIndexOf(head);
  while (place > 0 && /\d/.test(text[place - 1]!)) place = text.lastIndexOf(head, place - 1);
  if (place < 0) return null;
  const begin = text.indexOf("stream", place);
  const entries = text.slice(place, begin);
  const isPlain =
    /\/Filter\s*\[?\s*\/DCTDecode\s*\]?/.test(entries) && !/\/(?:SMask|Mask|Decode)\b/.test(entries);
  if (begin < 0 || entries.length > 4000 || !isPlain) return null;
  const start = begin + (text.startsWith("\r\n", begin + 6) ? 8 : 7);
  const told = Number(/\/Length\s+(\d+)(?!\s+\d+\s+R)\b/.exec(entries)?.[1]);
  const length = told || text.indexOf("endstream", start) - start;
  return length > 0 && start + length <= text.length ? { start, length } : null;
}

/** The colours that a file names for its photos may be others than the photo's own. */
function looksAlike(one: ImageBitmap, other: ImageBitmap): boolean {
  if (one.width !== other.width || one.height !== other.height) return false;
  const [a, b] = [one, other].map((picture) => {
    const context = new OffscreenCanvas(32, 32).getContext("2d", { willReadFrequently: true })!;
    context.imageSmoothingQuality = "high";
    context.drawImage(picture, 0, 0, 32, 32);
    picture.close();
    return context.getImageData(0, 0, 32, 32).data;
  });
  return a!.every((value, at) => Math.abs(value - b![at]!) < 10);
}
