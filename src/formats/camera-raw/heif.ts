import type { HeifLibrary } from "libheif-js/libheif-wasm/libheif-bundle.mjs";
import { colourOfHeif } from "./heif-boxes.ts";

let library: Promise<HeifLibrary> | undefined;

const quality = 0.95;

/** The upright picture as a JPEG in its own colours */
export async function heifToJpeg(bytes: Uint8Array): Promise<Blob> {
  library ??= import("libheif-js/libheif-wasm/libheif-bundle.mjs").then((bundle) => bundle.default());
  const heif = await library;
  const decoder = new heif.HeifDecoder();
  const images = decoder.decode(bytes);
  try {
    const image = images.find((each) => each.is_primary()) ?? images[0];
    const colour = colourOfHeif(bytes);
    const settings = { colorSpace: colour.isWide ? "display-p3" : "srgb" } as const;
    const pixels = image && new ImageData(image.get_width(), image.get_height(), settings);
    if (!pixels || !(await new Promise((resolve) => image.display(pixels, resolve))))
      throw new Error("That photo couldn't be decoded.");
    const canvas = new OffscreenCanvas(pixels.width, pixels.height);
    const context = canvas.getContext("2d", { ...settings, willReadFrequently: true })!;
    context.putImageData(pixels, 0, 0);
    const jpeg = await canvas.convertToBlob({ type: "image/jpeg", quality });
    return colour.profile ? withProfile(jpeg, colour.profile) : jpeg;
  } finally {
    for (const image of images) image.free();
    if (decoder.decoder) heif.heif_context_free(decoder.decoder);
  }
}

/** Bytes of a profile that one piece of a JPEG holds */
const pieceBytes = 65_519;

/** The decoder hands out the values as they are: without their profile they would turn dull. */
async function withProfile(jpeg: Blob, profile: Uint8Array): Promise<Blob> {
  const head = new DataView(await jpeg.slice(0, 6).arrayBuffer());
  const start = head.getUint16(2) === 0xffe0 ? 4 + head.getUint16(4) : 2;
  const count = Math.ceil(profile.length / pieceBytes);
  const pieces = Array.from({ length: count }, (_, index) => {
    const content = profile.slice(index * pieceBytes, (index + 1) * pieceBytes);
    const length = content.length + 16;
    const mark = new TextEncoder().encode("ICC_PROFILE\0");
    return new Uint8Array([0xff, 0xe2, length >> 8, length & 255, ...mark, index + 1, count, ...content]);
  });
  return new Blob([jpeg.slice(0, start), ...pieces, jpeg.slice(start)], { type: "image/jpeg" });
}
