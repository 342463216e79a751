import { jpegSize } from "../../store/small-jpeg.ts";
import { readCameraFacts } from "../camera-raw/camera-facts.ts";
import { drawPressPicture } from "../shared/press-picture.ts";

/** Pixels beyond which the browser's own colours have to do: all of them lie in memory several times. */
const mostPixels = 60_000_000;

/** How a JPEG in the four inks of a press looks on a screen; null for all others, which browsers show as they are. */
export async function drawPressJpeg(file: Blob): Promise<HTMLCanvasElement | null> {
  const size = await jpegSize(file);
  if (size?.channels !== 4 || size.w * size.h > mostPixels) return null;
  const bytes = new Uint8Array(await file.arrayBuffer());
  if ((readCameraFacts(bytes).orientation ?? 1) > 1) return null;
  // These files tell inks by what they leave of the paper.
  const entries = "/Filter /DCTDecode /Decode [1 0 1 0 1 0 1 0]";
  return drawPressPicture({ width: size.w, height: size.h, data: file, entries }, profileOf(bytes));
}

const mark = "ICC_PROFILE\0";

/** It may lie in several pieces, which are numbered and mostly in order. */
function profileOf(bytes: Uint8Array): Uint8Array | null {
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  for (let at = 2; bytes[at] === 0xff && bytes[at + 1] !== 0xda; ) {
    const end = at + 2 + ((bytes[at + 2]! << 8) | bytes[at + 3]!);
    const start = at + 4 + mark.length;
    if (bytes[at + 1] === 0xe2 && String.fromCharCode(...bytes.subarray(at + 4, start)) === mark)
      pieces[bytes[start]!] = bytes.slice(start + 2, end);
    at = end;
  }
  const found = Object.values(pieces);
  const profile = new Uint8Array(found.reduce((sum, { length }) => sum + length, 0));
  let end = 0;
  for (const piece of found) {
    profile.set(piece, end);
    end += piece.length;
  }
  return end ? profile : null;
}
