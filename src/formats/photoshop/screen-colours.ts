import type { Lut } from "../../render/photo/colour-table.ts";
import { pngChunk } from "../large-picture/png-file.ts";

/** Points per side of the table */
const size = 33;

/** Bytes of a channel that nobody sees */
const unseen = 2;

/**
 * How the colours of a document with that ICC profile look on a screen; null where they stay as they are. The browser
 * knows all profiles: it is shown one colour after another in a picture that has this one.
 */
export async function screenColours(profile: Uint8Array): Promise<Lut | null> {
  const byteOf = (point: number) => Math.round((point * 255) / (size - 1));
  const canvas = new OffscreenCanvas(size * size, size);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  const given = context.createImageData(canvas.width, canvas.height);
  for (let point = 0; point < size ** 3; point++) {
    const places = [point % size, Math.floor(point / size) % size, Math.floor(point / size ** 2)];
    given.data.set([...places.map(byteOf), 255], 4 * point);
  }
  context.putImageData(given, 0, 0);
  const plain = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const shown = await createImageBitmap(await withProfile(plain, profile)).catch(() => null);
  if (!shown) return null;
  context.drawImage(shown, 0, 0);
  shown.close();
  const { data } = context.getImageData(0, 0, canvas.width, canvas.height);
  if (data.every((value, at) => Math.abs(value - given.data[at]!) <= unseen)) return null;
  return {
    size,
    data: Float32Array.from({ length: 3 * size ** 3 }, (_, at) => data[at + Math.floor(at / 3)]! / 255),
  };
}

const headBytes = 33;

/** The PNG with this profile in place of whatever it says of its colours */
async function withProfile(png: Uint8Array<ArrayBuffer>, profile: Uint8Array): Promise<Blob> {
  const packed = new Blob([profile as BlobPart]).stream().pipeThrough(new CompressionStream("deflate"));
  const name = new TextEncoder().encode("icc\0\0");
  const own = pngChunk("iCCP", [name, new Uint8Array(await new Response(packed).arrayBuffer())]);
  const parts: BlobPart[] = [png.subarray(0, headBytes), own];
  const view = new DataView(png.buffer);
  for (let at = headBytes; at < png.length; ) {
    const end = at + 12 + view.getUint32(at);
    if (/IDAT|IEND/.test(String.fromCharCode(...png.subarray(at + 4, at + 8))))
      parts.push(png.subarray(at, end));
    at = end;
  }
  return new Blob(parts, { type: "image/png" });
}
