import { answerRequests } from "../../base/worker-pool.ts";
import { isCopyableJpeg } from "../pdf/copyable-jpeg.ts";
import { type OwnJpegTask, smallCopy } from "./own-jpeg.ts";

let read: Promise<{ readonly bytes: ArrayBuffer; readonly text: string }> | undefined;

const readWhole = async (file: Blob) => {
  const bytes = await file.arrayBuffer();
  return { bytes, text: new TextDecoder("latin1").decode(bytes) };
};

/** The photo as it lies in the file, so that it comes in without being compressed once more */
answerRequests(async ({ file, reference, width, height, shown }: OwnJpegTask): Promise<Blob | null> => {
  const { bytes, text } = await (read ??= readWhole(file));
  const [, number, generation = "0"] = /^(\d+)R(\d*)$/.exec(reference) ?? [];
  const place = number && streamOf(text, `${number} ${generation || "0"} obj`);
  const data = place && new Uint8Array(bytes, place.start, place.length);
  const jpeg = data && isCopyableJpeg(data) ? new Blob([data], { type: "image/jpeg" }) : null;
  const decoded = jpeg && (await createImageBitmap(jpeg).catch(() => null));
  if (decoded?.width !== width || decoded.height !== height) return null;
  return looksAlike(await createImageBitmap(decoded, smallCopy), shown) ? jpeg : null;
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
function looksAlike(...copies: readonly [ImageBitmap, ImageBitmap]): boolean {
  const [a, b] = copies.map((copy) => {
    const context = new OffscreenCanvas(copy.width, copy.height).getContext("2d", {
      willReadFrequently: true,
    })!;
    context.drawImage(copy, 0, 0);
    return context.getImageData(0, 0, copy.width, copy.height).data;
  });
  return a!.every((value, at) => Math.abs(value - b![at]!) < 10);
}
