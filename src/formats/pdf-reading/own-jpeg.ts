import { context2D, createCanvas } from "../../render/canvas.ts";
import { isCopyableJpeg } from "../pdf/copyable-jpeg.ts";

/** Finds the photo of an object as it lies in the file, so that it comes in without being compressed once more. */
export type FindJpeg = (reference: string, shown: CanvasImageSource & Size) => Promise<Blob | null>;

interface Size {
  readonly width: number;
  readonly height: number;
}

export function jpegsIn(file: ArrayBuffer): FindJpeg {
  const text = new TextDecoder("latin1").decode(file);
  return async (reference, shown) => {
    const [, number, generation = "0"] = /^(\d+)R(\d*)$/.exec(reference) ?? [];
    const data = number && streamOf(text, `${number} ${generation || "0"} obj`);
    if (!data) return null;
    const bytes = new Uint8Array(file, data.start, data.length);
    if (!isCopyableJpeg(bytes)) return null;
    const jpeg = new Blob([bytes], { type: "image/jpeg" });
    const decoded = await createImageBitmap(jpeg).catch(() => null);
    return decoded && looksAlike(decoded, shown) ? jpeg : null;
  };
}

/** Where the object's bytes lie, when they are a JPEG and nothing around it changes what it shows */
function streamOf(text: string, head: string): { readonly start: number; readonly length: number } | null {
  // What was changed later stands further down.
  let place = text.lastIndexOf(head);
  while (place > 0 && /\d/.test(text[place - 1])) place = text.lastIndexOf(head, place - 1);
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
function looksAlike(one: CanvasImageSource & Size, other: CanvasImageSource & Size): boolean {
  if (one.width !== other.width || one.height !== other.height) return false;
  const [a, b] = [one, other].map((picture) => {
    const context = context2D(createCanvas(32, 32));
    context.imageSmoothingQuality = "high";
    context.drawImage(picture, 0, 0, 32, 32);
    return context.getImageData(0, 0, 32, 32).data;
  });
  return a.every((value, at) => Math.abs(value - b[at]) < 10);
}
