import { readCameraFacts } from "../camera-raw/camera-facts.ts";
import { pngChunk } from "../large-picture/png-file.ts";

/** Behind the signature and the head of a PNG, where its further facts may stand */
const pngFacts = 33;
const inch = 0.0254;
/** Where a JPEG tells its unit, and then both resolutions */
const jpegUnit = 13;

/**
 * The same picture with so many pixels an inch: else other programs and print shops take it for one of a screen, many
 * times as large and too coarse. Other kinds have no place for it.
 */
export async function withResolution(file: Blob, dpi: number): Promise<Blob> {
  if (file.type === "image/png") {
    const facts = new DataView(new ArrayBuffer(9));
    for (const place of [0, 4]) facts.setUint32(place, Math.round(dpi / inch));
    facts.setUint8(8, 1);
    const chunk = pngChunk("pHYs", [new Uint8Array(facts.buffer)]);
    return new Blob([file.slice(0, pngFacts), chunk, file.slice(pngFacts)], { type: file.type });
  }
  const head = new DataView(await file.slice(0, jpegUnit + 5).arrayBuffer());
  const isJfif =
    file.type === "image/jpeg" && head.byteLength > jpegUnit + 4 && head.getUint32(6) === 0x4a464946;
  if (!isJfif) return file;
  head.setUint8(jpegUnit, 1);
  for (const place of [1, 3]) head.setUint16(jpegUnit + place, Math.min(65_535, Math.round(dpi)));
  return new Blob([head, file.slice(head.byteLength)], { type: file.type });
}

/**
 * Pixels an inch of a picture that somebody made for paper, where its file tells; cameras write there whatever they like.
 */
export async function resolutionOf(file: Blob): Promise<number> {
  const head = new DataView(await file.slice(0, headBytes).arrayBuffer());
  if (head.byteLength > pngFacts && head.getUint32(0) === 0x89504e47) return resolutionOfPng(head);
  const isJfif =
    head.byteLength > jpegUnit + 4 && head.getUint16(0) === 0xffd8 && head.getUint32(6) === 0x4a464946;
  if (!isJfif || readCameraFacts(new Uint8Array(head.buffer)).make) return 0;
  const density = head.getUint16(jpegUnit + 1);
  return [0, density, 2.54 * density][head.getUint8(jpegUnit)] ?? 0;
}

/** What cameras and editors write before the picture is mostly shorter. */
const headBytes = 2 ** 18;

function resolutionOfPng(head: DataView): number {
  for (let at = 8; at + 17 <= head.byteLength; at += 12 + head.getUint32(at)) {
    const kind = head.getUint32(at + 4);
    if (kind === chunks.data) return 0;
    if (kind === chunks.resolution) return head.getUint8(at + 16) === 1 ? head.getUint32(at + 8) * inch : 0;
  }
  return 0;
}

/** "pHYs" and "IDAT" */
const chunks = { resolution: 0x70485973, data: 0x49444154 } as const;
