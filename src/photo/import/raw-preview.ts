/** Smaller pictures in RAW files are thumbnails. */
const leastSide = 320;

/**
 * The largest JPEG that the camera laid into its RAW file; null without one. The sensor's own data may be packed
 * as JPEG too, in a kind that shows no picture.
 */
export async function findRawPreview(file: Blob): Promise<Blob | null> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  const data = new DataView(bytes.buffer);
  let best = { at: -1, pixels: leastSide * leastSide };
  for (let at = bytes.indexOf(0xff); at >= 0; at = bytes.indexOf(0xff, at + 1)) {
    if (bytes[at + 1] !== 0xd8 || bytes[at + 2] !== 0xff) continue;
    const pixels = pixelsOfJpeg(data, at);
    if (pixels > best.pixels) best = { at, pixels };
  }
  // What follows its end is none of the reader's business.
  return best.at < 0 ? null : file.slice(best.at, file.size, "image/jpeg");
}

/** Of the usual kinds of JPEG; 0 for all others and for what only looks like one */
function pixelsOfJpeg(data: DataView, start: number): number {
  for (let at = start + 2; at + 9 <= data.byteLength; at += 2 + data.getUint16(at + 2)) {
    if (data.getUint8(at) !== 0xff) return 0;
    const kind = data.getUint8(at + 1);
    if (kind >= 0xc0 && kind <= 0xc2) return data.getUint16(at + 5) * data.getUint16(at + 7);
    if (kind === 0xc3 || kind === 0xda) return 0;
  }
  return 0;
}
