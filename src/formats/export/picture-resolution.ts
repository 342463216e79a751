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
